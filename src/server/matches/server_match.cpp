#include "server/matches/server_match.h"

#include "coreobjects/global_define.h"
#include "datacenters/arenas.h"
#include "datacenters/game_config.h"
#include "net/protocol/match_rules.h"
#include "server/guilds/guild_chests.h"
#include "server/guilds/member_matches.h"
#include "server/leagues/league_matches.h"
#include "server/make_code.h"
#include "server/matches/match_rewards.h"
#include "server/matches/missed_results.h"
#include "server/matches/stored_matches.h"
#include "server/matches/trophies.h"
#include "server/server_client.h"
#include "simulation/brilliant_score.h"

#include <algorithm>

using namespace WLClient;

namespace {

// In seconds.
constexpr double TurnTime = 0.25;
constexpr double MaxCatchUp = 1;      // After the machine has slept.
constexpr double WaitTimeout = 60;    // The timeout for players to get ready, and for the last one to reconnect.
constexpr double AbsenceTimeout = 15; // The match begins without a player who has been away for so long.
constexpr double LoadTimeout = 300;   // Then it begins without anybody: others may wait for its end.

constexpr std::size_t TurnsBetweenSaves = 20; // A turn with actions is stored immediately.

// Within these limits and the time limit, all turns of a match fit into one message, and into one field of its record.
constexpr std::size_t MaxWordsPerTurn = 127;
constexpr int MaxWordsPerPlayer = 1200; // And as many commands, which taps must not use up.

} // namespace

ServerMatch::ServerMatch(GameServer& server, const BattleTables& tables, CoreObjects::GameRecord& record)
    : m_Server(server), m_Record(record), m_Type(static_cast<MatchType>(record.GameType())),
      m_Players(WLNetPlayerDataPack::ConvertPlayerDataPack(record).PlayerDatas),
      m_Battle(tables, BattleSetup::ForMatch(record.RandomSeed(), m_Players)), m_Turns(StoredMatches::TurnsOf(record)),
      m_WasInterrupted(!m_Turns.empty()), m_Created(server.Now())
{
    for (int index = 0; index < std::ssize(m_Players); ++index) {
        if (ServerPlayer* const player = server.Accounts.Find(m_Players[index].AccID))
            m_Attendees.push_back({player, WLBattlePlayerID::FromIndex(index), MakeCode(), m_Created});
    }
    for (const KSLSActionList& turn : m_Turns) {
        m_Battle.PlayTurn(turn);
        for (const KSLSAction word : turn.ActionList)
            for (Attendee& player : m_Attendees)
                if (player.Seat == word.PlayerID())
                    ++CountOf(player, word);
    }
}

// Nobody leaves a league while one of its matches runs.
std::int64_t ServerMatch::League() const
{
    return m_Type == MatchType::LeagueGame && !m_Attendees.empty() ? m_Attendees.front().Player->Account.LeagueID() : 0;
}

// Joining and leaving

const ServerMatch::Attendee* ServerMatch::Find(const ServerPlayer& player) const
{
    const auto found = std::ranges::find(m_Attendees, &player, &Attendee::Player);
    return found == m_Attendees.end() ? nullptr : &*found;
}

ServerMatch::Attendee* ServerMatch::Find(const ServerPlayer& player)
{
    return const_cast<Attendee*>(std::as_const(*this).Find(player));
}

int ServerMatch::WatchCount() const
{
    return static_cast<int>(std::ranges::count_if(
        m_Attendees, [](const Attendee& attendee) { return !attendee.Seat && attendee.IsConnected; }));
}

template <class Message> void ServerMatch::SendToReady(const Message& message)
{
    for (const Attendee& attendee : m_Attendees) {
        if (attendee.IsReady)
            attendee.Player->Send(message);
    }
}

bool ServerMatch::IsPlayedBy(const ServerPlayer& player) const
{
    const Attendee* const attendee = Find(player);
    return attendee && attendee->Seat && !attendee->HasEnded;
}

WLNetGameServerInfo ServerMatch::Admit(ServerPlayer& player)
{
    if (!Find(player))
        m_Attendees.push_back({&player, std::nullopt, MakeCode()});
    const IPEndPoint address = m_Server.BattleAddress();
    return {address.Address, address.Port, Find(player)->Token, ID()};
}

bool ServerMatch::HasAdmitted(const ServerPlayer& player, std::string_view token) const
{
    const Attendee* const attendee = Find(player);
    return attendee && attendee->Token == token;
}

NetMatchCheckInAck ServerMatch::CheckIn(ServerPlayer& player)
{
    Attendee& attendee = *Find(player);
    attendee.IsConnected = true;
    attendee.WordsReceived = 0;
    if (attendee.Seat) {
        player.Account.Status(CoreObjects::EAccountStatus::Busy);
        SendToReady(NetMatchPlayerConnectionStateChanged{*attendee.Seat, 1});
    } else {
        SendToReady(NetMatchPropertyChanged{BattleProperty::WatchCount, WatchCount()});
    }
    const auto count = static_cast<std::int32_t>(m_Players.size());
    return {true, ID(), m_Type, attendee.Seat.value_or(WLBattlePlayerID{}), m_Record.RandomSeed(), count, m_Players};
}

