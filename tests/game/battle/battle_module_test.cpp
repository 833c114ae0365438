// Battles against the AI, for each kind of session, from start to exit.
#include "engine/audio/mixer.h"
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "tests/game/battle/battle_test.h"

#include <SDL_mixer.h>

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#else
#include <malloc.h>
#endif

namespace {

constexpr std::int64_t FirstStage = 310010;

// The mixer keeps a sound until the device has played it in real time, which would blur the count.
std::size_t HeapBytes()
{
    Mix_HaltChannel(-1);
    Mixer::Get().Release(Mixer::Get().Take(nullptr));
#ifdef __SANITIZE_ADDRESS__
    return __sanitizer_get_current_allocated_bytes(); // It replaces malloc, whose own counters stay at zero.
#else
    return mallinfo2().uordblks + mallinfo2().hblkhd; // Large blocks are mapped separately.
#endif
}

TEST_F(BattleTest, AMissionIsFoughtAgainstItsCardsInItsArena)
{
    const WLBattle& battle = Enter(BattleSession::ForMission("place", {"Mission", 310060}));

    EXPECT_EQ(battle.Session().Scene, "PVP_Battle002");
    EXPECT_EQ(battle.Session().OpponentPlayer().Name, "Enemy Team");
    const auto cards = battle.Session().BattleCoObj()->Cards();
    ASSERT_FALSE(cards.empty());
    for (std::size_t slot = 0; slot < cards.size(); ++slot) {
        const UnitView& view = *m_Game.WaitFor("Units/Enemy" + std::to_string(slot + 1)).Get<UnitView>();
        EXPECT_EQ(view.Unit().Card->Serial, cards[slot].Card);
    }
    EXPECT_TRUE(m_Game.IsShown("Units/Player4"));
}

TEST_F(BattleTest, TrainingBattlesAreAlwaysTheSame)
{
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_IS_AUTO, BattleKind::Training), 1);
    std::vector<std::uint64_t> hashes;
    for (const int frameRate : {30, 17}) {
        m_Game.FrameRate(frameRate);
        const WLBattle& battle = Enter(BattleSession::ForTraining({.PlayerID = 610020, .NpcID = 610010}));
        WaitForResult();
        hashes.push_back(battle.Battle().Hash());
    }
    EXPECT_EQ(hashes[0], hashes[1]);
}

TEST_F(BattleTest, ATrainingOnTheFieldDealsItsCardsInOrderAgainstAnOpponentWhoOnlySendsUnits)
{
    const BattleSimulation& battle = Enter(BattleSession::ForTraining({.PlayerID = 610210, .NpcID = 610220})).Battle();
    const PlayerBattleCards& cards = battle.Cards.GetPlayerCards({});
    EXPECT_EQ(cards.HandCards[1]->Data->Serial, 208020);
    EXPECT_TRUE(cards.HandCards[1]->SPCard);
    EXPECT_EQ(std::pair(battle.GoalFinal(0), battle.GoalFinal(1)), std::pair(1, 3));
    const int atStart = battle.Units.Count();
    m_Game.Wait(15);
    EXPECT_GT(battle.Units.Count(), atStart);
}

TEST_F(BattleTest, WithoutItsOpponentOrArenaABattleLeadsBackToTheLobby)
{
    ExpectError("mission not found");
    ExpectError("opponent not found");
    ExpectError("scene/Nowhere.yaml");
    ExpectError("cannot Load Nowhere");
    BattleSession homeless = BattleSession::ForMission("", {"Mission", FirstStage});
    homeless.Scene = "Nowhere";

    for (const BattleSession& session :
         {BattleSession::ForMission("", {"Mission", 1}), BattleSession::ForPVP(), homeless}) {
        WLBattle::Start(session);
        EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(1600009001));
        m_Game.Answer();
        WaitForLobby();
        EXPECT_FALSE(m_Game.IsShown("BattleScene"));
    }
}

TEST_F(BattleTest, AMatchsStageFollowsFromItsFirstPlayerOrItsID)
{
    using enum WLClient::MatchType;
    BattleSession session = Practice({Grumm}, {Gob});
    session.Players[0].Trophy = 700;
    session.Players[1].Trophy = 2000;
    session.MatchID = -19;
    for (const auto& [type, stage] :
         {std::pair(NormalGame, 3), {ProtectedNormalGame, 3}, {LeagueGame, 5}, {NonMatchGame, 5}, {NormalGame2v2, 0}})
    {
        session.MatchType = type;
        EXPECT_EQ(session.GetStageIndex(7), stage) << static_cast<int>(type);
    }
}

