#include "engine/core/world.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/wl_client.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

using namespace WLClient;

namespace {

constexpr KSLSAction MatchOver{0x3C000000};

// A player with a device of its own. All clients of a process share the place where the code lies, so it is put there
// while this one runs.
class Player : public EngineObject
{
public:
    explicit Player(TestServer& server) : m_Server(server)
    {
        Battle().OnReceiveAction.Add(*this, [this](const KSLSActionList& turn) { Turns.push_back(turn); });
        Battle().OnReceiveMultiAction.Add(*this,
                                          [this](const KSMultiLSActionList& turns) { Turns = turns.MultiActionList; });
        Battle().OnMatchOver.Add(*this, [this] { IsOver = true; });
        Battle().OnPlayerConnectionChanged.Add(*this,
                                               [this](WLBattlePlayerID, bool there) { OpponentIsThere = there; });
    }

    void Frame()
    {
        Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, m_Code);
        m_World.Frame();
        m_Code = Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE);
    }

    // Until it is done, frames have to run.
    void Begin(Routine (Player::*work)())
    {
        Frame(); // From here on this is the current world.
        m_Task = std::make_shared<RoutineTask>((this->*work)());
        m_World.Tasks().Start(m_Task);
    }
    bool IsBusy() const { return m_Task->Running(); }

    void Act(KSLSAction action)
    {
        Frame();
        EXPECT_TRUE(Send(NetSendAction{{{action}}}));
    }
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

    // After the connection was lost.
    Routine ComeBack()
    {
        co_await LogInToLobby();
        co_await Succeed(MatchResume(0, WLBattleData::Attribute::ConnectionResume));
        co_await EnterBattle();
    }

    Routine FindNoMatchToResume()
    {
        co_await LogInToLobby();
        co_await Return(MatchResume(0, WLBattleData::Attribute::None), ErrorCode::ERROR_DATA_NOT_FOUND);
    }

    std::vector<KSLSActionList> Turns;
    bool IsOver = false;
    bool OpponentIsThere = true;

private:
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
        const WLNetGameServerInfo server = WLBattleData::Instance().ServerInfo;
        co_await Succeed(Reconnect(server));
        co_await Succeed(CheckInMatch(server));
        co_await Succeed(MatchStart());
    }

    TestServer& m_Server;
    World m_World{m_Server.Time};
    std::string m_Code;
    std::shared_ptr<RoutineTask> m_Task;
};

struct TwoPlayers : testing::Test
{
    TwoPlayers() { CoreObjectManager::Instance().loadBinary(EmptyTables()); }
    ~TwoPlayers() override
    {
        CoreObjectManager::Instance().unload();
        Credentials::Open({});
        StoredSettings::Open({});
    }

    template <class Function> void RunUntil(Function isDone)
    {
        ASSERT_TRUE(Server.ServeUntil([&] {
            First.Frame();
            Second.Frame();
            return isDone();
        }));
    }
    void Both(Routine (Player::*work)())
    {
        First.Begin(work);
        Second.Begin(work);
        RunUntil([&] { return !First.IsBusy() && !Second.IsBusy(); });
    }

    TestServer Server;
    Player First{Server}, Second{Server};
};

} // namespace

TEST_F(TwoPlayers, PlayAMatchThatOneOfThemLeavesForAWhile)
{
    Both(&Player::EnterLobby);
    Both(&Player::FindMatch);
    EXPECT_EQ(First.Data().RandomSeed, Second.Data().RandomSeed);
    EXPECT_EQ(First.Data().Players.size(), 2u);
    EXPECT_EQ(First.Data().Players[1].Deck.size(), 4u);
    EXPECT_EQ(First.Data().MainID.Index() + Second.Data().MainID.Index(), 1);

    std::vector<KSLSAction> done;
    for (std::uint32_t turn = 1; turn <= 240; ++turn) { // A minute.
        if (turn == 100) {
            Second.LoseConnection();
            RunUntil([&] { return !First.OpponentIsThere; });
        }
        if (turn == 140) {
            Second.Begin(&Player::ComeBack);
            RunUntil([&] { return !Second.IsBusy() && Second.Turns == First.Turns; });
            EXPECT_TRUE(First.OpponentIsThere);
        }
        const bool bothAreThere = turn < 100 || turn >= 140;
        if (turn % 10 == 5) {
            Player& player = turn % 20 == 5 || !bothAreThere ? First : Second;
            player.Act({turn});
            done.push_back({turn});
        }
        Server.Time.Advance(0.25);
        RunUntil([&] { return First.Turns.size() == turn && (!bothAreThere || Second.Turns.size() == turn); });
    }
    First.Act(MatchOver);
    RunUntil([&] { return First.IsOver; });
    EXPECT_FALSE(Second.IsOver);
    Second.Act({7});
    Second.Act(MatchOver);
    RunUntil([&] { return Second.IsOver; });

    EXPECT_EQ(First.Turns, Second.Turns);
    std::vector<KSLSAction> told;
    for (const KSLSActionList& turn : First.Turns)
        told.insert(told.end(), turn.ActionList.begin(), turn.ActionList.end());
    EXPECT_EQ(told, done);
    Both(&Player::FindNoMatchToResume);
}
