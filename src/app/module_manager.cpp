#include "app/module_manager.h"

#include "app/content/fonts_bundle.h"
#include "app/notifications/notification_service.h"
#include "base/numbers.h"
#include "coreobjects/core_object_manager.h"
#include "engine/core/assets/templates.h"
#include "engine/core/input.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/pointers.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/assetbundles/text_asset.h"
#include "kit/audio/audio_manager.h"
#include "kit/delayed_calls.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/connection.h"
#include "net/client/matches/matchmaking.h"
#include "ui/create_ui.h"
#include "ui/windows/window_manager.h"

using KESTOVA::AssetBundles::AssetBundleLoader;
using KESTOVA::AssetBundles::ResourceBundle;
using KESTOVA::Coroutines::CoroutineManager;
using namespace KESTOVA::Threadings;

namespace {

REGISTER_COMPONENT(WLModuleManager, "ModuleManager");
REGISTER_COMPONENT(UIModulePanel, "ModulePanel");

constexpr std::string_view ModuleNames[] = {"INITIAL", "LOBBY", "BATTLE", "CAPTURE"};
constexpr std::string_view BUNDLE_DEFAULT = "default"; // Everything that isn't in another package.
constexpr std::string_view DataSheetPackage = "module/alldatasheet";
constexpr float SplashSeconds = 3; // The minimum duration.

bool IsOn(std::string_view key) { return StoredSettings::Text(key) == "True"; }

SceneObject* Make(const Asset<Template>& original, SceneObject* parent = nullptr)
{
    return original ? &Instantiate(*original, parent) : nullptr;
}

bool TryToLoadDataSheet()
{
    Log::Info("Load default AllDataSheet");
    const auto sheet = AssetBundleLoader::LoadAsset<TextAsset>(DataSheetPackage, "alldatasheet");
    if (!sheet)
        return false;
    Log::Info("Load default AllDataSheet success");
    if (!CoreObjectManager::Instance().loadBinary(sheet->Bytes))
        return false;
    Log::Info("CoreObjectManager Load default AllDataSheet success");
    return true;
}

void LoadFonts()
{
    WLFontsBundle::RestoreDefaultFonts();
    Log::Info("Load default module/fonts");
    if (const auto fonts =
            AssetBundleLoader::LoadAsset<WLFontsBundle>(WLFontsBundle::Package, WLFontsBundle::AssetName)) {
        Log::Info("Load default module/fonts success");
        fonts->ReplaceDefaultFonts();
    }
}

} // namespace

void WLModuleManager::Init()
{
    AssetBundleLoader::LoadAssetBundle(BUNDLE_DEFAULT);
    ResetTargetFrameRate();
    World::Current().Get<Pointers>().MultiTouch(false); // Only the map turns it on, for the pinch.
    WLClient::OnMatchReady().Add(*this, [this] { LoadModule(BATTLE); });

    Input& input = World::Current().Get<Input>();
    input.OnFocus.Add(*this, [this](bool inFront) {
        m_IsInFront = inFront;
        AudioManager::Instance->IsBGMMute(!inFront);
        AudioManager::Instance->IsSEMute(!inFront);
    });
    input.OnPause.Add(*this, [](bool paused) {
        if (paused)
            StoredSettings::SaveNow();
    });
}

void WLModuleManager::OnFirstFrame() { CoroutineManager::Start(m_StartState, CoStart()); }

Ref<UILoading> WLModuleManager::Loading()
{
    return Instance && Instance->m_Panel ? Instance->m_Panel->Loading() : nullptr;
}

void WLModuleManager::ResetTargetFrameRate()
{
    m_TargetFrameRate = IsOn(KSGlobalDefine::SAVEKEY_ENABLE_HIGH_FRAME_RATE) ? 60 : 30;
    Log::Info(Format("ResetTargetFrameRate(): FPS: {0}", m_TargetFrameRate));
}

void WLModuleManager::ShowSplash()
{
    if (!m_Splash)
        m_Splash = Make(NeedAsset<Template>("splash"));
}

Routine WLModuleManager::CoStart()
{
    ShowSplash();
    co_await NextFrame();
    KSWaitForSecondsRealtime shown(SplashSeconds);
    InitDefault();
    LoadModule(INITIAL);
    co_await shown;
    Destroy(m_Splash.Get());
}

void WLModuleManager::InitDefault()
{
    m_Settings = *NeedAsset<WLSettings>("settings");
    AudioManager::Instance->skipPlayBGM(IsOn(KSGlobalDefine::SAVEKEY_SKIPBGM));
    AudioManager::Instance->skipPlaySound(IsOn(KSGlobalDefine::SAVEKEY_SKIPSOUNDEFFECT));
    Screen::AntiAliasing(StoredSettings::Text(KSGlobalDefine::SAVEKEY_ENABLE_AA) != "False");

    LoadDataSheet();
    LoadFonts();

    CreateUI();
    const Ref<SceneObject> panel = Make(LoadAsset<Template>("module-panel"));
    m_Panel = panel ? panel->Get<UIModulePanel>() : nullptr;
}

// A downloaded one may have been published with a fault, and without its tables nobody gets past the login.
void WLModuleManager::LoadDataSheet()
{
    if (!TryToLoadDataSheet() && AssetBundleLoader::UseShipped(DataSheetPackage))
        TryToLoadDataSheet();
}

