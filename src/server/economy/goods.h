// The only way in which a player gains or loses anything:
//
//   Pay(player, {.Gold = 50, .Things = {{material.ID(), 4}}}, ErrorCode::ERROR_ASA_COST_NOT_ENOUGH);
//   Grant(player, {.Experience = mission.Exp()});
//   GrantAndShow(player, {.Stones = 5, .Things = {{{"Item", 141000010}, 3}}});
//
// For the contents of a chest see open_chest.h.
#pragma once

#include "coreobjects/core_id.h"
#include "net/protocol/error_code.h"

#include <map>

class ServerPlayer;

// Amounts are 64-bit, so that a price times a client's count can't overflow. None may be negative.
struct Goods
{
    std::int64_t Gold = 0;
    std::int64_t Stones = 0;
    std::int64_t Tickets = 0;
    std::int64_t ActionPoints = 0;
    std::int64_t Experience = 0;

    // Counts by table row: Card (copies), Item, Lure, Resources. For grants only: OutfitItem, and ChestConfig, which is
    // a locked chest for a free slot.
    std::map<CoreID, std::int64_t> Things = {};

    bool ActionPointsOverLimit = false; // Granted ones may exceed the player's maximum.

    Goods& operator+=(const Goods& other);
};

// Deducts the price, or throws Refusal with that code when the player lacks any of it. Where each shortage has its own
// code, pay in several calls: a refusal rolls back the earlier ones. An item or lure that is used up leaves the
// backpack.
void Pay(ServerPlayer& player, const Goods& price, WLClient::ErrorCode ifShort);

// The client only sees its records change. Experience raises the level, which refills the action points. A new card has
// its lowest level and all copies as its Count. A chest without a free slot is dropped. Throws on an unknown row.
void Grant(ServerPlayer& player, const Goods& goods);

// Grant(), and the message that makes the client play the reveal. It is sent before the request's answer and lists
// gold, stones, action points, items and cards. `chestID` is passed through unchanged.
void GrantAndShow(ServerPlayer& player, const Goods& goods, std::int64_t chestID = 0);

// Messages list card fragments separately from materials.
bool IsChip(const CoreID& item);
