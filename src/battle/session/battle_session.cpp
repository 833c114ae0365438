/*
 * Builds the description of a battle before it starts, with a factory for each way to begin one.
 * They start from NewSession() and fill two parallel lists: what is shown of the players, and what
 * fights in the set-up. An index must name the same player in both. Where records are missing, a
 * session is left with too few players or an empty deck, which IsComplete() reports. FetchReplay()
 * is the asynchronous path: it collects the turns from the server, then hands them to ForReplay().
 */
#include "battle/session/battle_session.h"

#include "app/login_helpers.h"
#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "battle/session/turn_collector.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/guilds.h"
#include "datacenters/account_queries.h"
#include "datacenters/arenas.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/game_config.h"
#include "datacenters/level_scaling.h"
#include "kit/chance.h"
#include "kit/localization.h"
#include "net/client/matches/game_records.h"
#include "simulation/cards/card_system.h"
#include "simulation/lockstep/battle_scenario.h"
#include "simulation/units/opponent/opponent_ai.h"

using CoreObjects::CardDeck;
using CoreObjects::CardEntity;
using KSGlobalEnum::RACE_TYPE;

namespace {

std::string EnemyTeamName() { return WLLocalization::Get(1600009000, "Enemy Team"); }

// The ID comes from the number of players already added, so the order of the calls decides the
// index. Adding both halves here keeps the lists parallel.
void AddPlayer(BattleSession& session, BattleSession::Player shown, BattleSetup::Player fighting)
{
    shown.PlayerID = WLBattlePlayerID::FromIndex(static_cast<int>(session.Players.size()));
    session.Players.push_back(std::move(shown));
    session.Setup.Players.push_back(std::move(fighting));
}

void AddOwnPlayer(BattleSession& session)
{
    const CoreObjects::Account& account = DataCenter::Account();
    BattleSession::Player shown{.AccountID = account.SerialNumber(),
                                .Name = account.PlayerName(),
                                .Level = account.Level(),
                                .Trophy = account.Trophy(),
                                .Gender = account.Gender(),
                                .Worn = Outfit::WornBy(account)};
    if (const auto* const guild = ResolveID<CoreObjects::Guild>(account.BelongGuild()[0])) {
        shown.GuildName = guild->Name();
        shown.GuildIcon = guild->Icon();
        shown.GuildIconBackground = guild->IconBackground();
    }

    // Without a deck in use the player still joins, but with no cards, so the session isn't
    // complete.
    BattleSetup::Player fighting;
    if (const auto* const deck = ResolveID<CardDeck>(account.DeckInUse())) {
        fighting.Race = static_cast<RACE_TYPE>(deck->Race());
        for (const CardEntity* const card : ResolveAll<CardEntity>(deck->CardList())) {
            // A limited card takes the account's level instead of its own: at account level 9, one
            // stored at level 3 fights at 9.
            const bool growsWithPlayer = KSLimitDataCenter::IsLimit({"Card", card->Template()});
            fighting.Deck.push_back(
                {card->Template(), growsWithPlayer ? account.Level() : card->Lv(), card->IsSPActivated()});
        }
    }
    AddPlayer(session, std::move(shown), std::move(fighting));
}

void AddTrainingPlayer(BattleSession& session, int serial, bool isAI)
{
    const auto* const record = ResolveID<CoreObjects::TrainingAI>({"TrainingAI", serial});
    // A missing row still adds an empty player, so that those who follow keep their indexes; the
    // empty deck then makes the session incomplete.
    if (!record)
        return AddPlayer(session, {}, {});
    // The name field holds a localization serial as text. Zero, or text that isn't a number, shows
    // the account's own name instead.
    const std::int64_t name = Numbers::ParseInt64(record->Name()).value_or(0);
    BattleSession::Player shown{.Name = name != 0 ? WLLocalization::Get(name) : DataCenter::Account().PlayerName(),
                                .Level = record->AIPlayerLevel()};
    if (isAI)
        shown.AILevels = OpponentLevels{record->MinAILevel(), record->MaxAILevel()};
    BattleSetup::Player fighting = BattleSetup::ScriptedPlayer(*record);
    fighting.IsAI = isAI;
    // Must be read before the move below takes the deck away.
    const bool isDealt = fighting.Deck.size() > PlayerBattleCards::MAX_MAIN_CARD;
    AddPlayer(session, std::move(shown), std::move(fighting));
    // Comes after AddPlayer(), because the core is set up by player index. Only the first two
    // players can get one; the friends in a battle of four, at 2 and 3, don't.
    if (const int index = static_cast<int>(session.Players.size()) - 1; isDealt && index < 2)
        session.Setup.StartWithCore(index, record->Guards(), record->CardLevel(1));
}

void AddScriptedOpponent(BattleSession& session, BattleSession::Player shown,
                         const std::vector<CoreObjects::ScriptedCard>& cards)
{
    // Mission and PVP opponents both come through here and fight as human AI players, whatever
    // their cards.
    BattleSetup::Player fighting{RACE_TYPE::HUMAN, WLNPCAI::BuildBattleDataCards(RACE_TYPE::HUMAN, cards), true};
    shown.AILevels = OpponentLevels{};
    AddPlayer(session, std::move(shown), std::move(fighting));
}

BattleSession NewSession(BattleKind kind)
{
    BattleSession session;
    session.Kind = kind;
    session.Scene = KSAccountDataCenter::GetPVPMapSceneName(DataCenter::Account());
    // Stands for ForPractice(), missions and PVP. Training sets 0 instead, and scenarios, matches
    // and replays replace the whole set-up with one made from their own seed.
    session.Setup.Seed = Chance::Below(INT32_MAX);
    return session;
}

// The viewer sees a match from the side of that account, if it takes part.
void AddMatchPlayers(BattleSession& session, int seed, const std::vector<WLNetPlayerData>& players,
                     std::int64_t viewAccountID)
{
    // This already brings the fighting players, so only the shown ones are added below, in the
    // same order; AddPlayer() would add the fighters twice.
    session.Setup = BattleSetup::ForMatch(seed, players);
    const CoreObjects::Account& own = DataCenter::Account();
    for (const WLNetPlayerData& data : players) {
        const auto id = WLBattlePlayerID::FromIndex(static_cast<int>(session.Players.size()));
        session.Players.push_back({id, data.AccID, data.Name, data.GuildName, data.GuildIcon, data.GuildIconBackground,
                                   data.Level, data.Trophy});
        // The server sends no outfits.
        if (data.AccID == own.SerialNumber()) {
            session.Players.back().Gender = own.Gender();
            session.Players.back().Worn = Outfit::WornBy(own);
        }
        // 0 means that no account was asked for. Without the first test it would match any player
        // whose account is 0.
        if (viewAccountID != 0 && data.AccID == viewAccountID)
            session.MainID = id;
    }
}

} // namespace

