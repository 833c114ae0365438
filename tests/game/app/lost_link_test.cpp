// What spends or grants something takes effect once, wherever the link breaks, and the player gets its answer and its
// rewards. A new request needs a line in s_Requests.
#include "coreobjects/records/arenas.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"

#include "datacenters/chests/chest_rules.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "lobby/goods/goods_look.h"
#include "lobby/lobby_work.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "server/guilds/card_donations.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/house_guilds.h"
#include "server/leagues/league_matches.h"
#include "server/leagues/leagues.h"
#include "server/matches/trophies.h"
#include "server/people/mailbox.h"
#include "server/pvp/house_accounts.h"
#include "server/rewards/gift_codes.h"
#include "server/shop/shop_stock.h"
#include "tests/game/game_test.h"

namespace {

using namespace CoreObjects;
using namespace WLClient;

constexpr std::int64_t Vega = 202320, Aquila = 206320, Feather = 142206320, Cells = 141000010, Tissue = 141000020,
                       Scanner = 570010, Stage = 310010, AssignedMission = 320050;

// Prepare fills these on the server's side, and the requests below read them on the client's. That
// works because both run in this process.
std::string s_GiftCode;
std::uint64_t s_Mail;
std::int64_t s_Rival, s_Energy; // An account, and what the shop sells.
std::int64_t s_League;

// Where the rival wants cards, and the chest's reward waits.
void EnterGuildOfRival(ServerPlayer& player)
{
    // s_Rival must name an account with a guild by now, as both results are followed unchecked.
    const ServerPlayer& rival = *player.Server.Accounts.Find(s_Rival);
    CoreObjects::Guild& guild = *GuildOf(rival);
    GuildMembers::Enter(player, guild, EGuildIdentity::Trainee);
    // Asks for 12 cards, so there is room for the 2 that the donation below gives.
    CardDonations::Ask(rival, guild, Vega, 12, player.Server.UtcSeconds());
    guild.ChestRecord(KSGuildChestDataCenter::ToChestRecord({{player.ID(), {5, 530011}}}));
}

// Another league each time. It is over when the player is to collect its prizes.
void PrepareLeague(ServerPlayer& player, std::int16_t op)
{
    GameServer& server = player.Server;
    // The player may still be in the league of an earlier run.
    Leagues::Leave(player);
    player.Account.HighestTrophy(5000);
    const NetLeagueCreate settings{
        "Cup " + std::to_string(server.Random() % 1'000'000), "", R"(["All"])", 3600, 0, 0, ""};
    Leagues::League& league = Leagues::Create(*server.Accounts.Find(s_Rival), settings);
    // The join request uses this number, and the create request takes it as a name, which thereby
    // differs from run to run.
    s_League = league.SerialNumber();
    // For the other requests the player stays outside, since joining is one of them.
    if (op != NetLeagueGetReward::Op)
        return;
    const int now = server.UtcSeconds();
    // The league has to be running for the player to join and win a match in it.
    Leagues::Schedule(server, league, now, 1);
    Leagues::Join(player, league, 0);
    LeagueMatches::Settle(player, nullptr, MatchOutcome::Victory, now);
    // Moved two seconds back with the same length of 1, the league ended a second ago, and the
    // victory in it has earned something.
    Leagues::Schedule(server, league, now - 2, 1);
}

// Makes the request possible.
void Prepare(ServerPlayer& player, std::int16_t op)
{
    CoreObjects::Account& account = player.Account;
    ServerRecords& records = player.Server.Records;
    // Granted anew before each run, so what earlier runs have spent is never missing.
    Grant(player, {.Gold = 100'000,
                   .Stones = 10'000,
                   .Tickets = 100,
                   .Things = {{{"Card", Vega}, 500},
                              {{"Card", Aquila}, 1},
                              {{"Item", Feather}, 50},
                              {{"Item", Cells}, 500},
                              {{"Item", Tissue}, 50},
                              {{"Lure", Scanner}, 5}}});
    // An earlier run may have activated it. This comes after the grant, which makes sure that the
    // player has the card.
    records.FindByTemplate<CardEntity>(account.CardBackpack(), Vega)->IsSPActivated(false);
    account.ChestDailyFreeStartDate(0);
    // The reset needs a chest whose crowns are claimed; for all other requests the count begins at
    // zero.
    account.ChestDailyCrownCount(op == NetResetDailyCrownChest::Op ? ChestRules::CrownsClaimed : 0);
    account.MissionRecord(R"({"310010":[3],"310020":[3],"310030":[3],"310040":[3],"310050":[3]})");
    account.StreakChest(1);
    account.LoginRewardReceived(false);
    account.SeasonReward(ArenaConfig::OfArena(1)->ChestID());
    account.MissionAssignReplaceCount(1);
    auto& mission = records.Make<MissionEntity>();
    mission.Template(AssignedMission);
    mission.Count(99);
    // Replaces the whole backpack, so that OwnMission, which takes the first, finds this mission
    // and not one from an earlier run.
    account.MissionAssignBackpack({mission.ID()});
    // The first one, because OwnAchievement asks for the first as well.
    records.AllIn<AchievementEntity>(account.Achievements())[0]->HasReward(true);

    s_GiftCode = "GIFT" + std::to_string(player.Server.Random()); // It works once.
    IssueGiftCode(player.Server, s_GiftCode, 520101001);
    s_Mail = SendMail(player, {.Title = "Gift", .Message = "", .Gifts = {{{"ChestConfig", 520101001}, 1}}});
    s_Energy = ShopStock::Of(player).Find(EShopType::AP)->Articles[0].ID;

    // Must come before the search below, which needs a house account with a guild. If there are
    // several, the last one found becomes the rival.
    HouseGuilds::CreateIfMissing(player.Server);
    for (const auto& [id, account] : player.Server.Accounts.All())
        if (HouseAccounts::Contains(account) && GuildOf(account))
            s_Rival = account.ID();
    // Creating a guild is only possible without one, and for the others the player enters the
    // rival's again.
    if (GuildOf(player))
        GuildMembers::Leave(player);
    if (op != NetGuildCreate::Op)
        EnterGuildOfRival(player);
    // Comes last because the league is created by the rival, who is only known now.
    PrepareLeague(player, op);
}

// What the requests spend and grant.
std::int64_t Belongings(const ServerPlayer& player)
{
    // Adds everything up with different weights, so that a price and a gain don't cancel out: 100
    // diamonds less and 5000 gold more give -700 + 5000 = 4300. Cards aren't included. A request
    // in s_Requests has to change at least one of the things counted here, or Run sees no effect.
    const CoreObjects::Account& account = player.Account;
    std::int64_t sum = account.Gold() + account.Diamond() * 7L + account.Tickets() * 1001L +
                       account.BattleCount() * 10'007L + static_cast<std::int64_t>(CountMail(player)) * 10'000'019;
    for (const ItemEntity* const item : player.Server.Records.AllIn<ItemEntity>(account.ItemBackpack()))
        sum += item->Count() * 100'003L;
    for (const LureEntity* const lure : player.Server.Records.AllIn<LureEntity>(account.LureBackpack()))
        sum += lure->Count() * 1'000'003L;
    return sum;
}

// The types come from the request function alone, since type_identity_t keeps the other arguments
// out of the deduction; so a plain 1 or "Comets" converts. They are taken by value because the
// routine goes on after the caller's temporaries are gone.
template <class Operation, class... Params>
RoutineOf<ErrorCode> Ask(Operation (*request)(Params...), std::type_identity_t<std::decay_t<Params>>... with)
{
    const auto answer = co_await RequestAnswerOnce(request, std::move(with)...);
    co_return answer.error();
}

// This and the next three read the client's data, so they may only be called when the changes of
// Prepare have arrived there.
std::int64_t OwnVega() { return OwnCard(Vega).entityData()->SerialNumber(); }
CoreID Own(std::int64_t item) { return KSItemDataCenter::GetHoldItem(DataCenter::Account(), item)->ID(); }
CoreID OwnMission() { return DataCenter::Account().MissionAssignBackpack().First(); }
std::int64_t OwnAchievement() { return DataCenter::Account().Achievements().First().ID; }

// Accepting the stage is only the preparation. The error returned, and the loss that Run arranges,
// concern the resolve. The locals live as long as the routine, so both requests can use them.
RoutineOf<ErrorCode> WinStage()
{
    const std::map<EMissionCustomKey, std::int32_t> stars{{EMissionCustomKey::Star, 3}};
    const std::string nowhere;
    const CoreID stage{"Mission", Stage};
    co_await RequestAnswer(MissionAccept, 0, 0, 0, nowhere, stage);
    co_return co_await Ask(MissionResolve, nowhere, stage, EBattleResult::Success, stars);
}

// Opens the match against the rival first; only the answer to its result is returned.
RoutineOf<ErrorCode> BeatRival()
{
    co_await RequestAnswer(PVPRequest, s_Rival);
    co_return co_await Ask(PVPResult, EBattleResult::Success, s_Rival);
}

// Op is the message that gets lost, and Ask sends it. Ask is a function rather than a finished
// routine because it has to look up its IDs again in each run, after Prepare has changed them.
const struct
{
    std::int16_t Op;
    RoutineOf<ErrorCode> (*Ask)();
} s_Requests[] = {
    {NetCardEvolution::Op, [] { return Ask(WLClient::CardEvolution, OwnVega()); }},
    {NetActivateSpecialAbility::Op, [] { return Ask(ActivateSpecialAbility, OwnVega()); }},
    {NetSynthesis::Op,
     [] {
         return Ask(Synthesis, SynthEvent{{Own(Cells), Own(Tissue)}, {{0, 1, 1}}});
     }},
    {NetSale::Op,
     [] {
         return Ask(Sale, {{Own(Feather), 1}});
     }},
    {NetBuyShopItem::Op, [] { return Ask(BuyShopItem, EShopType::AP, s_Energy, 1); }},
    {NetShopBuyResource::Op, [] { return Ask(ShopBuyResource, 100); }},
    {NetUnlockChest::Op, [] { return Ask(UnlockChest, 0, EChestUnlockMode::DailyFreeOpen); }},
    {NetResetDailyCrownChest::Op, [] { return Ask(ResetDailyCrownChest); }},
    {NetOpenStreakWinChest::Op, [] { return Ask(OpenStreakWinChest); }},
    {NetFortuneWheelExec::Op, [] { return Ask(FortuneWheelExec, EFortuneWheelType::Single); }},
    {NetGetLoginReward::Op, [] { return Ask(LoginRewardSync, false); }},
    {NetRedeemCode::Op, [] { return Ask(RedeemCode, s_GiftCode); }},
    {NetMailReceive::Op, [] { return Ask(MailReceive, s_Mail); }},
    {NetSeasonReward::Op, [] { return Ask(SeasonReward, ESeasonRewardType::Fixed, 0); }},
    {NetAchievementReceiveReward::Op, [] { return Ask(AchievementReceiveReward, OwnAchievement()); }},
    {NetMissionReceive::Op, [] { return Ask(MissionReceive, OwnMission()); }},
    {NetMissionReplace::Op, [] { return Ask(MissionReplace, OwnMission()); }},
    {NetUseLure::Op, [] { return Ask(UseLure, DataCenter::Account().LureBackpack().First().ID); }},
    {NetMissionResolve::Op, [] { return WinStage(); }},
    {NetPVPResult::Op, [] { return BeatRival(); }},
    {NetGuildCreate::Op,
     [] { return Ask(CreateGuild, "Comets", "GF_1", "GB_1", "", EGuildAllowWay::AutoAllow, 0, 40000001); }},
    {NetGuildDonate::Op, [] { return Ask(WLClient::GuildDonate, s_Rival, OwnVega(), 2); }},
    {NetGuildChestReceive::Op, [] { return Ask(GuildChestReceive); }},
    {NetLeagueCreate::Op, [] { return Ask(CreateLeague, std::to_string(s_League), "", R"(["All"])", 3600, 0, 0, ""); }},
    {NetLeagueJoin::Op, [] { return Ask(JoinLeague, s_League, 0, ""); }},
    {NetLeagueGetReward::Op, [] { return Ask(GetLeagueReward, true); }},
};

struct Listener final : EngineObject
{
};

// Stores the answer in a variable of Run, which stays empty while the request is under way. Run
// must therefore not return before it is set.
Routine Take(RoutineOf<ErrorCode> answer, std::optional<ErrorCode>& result) { result = co_await std::move(answer); }

} // namespace

