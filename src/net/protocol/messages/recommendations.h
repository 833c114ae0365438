// Referrals: players who joined by an invitation link, and the rewards for them.
#pragma once

#include "coreobjects/records/player/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/view_of.h"

namespace WLClient {

struct NetRecommendInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_INFO;
    using Answer = struct NetRecommendInfoAck;
};
struct NetRecommendInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_INFO_ACK;

    ErrorCode errorCode;
    std::int32_t newCount;
    std::int32_t rewardCount; // Ready to be claimed.
    std::int32_t totalCount;
    MultiCoreObjectSync records;
};

// Reports who invited this player.
struct NetRecommendSet
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_SET;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_RECOMMEND_SET_ACK>;

    std::int64_t accID;
    std::string info; // How the invitation was sent.
};
using NetRecommendSetAck = NetRecommendSet::Answer;

struct NetRecommendReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_RECEIVE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_RECOMMEND_RECEIVE_ACK>;

    std::int64_t target; // The player who has earned the reward.
};
using NetRecommendReceiveAck = NetRecommendReceive::Answer;

using KSRecommendView = ViewOf<CoreObjects::RecommendView>;
struct NetRecommendsGet
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMENDS_GET;
    using Answer = struct NetRecommendsGetAck;

    std::int32_t start;
    std::int32_t count;
};
struct NetRecommendsGetAck
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMENDS_GET_ACK;

    ErrorCode errorCode;
    std::vector<KSRecommendView> recommends;
    MultiCoreObjectSync records;
};

struct NetRecommendDel
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_DELETE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_RECOMMEND_DELETE_ACK>;

    std::int64_t accID;
};
using NetRecommendDelAck = NetRecommendDel::Answer;

// One player's progress toward a reward.
struct KSRecommendInfo
{
    std::int32_t Crown;
    std::int32_t Reward; // Above 0: claimable; below 0: not yet earned; 0: claimed.
};
struct NetRecommendStatusQuery
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_STATUS_QUERY;
    using Answer = struct NetRecommendStatusQueryAck;

    std::vector<std::int64_t> accIDs;
};
struct NetRecommendStatusQueryAck
{
    static constexpr auto Op = WLNetEventID::EVTID_RECOMMEND_STATUS_QUERY_ACK;

    ErrorCode errorCode;
    std::map<std::int64_t, KSRecommendInfo> accID2Info;
};

} // namespace WLClient
