#include "coreobjects/records/cards.h"
#include "tests/net/client/client.h"

using namespace WLClient;

namespace {

class Matchmaking : public Client
{
protected:
    Matchmaking()
    {
        MatchHandler() = [this] { return CoLoad(&m_Battles); };
    }

    static Routine CoLoad(int* battles)
    {
        ++*battles;
        co_return;
    }

    void Wait(double seconds)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
        m_World.Frame(); // For tasks that wait for another task.
    }

    NetAsyncOperation Begin()
    {
        const NetAsyncOperation match = MatchRequest(MatchType::NormalGame);
        EXPECT_EQ(Sent<NetMatchRequest>().type, MatchType::NormalGame);
        Answer(NetUniversalRequestAck{RequestID::MatchRequest, ErrorCode::SUCCEED});
        Wait(0);
        return match;
    }

    void Notice(ErrorCode code = ErrorCode::SUCCEED) { Answer(NetMatchedAck{{"notice", 1, "a", 9, code}}); }
    void Unfinished(ErrorCode code) { Answer(NetQueryUnfinishedGameAck{"answer", 2, 9, "b", code}); }

    int m_Battles = 0;
};

} // namespace

TEST_F(Matchmaking, AsksEveryThreeSecondsUntilTheNoticeComes)
{
    const NetAsyncOperation match = Begin();
    for (int i = 0; i < 2; ++i) {
        Wait(2.9);
        EXPECT_TRUE(SentNothing());
        Wait(0.2);
        EXPECT_EQ(Sent<NetQueryUnfinishedGame>().matchID, 0);
        Unfinished(ErrorCode::ERROR_DATA_NOT_FOUND);
        Wait(0);
    }
    Notice();
    Wait(0);
    EXPECT_EQ(match.error(), ErrorCode::SUCCEED);
    EXPECT_EQ(WLBattleData::Instance().ServerInfo.Host, "notice");
    EXPECT_EQ(WLBattleData::Instance().ServerInfo.Status, ConnectionStatus::BATTLE);
}

TEST_F(Matchmaking, LeadsToTheBattleWithOrWithoutAHandler)
{
    struct : EngineObject
    {
    } application;
    std::vector<int> handledBefore;
    OnMatchReady().Add(application, [&] { handledBefore.push_back(m_Battles); });
    for (int match = 0; match < 2; ++match) {
        const NetAsyncOperation resume = MatchResume(0, WLBattleData::Attribute::None);
        Unfinished(ErrorCode::SUCCEED);
        Wait(0);
        MatchHandler() = nullptr;
    }
    EXPECT_EQ(handledBefore, (std::vector{1, 1}));
}

TEST_F(Matchmaking, EndsWithTheServersRefusal)
{
    const NetAsyncOperation refused = MatchRequest(MatchType::NormalGame);
    Answer(NetUniversalRequestAck{RequestID::MatchRequest, ErrorCode::ERROR_ABVERSION_NOT_MATCHED});
    Wait(0);
    EXPECT_EQ(refused.error(), ErrorCode::ERROR_ABVERSION_NOT_MATCHED);

    Sent<NetMatchRequest>();
    const NetAsyncOperation failed = Begin();
    Notice(ErrorCode::ERROR_MATCH_ALREADY_EXISTS);
    Wait(0);
    EXPECT_EQ(failed.error(), ErrorCode::ERROR_MATCH_ALREADY_EXISTS);
    EXPECT_EQ(m_Battles, 0);
}

// The notice and the answer to a query may cross.
TEST_F(Matchmaking, LoadsTheBattleOnce)
{
    for (const bool noticeFirst : {true, false}) {
        m_Battles = 0;
        const NetAsyncOperation match = Begin();
        Wait(3.1);
        Sent<NetQueryUnfinishedGame>();
        if (noticeFirst)
            Notice();
        Unfinished(ErrorCode::SUCCEED);
        EXPECT_EQ(WLBattleData::Instance().ServerInfo.Host, noticeFirst ? "notice" : "answer");
        Notice();
        Notice();
        Wait(0);
        EXPECT_EQ(match.error(), ErrorCode::SUCCEED);
        EXPECT_EQ(m_Battles, 1);
    }
}

