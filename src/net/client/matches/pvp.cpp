#include "net/client/matches/pvp.h"

namespace WLClient {

void Receive(NetPVPPreBattleAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        WLBattleData::Instance().OpponentCardDeck = answer.opponentCardDeck;
    Finish<NetPVPPreBattle>(std::move(answer));
}

void Receive(NetPVPRequestAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        WLBattleData::Instance().OpponentDetail = answer.pvpPlayerDetail;
    Finish<NetPVPRequest>(std::move(answer));
}

} // namespace WLClient