TEST_F(BattleTest, LosingFocusAsksAndPausesTheBattleAndLeavingLosesIt)
{
    const WLBattle& battle = Enter(Practice({Grumm}, {Gob}));
    World::Current().Get<Input>().OnFocus(false);
    m_Game.WaitForMessage();
    const int frame = battle.Battle().GameFrame();
    m_Game.Wait(2);
    EXPECT_EQ(battle.Battle().GameFrame(), frame);

    m_Game.Answer(1);
    m_Game.Wait(1);
    EXPECT_GT(battle.Battle().GameFrame(), frame);

    m_Game.Back();
    m_Game.Answer(2);
    WaitForResult();
    EXPECT_TRUE(battle.IsAbort());
    EXPECT_FALSE(battle.HasWon());
}

TEST_F(BattleTest, WhoeverIsOnTheWayToAnEnemyStopsWhileThePlayerIsAskedWhetherToLeave)
{
    WLBattle& battle = Enter(Practice({Gnasher}, {Grumm}));
    battle.BattleAuto();
    const UnitView& own = *m_Game.WaitFor("Units/Player1").Get<UnitView>();
    const Vec3 start = own.Position();
    m_Game.WaitUntil("its leap", [&] { return glm::distance(own.Position(), start) > 0.5f; });
    m_Game.Back();
    m_Game.WaitForMessage();
    const Vec3 place = own.Position();
    m_Game.Wait(2);
    EXPECT_EQ(own.Position(), place);
    m_Game.Answer();
    m_Game.Wait(0.2);
    EXPECT_NE(own.Position(), place);
}

TEST_F(BattleTest, TimeGoesOnAfterTheQuestionWhetherToLeaveWhateverElseHadStoppedIt)
{
    const WLBattle& battle = Enter(Practice({Grumm}, {Gob}));
    Time::Scale(0); // As a story does, or a social network's page over the game.
    m_Game.Back();
    m_Game.WaitForMessage();
    Time::Scale(1);
    const int frame = battle.Battle().GameFrame();
    const double time = Time::Now();
    m_Game.Wait(1);
    EXPECT_NEAR(Time::Now(), time, 0.05);
    EXPECT_EQ(battle.Battle().GameFrame(), frame);
    m_Game.Answer();
    m_Game.Wait(1);
    EXPECT_GT(battle.Battle().GameFrame(), frame);
}

TEST_F(BattleTest, ABattleThatOpensUnseenWaitsForThePlayer)
{
    World::Current().Get<Input>().OnFocus(false);
    WLBattle::Start(Practice({Grumm}, {Gob}));
    const WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    m_Game.Wait(2);
    EXPECT_EQ(battle.Battle().GameFrame(), 0);
    m_Game.Answer();
    m_Game.Wait(1);
    EXPECT_GT(battle.Battle().GameFrame(), 0);
}

TEST_F(BattleTest, NobodyIsAskedToGiveUpOnceTheLastEnemyHasFallen)
{
    BattleSession session = Practice({Gnasher, Grumm}, {Gob});
    session.Setup.Players[0].IsAI = true;
    for (CoreObjects::ScriptedCard& card : session.Setup.Players[0].Deck)
        card.Level = 10;
    const WLBattle& battle = Enter(std::move(session));
    m_Game.WaitUntil("the decision", [&] { return battle.Battle().IsBattleFinish(); });
    ASSERT_FALSE(battle.Battle().IsOver());
    m_Game.Back();
    m_Game.Wait(0.5);
    EXPECT_EQ(m_Game.Message(), "");
    WaitForResult();
    EXPECT_TRUE(battle.HasWon());
}

TEST_F(BattleTest, TheVerdictComesWithoutMusicAndTheLobbysGoesOnAfterwards)
{
    const AudioSource& music = *m_Game.WaitFor("MASTER/BGM").Get<AudioSource>();
    const double before = music.Second();
    for (const bool wins : {true, false}) {
        BattleSession session = Practice({Gnasher, Grumm}, {Gob});
        session.Setup.Players[0].IsAI = true;
        for (CoreObjects::ScriptedCard& card : session.Setup.Players[0].Deck)
            card.Level = 10;
        const WLBattle& battle = Enter(std::move(session));
        m_Game.Wait(1);
        EXPECT_EQ(music.Sound()->Name(), "music/battle");
        if (!wins) {
            m_Game.Back();
            m_Game.Answer(2);
        }
        m_Game.WaitFor("BATTLE/Verdict", 600);
        m_Game.Wait(0.1);
        EXPECT_EQ(battle.HasWon(), wins);
        EXPECT_FALSE(music.IsPlaying());
        m_Game.Tap("BATTLE_RESULT/Continue");
        WaitForLobby();
        m_Game.Wait(2);
        EXPECT_EQ(music.Sound()->Name(), "music/lobby");
        EXPECT_GT(music.Second(), before + 10);
    }
}