BattleSession BattleSession::ForPractice(RACE_TYPE opponentRace)
{
    BattleSession session = NewSession(BattleKind::Practice);
    AddOwnPlayer(session);
    AddPlayer(session, {.Name = EnemyTeamName(), .Level = 1, .AILevels = OpponentLevels{}},
              BattleSetup::DummyOpponent(opponentRace));
    return session;
}

BattleSession BattleSession::ForFieldPractice(RACE_TYPE opponentRace)
{
    constexpr std::string_view Field = "field";
    BattleSession session = ForScenario(Field, Chance::Below(INT32_MAX));
    // The row is looked up again because the session doesn't keep it. Without it, ForScenario()
    // has added no players, and index 1 wouldn't exist.
    if (const CoreObjects::BattleScenario* const scenario = Scenarios::Find(Field)) {
        session.Setup.Players[1].Race = opponentRace;
        session.Setup.StartWithCore(1, scenario->Guards(2), scenario->MinLevel());
    }
    return session;
}

BattleSession BattleSession::ForScenario(std::string_view name, int seed)
{
    BattleSession session = NewSession(BattleKind::Practice);
    const CoreObjects::BattleScenario* const scenario = Scenarios::Find(name);
    if (!scenario)
        return session;
    AddOwnPlayer(session);
    // Replaces the set-up that AddOwnPlayer() has just filled. Of the own player only the shown
    // half remains; the deck in use gives way to the scenario's.
    session.Setup = Scenarios::MakeSetup(*scenario, BattleTables(KSGameConfigDataCenter::GConfig()), seed);
    session.Setup.Players[0].IsAI = false;
    // Starts at 1, since the own player is already shown at 0. The others get AI levels from 0 up
    // to the row's maximum, and a partner on the viewer's side has no name.
    for (int index = 1; index < std::ssize(session.Setup.Players); ++index) {
        const auto id = WLBattlePlayerID::FromIndex(index);
        session.Players.push_back({.PlayerID = id,
                                   .Name = id.Side == session.MainSide() ? "" : EnemyTeamName(),
                                   .Level = 1,
                                   .AILevels = OpponentLevels{0, scenario->MaxAILevel()}});
    }
    return session;
}

