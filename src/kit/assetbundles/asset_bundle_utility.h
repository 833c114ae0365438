// The download server has a folder of packages for each platform.
#pragma once

#include <string_view>

namespace KESTOVA::AssetBundles::AssetBundleUtility {

constexpr std::string_view GetPlatformName()
{
#ifdef __ANDROID__
    return "Android";
#else
    return "StandaloneLinux";
#endif
}

} // namespace KESTOVA::AssetBundles::AssetBundleUtility