void ServerMatch::GetReady(ServerPlayer& player)
{
    Attendee* const attendee = Find(player);
    if (attendee && attendee->IsConnected && !std::exchange(attendee->IsReady, true) && m_IsStarted)
        SendStart(*attendee);
}

void ServerMatch::SendStart(const Attendee& attendee)
{
    attendee.Player->Send(NetMatchStartAck{0, WatchCount()});
    if (!m_Turns.empty())
        attendee.Player->Send(NetRecvMultiAction{{ID(), m_Turns}});
}

void ServerMatch::Leave(ServerPlayer& player)
{
    Attendee* const attendee = Find(player);
    if (!attendee || !std::exchange(attendee->IsConnected, false))
        return;
    attendee->IsReady = false;
    if (!attendee->Seat)
        return SendToReady(NetMatchPropertyChanged{BattleProperty::WatchCount, WatchCount()});
    attendee->LastSeen = m_Server.Now();
    if (m_IsStarted)
        PutOnAuto(*attendee);
    SendToReady(NetMatchPlayerConnectionStateChanged{*attendee->Seat, 0});
}

// Action words

void ServerMatch::Act(ServerPlayer& player, const KSLSActionList& maskedWords)
{
    Attendee* const sender = Find(player);
    if (!sender || !sender->Seat)
        return;
    for (const KSLSAction masked : maskedWords.ActionList) {
        const std::optional<KSLSAction> word = masked.Restore(sender->WordsReceived++);
        if (!word || !sender->IsReady || sender->HasEnded)
            continue;
        if (word->ActionType() == KSLSAction::Type::MatchOver) {
            // The battle isn't over here, so this only counts as leaving.
            sender->HasEnded = true;
            PutOnAuto(*sender);
        } else if (int& count = CountOf(*sender, *word); count < MaxWordsPerPlayer && IsAllowed(*sender, *word)) {
            ++count;
            m_Queued.push_back(*word);
        }
    }
}

bool ServerMatch::IsAllowed(const Attendee& sender, KSLSAction word) const
{
    using enum KSLSAction::Type;
    if (word.ActionType() == GuardianCast || word.ActionType() == INVSIG)
        return false;
    if (word.PlayerID() == sender.Seat)
        return true;
    // The client runs the AI opponent, which only plays cards.
    constexpr std::array PlaysCard{CardDeploy, CardCast, RaceCast, SelectCard, TurnCard, Emote};
    return m_Type == MatchType::ProtectedNormalGame && word.PlayerID().Index() < std::ssize(m_Players) &&
           std::ranges::count(PlaysCard, word.ActionType()) > 0;
}

int& ServerMatch::CountOf(Attendee& sender, KSLSAction word)
{
    return word.ActionType() == KSLSAction::Type::Command ? sender.CommandsQueued : sender.WordsQueued;
}

// So that nobody waits for the choices of a player who is disconnected. A client that reconnects switches it off again.
void ServerMatch::PutOnAuto(Attendee& player)
{
    m_WasInterrupted = true;
    const bool isOnAuto =
        m_Battle.Player(*player.Seat).IsAuto && std::ranges::count(m_Queued, *player.Seat, &KSLSAction::PlayerID) == 0;
    if (!isOnAuto) // Or reconnecting again and again would fill the match's record.
        m_Queued.push_back(KSLSAction::CreateAuto(*player.Seat, true));
}

void ServerMatch::Cheer(ServerPlayer& spectator, AudienceAction cheer)
{
    constexpr double Tolerance = 0.5; // The client waits as long, but messages don't arrive evenly.
    Attendee* const attendee = Find(spectator);
    if (!attendee || attendee->Seat || (cheer != AudienceAction::HomeCheer && cheer != AudienceAction::RoadCheer) ||
        !attendee->Cheers.Allows(m_Server.Now()))
        return;
    attendee->Cheers.Count(m_Server.Now(), KSGlobalDefine::MATCH_AUDIENCE_ACTION_MIN_DURATION - Tolerance, 1);
    SendToReady(NetMatchRecvAudienceAction{cheer});
}

// Turns

bool ServerMatch::IsDueToStart() const
{
    const double now = m_Server.Now();
    const auto isReadyPlayer = [](const Attendee& attendee) { return attendee.Seat && attendee.IsReady; };
    const auto isAwaited = [now](const Attendee& attendee) {
        return attendee.Seat && !attendee.IsReady && (attendee.IsConnected || now < attendee.LastSeen + AbsenceTimeout);
    };
    if (std::ranges::none_of(m_Attendees, isReadyPlayer)) // Nobody else waits for a match against the AI.
        return m_Type != MatchType::ProtectedNormalGame && now >= m_Created + LoadTimeout;
    return now >= m_Created + WaitTimeout || std::ranges::none_of(m_Attendees, isAwaited);
}

bool ServerMatch::IsAbandoned() const
{
    return std::ranges::none_of(m_Attendees, [now = m_Server.Now()](const Attendee& attendee) {
        return attendee.Seat && !attendee.HasEnded && (attendee.IsConnected || now <= attendee.LastSeen + WaitTimeout);
    });
}

