// Missions that are fought: the client asks to accept one, plays it locally, and reports the result. That is one
// mechanism for all of them (mission_requests.cpp); each type of mission adds its checks and rewards in its own folder:
//
//   void CheckBounty(ServerPlayer& player, const MissionAttempt& attempt)
//   {
//       RefuseUnless(attempt.Slot, ErrorCode::ERROR_MISSION_NOT_FOUND_IN_MAP);
//       RefuseUnless(!attempt.IsDoneAtPlace(), ErrorCode::ERROR_MISSION_BOUNTY_FINISHED);
//   }
//   void SettleBounty(ServerPlayer& player, const MissionOutcome& outcome)
//   {
//       if (!outcome.IsWin())
//           return;
//       outcome.ChangeSlot(player, [&](CCustomData& used) { used.CIDs.push_back(outcome.ID); });
//       OpenChest(player, ScaledReward(player, outcome.Mission), {.Experience = outcome.Mission.Exp()});
//   }
//   MISSION_KIND(Bounty, CheckBounty, SettleBounty);
//
// A player has one accepted mission, kept across reconnects and restarts until the next is accepted. Only that one can
// be resolved, and it is settled once: a repeated report succeeds and changes nothing.
#pragma once

#include "base/unique_name.h"
#include "geo/place.h"
#include "net/protocol/messages/missions.h"

#include <functional>

class ServerPlayer;

// A mission that a player wants to start. Already checked: that an entity is the player's, and for a request that names
// a place, that the place exists, is within reach and offers the mission now.
struct MissionAttempt
{
    const CoreID& ID; // The Mission, or the MissionEntity, EventEntity or LureSpawnEntity that represents it.
    const CoreObjects::Mission& Mission;
    const CGameData* Slot; // The slot that offers it; null if the request names no place.

    bool IsDoneAtPlace() const { return Slot && std::ranges::count(Slot->Custom.CIDs, ID) > 0; }
};

// How the accepted mission has ended, as the client reports it.
struct MissionOutcome
{
    const CoreID& ID; // An entity may be gone by now.
    const CoreObjects::Mission& Mission;
    const WLClient::NetMissionResolve& Report;
    std::int64_t SlotDueDate; // The due date of the slot that offered it; 0 without a place.

    bool IsWin() const { return Report.result == CoreObjects::EBattleResult::Success; }
    int Custom(CoreObjects::EMissionCustomKey key, int maximum) const; // Clamped to 0..maximum; 0 when it is absent.

    // Changes and saves the player's usage of that slot. Does nothing if the slot was rerolled meanwhile, or its place
    // has gone.
    void ChangeSlot(ServerPlayer& player, const std::function<void(CCustomData&)>& change) const;
};

// The ChestConfig that the mission's battle pays at the player's level; 0 when it has none.
std::int64_t ScaledReward(const ServerPlayer& player, const CoreObjects::Mission& mission);

struct MissionKind
{
    void (*Check)(ServerPlayer&, const MissionAttempt&);  // Throws Refusal.
    void (*Settle)(ServerPlayer&, const MissionOutcome&); // For every result, not only a win.

    static bool Register(CoreObjects::EMissionType type, MissionKind kind);
    static const MissionKind* Find(CoreObjects::EMissionType type); // Null: missions of that type aren't fought.
};

#define MISSION_KIND(TYPE, CHECK, SETTLE)                                                                              \
    static const bool UNIQUE_NAME(s_MissionKind) =                                                                     \
        MissionKind::Register(CoreObjects::EMissionType::TYPE, {CHECK, SETTLE})
