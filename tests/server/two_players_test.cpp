/*
 * Plays a whole match between two clients, with a spectator joining later, against a server in the
 * same process, and checks that all of them compute the same battle. Each client does its requests
 * in a coroutine that advances only in frames, and the fixture alternates these frames with the
 * server's work until a condition holds. Clients simulate the battle themselves from the match's
 * seed and the turns they receive. They also share process-wide state, so a client needs a frame
 * of its own before its data is used. At the end the stored turns are replayed and compared with
 * the result.
 */
#include "engine/core/world.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/all_requests.h"
#include "server/content_service.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"
#include "simulation/lockstep/battle_runner.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

using namespace WLClient;

namespace {

// A player with a device of its own. All clients of a process share one credential store, so its code is swapped in
// while this one runs.
class Player : public EngineObject
{
public:
    Player(TestServer& server, const BattleTables& tables) : m_Server(server), m_Tables(tables)
    {
        // Turns go straight to Runner, which must exist by then; EnterBattle therefore makes it
        // before it asks for the match to start.
        Battle().OnReceiveAction.Add(*this, [this](const KSLSActionList& turn) { Runner->Turns.RecvAction(turn); });
        Battle().OnReceiveMultiAction.Add(*this, [this](const auto& turns) { Runner->Turns.RecvMultiAction(turns); });
        Battle().OnCheer.Add(*this, [this](AudienceAction) { ++Cheers; });
        Battle().OnMatchOver.Add(*this, [this] { IsOver = true; });
        Battle().OnPlayerConnectionChanged.Add(*this,
                                               [this](WLBattlePlayerID, bool there) { OpponentIsThere = there; });
    }

    void Frame()
    {
        Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, m_Code);
        m_World.Frame();
        // Runs every battle frame that is ready, so a client that has received many turns at once
        // catches up here.
        while (Runner && Runner->RunFrame()) {
        }
        // Read back because a login may have set a new code, which the next player's frame would
        // otherwise overwrite.
        m_Code = Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE);
    }

    // Frames must run until it is done.
    void Begin(Routine (Player::*work)())
    {
        Frame(); // From here on this is the current world.
        m_Task = std::make_shared<RoutineTask>((this->*work)());
        m_World.Tasks().Start(m_Task);
    }
    bool IsBusy() const { return m_Task->Running(); }

    // Gives the unit that has the turn its special skill if that is ready, and otherwise an attack.
    void Command()
    {
        using enum CoreObjects::SKILL_TRIGGER;
        // Data() runs a frame and so makes this player's world the current one, through which
        // SendAction then sends.
        const WLBattlePlayerID me = Data().MainID;
        // The order is the preference: the attack is tried only if the special skill isn't
        // accepted. If neither is, nothing is sent this turn.
        for (const auto skill : {TRIGGER_ACTION, TRIGGER_ATTACK}) {
            if (Runner->Battle().CheckCommand(me, skill) == CommandCheck::Accepted) {
                const int unit = Runner->Battle().Units.CommandWait()->SID;
                Runner->Turns.AddAction(KSLSAction::CreateCommand(me, unit, static_cast<int>(skill)));
                return Runner->Turns.SendAction();
            }
        }
    }
    void Cheer()
    {
        Frame();
        Send(NetMatchAudienceAction{AudienceAction::RoadCheer});
    }
    // SLSTurn counts from zero, so after the first turn this is 1, like the turn number in the
    // test's loop.
    int TurnCount() const { return Runner->Turns.SLSTurn() + 1; }
    void LoseConnection()
    {
        Frame();
        Disconnect();
    }
    const WLBattleData& Data()
    {
        Frame();
        return WLBattleData::Instance();
    }

    // The login server comes first, as its requests provide the code that the lobby login uses.
    // Each step is awaited and checked before the next one is sent.
    Routine EnterLobby()
    {
        co_await Succeed(Reconnect(AddressOf(m_Server->LoginAddress(), ConnectionStatus::LOGIN)));
        co_await Succeed(CheckVersion());
        co_await Succeed(GetRCode());
        co_await Succeed(MemberLogin());
        co_await LogInToLobby();
        co_await Succeed(GetPlayerInfo());
        co_await Succeed(GetPlayerUpdateInfo());
        co_await Succeed(GetChestInfo());
        co_await Succeed(GetServerTimestamp());
        co_await Succeed(SeasonRenew());
        co_await Succeed(ShopGetPromotionSettings());
        co_await Succeed(GetShops(EShopType::All));
        co_await Succeed(GuildDonateReceive());
        co_await Succeed(RecommendInfo());
        // Nobody has invited this player, so finding no data is the right answer.
        co_await Return(MatchInviteNotify(), ErrorCode::ERROR_DATA_NOT_FOUND);
        co_await Succeed(MissionRefresh());
        co_await Succeed(GetRandomSeed());
    }

    Routine FindMatch()
    {
        EXPECT_TRUE(isMatchAvailable());
        co_await Succeed(MatchRequest(MatchType::NormalGame));
        co_await EnterBattle();
    }

    // Reconnects after a lost connection.
    Routine ComeBack()
    {
        co_await LogInToLobby();
        co_await Succeed(MatchResume(0, WLBattleData::Attribute::ConnectionResume));
        co_await EnterBattle();
        Runner->Turns.AddAction(KSLSAction::CreateAuto(WLBattleData::Instance().MainID, false));
    }

    // MatchToWatch must be set before; ComeBack passes 0 instead and gets the player's own match.
    Routine Watch()
    {
        co_await Succeed(MatchResume(MatchToWatch, WLBattleData::Attribute::Watch));
        co_await EnterBattle();
    }

    Routine FindNoMatchToResume()
    {
        co_await LogInToLobby();
        co_await Return(MatchResume(0, WLBattleData::Attribute::None), ErrorCode::ERROR_DATA_NOT_FOUND);
    }

    std::optional<BattleRunner> Runner;
    std::int64_t MatchToWatch = 0;
    int Cheers = 0;
    bool IsOver = false;
    bool OpponentIsThere = true;