void ServerMatch::Step()
{
    const double now = m_Server.Now();
    const bool isAbandoned = IsAbandoned();
    if (!m_IsStarted && (isAbandoned || IsDueToStart()))
        Start();
    if (!m_IsStarted)
        return;

    // An abandoned match is fast-forwarded to its end.
    m_NextTurn = std::max(m_NextTurn, now - MaxCatchUp);
    for (; !m_Battle.IsOver() && (isAbandoned || m_NextTurn <= now); m_NextTurn += TurnTime) {
        PlayTurn();
        if (!isAbandoned && (!m_Turns.back().ActionList.empty() || m_Turns.size() % TurnsBetweenSaves == 0))
            m_Server.Transactions.Run([this] { StoredMatches::StoreTurns(m_Record, m_Turns); });
        SendToReady(NetRecvAction{m_Turns.back()});
    }
    if (m_Battle.IsOver())
        Settle();
}

void ServerMatch::Start()
{
    m_IsStarted = true;
    m_NextTurn = m_Server.Now() + TurnTime;
    for (Attendee& attendee : m_Attendees) {
        if (attendee.IsReady)
            SendStart(attendee);
        else if (attendee.Seat)
            PutOnAuto(attendee);
    }
}

void ServerMatch::PlayTurn()
{
    const auto end = m_Queued.begin() + static_cast<std::ptrdiff_t>(std::min(m_Queued.size(), MaxWordsPerTurn));
    m_Turns.push_back({{m_Queued.begin(), end}});
    m_Queued.erase(m_Queued.begin(), end);
    m_Battle.PlayTurn(m_Turns.back());
    m_Battle.TakeReports(); // Discarded: they are what a client would send to the server.
}

// The end

std::array<int, 2> FinalScores(const BattleSimulation& battle)
{
    std::array<int, 2> scores{battle.Goal(0), battle.Goal(1)};
    if (const std::optional<int> winner = battle.Winner())
        scores[*winner ^ 1] = std::min(scores[*winner ^ 1], scores[*winner] - 1);
    else
        scores.fill(std::min(scores[0], scores[1]));
    return scores;
}

void ServerMatch::Settle()
{
    const std::optional<int> winner = m_Battle.Winner();
    const int winnerTrophies = m_Players[winner.value_or(0)].Trophy;
    const int stake = winner && MatchRules::Of(m_Type).MovesTrophies
                          ? TrophiesAtStake(winnerTrophies, m_Players[*winner ^ 1].Trophy)
                          : 0;
    const bool canBeBrilliant = winner && m_Type == MatchType::NormalGame && !m_WasInterrupted;
    const std::array<int, 2> scores = FinalScores(m_Battle);

    m_Server.Transactions.Run([&] {
        StoredMatches::StoreTurns(m_Record, m_Turns);
        m_Record.GameTime(std::max(1, m_Battle.AccGameTime().ToInt()));
        m_Record.Team1Score(scores[0]);
        m_Record.Team2Score(scores[1]);
        m_Record.TrophyDiff(stake);
        StoredMatches::Finish(m_Server, m_Record, KSArenaConfigDataCenter::GetArena(winnerTrophies),
                              canBeBrilliant ? BrilliantScore(m_Battle, *winner, KSGameConfigDataCenter::GConfig()) : 0,
                              m_Battle.Hash());
        MemberMatches::Report(m_Server, m_Record);

        const bool wasAbandoned = IsAbandoned(); // And fast-forwarded.
        for (const Attendee& attendee : m_Attendees) {
            NetMatchOverAck result{};
            if (attendee.Seat) {
                if (wasAbandoned)
                    m_Server.Matches.KeepFromPlaying(attendee.Player->ID(), m_NextTurn);
                const MatchOutcome outcome = !winner                          ? MatchOutcome::Draw
                                             : *winner == attendee.Seat->Side ? MatchOutcome::Victory
                                                                              : MatchOutcome::Defeat;
                result = SettlePlayer(*attendee.Player, m_Type, outcome, stake);
                MissedResults::Tell(*attendee.Player, outcome, result.iTrophyDiff);
                if (m_Type == MatchType::LeagueGame)
                    LeagueMatches::Settle(*attendee.Player,
                                          m_Server.Accounts.Find(m_Players[attendee.Seat->Index() ^ 1].AccID), outcome,
                                          m_Record.StartTime());
                if (MatchRules::Of(m_Type).IsRewarded)
                    GuildChests::AddCrowns(*attendee.Player, m_Battle.Goal(attendee.Seat->Side));
            }
            if (!attendee.IsConnected)
                continue;
            if (!attendee.IsReady)
                SendStart(attendee); // Without the turns its client would desync.
            attendee.Player->Send(result);
        }
    });
    m_IsSettled = true;
}

void ServerMatch::Cancel()
{
    for (const Attendee& attendee : m_Attendees) {
        if (attendee.IsConnected)
            attendee.Player->Send(NetMatchOverAck{0, true, {}});
    }
}
