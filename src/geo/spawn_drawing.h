// Deterministic spawns: a place's content is rolled from its id, the server's seed times and the tables. Every device
// and the server roll the same, bit for bit, so the content itself is never sent.
// The exception is a branch's bosses: see DrawBosses().
#pragma once

#include "geo/place.h"
#include "net/protocol/messages/map.h"

#include <array>
#include <span>

// Knuth's subtractive generator.
class SubtractiveRandom
{
public:
    explicit SubtractiveRandom(std::int32_t seed);
    std::int32_t Next(); // From 0 to 2147483646.

private:
    std::array<std::int32_t, 56> m_State{}; // The first isn't used.
    int m_Next = 0, m_NextPartner = 21;
};

namespace SpawnDrawing {

// A seed time is also the due date of what is rolled from it, in epoch seconds.
using SeedTimes = std::map<WLClient::ERandomSeedType, std::int64_t>;

constexpr int MAX_ALIEN_RANDOM_SEED_COUNT = 6;

// The next midnight for branches and supplies; the next :00, :10 and so on for the six groups of aliens.
SeedTimes SeedTimesAt(std::int64_t now);

// Fills the place's slots, keeping the player's data in them. A slot whose seed time is missing stays as it is.
void ResetGameData(CPlace& place, const SeedTimes& seeds, std::int64_t now);

// Fills a branch's Alien slot. The server does this and sends the result; the client keeps the slot as it arrives.
void DrawBosses(CPlace& branch, const SeedTimes& seeds, std::int64_t now);

// The first row of the kind that hasn't ended.
const CoreObjects::PlayableLocationsSummary* GetPlayableLocationsSummary(EPlayableLocationsType type, std::int64_t now);

// The weighted draw. `info` is a category and a count: "GashaponAlien,1". `excluded` names rows of that table.
std::vector<CoreID> Gashapon(std::int32_t hash, std::string_view info, bool allowRepeatPick = false,
                             std::span<const CoreID> excluded = {});

std::int32_t GetHashCode(std::string_view text); // Hashes the text's UTF-16 code units.

// When a rolled alien is present at its place, in epoch seconds: a part of the hour before its due date.
struct AlienWindow
{
    // Both in seconds, as the alien's card has them.
    static AlienWindow Of(std::int64_t dueDate, int appear, int life);

    std::int64_t Appear = 0, Disappear = 0;
};

} // namespace SpawnDrawing
