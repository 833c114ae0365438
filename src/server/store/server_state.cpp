/*
 * Stores encoded values in one SQLite table, by kind and sorted text key. The templates in the
 * header encode and decode; the functions here see only bytes and key ranges. A range runs from a
 * prefix's Text() up to, but without, its End(), which works because StateKey writes numbers so
 * that they sort as text.
 */
#include "server/store/server_state.h"

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "server/store/database.h"

namespace {

std::int64_t ToLimit(std::size_t count)
{
    // A larger count would turn negative in the cast, which SQLite reads as no limit.
    return static_cast<std::int64_t>(std::min<std::size_t>(count, std::numeric_limits<std::int64_t>::max()));
}

} // namespace

// Biased and of a fixed length, so that the texts sort as the numbers do.
void StateKey::Append(std::int64_t number)
{
    constexpr int Digits = 16;
    // Flipping the sign bit puts negative numbers first: -1 becomes 7fffffffffffffff, 0 becomes
    // 8000000000000000.
    const auto biased = static_cast<std::uint64_t>(number) ^ std::uint64_t{1} << 63;
    // This sign sorts before the digits that texts begin with, so numbers stand before texts.
    m_Text += '#';
    for (int shift = 4 * (Digits - 1); shift >= 0; shift -= 4)
        m_Text += "0123456789abcdef"[biased >> shift & 0xf];
    m_Text += ' ';
}

// Length-prefixed, so that no text from a client can pose as several parts.
void StateKey::Append(std::string_view text)
{
    // Only the plain spelling counts as a number: "42" does, while "042" becomes "3:042 ".
    if (const auto number = Numbers::ParseInt64(text); number && std::to_string(*number) == text)
        Append(*number);
    else
        m_Text += std::to_string(text.size()) + ':' + std::string(text) + ' ';
}

void ServerState::ReportDamaged(std::string_view kind, const std::exception& error) const
{
    if (m_Damaged.insert(kind).second)
        Log::Error(Format("A {0} in the database is left out, as it is damaged: {1}", kind, error.what()));
}

std::optional<std::string> ServerState::Find(std::string_view kind, const StateKey& key) const
{
    std::optional<std::string> bytes;
    m_Database.Query("SELECT value FROM state WHERE kind = ? AND key = ?", {std::string(kind), key.Text()},
                     [&](Database::Row row) { bytes = std::get<Database::Blob>(row[0]).Bytes; });
    return bytes;
}

std::vector<std::string> ServerState::Page(std::string_view kind, const StateKey& prefix, Order order,
                                           std::size_t count, std::size_t offset) const
{
    std::vector<std::string> values;
    m_Database.Query(
        order == Order::LowestFirst
            ? "SELECT value FROM state WHERE kind = ? AND key >= ? AND key < ? ORDER BY key LIMIT ? OFFSET ?"
            : "SELECT value FROM state WHERE kind = ? AND key >= ? AND key < ? ORDER BY key DESC LIMIT ? OFFSET ?",
        {std::string(kind), prefix.Text(), prefix.End(), ToLimit(count), ToLimit(offset)},
        [&](Database::Row row) { values.push_back(std::get<Database::Blob>(row[0]).Bytes); });
    return values;
}

// Counts damaged values too, so it can exceed the number that All returns.
std::size_t ServerState::Count(std::string_view kind, const StateKey& prefix) const
{
    std::int64_t count = 0;
    m_Database.Query("SELECT COUNT(*) FROM state WHERE kind = ? AND key >= ? AND key < ?",
                     {std::string(kind), prefix.Text(), prefix.End()},
                     [&](Database::Row row) { count = std::get<std::int64_t>(row[0]); });
    return static_cast<std::size_t>(count);
}

void ServerState::Put(std::string_view kind, const StateKey& key, std::string bytes)
{
    m_Database.Write("INSERT INTO state VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
                     {std::string(kind), key.Text(), Database::Blob{std::move(bytes)}});
}

void ServerState::Erase(std::string_view kind, const std::string& begin, const std::string& end)
{
    // The end stays out: EraseBelow passes the key of its number and thereby keeps that one.
    m_Database.Write("DELETE FROM state WHERE kind = ? AND key >= ? AND key < ?", {std::string(kind), begin, end});
}

void ServerState::KeepLast(std::string_view kind, const StateKey& prefix, std::size_t count)
{
    // The subquery finds the highest key to delete: with keys 1 to 5 and a count of 3, it skips 5,
    // 4 and 3 and gives 2. With too few keys it gives NULL, and nothing is deleted.
    m_Database.Write("DELETE FROM state WHERE kind = ?1 AND key >= ?2 AND key <= (SELECT key FROM state"
                     " WHERE kind = ?1 AND key >= ?2 AND key < ?3 ORDER BY key DESC LIMIT 1 OFFSET ?4)",
                     {std::string(kind), prefix.Text(), prefix.End(), ToLimit(count)});
}
