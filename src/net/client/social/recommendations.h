// Referrals: players whom the player has invited to the game, and the rewards for them.
#pragma once

#include "engine/core/event.h"
#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/recommendations.h"

namespace WLClient {

inline auto RecommendInfo() { return Ask(NetRecommendInfo{}); }

// Reports who invited this player, and how. Whatever the answer, it is reported only once.
inline auto RecommendSet(std::int64_t accID, std::string info) { return Ask(NetRecommendSet{accID, std::move(info)}); }

inline auto RecommendsGet(int start, int count) { return AskInTurn(NetRecommendsGet{start, count}); }
inline auto RecommendStatusQuery(std::vector<std::int64_t> accIDs)
{
    return Ask(NetRecommendStatusQuery{std::move(accIDs)});
}
inline auto RecommendReceive(std::int64_t target) { return Ask(NetRecommendReceive{target}); }
inline auto RecommendDel(std::int64_t accID) { return Ask(NetRecommendDel{accID}); }

// The number of pending rewards, whenever the server sends it.
Event<int>& OnRecommendRewards();

void Receive(NetRecommendInfoAck&& answer);
void Receive(NetRecommendSetAck&& answer);

} // namespace WLClient
