// The records of a category, sorted by one of their number fields: the highest number first and, on a tie, the oldest
// record. For leaderboards. It holds numbers and serials only, so that the store can update it record by record.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <unordered_map>
#include <utility>
#include <vector>

class RecordRanking
{
public:
    using Place = std::pair<std::int64_t, std::int64_t>; // The number, then the serial, which counts downwards.

    explicit RecordRanking(std::vector<Place> records);

    // Moves the record to its new place. Nullopt: it no longer exists.
    void Update(std::int64_t serial, std::optional<std::int64_t> number);

    std::span<const Place> Page(std::size_t offset, std::size_t count) const;
    std::size_t CountAbove(std::int64_t number) const;
    std::optional<std::size_t> IndexOf(std::int64_t serial) const;

private:
    std::vector<Place> m_Places;
    std::unordered_map<std::int64_t, std::int64_t> m_Numbers; // By serial.
};
