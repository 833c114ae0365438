#include "net/client/matches/matchmaking.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/cards.h"
#include "engine/core/clock.h"
#include "net/client/login.h"

namespace WLClient {

namespace {

constexpr double QueryInterval = 3; // Real seconds.

struct Matchmaking
{
    std::function<Routine()> Handler;
    Event<> OnReady;

    // The wait for the server's push notice, which has no request of its own.
    std::shared_ptr<AsyncEventSimple> Matched = std::make_shared<AsyncEventSimple>(AsyncEventSimple::NO_TIMEOUT_ERROR);
};

Matchmaking& GetMatchmakingState() { return Session::Current().Get<Matchmaking>(); }

Routine CoRun(std::shared_ptr<AsyncEventSimple> request, RoutineOf<ErrorCode> work)
{
    request->Finish(co_await std::move(work));
}

NetAsyncOperation Run(RoutineOf<ErrorCode> work, AsyncEventSimple::Attribute attribute = AsyncEventSimple::DEFAULT)
{
    const auto request = std::make_shared<AsyncEventSimple>(attribute);
    return NetAsyncOperation(request, Session::Start(CoRun(request, std::move(work))));
}

RoutineOf<ErrorCode> CoMatchResume(std::int64_t matchId)
{
    // An answer that comes after the caller has given up still leads into the match: the server counts on the player.
    auto game = Ask(NetQueryUnfinishedGame{matchId, ABVersion()}, AsyncEventSimple::NO_TIMEOUT_ERROR);
    co_await game;
    co_return game.error();
}

// Polls for the match every few seconds, in case the notice is lost.
RoutineOf<ErrorCode> CoWaitMatched()
{
    NetAsyncOperation notice(GetMatchmakingState().Matched);
    for (;;) {
        const double query = Time::Real() + QueryInterval;
        while (notice.KeepWaiting() && Time::Real() < query)
            co_await NextFrame();
        if (!notice.KeepWaiting())
            co_return notice.error();
        auto match = MatchResume(0, WLBattleData::Attribute::None);
        co_await match;
        if (!match.isError() || match.isLostConnection()) {
            notice.Discard();
            co_return match.error();
        }
    }
}

RoutineOf<ErrorCode> CoMatchRequest(MatchType type)
{
    ExpectMatch();
    auto request = Ask(NetMatchRequest{ABVersion(), type});
    co_await request;
    if (request.isError())
        co_return request.error();
    co_return co_await CoWaitMatched();
}

RoutineOf<ErrorCode> CoLeaveMatchWait(bool cancelSent)
{
    if (!cancelSent)
        co_return ErrorCode::ERROR_NETWORK_ERROR;
    auto match = MatchResume(0, WLBattleData::Attribute::None);
    co_await match;
    switch (match.error()) {
    case ErrorCode::ERROR_DATA_NOT_FOUND:
        co_return ErrorCode::SUCCEED;
    case ErrorCode::SUCCEED:
        co_return ErrorCode::ERROR_MATCH_ALREADY_REGISTERED;
    default:
        co_return match.error();
    }
}

void SetServer(WLNetGameServerInfo server)
{
    WLBattleData& battle = WLBattleData::Instance();
    battle.ServerInfo = std::move(server);
    battle.ServerInfo.Status = ConnectionStatus::BATTLE;
    battle.PlayMode = WLBattleData::Mode::Multiple;
}

Routine CoHandleMatch(std::function<Routine()> handler)
{
    if (handler)
        co_await handler();
    GetMatchmakingState().OnReady();
}

void OnMatchSuccess() { Session::Start(CoHandleMatch(GetMatchmakingState().Handler)); }

} // namespace

std::function<Routine()>& MatchHandler() { return GetMatchmakingState().Handler; }
Event<>& OnMatchReady() { return GetMatchmakingState().OnReady; }

bool isMatchAvailable()
{
    const CoreObjects::Account* const account = Account();
    if (!account)
        return false;
    const auto* const deck = CoreObjectManager::Instance().getCoreObject<CoreObjects::CardDeck>(account->DeckInUse());
    return deck && deck->CardList().size() == 4;
}

NetAsyncOperation MatchRequest(MatchType type) { return Run(CoMatchRequest(type), AsyncEventSimple::NO_TIMEOUT_ERROR); }

NetAsyncOperation MatchResume(std::int64_t matchId, WLBattleData::Attribute attribute)
{
    WLBattleData::Instance().PlayAttribute = attribute;
    return Run(CoMatchResume(matchId));
}

void ExpectMatch()
{
    WLBattleData::Instance().PlayAttribute = WLBattleData::Attribute::None; // The notice may come before any wait.
    GetMatchmakingState().Matched->Reset();
}

void StopExpectingMatch() { GetMatchmakingState().Matched->Finish(ErrorCode::DISCARD); }

NetAsyncOperation WaitMatched()
{
    WLBattleData::Instance().PlayAttribute = WLBattleData::Attribute::None;
    return Run(CoWaitMatched(), AsyncEventSimple::NO_TIMEOUT_ERROR);
}

NetAsyncOperation LeaveMatchWait(bool cancelSent) { return Run(CoLeaveMatchWait(cancelSent)); }

// The notice and the answer to a query may both report the same match. The first ends the wait for the other, so that
// the battle is loaded once.
void Receive(NetMatchedAck&& notice)
{
    const ErrorCode code = notice.info.ResponseCode;
    Log::Info(
        Format("[Wardline] Host={0}, Port={1}, ResponseCode={2}", notice.info.Host, notice.info.Port, ToString(code)));
    SetServer(std::move(notice.info));
    if (GetMatchmakingState().Matched->Finish(code) && code == ErrorCode::SUCCEED) {
        Finish<NetQueryUnfinishedGame>({});
        OnMatchSuccess();
    }
}

void Receive(NetQueryUnfinishedGameAck&& answer)
{
    const ErrorCode code = answer.errorCode;
    WLNetGameServerInfo server{answer.Host, answer.Port, answer.Token, answer.MatchID, code};
    if (Finish<NetQueryUnfinishedGame>(std::move(answer)) && code == ErrorCode::SUCCEED) {
        SetServer(std::move(server));
        GetMatchmakingState().Matched->Finish(ErrorCode::SUCCEED);
        OnMatchSuccess();
    }
}

} // namespace WLClient
