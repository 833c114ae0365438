// Playing a dealt hand by touch.
#include "battle/hud/hand/player_hand.h"
#include "battle/scene/view_space.h"
#include "driver/object_query.h"
#include "kit/localization.h"
#include "tests/game/battle/battle_test.h"

namespace {

class HandTest : public BattleTest
{
protected:
    // Costs: 3, 5, 4, 4, 3.
    static constexpr std::int64_t GobPack = 208020, SiegeGrumm = 208120, OrbitalStrike = 207020, Sentry = 208420,
                                  Lancer = 208520, Heal = 207120, Frost = 207220;

    // With five crystals, against an opponent who does nothing.
    WLBattle& EnterField(KSGlobalEnum::RACE_TYPE race = KSGlobalEnum::RACE_TYPE::HUMAN, int side = 0)
    {
        const std::vector own = {GobPack, SiegeGrumm, OrbitalStrike, Sentry, Lancer, Heal};
        BattleSession session = Practice(own, own);
        session.MainID = WLBattlePlayerID::FromIndex(side);
        for (const int index : {0, 1}) {
            session.Setup.Players[index].Race = race;
            session.Players[index].AILevels.reset();
        }
        WLBattle& battle = Enter(session);
        // The starting units stay idle.
        for (KSWardlineAI* const unit : battle.Battle().Units.AliveAIs())
            unit->DeployTime = 1000;
        battle.OnEvent.Add(battle, [this](const BattleEvent& event) {
            if (event.Type == BattleEvent::Kind::CardPlayed)
                m_Played.push_back(event);
        });
        m_Game.Wait(0.5);
        return battle;
    }

    static Vec2 OnField(float x, float z) { return WLBattle::Instance->Scene().ScreenPointOf({x, 0, z}); }
    Vec2 CardAt(int slot)
    {
        return ObjectQuery::ScreenPointOf(m_Game.WaitFor("Hand/Slot" + std::to_string(slot))).value();
    }
    Vec2 MainSlot() { return ObjectQuery::ScreenPointOf(m_Game.WaitFor("Hand/MainSlot")).value(); }
    WLBattleCardSlotSet& Hand() { return *m_Game.WaitFor("Hands/Hand").Get<WLBattleCardSlotSet>(); }
    void WaitForPlays(std::size_t count)
    {
        m_Game.WaitUntil("the card to be played", [&] { return m_Played.size() == count; });
        m_Game.Wait(0.6);
    }
    void WaitForRaceCard() { m_Game.WaitFor("Hand/RaceCard/Ready", 60); }
    std::vector<WLBattleCrystal::State> Crystals()
    {
        std::vector<WLBattleCrystal::State> states;
        for (const WLBattleCrystal* const crystal : Hand().Object().GetInChildren<WLBattleCrystal>())
            states.push_back(crystal->state());
        return states;
    }