class LostLinkTest : public GameTest
{
protected:
    // With a lost request the server has done nothing yet, so it must be sent again. With a lost
    // answer the server has done it already, and sending it again must not do it twice. The client
    // can't tell the two apart.
    enum Loss
    {
        Nothing,
        Request,
        Answer
    };

    // Returns how many rewards arrived.
    int Run(RoutineOf<ErrorCode> (*ask)(), std::int16_t op, Loss loss, bool isMidnight)
    {
        EditPlayer([op](ServerPlayer& player) { Prepare(player, op); });
        // The changes have to reach the client before the loss is arranged and the IDs are looked
        // up.
        m_Game.Wait(0.5);
        if (loss == Request)
            LoseRequest(op);
        else if (loss == Answer)
            LoseAnswerTo(op);

        // Taken after Prepare, so its grants don't count as an effect.
        std::int64_t before = Belongings(Player());
        int effects = 0, rewards = 0;
        Listener listener;
        OnOpenChest().Add(listener, [&](const auto&, const auto&) { ++rewards; });
        std::optional<ErrorCode> result;
        Session::Start(Take(ask(), result));
        // The request is under way when the server's day changes, so it may arrive, or arrive
        // again, on the day after. Trophies aren't part of Belongings, so the lost ones don't
        // count as an effect.
        if (isMidnight) {
            constexpr double Day = 24 * 60 * 60;
            m_Server.Time.Advance(Day);
            m_Server->Transactions.Run([&] { MoveTrophies(Player(), -10); }); // Someone has beaten the player's deck.
        }
        // Adds 1 for each frame in which the sum changed. The exchange stores the new sum and
        // returns the old one: from 1000 to 900 counts once, and the next frame compares 900 with
        // 900.
        const auto count = [&] { effects += std::exchange(before, Belongings(Player())) != Belongings(Player()); };
        for (int frame = 0; frame < 3000 && !result; ++frame) {
            m_Game.Frame();
            count();
            if (isMidnight && !m_Game.Message().empty()) // The login took a day.
                m_Game.Answer();
        }
        if (!result)
            m_Game.Fail("There is no answer");
        // Goes on for a while after the answer, so that a second effect or a late reward is
        // counted too.
        for (int frame = 0; frame < 60; ++frame) {
            m_Game.Frame();
            count();
        }
        // A refused request must not have changed anything.
        EXPECT_EQ(effects, *result == ErrorCode::SUCCEED ? 1 : 0);
        // Only the change of day is an excuse for a refusal, as the offer may have ended with the
        // old day.
        EXPECT_TRUE(isMidnight || *result == ErrorCode::SUCCEED) << ToString(*result);
        if (isMidnight)
            m_Game.Wait(3); // The lobby still refreshes the missions.
        return rewards;
    }
};

