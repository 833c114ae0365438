/*
 * Runs the module manager with a module that writes its life cycle calls to a log, so a test can
 * compare their order as one string. The fixture starts the whole program and clears the log; Load
 * and Finish then run frames until loading ends, and hand the log over, leaving it empty for the
 * next step. The last test concerns push tokens and needs only the start-up fixture.
 */
#include "app/notifications/notification_service.h"
#include "app/notifications/push_messaging.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/text/font.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "tests/app/start_up.h"
#include "tests/expected_errors.h"

namespace {

std::string s_Log;

// Records its life cycle calls.
class TracedModule final : public WLModule
{
public:
    Routine OnLoad() override
    {
        s_Log += "load ";
        // The hook is cleared before it is called, so it runs once, even if it makes this module
        // load again.
        if (WhileLoading)
            std::exchange(WhileLoading, nullptr)();
        // Spreads the loading over two frames, so a load that the hook requests can interrupt it
        // before "loaded".
        co_await NextFrame();
        s_Log += "loaded ";
    }
    Routine OnUnload() override
    {
        // An action that is deferred during unloading must be discarded: none of the expected logs
        // contains "dropped".
        WLModuleManager::Instance->InvokeOnLoaded([] { s_Log += "dropped "; });
        s_Log += "unload ";
        co_return;
    }
    void OnLoaded() override
    {
        s_Log += "shown ";
        if (WhenShown)
            std::exchange(WhenShown, nullptr)();
    }
    void OnDestroy() override { s_Log += "gone "; }

    // Static, because a test sets them before the manager has created the module.
    static inline std::function<void()> WhileLoading, WhenShown;
};
REGISTER_COMPONENT(TracedModule, "TracedModule");

class Modules : public StartUp
{
protected:
    Modules()
    {
        Program::Main();
        EXPECT_EQ(Message(), "");
        s_Log.clear();
    }
    std::string Load(const std::string& name)
    {
        WLModuleManager::Instance->LoadModule(name);
        return Finish();
    }
    std::string Finish()
    {
        EXPECT_TRUE(RunUntil([] { return !WLModuleManager::Instance->isLoading(); }));
        // A little more time, so that calls made right after the loading also reach the log.
        Run(0.1);
        return std::exchange(s_Log, "");
    }
};

} // namespace

TEST_F(Modules, FollowEachOther)
{
    ExpectError("There is no module NOTHING");
    ExpectError("the content has no templates/resource/mod/NOTHING.yaml");
    WLModuleManager& modules = *WLModuleManager::Instance;
    EXPECT_EQ(Load("TRACED"), "load loaded shown ");
    EXPECT_EQ(modules.current()->Object().Parent()->Name(), "Modules");
    EXPECT_EQ(Load("TRACED"), "unload gone load loaded shown ");

    // Of two loads in one frame the second wins, even when the module itself starts it.
    modules.LoadModule("TRACED");
    // The request for TRACED just before leaves no trace: the log only shows how the module from
    // the previous step goes.
    EXPECT_EQ(Load("NOTHING"), "unload gone ");
    EXPECT_FALSE(modules.current());
    TracedModule::WhileLoading = [&] { modules.LoadModule(WLModuleManager::LOBBY); };
    // The module is interrupted after its first frame. It never gets to "loaded" or "shown", but
    // is still unloaded and destroyed.
    EXPECT_EQ(Load("TRACED"), "load unload gone ");
    EXPECT_TRUE(modules.IsIn(WLModuleManager::LOBBY));
    TracedModule::WhenShown = [&] { modules.LoadModule("NOTHING"); };
    // By now the module has been shown, so it runs through its whole life cycle before it gives
    // way.
    EXPECT_EQ(Load("TRACED"), "load loaded shown unload gone ");
}

TEST_F(Modules, AreInterruptedByARestart)
{
    EXPECT_EQ(Load("TRACED"), "load loaded shown ");
    WLModuleManager::Instance->Restart();
    // A restart follows the load in each round and wins, so the old module goes once and TRACED
    // isn't loaded again.
    for (int i = 0; i < 3; ++i) { // As when the server finds a match at this moment.
        WLModuleManager::Instance->LoadModule("TRACED");
        WLModuleManager::Instance->Restart();
        m_World.Frame();
    }
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(s_Log, "unload gone ");
}

TEST_F(Modules, DeferActionsUntilLoaded)
{
    ExpectError("There is no module NOTHING");
    ExpectError("the content has no templates/resource/mod/NOTHING.yaml");
    WLModuleManager& modules = *WLModuleManager::Instance;
    const auto log = [&](const char* text) { modules.InvokeOnLoaded([text] { s_Log += text; }); };
    // Nothing is loading here, so the action runs inside the call.
    log("at once ");
    EXPECT_EQ(std::exchange(s_Log, ""), "at once ");

    TracedModule::WhileLoading = [&] {
        log("first ");
        log("second ");
    };
    // Deferred actions wait until the module has been shown, and run in the order they were added.
    EXPECT_EQ(Load("TRACED"), "load loaded shown first second ");

    TracedModule::WhileLoading = [&] {
        modules.InvokeOnLoaded([&] { modules.LoadModule("NOTHING"); });
        log("too late ");
    };
    // The first action starts another load, which discards those queued behind it, so "too late"
    // isn't logged.
    EXPECT_EQ(Load("TRACED"), "unload gone load loaded shown unload gone ");
    EXPECT_FALSE(modules.current());
}