void WLModuleManager::LoadModule(Modules module)
{
    if (std::exchange(m_IsExerciseTraining, false))
        m_TrainingSettings = m_TrainingSavePoint;
    LoadModule(std::string(ModuleNames[module]));
}

void WLModuleManager::LoadModule(std::string name)
{
    if (m_IsRestarting)
        return;
    DiscardLoad();
    CoroutineManager::Start(m_LoadState, CoLoadModule(std::move(name)));
}

void WLModuleManager::DiscardLoad()
{
    m_LoadState.Reset();
    m_OnLoadedInvokes.clear();
}

void WLModuleManager::InvokeOnLoaded(std::function<void()> action)
{
    if (!action)
        return;
    if (isLoading())
        m_OnLoadedInvokes.push_back(std::move(action));
    else
        action();
}

Routine WLModuleManager::CoLoadModule(std::string name)
{
    m_SkipAutoCloseLoading = false;
    if (Loading())
        Loading()->Show(true);
    co_await NextFrame(); // The caller may belong to the module that is unloaded.
    co_await DoUnload();
    if (name == ModuleNames[INITIAL])
        OnRestart();
    m_OnLoadedInvokes.clear();
    co_await DoLoad(std::move(name));

    if (Loading() && !Loading()->PoliciesAccepted()) {
        Loading()->ShowPoliciesAcceptancePage(true);
        co_await Until([] { return !Loading() || Loading()->PoliciesAccepted(); });
    }
    if (Loading() && !m_SkipAutoCloseLoading)
        Loading()->Show(false);

    // From here on, an action that starts another load drops the actions queued behind it.
    m_LoadState.Reset();
    const auto actions = std::exchange(m_OnLoadedInvokes, {});
    if (m_Current)
        m_Current->OnLoaded();
    for (const auto& action : actions)
        if (!isLoading())
            action();
}

Routine WLModuleManager::DoUnload()
{
    if (!m_Current)
        co_return;
    co_await m_Current->OnUnload();
    UIWindowManager::DestroyWindows();
    Destroy(&m_Current->Object());
    m_Current = nullptr;
    co_await NextFrame(); // Destruction waits for the end of the frame.
    AssetCache::ReleaseUnused();
}

Routine WLModuleManager::DoLoad(std::string name)
{
    const auto original = ResourceBundle::LoadAsync<Template>("resource/mod/" + name);
    co_await Async::WaitForCompletion(original);
    if (!original->result() || !original->result()->Root().Get<WLModule>()) {
        Log::Error(Format("There is no module {0}", name));
        co_return;
    }
    m_CurrentName = std::move(name);
    m_Current = Make(original->result(), m_Panel ? m_Panel->Root().Get() : nullptr)->Get<WLModule>();
    co_await m_Current->OnLoad();
}

bool WLModuleManager::IsIn(Modules module) const
{
    return m_Current && !isLoading() && !m_Splash && m_CurrentName == ModuleNames[module];
}

void WLModuleManager::Restart()
{
    if (std::exchange(m_IsRestarting, true))
        return;
    DiscardLoad();
    CoroutineManager::Start(m_StartState, CoRestart());
}

Routine WLModuleManager::CoRestart()
{
    ShowSplash();
    co_await NextFrame(); // See CoLoadModule().
    co_await DoUnload();
    OnRestart();
    WLClient::Disconnect(); // It would deliver records for an unloaded store.
    if (m_Panel)
        Destroy(&m_Panel->Object());
    DestroyUI();
    co_await NextFrame();
    CoreObjectManager::Instance().unload();
    AssetBundleLoader::Initialize();
    AssetBundleLoader::LoadAssetBundle(BUNDLE_DEFAULT);
    m_IsRestarting = false;
    co_await CoStart();
}

void WLModuleManager::SavedTraining(TrainingData training)
{
    if (m_IsExerciseTraining)
        return;
    m_TrainingSettings = m_TrainingSavePoint = std::move(training);
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_TRAINING, WriteValue(m_TrainingSavePoint).ToJson());
}

void WLModuleManager::LoadTraining(TrainingData training, bool exercise)
{
    m_IsExerciseTraining = exercise;
    m_TrainingSettings = std::move(training);
    LoadModule(m_TrainingSettings.ModuleName);
}

void WLModuleManager::LoadModuleOrTraining(Modules module)
{
    if (m_IsExerciseTraining || m_TrainingSettings.Finished)
        LoadModule(module);
    else
        LoadSavedTraining();
}

void WLModuleManager::PlaySFX(Asset<Sound> clip) { AudioManager::PlaySound(std::move(clip)); }

bool WLModuleManager::enableNotification() const { return WLNotificationService::Instance->IsOn(); }

void WLModuleManager::enableNotification(bool enable) { WLNotificationService::Instance->Switch(enable); }

void WLModuleManager::PlayerID(std::string_view text)
{
    constexpr int PlayerLine = 1000904;
    if (!Loading())
        return;
    const auto serial = Numbers::ParseInt64(text); // Negative; players see it without the sign.
    Loading()->SetPlayerID(serial ? Format(WLLocalization::Get(PlayerLine), -*serial) : std::string());
}
