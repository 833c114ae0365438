// Assigned missions: a new batch when the last one is due, claims and replacements. CountProgress() advances them.
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/missions.h"
#include "server/economy/open_chest.h"
#include "server/game_server.h"
#include "server/requests.h"

using CoreObjects::EMissionType;
using CoreObjects::Mission;
using CoreObjects::MissionEntity;
using WLClient::ErrorCode;

namespace {

// The tutorial's alien. It stays among the missions until the player has caught one.
constexpr std::int64_t FirstCapture = 320000;

bool NeedsFirstCapture(const CoreObjects::Account& account)
{
    constexpr int TutorialOver = 500;
    return account.Tutorial_Steps() < TutorialOver && account.CaptureSuccessCount() == 0;
}

// A random mission that suits the player's level and isn't assigned yet; null when there is none left.
const Mission* DrawAssignment(ServerPlayer& player)
{
    const CoreIDs assigned = player.Account.MissionAssignBackpack();
    std::vector<const Mission*> candidates;
    for (const Mission* const row : SheetRows<Mission>())
        if (row->Type() == EMissionType::Assign && row->Level() <= player.Account.Level() &&
            row->SerialNumber() != FirstCapture &&
            !player.Server.Records.FindByTemplate<MissionEntity>(assigned, row->SerialNumber()))
            candidates.push_back(row);
    return candidates.empty() ? nullptr : player.Server.Random.Pick(candidates);
}

MissionEntity& OwnAssignment(ServerPlayer& player, const CoreID& id)
{
    auto* const entity = player.Server.Records.FindIn<MissionEntity>(player.Account.MissionAssignBackpack(), id.ID);
    RefuseUnless(entity, ErrorCode::ERROR_MISSION_NOT_FOUND_IN_BACKPACK);
    return *entity;
}

// Whether it was finished before the current batch came. Once it is claimed, one of the batch takes its place.
bool TakeFromEarlierBatch(ServerPlayer& player, const MissionEntity& entity)
{
    const CoreIDs earlier = player.Account.MissionCache();
    player.Account.MissionCache(WithoutID(earlier, entity.ID()));
    return player.Account.MissionCache().size() < earlier.size();
}

void RemoveAssignment(ServerPlayer& player, const MissionEntity& entity)
{
    player.Account.MissionAssignBackpack(WithoutID(player.Account.MissionAssignBackpack(), entity.ID()));
    player.Server.Records.Remove(entity);
}

bool IsFinished(const MissionEntity& entity)
{
    const Mission* const row = Mission::Resolve(entity.Template());
    return row && entity.Count() >= row->Count();
}

void Assign(MissionEntity& entity, const Mission& row)
{
    entity.Template(row.SerialNumber());
    entity.Count(0);
}

WLClient::NetMissionRefreshAck ServeMissionRefresh(ServerPlayer& player, const WLClient::NetMissionRefresh&)
{
    CoreObjects::Account& account = player.Account;
    const int now = player.Server.UtcSeconds();
    if (now < account.MissionAssignRefresh())
        return {};

    // The player may be on the way to the first alien, and what is finished waits until it is claimed.
    const bool needsFirst = NeedsFirstCapture(account);
    account.MissionCache({});
    std::vector<const MissionEntity*> replaced;
    for (const MissionEntity* const old : player.Server.Records.AllIn<MissionEntity>(account.MissionAssignBackpack()))
        if (IsFinished(*old))
            account.MissionCache(WithID(account.MissionCache(), old->ID()));
        else if (!needsFirst || old->Template() != FirstCapture)
            replaced.push_back(old);
    const CoreObjects::GameConfig& rules = KSGameConfigDataCenter::GConfig();
    const std::size_t kept = account.MissionAssignBackpack().size() - replaced.size();
    const auto fill = [&](std::size_t leaving) {
        const std::size_t staying = account.MissionAssignBackpack().size() - leaving;
        for (int i = static_cast<int>(staying); i < rules.MissionAssignUpperLimit(); ++i) {
            const bool isFirst = i == 0 && needsFirst;
            const Mission* const row = isFirst ? Mission::Resolve(FirstCapture) : DrawAssignment(player);
            if (!row)
                break;
            MissionEntity& entity = player.Server.Records.Make<MissionEntity>();
            Assign(entity, *row);
            account.MissionAssignBackpack(WithID(account.MissionAssignBackpack(), entity.ID()));
        }
    };
    fill(replaced.size()); // None is drawn that the player has.
    for (const MissionEntity* const old : replaced)
        RemoveAssignment(player, *old);
    fill(0); // Where there are too few others.
    const int period = std::max(rules.MissionAssignRefresh(), 1);
    account.MissionAssignRefresh((now / period + 1) * period); // The same refresh times for all players.
    account.MissionAssignReplaceRefresh(account.MissionAssignRefresh());
    account.MissionAssignReplaceCount(0);
    if (account.MissionAssignBackpack().size() == kept)
        return {};
    return {ErrorCode::SUCCEED, {EMissionType::Assign}, {}};
}
SERVE(ServeMissionRefresh);

WLClient::NetMissionReceiveAck ServeMissionReceive(ServerPlayer& player, const WLClient::NetMissionReceive& request)
{
    MissionEntity& entity = OwnAssignment(player, request.CID);
    const Mission* const row = Mission::Resolve(entity.Template());
    RefuseUnless(row, ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND);
    RefuseUnless(IsFinished(entity), ErrorCode::ERROR_MISSION_COUNT_NOT_ENOUGH);
    const Mission* const next = TakeFromEarlierBatch(player, entity) ? DrawAssignment(player) : nullptr;
    if (next)
        Assign(entity, *next);
    else
        RemoveAssignment(player, entity);
    OpenChest(player, row->Reward().First().ID, {.Experience = row->Exp()});
    return {ErrorCode::SUCCEED, request.CID, {}};
}
SERVE(ServeMissionReceive);

WLClient::NetMissionReplaceAck ServeMissionReplace(ServerPlayer& player, const WLClient::NetMissionReplace& request)
{
    CoreObjects::Account& account = player.Account;
    MissionEntity& entity = OwnAssignment(player, request.CID);
    RefuseUnless(account.Level() >= MissionReplaceLevel, ErrorCode::ERROR_MISSION_PLAYER_LV_NOT_ENOUGH);
    Pay(player, {.Stones = MissionReplaceCost(account)}, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
    const Mission* const row = DrawAssignment(player);
    RefuseUnless(row, ErrorCode::ERROR_MISSION_FAILED_TO_REPLACE);
    Assign(entity, *row);
    TakeFromEarlierBatch(player, entity);
    account.MissionAssignReplaceCount(account.MissionAssignReplaceCount() + 1);
    return {ErrorCode::SUCCEED, request.CID, {}};
}
SERVE(ServeMissionReplace);

} // namespace