TEST_F(LostLinkTest, WhatSpendsOrGrantsTakesEffectOnceAndShowsItsRewards)
{
    m_Game.Reach("lobby");
    for (const auto& [op, ask] : s_Requests) {
        SCOPED_TRACE(op);
        // The run without a loss sets how many rewards the others have to show. Each request runs
        // five times: once like this, then twice for each loss. At midnight the number isn't
        // compared, because a refusal brings none.
        const int rewards = Run(ask, op, Nothing, false);
        for (const Loss loss : {Request, Answer}) {
            SCOPED_TRACE(loss);
            EXPECT_EQ(Run(ask, op, loss, false), rewards);
            Run(ask, op, loss, true);
        }
    }
}

TEST_F(LostLinkTest, WhatChangesMeanwhileIsShownAfterIt)
{
    m_Game.Reach("lobby");
    CutLink();
    // Changed while the client is cut off, so it can only learn of it after reconnecting.
    m_Server->Transactions.Run([this] { Player().Account.Gold(5000); });
    m_Game.WaitForText("Strip/Gold", "5,000");
    // The second change shows that news still comes over the new link, not just the state at its
    // login.
    m_Server->Transactions.Run([this] { Player().Account.Gold(7000); });
    m_Game.WaitForText("Strip/Gold", "7,000");
}
