// The settings of the social web service and its networks: content/social.yaml. The shipped game doesn't use them.
#pragma once

#include "engine/core/assets/described_asset.h"

class SocialSetting final : public DescribedAsset<SocialSetting>
{
public:
    static constexpr std::string_view Folder = "";

    static void Describe(auto& type)
    {
        type.Field("ServerUrl", &SocialSetting::serverUrl);
        type.Field("UseLine", &SocialSetting::useLine);
        type.Field("LineChannelID", &SocialSetting::lineChannelID);
        type.Field("FacebookPermissions", &SocialSetting::facebookPermissions);
    }

    static Asset<SocialSetting> Load() { return NeedAsset<SocialSetting>("social"); }

    std::string serverUrl = "http://127.0.0.1/"; // A request's path is appended as it is.
    bool useLine = true;
    std::string lineChannelID = "0";
    std::vector<std::string> facebookPermissions{"public_profile", "user_photos", "user_friends", "email"};
};