private:
    // Takes the request by value, so that it lives in the coroutine while it is awaited.
    static Routine Return(NetAsyncOperation request, ErrorCode code)
    {
        co_await request;
        EXPECT_EQ(request.error(), code);
    }
    static Routine Succeed(NetAsyncOperation request) { return Return(std::move(request), ErrorCode::SUCCEED); }

    static WLNetGameServerInfo AddressOf(const IPEndPoint& server, ConnectionStatus status)
    {
        return {.Host = server.Address, .Port = server.Port, .Status = status};
    }

    Routine LogInToLobby()
    {
        co_await Succeed(Reconnect(AddressOf(m_Server->LobbyAddress(), ConnectionStatus::LOBBY)));
        co_await Succeed(MemberLogin());
        co_await Succeed(Login());
    }
    Routine EnterBattle()
    {
        // Copied, since it is used across waits in which the other players' frames run.
        const WLNetGameServerInfo server = WLBattleData::Instance().ServerInfo;
        co_await Succeed(Reconnect(server));
        co_await Succeed(CheckInMatch(server));
        const WLBattleData& match = WLBattleData::Instance();
        Runner.emplace(m_Tables, BattleSetup::ForMatch(match.RandomSeed, match.Players),
                       BattleRunner::Options{KSLSManager::Mode::Multiple,
                                             [](const KSLSActionList& words) { Send(NetSendAction{words}); }});
        co_await Succeed(MatchStart());
    }

    TestServer& m_Server;
    const BattleTables& m_Tables;
    // Runs on the server's clock, so advancing that moves server and clients together.
    World m_World{m_Server.Time};
    std::string m_Code;
    std::shared_ptr<RoutineTask> m_Task;
};

struct TwoPlayers : testing::Test
{
    // These stores belong to the process, not to the fixture, and would carry over into the next
    // test.
    ~TwoPlayers() override
    {
        CoreObjectManager::Instance().unload();
        Credentials::Open({});
        StoredSettings::Open({});
    }

    // Gives all three clients a frame each time, also the idle ones, so that messages to them are
    // handled while another is waited for.
    template <class Function> void RunUntil(Function isDone)
    {
        ASSERT_TRUE(Server.ServeUntil([&] {
            First.Frame();
            Second.Frame();
            Spectator.Frame();
            return isDone();
        }));
    }
    // Starts the work for both before waiting for either, because a player looking for a match
    // needs the other one looking too.
    void Both(Routine (Player::*work)())
    {
        First.Begin(work);
        Second.Begin(work);
        RunUntil([&] { return !First.IsBusy() && !Second.IsBusy(); });
    }

    void Run(Player& player, Routine (Player::*work)())
    {
        player.Begin(work);
        RunUntil([&] { return !player.IsBusy(); });
    }