BattleSession BattleSession::ForMission(std::string placeID, const CoreID& mission)
{
    BattleSession session = NewSession(BattleKind::Mission);
    session.PlaceID = std::move(placeID);
    // Must be set before BattleCoObj() is called, which finds the battle through it.
    session.MissionID = mission;
    AddOwnPlayer(session);

    const CoreObjects::Battle* const battle = session.BattleCoObj();
    if (!battle) {
        Log::Error("[WLBattle::RebuildNPCPlayer] mission not found");
        return session;
    }
    if (!battle->Scene().empty())
        session.Scene = battle->Scene();
    // A copy, so that the scaled levels don't end up in the record.
    std::vector<CoreObjects::ScriptedCard> cards = battle->Cards();
    for (CoreObjects::ScriptedCard& card : cards) {
        // The mission can't be null here, because the battle was found through it.
        card.Level = KSLevelLinearDataCenter::GetLinearLevel(DataCenter::Account().Level(),
                                                             session.MissionCoObj()->Type(), card.Level);
    }
    AddScriptedOpponent(session, {.Name = EnemyTeamName()}, cards);
    return session;
}

BattleSession BattleSession::ForPVP()
{
    BattleSession session = NewSession(BattleKind::PVP);
    AddOwnPlayer(session);

    const WLBattleData& data = WLBattleData::Instance();
    std::vector<CoreObjects::ScriptedCard> cards;
    if (const auto* const deck = ResolveID<CardDeck>(data.OpponentCardDeck)) {
        for (const CardEntity* const card : ResolveAll<CardEntity>(deck->CardList()))
            cards.push_back({card->Template(), card->Lv(), card->IsSPActivated()});
    }
    // Only a deck of exactly four cards counts. With three, the session keeps the own player
    // alone, as if no opponent had been found, and isn't complete.
    if (!data.OpponentDetail || cards.size() != 4) {
        Log::Error(Format("[WLBattle::RebuildNPCPlayer] opponent not found, deck:{0}, info:{1}", cards.size(),
                          !data.OpponentDetail));
        return session;
    }
    const CoreObjects::PVPPlayerView& view = **data.OpponentDetail;
    // The values follow the order of the fields in Player, so a field inserted there would shift
    // them. The empty first one is the ID, which AddPlayer() fills in.
    AddScriptedOpponent(session,
                        {{},
                         view.PlayerID(),
                         view.PlayerName(),
                         view.GuildName(),
                         view.GuildIcon(),
                         view.GuildIconBackground(),
                         view.PlayerLv(),
                         view.Trophy(),
                         view.Gender()},
                        cards);
    return session;
}

BattleSession BattleSession::ForTraining(const TrainingStep& step)
{
    BattleSession session = NewSession(BattleKind::Training);
    // Replaces the random seed, so that each run of a step gets the same one.
    session.Setup.Seed = 0;
    session.Setup.DrawDeckSeeds = false;
    session.Setup.GenerationSpeed = FInt32(step.GenerationSpeed);
    if (step.PlayerID != 0)
        AddTrainingPlayer(session, step.PlayerID, false);
    else
        AddOwnPlayer(session);
    AddTrainingPlayer(session, step.NpcID, true);
    // The order gives the indexes: player 0, opponent 1, friend 2, the opponent's friend 3. One
    // friend alone is ignored, since a battle of three would never be complete.
    if (step.FriendID != 0 && step.NpcFriendID != 0) {
        AddTrainingPlayer(session, step.FriendID, true);
        AddTrainingPlayer(session, step.NpcFriendID, true);
    }
    return session;
}

BattleSession BattleSession::ForMatch(const WLBattleData& match)
{
    const bool isWatch = match.PlayAttribute == WLBattleData::Attribute::Watch;
    BattleSession session = NewSession(isWatch ? BattleKind::Watched : BattleKind::Live);
    session.MatchID = match.MatchID;
    session.MatchType = match.MatchType;
    session.MainID = match.MainID;
    session.IsInProgress = match.PlayAttribute != WLBattleData::Attribute::None;
    // Only a watched match passes an account to view; in a live one the MainID from the match data
    // must stand.
    AddMatchPlayers(session, match.RandomSeed, match.Players, isWatch ? match.ViewAccountID : 0);
    // Needs the kind, the match type, MainID and the players, so it comes last. Setting the levels
    // makes this device play the opponent's hand; a watched match never gets here, as its kind
    // isn't Live.
    if (session.IsProtectedMatch()) {
        session.Players[session.OppSide()].AILevels =
            ProtectedMatchLevels(KSGameConfigDataCenter::GConfig(), DataCenter::Account());
    }
    return session;
}

