/*
 * Runs the game's modules one at a time in coroutines held by two states: m_StartState for start
 * and restart, m_LoadState for the load under way. The first frame starts CoStart(), which sets up
 * the defaults and the panel and loads INITIAL. Each change of module goes through LoadModule(),
 * which discards an unfinished load, then unloads the current module and loads the next behind the
 * loading screen. Actions given to InvokeOnLoaded() wait for the end of that. An unfinished
 * training can take the place of the module asked for.
 */
#include "app/wl_module_manager.h"

#include "base/numbers.h"
#include "coreobjects/core_object_manager.h"
#include "engine/core/templates.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/assetbundles/text_asset.h"
#include "kit/audio_manager.h"
#include "kit/delayed_calls.h"
#include "kit/saved_keys.h"
#include "kit/wl_localization.h"
#include "ui/create_ui.h"

using KESTOVA::AssetBundles::AssetBundleLoader;
using KESTOVA::AssetBundles::ResourceBundle;
using KESTOVA::Coroutines::CoroutineManager;
using namespace KESTOVA::Threadings;

namespace {

const RegisterComponent<WLModuleManager> registeredManager("ModuleManager");
const RegisterComponent<UIModulePanel> registeredPanel("ModulePanel");

// Indexed by Modules, so the order must match that enum. The names are also the ends of the
// templates' paths.
constexpr std::string_view ModuleNames[] = {"INITIAL", "LOBBY", "BATTLE", "CAPTURE"};
constexpr float SplashSeconds = 3; // At least.

// The comparison is exact: "true" or "1" counts as off.
bool IsOn(std::string_view key) { return StoredSettings::Text(key) == "True"; }

SceneObject* Make(const Asset<Template>& original, SceneObject* parent = nullptr)
{
    return original ? &Instantiate(*original, parent) : nullptr;
}

} // namespace

void WLModuleManager::Init()
{
    m_Settings = *NeedAsset<WLSettings>("settings");
    ResetTargetFrameRate();
}

void WLModuleManager::OnFirstFrame() { CoroutineManager::Start(m_StartState, CoStart()); }

Ref<UILoading> WLModuleManager::Loading()
{
    // Null before InitDefault() has made the panel and while a restart replaces it, so callers
    // must test the result, and again after each co_await.
    return Instance && Instance->m_Panel ? Instance->m_Panel->Loading() : nullptr;
}

void WLModuleManager::ResetTargetFrameRate()
{
    m_TargetFrameRate = IsOn(KSGlobalDefine::SAVEKEY_ENABLE_HIGH_FRAME_RATE) ? 60 : 30;
    Log::Info(Format("ResetTargetFrameRate(): FPS: {0}", m_TargetFrameRate));
}

Routine WLModuleManager::CoStart()
{
    const Ref<SceneObject> splash = Make(NeedAsset<Template>("splash"));
    // Gives the splash a frame before the synchronous loading in InitDefault() begins.
    co_await NextFrame();
    // Made before the work, so the work counts towards the time: if InitDefault() takes 2 seconds,
    // the splash stays about 1 more.
    KSWaitForSecondsRealtime shown(SplashSeconds);
    InitDefault();
    LoadModule(INITIAL);
    co_await shown;
    Destroy(splash.Get());
}

void WLModuleManager::InitDefault()
{
    AudioManager::Instance->skipPlayBGM(IsOn(KSGlobalDefine::SAVEKEY_SKIPBGM));
    AudioManager::Instance->skipPlaySound(IsOn(KSGlobalDefine::SAVEKEY_SKIPSOUNDEFFECT));

    Log::Info("Load default AllDataSheet");
    if (const auto sheet = AssetBundleLoader::LoadAsset<TextAsset>("module/alldatasheet", "alldatasheet"))
        if (CoreObjectManager::Instance().loadBinary(sheet->Bytes))
            Log::Info("CoreObjectManager Load default AllDataSheet success");

    WLLocalization::AdjustTMPWithCurrentLocale();
    const Ref<SceneObject> panel = Make(LoadAsset<Template>("module-panel"));
    m_Panel = panel ? panel->Get<UIModulePanel>() : nullptr;
}

void WLModuleManager::LoadModule(Modules module) { LoadModule(std::string(ModuleNames[module])); }

void WLModuleManager::LoadModule(std::string name)
{
    DiscardLoad();
    CoroutineManager::Start(m_LoadState, CoLoadModule(std::move(name)));
}

void WLModuleManager::DiscardLoad()
{
    // Ends the running load at the point where it waits; the rest of its steps, OnLoaded()
    // included, don't happen.
    m_LoadState.Reset();
    m_OnLoadedInvokes.clear();
}

