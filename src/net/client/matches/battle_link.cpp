#include "net/client/matches/battle_link.h"

#include "base/format.h"
#include "base/log.h"
#include "net/client/login.h"

namespace WLClient {

NetAsyncOperation CheckInMatch(const WLNetGameServerInfo& info)
{
    return Ask(NetMatchCheckIn{AccountSerial(), info.MatchID, info.Token});
}

void Receive(NetMatchCheckInAck&& answer)
{
    const std::size_t count = answer.Players.size();
    const bool complete = (count == 2 || count == 4) && answer.PlayerCount == static_cast<std::int32_t>(count) &&
                          answer.PlayerID.Index() < answer.PlayerCount;
    if (answer.IsSuccess && !complete)
        throw std::runtime_error("the players of the match aren't complete");

    const ErrorCode code = answer.IsSuccess ? ErrorCode::SUCCEED : ErrorCode::FAILED;
    // A late answer must not change a running battle.
    if (Finish<NetMatchCheckIn>(std::move(answer), code) && code == ErrorCode::SUCCEED)
        WLBattleData::Instance().Reset(Slot<NetMatchCheckIn>().data);
}

void Receive(NetRecvAction&& turn) { Battle().OnReceiveAction(turn.actions); }

void Receive(NetRecvMultiAction&& turns)
{
    const WLBattleData& battle = WLBattleData::Instance();
    if (turns.actions.MatchID != battle.MatchID) {
        Log::Warning(Format("[Wardline] MatchID error: {0}", turns.actions.MatchID));
        // A replay's id is its record's serial, which may not fit the message's field.
        if (battle.PlayMode != WLBattleData::Mode::Replay)
            return;
    }
    Battle().OnReceiveMultiAction(turns.actions);
}

void Receive(NetMatchOverAck&& result)
{
    Log::Info(Format("[NetMatchOverAck] TrophyDiff={0}", result.iTrophyDiff));
    WLBattleData& battle = WLBattleData::Instance();
    battle.TrophyDiff = result.iTrophyDiff;
    battle.HasError = result.hasError;
    battle.DropResult = std::move(result.dropResult);
    Battle().OnMatchOver();
}

void Receive(NetMatchPlayerConnectionStateChanged&& change)
{
    Battle().OnPlayerConnectionChanged(change.playerID, change.state != 0);
}

void Receive(NetMatchRecvAudienceAction&& cheer) { Battle().OnCheer(cheer.action); }

void Receive(NetMatchPropertyChanged&& change)
{
    if (change.property != BattleProperty::WatchCount)
        return;
    WLBattleData::Instance().WatchCount = change.value;
    Battle().OnWatchCountChanged();
}

} // namespace WLClient