BattleSession BattleSession::ForReplay(const CoreObjects::GameRecord& record, std::vector<KSLSActionList> turns)
{
    BattleSession session = NewSession(BattleKind::Replay);
    session.MatchID = record.SerialNumber();
    session.MatchType = static_cast<WLClient::MatchType>(record.GameType());
    session.Turns = std::move(turns);
    // The players are converted before AddMatchPlayers() begins, so if that throws, none have been
    // added. The session is then incomplete, and FetchReplay() returns nullopt for it.
    try {
        AddMatchPlayers(session, record.RandomSeed(), WLNetPlayerDataPack::ConvertPlayerDataPack(record).PlayerDatas,
                        DataCenter::Account().SerialNumber());
    } catch (const std::exception& error) {
        Log::Warning(Format("The players of game record {0} are damaged: {1}", session.MatchID, error.what()));
    }
    return session;
}

RoutineOf<std::optional<BattleSession>> BattleSession::FetchReplay(std::int64_t recordSerial)
{
    const CoreID recordID{"GameRecord", recordSerial};
    const auto* const record = ResolveID<CoreObjects::GameRecord>(recordID);
    if (!record)
        co_return std::nullopt;
    WLBattleData::Instance().PlayMode = WLBattleData::Mode::Replay;
    WLBattleData::Instance().MatchID = recordSerial;

    // Must exist before the request is made, since it gathers the turns that arrive while the
    // routine waits.
    TurnCollector collector;
    auto request = WLClient::GetGameRecord(*record);
    co_await request;
    if (request.isLostConnection()) {
        // The retry has a collector of its own: the turns that arrived before the disconnect are dropped.
        co_await WLClientAssistant::Reconnect(request.error());
        co_return co_await FetchReplay(recordSerial);
    }
    // Resolved anew, because the store may have changed while the routine was suspended; the
    // earlier pointer isn't used after the wait.
    const auto* const fetched = ResolveID<CoreObjects::GameRecord>(recordID);
    if (request.isError() || !fetched)
        co_return std::nullopt;
    BattleSession session = ForReplay(*fetched, std::move(collector.Turns));
    if (!session.IsComplete())
        co_return std::nullopt;
    co_return session;
}

bool BattleSession::IsComplete() const
{
    // The count has to be tested too: a session without any players has no empty deck and would
    // otherwise pass.
    return (Players.size() == 2 || Players.size() == 4) &&
           std::ranges::none_of(Setup.Players, [](const BattleSetup::Player& player) { return player.Deck.empty(); });
}

int BattleSession::HUDSlot(WLBattlePlayerID player) const
{
    // For a viewer who is first on side 1, the other player of side 1 gets slot 2, and the first
    // and second of side 0 get 1 and 3.
    if (player.Side == MainID.Side)
        return player == MainID ? 0 : 2;
    return player.IndexOfSide == 0 ? 1 : 3;
}

int BattleSession::GetStageIndex(int stageCount) const
{
    using enum WLClient::MatchType;
    switch (MatchType) {
    case NormalGame:
    case ProtectedNormalGame:
        return KSArenaConfigDataCenter::GetArena(Players.front().Trophy);
    case FixedCardLevelGame:
    case MaxCardLevelGame:
    case NonMatchGame:
    case LeagueGame:
        // Match 17 with 5 stages gives 2. The absolute value keeps a negative id from giving a
        // negative index, and the count must not be 0.
        return static_cast<int>(std::abs(MatchID) % stageCount);
    default:
        return 0;
    }
}

const CoreObjects::Mission* BattleSession::MissionCoObj() const { return ResolveID<CoreObjects::Mission>(MissionID); }

const CoreObjects::Battle* BattleSession::BattleCoObj() const
{
    const CoreObjects::Mission* const mission = MissionCoObj();
    // Goes by the mission's first battle reference, and is null if either record can't be found.
    return mission ? ResolveID<CoreObjects::Battle>(mission->Battle()[0]) : nullptr;
}
