#include "app/global_scope.h"

#include "app/content/content_collection.h"
#include "app/content_source.h"
#include "app/platform.h"
#include "app/start/games_sign_in.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/package.h"
#include "engine/graphics/quality.h"
#include "engine/graphics/screen.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/chance.h"
#include "kit/guide_helper.h"
#include "kit/user_data.h"

namespace {

std::vector<void (*)()>& FeatureResets()
{
    static std::vector<void (*)()> resets;
    return resets;
}

void ResetGlobals()
{
    for (const auto reset : FeatureResets())
        reset();
    KSAssetBundleSettings::AssetBundleServerURL.clear();
    KsSocialAuth::Service = nullptr;
    WLAssets::Collection = std::make_shared<WLContentCollection>();
    KSGameData = {};
    KSGuideHelper = {};
    Chance::Generator().seed(); // Makes runs reproducible.
    DataCenter::Outside = {};
    CoreObjectManager::Instance().unload();
    StoredSettings::Open({});
    Credentials::Open({});
    Content::UnmountAll();
    Screen::SafeArea({});
}

} // namespace

GlobalScope::Registration::Registration(void (*reset)()) { FeatureResets().push_back(reset); }

GlobalScope::GlobalScope()
    : m_Restore([quit = Platform::Quit, openPage = Platform::OpenPage, hasNetwork = Platform::HasNetwork,
                 shadows = Quality::ShadowDistance, textures = Quality::TextureLimit, width = Quality::MaxScreenWidth] {
          Platform::Quit = quit;
          Platform::OpenPage = openPage;
          Platform::HasNetwork = hasNetwork;
          Quality::ShadowDistance = shadows;
          Quality::TextureLimit = textures;
          Quality::MaxScreenWidth = width;
      })
{
    ResetGlobals();
}

GlobalScope::~GlobalScope()
{
    ResetGlobals();
    m_Restore();
}