    std::vector<BattleEvent> m_Played;
};

TEST_F(HandTest, ADraggedCardShowsItsGhostsAndCostAndIsReplacedByTheNext)
{
    using enum WLBattleCrystal::State;
    EnterField();
    EXPECT_FALSE(m_Game.IsShown("OpponentHand"));
    m_Game.Press(CardAt(0));
    m_Game.MoveTo(OnField(4.4f, -10.4f));
    EXPECT_EQ(m_Game.WaitFor("Previews/Preview").ChildCount(), 3u);
    EXPECT_EQ(m_Game.Text("DeployInfo/Name"), "Gob Pack");
    EXPECT_EQ(Crystals(), (std::vector{Use, Use, Use, Full, Full, Progressive, Empty, Empty, Empty, Empty}));

    m_Game.Release();
    m_Game.Frame();
    EXPECT_EQ(m_Game.Text("Hand/Crystals/Count"), "2") << "reserved at once";
    EXPECT_EQ(m_Game.Text("CostPop/Cost"), "-3");
    WaitForPlays(1);
    EXPECT_EQ(ToVec3(m_Played[0].Position), Vec3(4.5f, 0, -10.5f));
    EXPECT_EQ(Hand().GetCardWithIndex(0).Card()->Data->Serial, Lancer);
    EXPECT_EQ(m_Game.PointOf("Hand/Slot0/Card"), CardAt(0));
    EXPECT_FALSE(m_Game.IsShown("Previews/Preview"));
    EXPECT_FALSE(m_Game.IsShown("Grid/Cells"));
}

TEST_F(HandTest, UnitsStayInTheOwnHalfAndSpellsGoAnywhereFromEitherSide)
{
    for (const int side : {0, 1}) {
        m_Played.clear();
        const float forward = side == 0 ? 1 : -1;
        EnterField(KSGlobalEnum::RACE_TYPE::HUMAN, side);
        m_Game.TapAt(CardAt(0));
        m_Game.TapAt(OnField(5.5f, 8.5f * forward));
        WaitForPlays(1);
        EXPECT_LT(m_Played[0].Position.z.ToFloat() * forward, 0) << side;

        m_Game.WaitForText("Hand/Crystals/Count", "4");
        m_Game.Press(CardAt(2));
        m_Game.MoveTo(OnField(1.5f, 4.5f * forward));
        m_Game.WaitFor("Aim/Range");
        m_Game.Shot("hand-spell");
        m_Game.Release();
        WaitForPlays(2);
        EXPECT_EQ(ToVec3(m_Played[1].Position), Vec3(1.5f, 0, 4.5f * forward));
    }
}

TEST_F(HandTest, OneCardMayWaitForOneCrystalAndTheOthersComeBack)
{
    EnterField();
    m_Game.Press(CardAt(0));
    m_Game.MoveTo(OnField(0, -10));
    m_Game.MoveTo(CardAt(2)); // cancelled
    m_Game.Release();
    m_Game.Wait(0.7);
    EXPECT_TRUE(m_Played.empty());

    m_Game.Drag(CardAt(0), OnField(0, -10), 0.1);
    m_Game.Drag(CardAt(1), OnField(0, -10), 0.1); // 2 of 5
    EXPECT_EQ(m_Game.Text("Messages/Refusal"), WLLocalization::Get(1500600014));
    m_Game.WaitForText("Hand/Crystals/Count", "3");
    m_Game.Drag(CardAt(3), OnField(5, -10), 0.1); // 3 of 4
    m_Game.Wait(0.2);
    EXPECT_EQ(m_Game.Text("NeedCost/Count"), "3/4");
    m_Game.Shot("hand-waiting");
    m_Game.Drag(CardAt(0), OnField(-5, -10), 0.1); // 3 of 3, but another waits
    WaitForPlays(2);
    m_Game.Wait(3);
    ASSERT_EQ(m_Played.size(), 2u);
    EXPECT_EQ(m_Played[1].Serial, Sentry);
    for (const int slot : {0, 1, 2, 3})
        EXPECT_EQ(m_Game.PointOf("Hand/Slot" + std::to_string(slot) + "/Card"), CardAt(slot));
    EXPECT_FALSE(m_Game.IsShown("DeployInfo"));
}

TEST_F(HandTest, TheBackKeyTakesACardBackBeforeItOffersToLeave)
{
    EnterField();
    for (const Vec2 start : {OnField(0, -10), CardAt(0)}) {
        m_Game.Press(CardAt(0));
        m_Game.MoveTo(start);
        m_Game.Back();
        m_Game.MoveTo(OnField(2, -10));
        m_Game.Release();
        m_Game.Wait(0.7);
        EXPECT_EQ(m_Game.Message(), "");
        EXPECT_TRUE(m_Played.empty());
        EXPECT_EQ(m_Game.PointOf("Hand/Slot0/Card"), CardAt(0));
    }
    m_Game.Back();
    EXPECT_NE(m_Game.WaitForMessage(1), "");
}

TEST_F(HandTest, ACardThatIsHeldAsTheWindowLosesTheFocusIsTakenBack)
{
    EnterField();
    for (const Vec2 place : {OnField(0, -10), MainSlot()}) {
        m_Game.Press(CardAt(0));
        m_Game.MoveTo(place);
        World::Current().Get<Input>().OnFocus(false);
        m_Game.Release();
        m_Game.Answer();
        m_Game.Wait(1);
        EXPECT_EQ(Hand().GetCardWithIndex(0).Card()->Data->Serial, GobPack);
    }
}

TEST_F(HandTest, DraggingDownTurnsACardThatHasAnSPForm)
{
    CoreObjects::Card::Resolve(GobPack)->SPCard(Frost);
    EnterField();
    for (const int slot : {0, 1}) {
        m_Game.Drag(CardAt(slot), CardAt(slot) + Vec2(0, 50));
        m_Game.Wait(1);
    }
    EXPECT_EQ(Hand().GetCardWithIndex(0).Card()->Data->Serial, Frost);
    EXPECT_EQ(Hand().GetCardWithIndex(1).Card()->Data->Serial, SiegeGrumm);
    m_Game.Drag(CardAt(0), OnField(0, 8));
    WaitForPlays(1);
    EXPECT_EQ(m_Played[0].Serial, Frost);
}

TEST_F(HandTest, TheHumanRaceCardSetsACardAsideToBePlayedForNothing)
{
    EnterField();
    m_Game.Drag(CardAt(0), MainSlot());
    EXPECT_EQ(m_Game.Text("Messages/Refusal"), WLLocalization::Get(1500600020));
    WaitForRaceCard();
    m_Game.Shot("hand-full");
    m_Game.TapAt(CardAt(1));
    m_Game.TapAt(MainSlot());
    m_Game.WaitForText("Hand/AmbushCard/Number", "0");
    EXPECT_FALSE(m_Game.IsShown("Hand/RaceCard/Face"));

    m_Game.Drag(MainSlot(), OnField(0, -10));
    WaitForPlays(2);
    EXPECT_EQ(m_Played[1].Serial, SiegeGrumm);
    EXPECT_TRUE(m_Game.IsShown("Hand/RaceCard/Face"));
    EXPECT_FALSE(m_Game.IsShown("Hand/RaceCard/Ready"));
}

TEST_F(HandTest, TheDevilCardAvoidsTheRiverAndTheFusionCardNeedsAMarkedUnit)
{
    EnterField(KSGlobalEnum::RACE_TYPE::DEVIL);
    WaitForRaceCard();
    m_Game.Drag(MainSlot(), OnField(2.5f, 0.5f));
    WaitForPlays(1);
    const KSBattleGrid& grid = WLBattle::Instance->Battle().Grid;
    EXPECT_FALSE(grid.CheckGrid(grid.FPointToGrid(m_Played[0].Position), KSBattleGrid::NotWalkable));

    constexpr std::int64_t Resonant = 4190;
    const BattleSimulation& battle = EnterField(KSGlobalEnum::RACE_TYPE::FUSION).Battle();
    KSWardlineAI& unit = *battle.Units.OfType(0, KSGlobalEnum::UNIT_TYPE::ARMY).front();
    unit.Buffs.BindBUFF(*battle.Tables.Skills.FindBuff(Resonant), nullptr, 1, 0);
    EXPECT_EQ(m_Game.Text("Hand/RaceCard/Charges"), "×1");
    m_Game.Drag(MainSlot(), OnField(7, 10));
    m_Game.Wait(1);
    EXPECT_EQ(m_Played.size(), 1u);

    m_Game.Press(MainSlot());
    m_Game.MoveTo(OnField(unit.Position.x.ToFloat(), unit.Position.z.ToFloat() - 1));
    m_Game.WaitFor("TwoPairs/Disc");
    m_Game.Shot("hand-fusion");
    m_Game.Release();
    WaitForPlays(2);
    EXPECT_EQ(m_Game.Text("Hand/RaceCard/Charges"), "×0");
}

TEST_F(HandTest, GoalsOpenTheFieldButNeverAllOfIt)
{
    auto& battle = const_cast<BattleSimulation&>(EnterField().Battle());
    const auto firstClosedRow = [&] {
        const KSBattleGrid zone = WLBattleGridVisual::ZoneOf(battle, {}, KSGlobalEnum::CARD_DEPLOY_RULE::NORMAL);
        int row = 0;
        while (row < zone.Rows() && !zone.CheckGrid({5, row}, KSBattleGrid::GetDefenceMask(0)))
            ++row;
        return row;
    };
    for (const int expected : {14, 19, 24, 24}) {
        EXPECT_EQ(firstClosedRow(), expected) << battle.Goal(0);
        battle.ScoreGoal(*battle.Units.OfType(1, KSGlobalEnum::UNIT_TYPE::ARMY).front());
    }
}

TEST_F(HandTest, AGuardLandsAroundTheCoreAndShowsItsMirrorGhost)
{
    constexpr std::int64_t DevilCore = 102000110, LancerUnit = 208510;
    CoreObjects::Card& guard = *CoreObjects::Card::Resolve(Lancer);
    guard.DeployRule(static_cast<int>(KSGlobalEnum::CARD_DEPLOY_RULE::DEVIL_ARMY));
    guard.MirrorPhantom(LancerUnit);
    auto& battle = const_cast<BattleSimulation&>(EnterField(KSGlobalEnum::RACE_TYPE::DEVIL).Battle());
    KSWardlineAI& core = battle.CreateSummonUnit({}, *battle.Tables.FindUnit(DevilCore), 1, 1, {4, 0, -11});
    m_Game.Drag(CardAt(0), OnField(-7, -3));
    WaitForPlays(1);
    m_Game.WaitForText("Hand/Crystals/Count", "3");

    m_Game.Press(CardAt(0));
    m_Game.WaitFor("Brief/Bubble", 1.5);
    m_Game.Wait(0.2);
    m_Game.Shot("hand-brief");
    m_Game.MoveTo(OnField(-7, -3));
    m_Game.Shot("hand-guard");
    EXPECT_FALSE(m_Game.IsShown("Brief/Bubble"));
    std::vector<float> ghosts;
    for (const SceneObject* const ghost : ObjectQuery::FindAll("Previews/Preview"))
        ghosts.push_back(ghost->Position().x);
    ASSERT_EQ(ghosts.size(), 2u);
    EXPECT_EQ(ghosts[0], -ghosts[1]);
    m_Game.Release();
    WaitForPlays(2);
    EXPECT_LE(glm::distance(ToVec3(m_Played[1].Position), ToVec3(core.Position)),
              battle.Tables.Config.DevilGuardsDeployRadius + 1);

    core.UnderAttack(nullptr, 100000, true);
    m_Game.Wait(0.5);
    const KSBattleGrid zone = WLBattleGridVisual::ZoneOf(battle, {}, KSGlobalEnum::CARD_DEPLOY_RULE::DEVIL_ARMY);
    EXPECT_TRUE(zone.CheckGrid(zone.FPointToGrid(m_Played[1].Position), KSBattleGrid::GetDefenceMask(0)));
}

TEST_F(HandTest, TheFieldBattleIsReachedFromThePracticeWindow)
{
    m_Game.Reach("field");
    m_Game.Shot("field");
    EXPECT_TRUE(m_Game.IsShown("Previews/Preview"));
    m_Game.Release();
    for (int picture = 0; picture < 3; ++picture) {
        m_Game.Wait(3);
        m_Game.Shot("field" + std::to_string(picture));
    }
    m_Game.Tap("Switches/Leave");
    m_Game.Answer(2);
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
}

TEST_F(HandTest, ThePartnersHandAndAimShowButNotTheOpponents)
{
    BattleSession session = BattleSession::ForScenario("two-against-two");
    for (BattleSetup::Player& player : session.Setup.Players)
        player.Deck = BattleSession::ForScenario("field").Setup.Players[0].Deck;
    for (BattleSession::Player& player : session.Players)
        player.AILevels.reset();
    WLBattle& battle = Enter(session);
    const auto aim = [&](int player, KSLSAction::Type type) {
        battle.Send(KSLSAction::CreateAt(WLBattlePlayerID::FromIndex(player), type, 3, 4, KSLSAction::Card{}));
        m_Game.Wait(1);
        return m_Game.IsShown("PartnerCard");
    };
    EXPECT_FALSE(aim(3, KSLSAction::Type::CardShowDeployHint));
    EXPECT_TRUE(aim(2, KSLSAction::Type::CardShowDeployHint));
    m_Game.Shot("hand-partner");
    EXPECT_FALSE(aim(2, KSLSAction::Type::CardHideDeployHint));
    EXPECT_TRUE(m_Game.IsShown("PartnerHand"));
    EXPECT_FALSE(m_Game.IsShown("OpponentHand") || m_Game.IsShown("SecondOpponentHand"));
}

TEST(TwoPairsTest, DiscsLieOnUnitsOrBetweenTheClosestPairs)
{
    const struct
    {
        std::vector<float> Units;
        int Count;
        std::vector<float> Discs;
    } cases[] = {
        {{0, 9}, 1, {0, 9}},    {{0, 2, 7}, 2, {1}}, {{0, 3, 10, 11}, 2, {10.5f, 1.5f}},
        {{0, 2, 3}, 2, {2.5f}}, {{0, 4}, 2, {}},     {{0, 1}, 3, {}},
        {{0, 1}, 0, {}},
    };
    for (const auto& test : cases) {
        std::vector<Vec3> units;
        for (const float x : test.Units)
            units.emplace_back(x, 0, 0);
        std::vector<float> discs;
        for (const KSTwoPairsManager::Disc& disc : KSTwoPairsManager::DiscsAround(units, test.Count, 3))
            discs.push_back(disc.Centre.x);
        EXPECT_EQ(discs, test.Discs) << &test - cases;
    }
}

} // namespace
