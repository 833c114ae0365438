/*
 * Decides what each place offers, so that the same place, time and tables give the same result
 * wherever it is computed. SeedTimesAt yields the due dates; ResetGameData and DrawBosses move a
 * slot to its date; DrawSlot hashes the place's id with that date; and Gashapon uses the hash as
 * the seed for weighted picks from a table. The hash, the generator, the order of the table's rows
 * and the order of the draws all shape the outcome, so a change to any of them changes what places
 * offer.
 */
#include "geo/spawn_drawing.h"

#include "base/dates.h"
#include "base/digest.h"
#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/data_center.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace {

constexpr std::int32_t MBIG = std::numeric_limits<std::int32_t>::max(), MSEED = 161803398;

// Wraps around in 32 bits, which most seeds make it do.
std::int32_t SubtractModulo(std::int32_t a, std::int32_t b)
{
    // Subtracting as unsigned avoids signed overflow, which is undefined.
    const auto difference = static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
    // 3 - 5 is -2 and becomes 2147483645.
    return difference < 0 ? difference + MBIG : difference;
}

} // namespace

SubtractiveRandom::SubtractiveRandom(std::int32_t seed)
{
    // The absolute value of the smallest integer doesn't fit, so MBIG takes its place. A seed and
    // its negative give the same sequence.
    std::int32_t previous = MSEED - (seed < -MBIG ? MBIG : std::abs(seed)), current = 1;
    m_State[55] = previous;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 have no common factor, so the steps 21, 42, 8 and so on reach each index from
        // 1 to 54 once. Index 55 is already set, and 0 isn't used.
        m_State[21 * i % 55] = current;
        // The difference is computed from both old values before either of them changes.
        previous = std::exchange(current, SubtractModulo(previous, current));
    }
    // Mixes each entry with the one 31 places further on, in place. From the 25th on, the partner
    // has already changed in the same pass, so the loop can't be reordered.
    for (int pass = 0; pass < 4; ++pass)
        for (int i = 1; i <= 55; ++i)
            m_State[i] = SubtractModulo(m_State[i], m_State[1 + (i + 30) % 55]);
}

std::int32_t SubtractiveRandom::Next()
{
    // Both positions run from 1 to 55 and then start over at 1.
    m_Next = m_Next % 55 + 1;
    m_NextPartner = m_NextPartner % 55 + 1;
    // The cap keeps MBIG itself out of the result and also out of the state, where it would affect
    // later numbers.
    return m_State[m_Next] = std::min(SubtractModulo(m_State[m_Next], m_State[m_NextPartner]), MBIG - 1);
}

