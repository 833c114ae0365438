// Players whom the player has brought into the game, and the rewards for them.
#pragma once

#include "engine/core/event.h"
#include "net/client/request.h"
#include "net/protocol/messages/recommendations.h"

namespace WLClient {

inline auto RecommendInfo() { return Ask(NetRecommendInfo{}); }

// Tells who has invited this player, and how. Whatever the answer, the invitation is not told again.
inline auto RecommendSet(std::int64_t accID, std::string info) { return Ask(NetRecommendSet{accID, std::move(info)}); }

inline auto RecommendsGet(int start, int count) { return Ask(NetRecommendsGet{start, count}); }
inline auto RecommendStatusQuery(std::vector<std::int64_t> accIDs)
{
    return Ask(NetRecommendStatusQuery{std::move(accIDs)});
}
inline auto RecommendReceive(std::int64_t target) { return Ask(NetRecommendReceive{target}); }
inline auto RecommendDel(std::int64_t accID) { return Ask(NetRecommendDel{accID}); }

// How many rewards wait, whenever the server tells it.
Event<int>& OnRecommendRewards();

void Receive(NetRecommendInfoAck&& answer);
void Receive(NetRecommendSetAck&& answer);

} // namespace WLClient
