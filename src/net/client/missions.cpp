#include "net/client/missions.h"

#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/goods/open_chest.h"
#include "net/client/map.h"

namespace WLClient {

namespace {

struct MissionState
{
    std::string AcceptPlaceID; // The place of the last mission accepted.
};

MissionState& GetMissionState() { return Session::Current().Get<MissionState>(); }

} // namespace

std::string NewMissionKey(CoreObjects::EMissionType type)
{
    static constexpr std::array<std::string_view, 9> names{"Assign", "Permanent", "Boss", "Alien",   "Daily",
                                                           "Bounty", "Event",     "Lure", "Campaign"};
    const auto number = static_cast<std::size_t>(type);
    std::string key(KSGlobalDefine::SAVEKEY_NEW_MISSION_TIMESTAMP_PREFIX);
    return key += number < names.size() ? names[number] : std::to_string(number);
}

NetAsyncOperation MissionAccept(double latitude, double longitude, std::uint64_t cellID, std::string placeID,
                                CoreID CID)
{
    GetMissionState().AcceptPlaceID = placeID;
    return Ask(NetMissionAccept{latitude, longitude, cellID, std::move(placeID), std::move(CID)});
}

NetAsyncOperation MissionResolve(std::string placeID, CoreID CID, CoreObjects::EBattleResult result,
                                 std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::MissionResolve, .ID = CID.CombinedID()};
    return Ask(NetMissionResolve{std::move(placeID), std::move(CID), result, std::move(custom)});
}

NetAsyncOperation MissionReceive(CoreID CID)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::MissionReceive, .ID = CID.CombinedID()};
    return Ask(NetMissionReceive{std::move(CID)});
}

void Receive(NetMissionRefreshAck&& answer)
{
    for (const CoreObjects::EMissionType type : answer.updates)
        StoredSettings::SetInt(NewMissionKey(type), Time::UtcSeconds());
    if (!answer.updates.empty())
        StoredSettings::Save();
    Finish<NetMissionRefresh>(std::move(answer));
}

void Receive(NetMissionAcceptAck&& answer)
{
    const ErrorCode code = answer.errorCode;
    Finish<NetMissionAccept>(std::move(answer));
    ReloadIfOutdated(code, GetMissionState().AcceptPlaceID);
}

void Receive(NetMissionResetAck&& answer)
{
    const bool succeeded = answer.errorCode == ErrorCode::SUCCEED;
    if (succeeded)
        GetMapUpdates().ResetMissions.emplace_back(answer.placeID, answer.CID);
    Finish<NetMissionReset>(std::move(answer));
    if (succeeded)
        GetMapUpdates().Arrived();
}

} // namespace WLClient