namespace SpawnDrawing {

namespace {

using WLClient::ERandomSeedType;

constexpr std::int64_t Hour = 3600, Day = 24 * Hour;

// Relies on the alien seed types following Alien00 without gaps.
ERandomSeedType AlienSeedType(std::int64_t index)
{
    return static_cast<ERandomSeedType>(static_cast<int>(ERandomSeedType::Alien00) + index);
}

std::u16string ToUtf16(std::string_view text)
{
    std::u16string units;
    for (const char32_t point : Strings::ToCodePoints(text)) {
        // Points above 0xffff become a surrogate pair: 0x1f600 gives 0xd83d and 0xde00.
        // GetHashCode works on these units, so the split affects the hash.
        if (point > 0xffff)
            units.push_back(static_cast<char16_t>(0xd7c0 + (point >> 10)));
        units.push_back(static_cast<char16_t>(point > 0xffff ? 0xdc00 + (point & 0x3ff) : point));
    }
    return units;
}

CoreID DrawnRecord(const CoreObject& row) { return CoreID::FromCombined(row.getAttribute("CoreID").As<std::string>()); }
int Weight(const CoreObject& row) { return row.getAttribute("Probability").As<int>(); }

// Moves the slot's due date to the seed time; false when that is missing.
bool RenewSlot(std::optional<CGameData>& slot, const SeedTimes& seeds, ERandomSeedType type)
{
    const auto seedTime = seeds.find(type);
    // An existing slot keeps its ids and the player's data; a missing one is created empty.
    if (seedTime != seeds.end())
        (slot ? *slot : slot.emplace()).DueDate = seedTime->second;
    return seedTime != seeds.end();
}

// The due date is part of the seed, so the slot has to be renewed before the hash is taken. An
// empty info is tested first, so that it neither creates a slot nor moves a date.
void DrawSlot(CPlace& place, CPlace::Slot which, const SeedTimes& seeds, ERandomSeedType type, const std::string& info)
{
    if (auto& slot = place.*which; !info.empty() && RenewSlot(slot, seeds, type))
        slot->CoreIDs = Gashapon(GetHashCode(place.ID + Digest::Base64(std::to_string(slot->DueDate))), info);
}

} // namespace

SeedTimes SeedTimesAt(std::int64_t now)
{
    // The next moment strictly after now that lies `offset` past a whole period. For an hour, an
    // offset of 900 and now at 7300, that is 8100; exactly at 8100 it is already 11700.
    const auto next = [now](std::int64_t period, std::int64_t offset) {
        return now - (now - offset) % period + period;
    };
    SeedTimes seeds;
    using enum ERandomSeedType;
    for (const ERandomSeedType type : {Permanent, Bounty, Supply, Boss})
        seeds[type] = next(Day, 0);
    // Spread evenly over the hour, so that the aliens don't all change at once.
    for (int i = 0; i < MAX_ALIEN_RANDOM_SEED_COUNT; ++i)
        seeds[AlienSeedType(i)] = next(Hour, i * Hour / MAX_ALIEN_RANDOM_SEED_COUNT);
    return seeds;
}

void ResetGameData(CPlace& place, const SeedTimes& seeds, std::int64_t now)
{
    const auto* const row = GetPlayableLocationsSummary(place.PlayableLocationsType, now);
    if (!row) {
        constexpr const char* Names[] = {"Branch", "Supply", "Alien"};
        return Log::Error(Format("[KSPlayableLocationsManager::ResetGameData] failed to get playable locations summary "
                                 "data, playableLocationsType:{0}.",
                                 Names[static_cast<int>(place.PlayableLocationsType)]));
    }
    switch (place.PlayableLocationsType) {
    case EPlayableLocationsType::Branch:
        DrawSlot(place, &CPlace::Permanent, seeds, ERandomSeedType::Permanent, row->Permanent());
        DrawSlot(place, &CPlace::Bounty, seeds, ERandomSeedType::Bounty, row->Bounty());
        break;
    case EPlayableLocationsType::Supply:
        // The reward is fixed, with no draw. It is tested first, so that a row without one leaves
        // the slot alone.
        if (row->Reward().First() != CoreID::Empty && RenewSlot(place.Reward, seeds, ERandomSeedType::Supply))
            place.Reward->CoreIDs = {row->Reward().First()};
        break;
    case EPlayableLocationsType::Alien:
        DrawSlot(place, &CPlace::Alien, seeds,
                 AlienSeedType(std::abs(std::int64_t{GetHashCode(place.ID)}) % MAX_ALIEN_RANDOM_SEED_COUNT),
                 row->Alien());
        break;
    }
}

void DrawBosses(CPlace& branch, const SeedTimes& seeds, std::int64_t now)
{
    // Without bosses the slot is still there, empty: it replaces the one that a client has from an earlier day.
    if (RenewSlot(branch.Alien, seeds, ERandomSeedType::Boss))
        branch.Alien->CoreIDs.clear();
    if (const auto* const row = GetPlayableLocationsSummary(EPlayableLocationsType::Branch, now))
        DrawSlot(branch, &CPlace::Alien, seeds, ERandomSeedType::Boss, row->Alien());
}

const CoreObjects::PlayableLocationsSummary* GetPlayableLocationsSummary(EPlayableLocationsType type, std::int64_t now)
{
    // A date that can't be parsed counts as now, and so not as past.
    const auto isPast = [now](const std::string& date) { return Dates::ParseUtc(date).value_or(now) < now; };
    for (const auto* const row : SheetRows<CoreObjects::PlayableLocationsSummary>())
        if (row->Type() == type && !(isPast(row->StartDate()) && isPast(row->EndDate())))
            return row;
    return nullptr;
}

// `info` is a table's category and a count, separated by a comma. Bad text or an empty table is
// logged and gives no picks. Without repeats there can be fewer picks than asked for, once the
// candidates run out.
std::vector<CoreID> Gashapon(std::int32_t hash, std::string_view info, bool allowRepeatPick,
                             std::span<const CoreID> excluded)
{
    const auto parts = Strings::Split(info, ',');
    const auto count = parts.size() == 2 ? Numbers::ParseInt32(parts[1]) : std::nullopt;
    if (!count) {
        Log::Error(Format("[KSPlayableLocationsManager::Gashapon] info is error on summary table, info: {0}.", info));
        return {};
    }
    const auto rows = CoreObjectManager::Current().getStaticCoreObjects<CoreObject>(parts[0]);
    if (rows.empty()) {
        Log::Error(Format("[KSPlayableLocationsManager::Gashapon] gashapon table is empty, category: {0}, count: {1}.",
                          parts[0], *count));
        return {};
    }

    std::vector<CoreID> picks;
    // Asking for as many as there are rows takes the whole table in its order, without a draw:
    // weights, exclusions and the hash play no part.
    if (std::cmp_equal(rows.size(), *count)) {
        for (const CoreObject* const row : rows)
            picks.push_back(DrawnRecord(*row));
        return picks;
    }

    std::vector<const CoreObject*> candidates;
    std::int64_t total = 0;
    // `total` must stay the sum of the candidates' weights, as the draw below relies on it.
    for (const CoreObject* const row : rows)
        if (Weight(*row) > 0 && std::ranges::find(excluded, row->ID()) == excluded.end()) {
            candidates.push_back(row);
            total += Weight(*row);
        }
    SubtractiveRandom random(hash);
    for (int i = 0; i < *count && total > 0; ++i) {
        std::int64_t rest = random.Next() % total;
        // Walks along the weights until the number is used up. With 50, 30 and 20, a rest of 60
        // passes the first row, leaving 10, and falls into the second. As it starts below the
        // total, a row is found.
        const auto picked =
            std::ranges::find_if(candidates, [&](const auto* row) { return (rest -= Weight(*row)) < 0; });
        picks.push_back(DrawnRecord(**picked));
        if (!allowRepeatPick) {
            // The weight must be taken off before the erase, which invalidates the iterator.
            total -= Weight(**picked);
            candidates.erase(picked);
        }
    }
    return picks;
}

std::int32_t GetHashCode(std::string_view text)
{
    // Units at even and odd positions feed separate lanes, joined at the end. The multiplication
    // comes before the exclusive or, and all of it wraps in 32 bits. A zero unit ends the text.
    std::uint32_t lanes[] = {5381, 5381};
    const std::u16string units = ToUtf16(text);
    for (std::size_t i = 0; i < units.size() && units[i] != 0; ++i)
        lanes[i % 2] = lanes[i % 2] * 33 ^ units[i];
    return static_cast<std::int32_t>(lanes[0] + lanes[1] * 1566083941);
}

AlienWindow AlienWindow::Of(std::int64_t dueDate, int appear, int life)
{
    // The window lies in the hour that ends at the due date, and neither end passes that date. Due
    // at 10800, with appear 600 and life 900, it runs from 7800 to 8700; with a life of 0 it lasts
    // until 10800.
    const std::int64_t from = std::min(dueDate - Hour + appear, dueDate);
    return {from, life > 0 ? std::min(from + life, dueDate) : dueDate};
}

} // namespace SpawnDrawing
