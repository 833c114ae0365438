// The missions that are fought as a capture: aliens at places, those of a lure, and those that a task puts on the map.
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/mission_lookups.h"
#include "server/economy/action_points.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/map/player_places.h"
#include "server/missions/mission_kinds.h"
#include "server/requests.h"

using CoreObjects::LureSpawnEntity;
using CoreObjects::MissionEntity;
using WLClient::ErrorCode;

namespace {

// The three kinds of capture share this test. It asks for a single point, because the number of
// shots is known only when the fight is settled.
void CheckOneShot(ServerPlayer& player)
{
    RefuseUnless(RecoverActionPoints(player) >= 1, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
}

// Charges the shots and pays for a win; true if it was one.
bool SettleCapture(ServerPlayer& player, const MissionOutcome& outcome, int experience)
{
    // The outcome reports the shots fired, with the player's current action points passed along as
    // the second argument.
    const int fired = outcome.Custom(CoreObjects::EMissionCustomKey::Ammo, RecoverActionPoints(player));
    // A win reported with 0 shots is charged 1, while a loss reported with 0 costs nothing.
    const int shots = std::max(fired, outcome.IsWin() ? 1 : 0); // No alien is caught without one.
    // Paying comes before the test for a win, so shots that missed are charged too.
    Pay(player, {.ActionPoints = shots}, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
    if (!outcome.IsWin())
        return false;

    Goods prize{.Experience = experience};
    if (const CoreObjects::Card* const alien = MissionLookups::DisplayAlien(outcome.Mission.ID()))
        prize.Things[alien->ID()] = 1;
    // The alien and the experience go along with the chest if there is one. On a reward of 0 they
    // are granted alone, so a win pays them either way.
    if (const std::int64_t chest = ScaledReward(player, outcome.Mission))
        OpenChest(player, chest, prize);
    else
        GrantAndShow(player, prize);
    player.Account.CaptureSuccessCount(player.Account.CaptureSuccessCount() + 1);
    CountProgress(player, Progress::Capture);
    return true;
}

// At a place

void CheckPlaceAlien(ServerPlayer& player, const MissionAttempt& attempt)
{
    // The slot must be tested first, since the next test asks about the alien at that place.
    RefuseUnless(attempt.Slot, ErrorCode::ERROR_MISSION_NOT_FOUND_IN_MAP);
    RefuseUnless(!attempt.IsDoneAtPlace(), ErrorCode::ERROR_MISSION_ALIEN_CPATURED);
    CheckOneShot(player);
}

void SettlePlaceAlien(ServerPlayer& player, const MissionOutcome& outcome)
{
    // Only a win adds the mission to the slot's used ids. After a loss the slot stays as it was,
    // though the shots are paid.
    if (SettleCapture(player, outcome, outcome.Mission.Exp()))
        outcome.ChangeSlot(player, [&](CCustomData& used) { used.CIDs.push_back(outcome.ID); });
}
MISSION_KIND(Alien, CheckPlaceAlien, SettlePlaceAlien);

// From a lure

LureSpawnEntity* SpawnOf(ServerPlayer& player, const CoreID& id)
{
    // The search is limited to the account's own spawns, so an id belonging to another player
    // gives null.
    return player.Server.Records.FindIn<LureSpawnEntity>(player.Account.LureSpawns(), id.ID);
}

void CheckLureAlien(ServerPlayer& player, const MissionAttempt& attempt)
{
    const LureSpawnEntity* const spawn = SpawnOf(player, attempt.ID);
    RefuseUnless(spawn, ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    // The spawn carries its own start and end times, which are passed on here, so that the alien
    // can only be fought while it is present.
    CheckAlienPresent(player, spawn->Spawn(), spawn->Expire());
    CheckOneShot(player);
}

void SettleLureAlien(ServerPlayer& player, const MissionOutcome& outcome)
{
    // The spawn may be gone by the time the fight is settled. The shots are still charged and a
    // win is still paid, but there is nothing left to remove.
    const LureSpawnEntity* const spawn = SpawnOf(player, outcome.ID);
    if (SettleCapture(player, outcome, outcome.Mission.Exp()) && spawn) {
        // The id leaves the account's list first, while the record can still be read; spawn must
        // not be used after Remove.
        player.Account.LureSpawns(WithoutID(player.Account.LureSpawns(), spawn->ID()));
        player.Server.Records.Remove(*spawn);
    }
}
MISSION_KIND(Lure, CheckLureAlien, SettleLureAlien);

// From an assigned mission or an event, whose experience comes with its own reward

MissionEntity* TaskOf(ServerPlayer& player, const CoreID& id)
{
    ServerRecords& records = player.Server.Records;
    // Events are searched first. The id then names the event, and the task is the first mission
    // inside it; otherwise the id names an assigned mission directly.
    if (const auto* const event =
            records.FindIn<CoreObjects::EventEntity>(player.Account.MissionEventBackpack(), id.ID))
        return records.FindIn<MissionEntity>(event->Mission(), event->Mission().First().ID);
    return records.FindIn<MissionEntity>(player.Account.MissionAssignBackpack(), id.ID);
}

void CheckTaskAlien(ServerPlayer& player, const MissionAttempt& attempt)
{
    const MissionEntity* const task = TaskOf(player, attempt.ID);
    RefuseUnless(task, ErrorCode::ERROR_MISSION_ENTITY_NOT_FOUND);
    // A task can ask for several captures: with a count of 3, fights are accepted at 0, 1 and 2.
    RefuseUnless(task->Count() < attempt.Mission.Count(), ErrorCode::ERROR_MISSION_ALIEN_CPATURED);
    CheckOneShot(player);
}

void SettleTaskAlien(ServerPlayer& player, const MissionOutcome& outcome)
{
    MissionEntity* const task = TaskOf(player, outcome.ID);
    const int before = task ? task->Count() : 0; // A task that counts all captures must not count this one twice.
    // With 1 of 3 before the fight, the result is 2, even if CountProgress inside SettleCapture
    // has already raised it to 2. The template is compared afterwards, so that the count isn't
    // written to a task that by then stands for another mission.
    if (SettleCapture(player, outcome, 0) && task && task->Template() == outcome.Mission.SerialNumber())
        task->Count(std::min(before + 1, outcome.Mission.Count()));
}
// Both kinds use the same pair of functions, since TaskOf finds the task in either backpack.
MISSION_KIND(Assign, CheckTaskAlien, SettleTaskAlien);
MISSION_KIND(Event, CheckTaskAlien, SettleTaskAlien);

} // namespace