TEST_F(Matchmaking, AMatchThatWasGivenUpMayStillBegin)
{
    NetAsyncOperation match = Begin();
    match.Discard();
    Wait(10);
    EXPECT_TRUE(SentNothing());

    const NetAsyncOperation cancel = CancelMatch();
    Sent<NetCancelMatch>();
    Sent<NetQueryUnfinishedGame>();
    Unfinished(ErrorCode::SUCCEED);
    Wait(0);
    EXPECT_EQ(match.error(), ErrorCode::DISCARD);
    EXPECT_EQ(cancel.error(), ErrorCode::ERROR_MATCH_ALREADY_REGISTERED);
    EXPECT_EQ(m_Battles, 1);

    const NetAsyncOperation inTime = CancelMatch();
    Unfinished(ErrorCode::ERROR_DATA_NOT_FOUND);
    Wait(0);
    EXPECT_EQ(inTime.error(), ErrorCode::SUCCEED);

    CNetworkManager::Instance().Disconnect();
    EXPECT_EQ(CancelMatch().error(), ErrorCode::ERROR_NETWORK_ERROR);
}

TEST_F(Matchmaking, AnAnswerThatComesLateStillLeadsIntoTheMatch)
{
    NetAsyncOperation resumed = MatchResume(9, WLBattleData::Attribute::Watch);
    Wait(11);
    EXPECT_FALSE(resumed.KeepWaiting());
    EXPECT_EQ(resumed.error(), ErrorCode::TIMEOUT);
    Unfinished(ErrorCode::SUCCEED);
    EXPECT_EQ(m_Battles, 1);
    EXPECT_EQ(WLBattleData::Instance().PlayAttribute, WLBattleData::Attribute::Watch);
}

TEST_F(Matchmaking, NeedsADeckOfFourCards)
{
    Load({{"Account", {}}, {"CardDeck", {}}});
    EXPECT_FALSE(isMatchAvailable());

    NetGetPlayerInfoAck player{-5, {}};
    player.records.UpdateList.push_back({{"Account", -5}, 0, {}});
    Answer(player);
    auto& account = Get<CoreObjects::Account>(-5);
    account.DeckList({{"CardDeck", -1}, {"CardDeck", -2}});
    account.Deck(1);
    const CoreID card{"CardEntity", -1};
    for (const int cards : {3, 4, 5}) {
        Get<CoreObjects::CardDeck>(-2).CardList(std::vector<CoreID>(static_cast<std::size_t>(cards), card));
        EXPECT_EQ(isMatchAvailable(), cards == 4);
    }
    account.Deck(2);
    EXPECT_FALSE(isMatchAvailable());
}

TEST_F(Matchmaking, PlayersWhoHaveAgreedWaitForTheirMatch)
{
    MatchInvite(CoreObjects::EGameType::NormalGame, -5);
    Answer(NetMatchInviteAck{ErrorCode::ERROR_MATCH_INVITE_OFFLINE, CoreObjects::EGameType::NormalGame, -5, "Ann",
                             CoreObjects::EAccountStatus::Offline});
    EXPECT_EQ(MatchInviteInfo().PlayerName, "Ann");
    EXPECT_EQ(MatchInviteInfo().InviteStatus, EInviteStatus::Invite);

    // Unsolicited: the other player has accepted.
    Answer(NetMatchInvitedAck{ErrorCode::SUCCEED, CoreObjects::EGameType::NormalGame});
    EXPECT_EQ(MatchInviteInfo().InviteStatus, EInviteStatus::InviteAccept);

    // The notice may come before the wait.
    Notice();
    EXPECT_EQ(MatchInviteWaitMatched().error(), ErrorCode::SUCCEED);
    EXPECT_EQ(m_Battles, 1);

    MatchInvited();
    const NetAsyncOperation match = MatchInviteWaitMatched();
    Answer(NetMatchInviteWaitMatchedCancelAck{ErrorCode::SUCCEED});
    Wait(0);
    EXPECT_EQ(match.error(), ErrorCode::DISCARD);
    EXPECT_EQ(MatchInviteInfo().InviteStatus, EInviteStatus::Canceled);
}

TEST_F(Matchmaking, AnInvitationIsShownUnlessItFailed)
{
    struct Lobby : EngineObject
    {
    } lobby;
    int shown = 0;
    OnMatchInvited().Add(lobby, [&] { ++shown; });
    NetMatchInviteNotifyAck invitation{ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND,
                                       CoreObjects::EGameType::NormalGame,
                                       -5,
                                       "Ann",
                                       CoreObjects::EAccountStatus::Online,
                                       1,
                                       {1001}};
    Answer(invitation);
    EXPECT_EQ(shown, 0);
    invitation.errorCode = ErrorCode::SUCCEED;
    Answer(invitation);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(MatchInviteInfo().AccID, -5);
}
