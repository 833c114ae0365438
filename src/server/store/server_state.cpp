#include "server/store/server_state.h"

#include "server/store/database.h"

namespace {

// Above every key that begins with the prefix, as each part begins with a digit.
std::string EndOf(const StateKey& prefix) { return prefix.Text() + '~'; }

} // namespace

// Length-prefixed, so that no text from a client can pose as several parts.
void StateKey::Append(std::string_view text) { m_Text += std::to_string(text.size()) + ':' + std::string(text) + ' '; }

std::optional<std::string> ServerState::Find(std::string_view kind, const StateKey& key) const
{
    std::optional<std::string> bytes;
    m_Database.Query("SELECT value FROM state WHERE kind = ? AND key = ?", {std::string(kind), key.Text()},
                     [&](Database::Row row) { bytes = std::get<Database::Blob>(row[0]).Bytes; });
    return bytes;
}

std::vector<std::string> ServerState::All(std::string_view kind, const StateKey& prefix) const
{
    std::vector<std::string> values;
    m_Database.Query("SELECT value FROM state WHERE kind = ? AND key >= ? AND key < ? ORDER BY key",
                     {std::string(kind), prefix.Text(), EndOf(prefix)},
                     [&](Database::Row row) { values.push_back(std::get<Database::Blob>(row[0]).Bytes); });
    return values;
}

void ServerState::Put(std::string_view kind, const StateKey& key, std::string bytes)
{
    m_Database.Write("INSERT INTO state VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
                     {std::string(kind), key.Text(), Database::Blob{std::move(bytes)}});
}

void ServerState::Erase(std::string_view kind, const StateKey& prefix)
{
    m_Database.Write("DELETE FROM state WHERE kind = ? AND key >= ? AND key < ?",
                     {std::string(kind), prefix.Text(), EndOf(prefix)});
}