TEST_F(BattleTest, AutoAndSpeedAreKeptForTheNextBattleOfTheKindButNotForTheLobby)
{
    WLBattle& first = Enter(Practice({Grumm}, {Gob}));
    first.BattleAuto();
    first.BattleSpeedUp();
    first.Quit();
    WaitForLobby();
    EXPECT_EQ(Time::Scale(), 1);

    const WLBattle& second = Enter(Practice({Grumm}, {Gob}));
    EXPECT_TRUE(second.Battle().Player(second.Session().MainID).IsAuto);
    const int frame = second.Battle().GameFrame();
    m_Game.Wait(1);
    EXPECT_NEAR(second.Battle().GameFrame() - frame, 64, 4);

    BattleSession other = Practice({Grumm}, {Gob});
    other.Kind = BattleKind::PVP;
    const WLBattle& third = Enter(std::move(other));
    EXPECT_FALSE(third.IsAuto());
    EXPECT_EQ(third.TimeScale(), 1);
}

TEST_F(BattleTest, AReplayShowsTheSameBattleAndIsLeftAtOnce)
{
    StoredSettings::SetText("GuideSystem:FirstPveVictory", "open");
    BattleSession session = Practice({Grumm, Vega}, {Gob, Sporg});
    session.Kind = BattleKind::Replay;
    session.Turns.resize(30);
    session.Turns[20].ActionList = {KSLSAction::CreateAuto({}, true)};
    WLBattle& battle = Enter(session);
    battle.Send(KSLSAction::CreateAuto({}, false));

    BattleSimulation expected(battle.Battle().Tables, session.Setup);
    for (std::size_t turn = 0; !expected.IsOver(); ++turn)
        expected.PlayTurn(turn < session.Turns.size() ? session.Turns[turn] : KSLSActionList{});
    WaitForResult();
    EXPECT_EQ(battle.Battle().Hash(), expected.Hash());

    Enter(session);
    m_Game.Back();
    WaitForLobby();
}

TEST_F(BattleTest, TenBattlesInARowLeakNothing)
{
    struct Census
    {
        std::size_t Components, Tasks, Bytes;
    };
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_IS_AUTO, BattleKind::Practice), 1);
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP, BattleKind::Practice), 2);
    // Counted at the first frame of each battle. Without the lobby in between, the heap can be compared closely.
    const BattleSession session = Practice({Gnasher, ScrapCannon, Sporg}, {Gob});
    const auto fight = [&] {
        Enter(session);
        World& world = World::Current();
        const Census census{world.Root().GetInChildren<Component>(true).size(), world.Tasks().Count(), HeapBytes()};
        WaitForResult();
        return census;
    };

    fight(); // Fills the caches.
    // The heap moves between two levels half a megabyte apart, so the peaks of both halves are compared.
    const auto peakOf = [&](int battles) {
        Census peak{};
        for (int battle = 0; battle < battles; ++battle) {
            const Census census = fight();
            peak = {census.Components, census.Tasks, std::max(peak.Bytes, census.Bytes)};
        }
        return peak;
    };
    const Census before = peakOf(5), after = peakOf(4);

    EXPECT_EQ(after.Components, before.Components);
    EXPECT_EQ(after.Tasks, before.Tasks);
    constexpr std::size_t Slack = 64 * 1024; // for the log and the allocator's own caches
    EXPECT_LT(after.Bytes, before.Bytes + Slack);
}

TEST_F(BattleTest, TenBattlesWithTheLobbyInBetweenLeakNothing)
{
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_IS_AUTO, BattleKind::Practice), 1);
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP, BattleKind::Practice), 2);
    // The map creates only a few of its places a second, and only in the lobby. That would look like a leak.
    m_Game.Wait(180);

    std::vector<std::size_t> components, tasks, bytes;
    for (int battle = 0; battle < 10; ++battle) {
        Enter(Practice({Gnasher, ScrapCannon, Sporg}, {Gob}));
        WaitForResult();
        m_Game.Tap("BATTLE_RESULT/Continue");
        m_Game.Reach("lobby");
        m_Game.Wait(5);

        // An alien's place counts as one, as the aliens on it change with time. So do the sounds that play at once.
        const SceneObject& aliens = m_Game.WaitFor("Places/Aliens");
        components.push_back(World::Current().Root().GetInChildren<Component>(true).size() -
                             aliens.GetInChildren<Component>(true).size() + aliens.ChildCount() -
                             m_Game.WaitFor("MASTER/SE").GetInChildren<Component>(true).size());
        tasks.push_back(World::Current().Tasks().Count());
        bytes.push_back(HeapBytes());
    }

    EXPECT_EQ(components.back(), components[1]);
    EXPECT_EQ(tasks.back(), tasks[1]);
    // In the lobby the heap goes up and down by megabytes. A leak would show in most battles, so the medians of both
    // halves are compared.
    constexpr std::size_t Half = 5, SlackPerBattle = 400 * 1024;
    std::sort(bytes.begin(), bytes.begin() + Half);
    std::sort(bytes.begin() + Half, bytes.end());
    EXPECT_LT(bytes[Half + Half / 2], bytes[Half / 2] + Half * SlackPerBattle);
}

} // namespace
