#include "server/store/record_ranking.h"

#include <algorithm>
#include <functional>
#include <limits>

RecordRanking::RecordRanking(std::vector<Place> records) : m_Places(std::move(records))
{
    std::ranges::sort(m_Places, std::greater());
    for (const auto& [number, serial] : m_Places)
        m_Numbers.emplace(serial, number);
}

void RecordRanking::Update(std::int64_t serial, std::optional<std::int64_t> number)
{
    if (const auto known = m_Numbers.find(serial); known != m_Numbers.end()) {
        if (known->second == number)
            return;
        m_Places.erase(std::ranges::lower_bound(m_Places, Place(known->second, serial), std::greater()));
        m_Numbers.erase(known);
    }
    if (!number)
        return;
    const Place place(*number, serial);
    m_Places.insert(std::ranges::lower_bound(m_Places, place, std::greater()), place);
    m_Numbers.emplace(serial, *number);
}

std::span<const RecordRanking::Place> RecordRanking::Page(std::size_t offset, std::size_t count) const
{
    const auto rest = std::span(m_Places).subspan(std::min(offset, m_Places.size()));
    return rest.first(std::min(count, rest.size()));
}

std::size_t RecordRanking::CountAbove(std::int64_t number) const
{
    const Place firstBelow(number, std::numeric_limits<std::int64_t>::max());
    return static_cast<std::size_t>(std::ranges::lower_bound(m_Places, firstBelow, std::greater()) - m_Places.begin());
}

std::optional<std::size_t> RecordRanking::IndexOf(std::int64_t serial) const
{
    const auto known = m_Numbers.find(serial);
    if (known == m_Numbers.end())
        return std::nullopt;
    const auto place = std::ranges::lower_bound(m_Places, Place(known->second, serial), std::greater());
    return static_cast<std::size_t>(place - m_Places.begin());
}
