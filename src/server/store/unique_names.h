// Names that only one owner can have, such as those of players, guilds and leagues. Upper and lower case count as the
// same. Like state, they commit and roll back with the request.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

class Database;

class UniqueNames
{
public:
    explicit UniqueNames(Database& database) : m_Database(database) {}

    // False: another owner has it. An owner may have several, so free the old one after a change of name.
    bool Claim(std::string_view kind, std::string_view name, std::int64_t owner);
    void Free(std::string_view kind, std::string_view name);

    std::optional<std::int64_t> Find(std::string_view kind, std::string_view name) const;
    // The owners of names that contain the text, in the names' order. Scans all names of that kind.
    std::vector<std::int64_t> Search(std::string_view kind, std::string_view text, std::size_t count) const;

private:
    Database& m_Database;
};
