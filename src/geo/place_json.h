// The JSON format of the cells and places that the server sends. The parsers throw on malformed input.
#pragma once

#include "geo/place.h"

namespace PlaceJson {

// A status is sent instead of the data.
constexpr std::string_view Waiting = "waiting"; // Retry later.
constexpr std::string_view NonexistenKey = "nonexistentKey";
std::string WriteStatus(std::string_view status);

struct Cell
{
    std::optional<std::string> Status;
    std::vector<CPlace> Places; // Without slots. Unknown kinds and places without an id are skipped.
};
Cell ReadCell(std::uint64_t cellID, std::string_view json);
std::string WriteCell(const std::vector<CPlace>& places);

// Replaces the slots that the text has, and returns its status.
std::optional<std::string> ReadSlots(CPlace& place, std::string_view json);
// The due date and the player's data of each slot. The client rolls the rest itself.
// A branch's bosses are written too.
std::string WriteSlots(const CPlace& place);

struct SlotKey
{
    std::string_view Key;
    CPlace::Slot Slot;
    std::string_view Category; // The category of its CoreIDs.
};
constexpr SlotKey Slots[] = {{"P", &CPlace::Permanent, "Mission"},
                             {"A", &CPlace::Alien, "Mission"},
                             {"B", &CPlace::Bounty, "Mission"},
                             {"R", &CPlace::Reward, "ChestConfig"}};

} // namespace PlaceJson
