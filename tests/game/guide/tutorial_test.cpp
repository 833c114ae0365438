// The whole tutorial, played by somebody who only looks at the screen, whatever comes between. Each test ends in an
// ordinary game.
#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "capture/capture_guide.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "driver/follower.h"
#include "driver/random_input.h"
#include "driver/stops/battle_stops.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/image.h"
#include "guide/window/gesture.h"
#include "guide/window/pulsing.h"
#include "guide/window/selectable_cover.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "kit/tools/object_query.h"
#include "map/location/gps_interface.h"
#include "server/economy/goods.h"
#include "tests/game/game_test.h"
#include "tests/game/guide/midnights.h"
#include "ui/widgets/transform_restorable.h"

#include <cstdlib>
#include <set>

using namespace Guides;

namespace {

struct TutorialTest : GameTest
{
    ~TutorialTest() override { GpsInterface::SimulationStart.reset(); }

    void Graduate(std::function<void(const std::string&)> afterStep = {})
    {
        m_Game.PlayTutorial();
        m_Game.Launch();
        Follower player(m_Game);
        player.AfterStep = std::move(afterStep);
        player.PlayUntil("the end of the tutorial", [] { return DataCenter::Account().Tutorial_Steps() >= 500; });
        player.AfterStep = nullptr;
        player.PlayToEnd();
        ExpectNoTrace();
        const auto chests = NumberLists::Values(Player().Account.TutorialRecord());
        EXPECT_FALSE(chests.empty());
        EXPECT_EQ(std::set(chests.begin(), chests.end()).size(), chests.size()); // Each was granted once.
    }

    void ExpectNoTrace()
    {
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_FALSE(CaptureGuide::IsOn()); // The next capture can be lost.
        const auto count = []<class... T>(std::type_identity<T>...) {
            return (World::Current().Root().GetInChildren<T>().size() + ...);
        };
        EXPECT_EQ(count(std::type_identity<UIGesture>(), std::type_identity<UIPulsing>(),
                        std::type_identity<UIGuideSelectableCover>(), std::type_identity<TransformRestorable>()),
                  0u);
        EXPECT_EQ(ObjectQuery::Find("GuideLayer/Cover")->Get<Image>()->Tint().A, 0);
        for (const char* const page : {"Shop", "Cards", "Avatar", "Town"}) {
            m_Game.Tap(Format("PageBar/{0}", page));
            Follower(m_Game).PlayToEnd(); // From the second day on, the shop teaches something.
        }
    }
};

TEST_F(TutorialTest, IsPlayedUprightInEnglish) { Graduate(); }

TEST_F(TutorialTest, IsPlayedWideInGerman)
{
    Language("de_dd");
    m_Game.Resize({1600, 900});
    Graduate();
}

// Where the map's data ends and streets are generated.
TEST_F(TutorialTest, IsPlayedOnGeneratedStreets)
{
    GpsInterface::SimulationStart = LatLng{52.52, 13.40};
    Graduate();
}

TEST_F(TutorialTest, IsPlayedWhereNothingIsInReach)
{
    GpsInterface::SimulationStart = LatLng{48, -30}; // At sea.
    Graduate();
}

TEST_F(TutorialTest, SurvivesALinkThatBreaksAtEveryRequest)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    CutAtEachRequest();
    Graduate();
}

// Five frames a second, every answer eight seconds late, and midnight after each new step.
TEST_F(TutorialTest, EndsOnASlowDeviceWithASlowServerAndManyMidnights)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    DelayAnswers(8);
    m_Game.FrameRate(5);
    Graduate(MidnightAfterEachStep(m_Game));
}

TEST_F(TutorialTest, GoesOnAfterALostStageAndWithFullChestSlots)
{
    bool isFull = false, isLost = false;
    Graduate([&](const std::string&) {
        if (!isFull && WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY)) {
            isFull = true;
            EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"ChestConfig", 520001001}, 4}}}); });
        } else if (!isLost && WLBattle::Instance && WLBattle::Instance->Session().Kind == BattleKind::Mission) {
            isLost = true;
            BattleStops::WaitUntilRunning(m_Game);
            GuideFlags::Close(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY); // Otherwise it can't be left, only lost.
            m_Game.Tap("Switches/Leave");
            m_Game.Answer(2);
            m_Game.WaitFor("BATTLE_RESULT/Continue");
            StoredSettings::SetText(GuideFlags::SettingOf(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY), "open");
        }
    });
    EXPECT_TRUE(isFull && isLost);
}

TEST_F(TutorialTest, TheOpenFieldsTrainingIsPlayedToo)
{
    m_Game.Reach("field-training");
    Follower(m_Game).PlayToEnd();
    ExpectNoTrace();
}

// Random taps, keys and walks after each step; every other one with late answers. STARWATCH_MONKEY_SEED=9 tries others.
struct DisturbedTutorial : TutorialTest, testing::WithParamInterface<int>
{
};

TEST_P(DisturbedTutorial, LeadsOnAllTheSame)
{
    const char* const chosen = std::getenv("STARWATCH_MONKEY_SEED");
    const int first = chosen ? std::atoi(chosen) : GetParam();
    m_Game.PlayTutorial();
    m_Game.Launch();
    DelayAnswers(first % 2 == 0 ? 8 : 0);
    Graduate([this, seed = 1000 * first](const std::string&) mutable {
        PlayAtRandom(m_Game, static_cast<unsigned>(seed++), 1);
    });
}
INSTANTIATE_TEST_SUITE_P(Seed, DisturbedTutorial, testing::Values(7, 18));

// Closed and started again once after each step. The tests share them, since each start takes its time.
struct InterruptedTutorial : TutorialTest, testing::WithParamInterface<int>
{
    static constexpr int Shares = 4;
};

TEST_P(InterruptedTutorial, GoesOnWhereItWas)
{
    std::set<std::string> seen;
    Graduate([&](const std::string& deed) {
        if (seen.insert(deed).second && static_cast<int>(seen.size()) % Shares == GetParam()) {
            m_Game.Close();
            m_Game.Launch();
        }
    });
}
INSTANTIATE_TEST_SUITE_P(Share, InterruptedTutorial, testing::Range(0, InterruptedTutorial::Shares));

} // namespace
