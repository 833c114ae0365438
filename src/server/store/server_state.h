// Persistent server-only state: accepted missions, map cells, the turns of matches. It commits and rolls back with the
// records. A kind of state is a plain struct with a name, declared in the feature that uses it:
//
//   struct AcceptedMission
//   {
//       static constexpr std::string_view Kind = "accepted mission";
//       std::int64_t Mission;
//       std::string Place;
//   };
//
//   server.State.Put(player.ID(), AcceptedMission{mission, place});
//   const std::optional<AcceptedMission> accepted = server.State.Find<AcceptedMission>(player.ID());
//
// Values are copies: Put() again after a change. Fields are whatever a message can hold (net/protocol/codec.h), so a
// text is shorter than 64 KB. Add new fields at the end, where older values read as 0 or empty.
#pragma once

#include "net/protocol/codec.h"

#include <concepts>
#include <optional>

class Database;

// One or more numbers and strings: player.ID(), code, {player.ID(), place}.
class StateKey
{
public:
    StateKey() = default;
    template <class... Parts>
    requires((std::integral<Parts> || std::convertible_to<Parts, std::string_view>)&&...)
        StateKey(const Parts&... parts)
    {
        (Append(parts), ...);
    }

    const std::string& Text() const { return m_Text; }

private:
    void Append(std::int64_t number) { Append(std::to_string(number)); }
    void Append(std::string_view text);

    std::string m_Text;
};

class ServerState
{
public:
    explicit ServerState(Database& database) : m_Database(database) {}

    template <class T> std::optional<T> Find(const StateKey& key) const
    {
        std::optional<std::string> bytes = Find(T::Kind, key);
        return bytes ? std::optional(Decode<T>(std::move(*bytes))) : std::nullopt;
    }

    // All values whose keys begin with these parts, in unspecified order.
    template <class T> std::vector<T> All(const StateKey& prefix = {}) const
    {
        std::vector<T> values;
        for (std::string& bytes : All(T::Kind, prefix))
            values.push_back(Decode<T>(std::move(bytes)));
        return values;
    }

    template <class T> void Put(const StateKey& key, const T& value)
    {
        MessageWriter writer;
        writer.Write(value);
        Put(T::Kind, key, writer.Take());
    }

    // Erases every value whose key is this one or begins with these parts.
    template <class T> void Erase(const StateKey& prefix) { Erase(T::Kind, prefix); }

private:
    template <class T> static T Decode(std::string bytes)
    {
        bytes.append(sizeof(T), '\0'); // Zero padding for the fields that were added since it was stored.
        return MessageReader(bytes).Read<T>();
    }

    std::optional<std::string> Find(std::string_view kind, const StateKey& key) const;
    std::vector<std::string> All(std::string_view kind, const StateKey& prefix) const;
    void Put(std::string_view kind, const StateKey& key, std::string bytes);
    void Erase(std::string_view kind, const StateKey& prefix);

    Database& m_Database;
};