    static const CoreObjects::GameConfig& LoadTables(const std::string& dataSheet)
    {
        CoreObjectManager::Instance().loadBinary(dataSheet);
        return CoreObjects::GameConfig::InForce(0);
    }

    // The order matters: the tables are loaded from the server's data sheet, and the players keep
    // references to the server and the tables.
    TestServer Server{ReadDataSheet(Content::ShippedFolder())};
    const BattleTables Tables{LoadTables(Server.Options().DataSheet)};
    Player First{Server, Tables}, Second{Server, Tables}, Spectator{Server, Tables};
};

} // namespace

TEST_F(TwoPlayers, EndWithTheSameBattleAsTheServerAndASpectatorThoughOneIsCutOff)
{
    Both(&Player::EnterLobby);
    Run(Spectator, &Player::EnterLobby);
    // A known start for the check at the end: with a change of 30 the winner must have 130 and the
    // loser 70.
    for (auto& [id, player] : Server->Accounts.All())
        player.Account.Trophy(100);
    Both(&Player::FindMatch);
    const std::int64_t match = Spectator.MatchToWatch = First.Data().MatchID;

    std::vector<Player*> present{&First, &Second};
    // Each pass plays one turn, until the server no longer has the match.
    for (int turn = 1; Server->Matches.Find(match); ++turn) {
        // Second misses the turns from 100 to 139 and isn't compared meanwhile. Back at turn 140,
        // it must reach the same turn count and hash as First, and so must the spectator, who
        // starts only then.
        if (turn == 100) {
            Second.LoseConnection();
            present = {&First};
            RunUntil([&] { return !First.OpponentIsThere; });
        } else if (turn == 140) {
            Run(Second, &Player::ComeBack);
            Run(Spectator, &Player::Watch);
            Spectator.Cheer();
            // The cheer has gone from the spectator through the server to a player.
            RunUntil([&] { return First.OpponentIsThere && Second.Cheers == 1; });
            EXPECT_EQ(First.Data().WatchCount, 1);
            present = {&First, &Second, &Spectator};
        }
        for (Player* const player : present) {
            if (player != &Spectator)
                player->Command();
        }
        Server.Time.Advance(0.25);
        // Hashes can only be compared once everyone present has played exactly this turn.
        RunUntil([&] { return std::ranges::all_of(present, [&](Player* one) { return one->TurnCount() == turn; }); });
        // After the last turn the match is gone and there is nothing to compare with; the replay
        // below covers the final state.
        if (const ServerMatch* const running = Server->Matches.Find(match)) {
            for (const Player* const player : present)
                ASSERT_EQ(player->Runner->Battle().Hash(), running->Battle().Hash()) << "turn " << turn;
        }
    }
    RunUntil([&] { return First.IsOver && Second.IsOver && Spectator.IsOver; });

    // Makes the server read the record from its database, so the replay tests what was really
    // stored.
    Server.Restart();
    const auto& record = *Server->Records.getCoreObject<CoreObjects::GameRecord>("GameRecord", match);
    BattleSimulation stored(Tables, BattleSetup::ForMatch(record.RandomSeed(), First.Data().Players));
    std::array<int, 2> commands{};
    for (const KSLSActionList& turn : StoredMatches::TurnsOf(record)) {
        stored.PlayTurn(turn);
        // The comparison adds 1 for a command and 0 for anything else, counted by the side that
        // gave it.
        for (const KSLSAction word : turn.ActionList)
            commands[word.PlayerID().Side] += word.ActionType() == KSLSAction::Type::Command;
    }
    ASSERT_TRUE(stored.IsOver());
    // Both sides must really have given commands, or equal hashes would say little about them.
    EXPECT_GT(std::min(commands[0], commands[1]), 5);
    for (const Player* const player : present)
        EXPECT_EQ(player->Runner->Battle().Hash(), stored.Hash());
    for (Player* const player : {&First, &Second}) {
        const WLBattleData& data = player->Data();
        EXPECT_EQ(data.TrophyDiff, stored.Winner() == data.MainID.Side ? 30 : -30);
        EXPECT_EQ(Server->Accounts.Find(data.Players[data.MainID.Index()].AccID)->Account.Trophy(),
                  100 + data.TrophyDiff);
    }
    // The match is over, so even after the restart neither player may be offered it again.
    Both(&Player::FindNoMatchToResume);
}