TEST_F(Modules, MayKeepTheLoadingScreen)
{
    const auto load = [this] {
        Load("TRACED");
        Run(1); // It fades out.
        return WLModuleManager::Loading()->Show();
    };
    TracedModule::WhileLoading = [] { WLModuleManager::Instance->SkipAutoCloseLoading(true); };
    EXPECT_TRUE(load());
    EXPECT_FALSE(load()); // It counts once.
}

TEST_F(Modules, FollowTheTutorial)
{
    WLModuleManager& modules = *WLModuleManager::Instance;
    modules.SavedTraining({"TRACED", 1, false});
    // The unfinished tutorial takes precedence over the lobby that is asked for.
    modules.LoadModuleOrTraining(WLModuleManager::LOBBY);
    EXPECT_EQ(Finish(), "load loaded shown ");

    modules.LoadTraining({"TRACED", 9, false}, true); // Practice doesn't affect it.
    EXPECT_TRUE(modules.IsExerciseTraining());
    // Saving during practice is ignored, so step 1 remains both in memory and in the stored
    // settings.
    modules.SavedTraining({"TRACED", 2, true});
    EXPECT_EQ(modules.SavedTraining().Step, 1);
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_TRAINING),
              R"({"ModuleName":"TRACED","Step":1,"Finished":false})");
    // Coming from practice, this leads to the lobby, although the saved tutorial is still
    // unfinished.
    modules.LoadModuleOrTraining(WLModuleManager::LOBBY);
    Finish();
    EXPECT_TRUE(modules.IsIn(WLModuleManager::LOBBY));
    EXPECT_EQ(modules.Training().Step, 1); // The practice is over.
    modules.SavedTraining({"", 0, true});
    EXPECT_TRUE(modules.SavedTraining().Finished);
}

TEST_F(Modules, WhatOnlyTheLastOneUsedIsFreed)
{
    Load("TRACED");
    // A weak pointer watches the template without keeping it alive. It expires once the lobby has
    // replaced the module, provided nothing else still holds it.
    const std::weak_ptr<const Template> used = LoadAsset<Template>("resource/mod/TRACED");
    Load("LOBBY");
    EXPECT_TRUE(used.expired());
}

TEST_F(Modules, TheFontsPackageReplacesFallbacksByLocaleAlsoAfterARestart)
{
    const auto fallbacks = [] {
        std::string names;
        for (const Asset<Font>& font : TextDefaults::Get().Fallbacks)
            names += font->Name() + " ";
        return names;
    };
    EXPECT_EQ(fallbacks(), "module/fonts/new@ko_kr body module/fonts/new@th_th ");
    WLLocalization::Locale("th_th");
    WLModuleManager::Instance->Restart();
    EXPECT_EQ(Message(), "");
    // The font for the current locale moves from the last place to the first. Each name appears
    // once, so the restart has not added the package's fonts a second time.
    EXPECT_EQ(fallbacks(), "module/fonts/new@th_th module/fonts/new@ko_kr body ");
}

TEST_F(Modules, AnotherPlayerGetsNoRemindersOfTheLast)
{
    EXPECT_TRUE(WLModuleManager::Instance->enableNotification());
    StoredSettings::SetText("NotificationCacheIDs", "1,2");
    // Clearing the cached player data must also remove the stored reminder IDs.
    KSDataCache::Clear();
    EXPECT_FALSE(StoredSettings::Has("NotificationCacheIDs"));
}

TEST_F(StartUp, ThePushTokenIsKeptOnlyIfTheServiceIsComplete)
{
    struct FakeService final : PushService
    {
        void CheckDependencies(std::function<void(std::string)> done) override { done(Status); }
        std::string Status;
    };
    ExpectError("dependencies could not be resolved: outdated");
    // The incomplete service comes first, as a token kept from the complete one would otherwise
    // spoil its check.
    for (const auto& [status, kept] : {std::pair("outdated", ""), {"", "token"}}) {
        const auto service = std::make_shared<FakeService>();
        service->Status = status;
        PushMessaging::Service = service;
        m_World.Create("Push").Add<PushMessaging>();
        service->TokenReceived("token");
        EXPECT_EQ(WLClient::NotificationToken(), kept);
    }
    // The service is static, so the fake one must not remain for other tests.
    PushMessaging::Service = nullptr;
}
