// Mission requests, from accepting to the reward.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/missions.h"

namespace WLClient {

// The settings key for when missions of a type were last added, in epoch seconds.
std::string NewMissionKey(CoreObjects::EMissionType type);

inline NetAsyncOperation MissionRefresh() { return Ask(NetMissionRefresh{}); }

// A mission that isn't at a place of the map has cell 0 and an empty place.
NetAsyncOperation MissionAccept(double latitude, double longitude, std::uint64_t cellID, std::string placeID,
                                CoreID CID);
NetAsyncOperation MissionResolve(std::string placeID, CoreID CID, CoreObjects::EBattleResult result,
                                 std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom);
NetAsyncOperation MissionReceive(CoreID CID);
inline NetAsyncOperation MissionReplace(CoreID CID) { return Ask(NetMissionReplace{std::move(CID)}); }
inline NetAsyncOperation MissionReset(std::string placeID, CoreID CID)
{
    return Ask(NetMissionReset{std::move(placeID), std::move(CID)});
}

void Receive(NetMissionRefreshAck&& answer);
void Receive(NetMissionAcceptAck&& answer);
void Receive(NetMissionResetAck&& answer);

} // namespace WLClient