void WLModuleManager::InvokeOnLoaded(std::function<void()> action)
{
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
    co_await DoUnload();
    // Actions queued while the old module was unloading are dropped here; those queued during
    // DoLoad() survive.
    m_OnLoadedInvokes.clear();
    co_await DoLoad(std::move(name));

    if (Loading() && !Loading()->PoliciesAccepted()) {
        Loading()->ShowPoliciesAcceptancePage(true);
        // Also ends when the loading screen is gone, as nobody could accept the policies any more
        // and the wait would have no end.
        co_await Until([] { return !Loading() || Loading()->PoliciesAccepted(); });
    }
    if (Loading() && !m_SkipAutoCloseLoading)
        Loading()->Show(false);
    // Null when DoLoad() found no usable template.
    if (m_Current)
        m_Current->OnLoaded();

    // An action that begins another load drops those behind it.
    m_LoadState.Reset();
    // The exchange moves the list out first, so an action may queue others or start a load, which
    // clears the member, without disturbing this loop.
    for (const auto& action : std::exchange(m_OnLoadedInvokes, {}))
        if (!isLoading())
            action();
}

Routine WLModuleManager::DoUnload()
{
    if (!m_Current)
        co_return;
    co_await m_Current->OnUnload();
    Destroy(&m_Current->Object());
    if (m_CurrentScene)
        Destroy(m_CurrentScene.Get());
    m_Current = nullptr;
    co_await NextFrame(); // Destruction waits for the end of the frame.
}

Routine WLModuleManager::DoLoad(std::string name)
{
    const auto original = ResourceBundle::LoadAsync<Template>("resource/mod/" + name);
    co_await Async::WaitForCompletion(original);
    // Tested before anything is made, so a missing template, or one without a WLModule on its
    // root, leaves neither scene nor module behind.
    if (!original->result() || !original->result()->Root().Get<WLModule>())
        co_return;
    m_CurrentScene = Make(ResourceBundle::Load<Template>("resource/scene/MOD"));
    SceneObject* const root = m_Panel ? m_Panel->Root().Get() : nullptr;
    // Set before OnLoad() is awaited: if the load is discarded meanwhile, the next DoUnload()
    // still finds the half-loaded module and removes it.
    m_Current = Make(original->result(), root)->Get<WLModule>();
    co_await m_Current->OnLoad();
}

void WLModuleManager::Restart()
{
    DiscardLoad();
    CoroutineManager::Start(m_StartState, CoRestart());
}

Routine WLModuleManager::CoRestart()
{
    const Ref<SceneObject> splash = Make(NeedAsset<Template>("splash"));
    co_await NextFrame();
    KSWaitForSecondsRealtime shown(SplashSeconds);
    // The module goes first, while the data and the panel that it may use still exist; then come
    // the data, the panel and the UI. The frame after that lets the destruction finish before
    // everything is made anew.
    co_await DoUnload();
    CoreObjectManager::Instance().unload();
    if (m_Panel)
        Destroy(&m_Panel->Object());
    DestroyUI();
    co_await NextFrame();
    AssetBundleLoader::Initialize();
    CreateUI();
    InitDefault();
    LoadModule(INITIAL);
    co_await shown;
    Destroy(splash.Get());
}

void WLModuleManager::SavedTraining(TrainingData training)
{
    // Progress in an exercise leaves the real save point untouched.
    if (m_IsExerciseTraining)
        return;
    m_TrainingSettings = m_TrainingSavePoint = std::move(training);
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_TRAINING, WriteValue(m_TrainingSavePoint).ToJson());
}

void WLModuleManager::LoadTraining(TrainingData training, bool exercise)
{
    m_IsExerciseTraining = exercise;
    // Changes only the current settings; m_TrainingSavePoint stays, so the tutorial can resume
    // from it.
    m_TrainingSettings = std::move(training);
    LoadModule(m_TrainingSettings.ModuleName);
}

void WLModuleManager::LoadModuleOrTraining(Modules module)
{
    // Otherwise the tutorial is unfinished and resumes at its save point instead of the module
    // asked for.
    if (m_IsExerciseTraining || m_TrainingSettings.Finished)
        LoadModule(module);
    else
        LoadTraining(m_TrainingSavePoint, false);
}

void WLModuleManager::PlayerID(std::string_view text)
{
    constexpr int PlayerLine = 1000904;
    if (!Loading())
        return;
    const auto serial = Numbers::ParseInt64(text); // Negative; players see it without the sign.
    // "-1234" is shown as 1234; text that is no number clears the line.
    Loading()->SetPlayerID(serial ? Format(WLLocalization::Get(PlayerLine), -*serial) : std::string());
}
