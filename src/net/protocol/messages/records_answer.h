// Most answers carry only a result code and the delta of the player's records:
//
//   struct NetCardEvolution
//   {
//       static constexpr auto Op = WLNetEventID::EVTID_UPGRADE_CARD;
//       using Answer = RecordsAnswer<WLNetEventID::EVTID_UPGRADE_CARD_ACK>;
//       ...
//   };
//   using NetCardEvolutionAck = NetCardEvolution::Answer;
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"

namespace WLClient {

template <WLNetEventID::NetEventID Number> struct RecordsAnswer
{
    static constexpr auto Op = Number;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

} // namespace WLClient
