// How hard the shipped missions are, by battles on auto without a screen.
#include "battle/session/battle_session.h"
#include "datacenters/campaign.h"
#include "datacenters/game_config.h"
#include "simulation/lockstep/battle_scenario.h"
#include "tests/game/game_test.h"

namespace {

struct DifficultyTest : GameTest
{
    void SetUp() override
    {
        m_Game.Reach("lobby");
        m_Tables.emplace(KSGameConfigDataCenter::GConfig());
    }

    bool WinsOnAuto(const BattleSession& session) const
    {
        BattleRunner runner(*m_Tables, session.Setup, {});
        runner.Turns.AddAction(KSLSAction::CreateAuto(session.MainID, true));
        while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
        }
        return runner.Battle().Winner() == session.MainSide();
    }

    // Of decks that anybody has after a few walks: common cards.
    double WinRate(std::int64_t mission, int cardLevel, bool haveAbilities, int seeds = 2) const
    {
        constexpr std::int64_t Decks[][4] = {{205020, 202320, 201020, 202220}, {205320, 201120, 201020, 201220},
                                             {205020, 203120, 202120, 202220}, {205320, 202320, 201420, 201220},
                                             {205020, 201120, 204420, 202220}, {205320, 203120, 201020, 203320}};
        BattleSession session = BattleSession::ForMission("", {"Mission", mission});
        int battles = 0, wins = 0;
        for (const auto& deck : Decks) {
            session.Setup.Players[0].Deck.clear();
            for (const std::int64_t card : deck)
                session.Setup.Players[0].Deck.push_back({card, cardLevel, haveAbilities});
            for (session.Setup.Seed = 1; session.Setup.Seed <= seeds; ++session.Setup.Seed, ++battles)
                wins += WinsOnAuto(session);
        }
        return static_cast<double>(wins) / battles;
    }

    std::optional<BattleTables> m_Tables;
};

} // namespace

TEST_F(DifficultyTest, TheStarterDeckWinsTheFirstFiveStagesOnAutoWhateverTheSeed)
{
    for (int stage = 0; stage < 5; ++stage) {
        BattleSession session = BattleSession::ForMission("", KSGameTools::CampaignStages().at(stage)->ID());
        for (session.Setup.Seed = 1; session.Setup.Seed <= 10; ++session.Setup.Seed)
            EXPECT_TRUE(WinsOnAuto(session)) << "stage " << stage + 1 << ", seed " << session.Setup.Seed;
    }
}

TEST_F(DifficultyTest, NoStageFromTheFifteenthOnIsHarderThanTheNextTwo)
{
    constexpr double Tolerance = 0.1;
    std::vector<double> rates; // Of all battles with cards from level 7 to 10.
    for (const CoreObjects::Mission* const stage : KSGameTools::CampaignStages()) {
        double sum = 0;
        for (int level = 7; level <= 10; ++level)
            sum += WinRate(stage->SerialNumber(), level, true, 6);
        rates.push_back(sum / 4);
    }
    for (std::size_t i = 14; i + 2 < rates.size(); ++i)
        EXPECT_GE(rates[i] + Tolerance, std::min(rates[i + 1], rates[i + 2])) << "stage " << i + 1;
    EXPECT_NEAR(rates[19], (rates[18] + rates[20]) / 2, Tolerance) << "stage 20 is a wall";
}

TEST_F(DifficultyTest, EachMissionIsWonAtItsCardLevelAndLostTwoLevelsBelow)
{
    const struct
    {
        std::int64_t Mission;
        int CardLevel;
        int PlayerLevel = 1;
        bool HaveAbilities = false;
    } missions[] = {// clang-format off
        // Stages 6 to 15
        {310060, 2}, {310070, 3}, {310080, 3}, {310090, 4}, {310100, 5},
        {310110, 6}, {310120, 6}, {310130, 8}, {310140, 8}, {310150, 8},
        // From there on, the special abilities are needed, too.
        {310180, 8, 1, true}, {310220, 9, 1, true}, {310250, 9, 1, true}, {310270, 10, 1, true},
        // Outposts
        {330010, 1}, {330020, 2}, {330030, 3}, {330040, 4},
        // Bosses
        {335010, 3}, {335020, 5}, {335030, 7}, {335040, 9},
        // Bounties grow with the player.
        {340010, 1}, {340020, 2, 5}, {340030, 4, 9}, {340040, 6, 13}, {340050, 1}, {340050, 8, 20}, {340060, 7, 15}}; // clang-format on
    for (const auto& mission : missions) {
        SCOPED_TRACE(mission.Mission);
        EditPlayer([&](ServerPlayer& player) { player.Account.Level(mission.PlayerLevel); });
        EXPECT_GE(WinRate(mission.Mission, mission.CardLevel, mission.HaveAbilities), 0.5);
        if (mission.CardLevel > 2) {
            EXPECT_LT(WinRate(mission.Mission, mission.CardLevel - 2, mission.HaveAbilities), 0.5);
        }
    }
}
