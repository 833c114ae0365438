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
// Keys are sorted, so a chat is State.Put({guild, date, number}, Line{...}), and State.Last<Line>(guild, 100) its
// newest page. Every query runs on an index, and sees what the open transaction has written.
//
// Values are copies: Put() again after a change. Fields are whatever a message can hold (net/protocol/codec.h), so a
// text is shorter than 64 KB. Add new fields at the end, where older values read as 0 or empty.
#pragma once

#include "net/protocol/codec.h"

#include <concepts>
#include <limits>
#include <optional>
#include <set>

class Database;

// One or more numbers and strings: player.ID(), code, {player.ID(), place}. Keys are sorted by their first part, then
// by the next one. Numbers sort as numbers and stand before texts; a text that is a number counts as one.
class StateKey
{
public:
    StateKey() = default;
    template <class... Parts>
    requires((std::integral<Parts> || std::convertible_to<Parts, std::string_view> ||
              std::same_as<Parts, StateKey>)&&...) StateKey(const Parts&... parts)
    {
        (Append(parts), ...);
    }

    const std::string& Text() const { return m_Text; }
    std::string End() const { return m_Text + '~'; } // Above every key that begins with these parts.

private:
    void Append(std::int64_t number);
    void Append(std::string_view text);
    template <std::same_as<StateKey> Key> void Append(const Key& parts) { m_Text += parts.m_Text; }

    std::string m_Text;
};

class ServerState
{
public:
    explicit ServerState(Database& database) : m_Database(database) {}

    template <class T> std::optional<T> Find(const StateKey& key) const
    {
        std::optional<std::string> bytes = Find(T::Kind, key);
        return bytes ? Decode<T>(std::move(*bytes)) : std::nullopt;
    }

    // The values whose keys begin with these parts, from the lowest key to the highest.
    template <class T> std::vector<T> All(const StateKey& prefix = {}) const { return First<T>(prefix, NoLimit); }
    // A page of them: the lowest keys first, or the highest first.
    template <class T> std::vector<T> First(const StateKey& prefix, std::size_t count, std::size_t offset = 0) const
    {
        return DecodeAll<T>(Page(T::Kind, prefix, Order::LowestFirst, count, offset));
    }
    template <class T> std::vector<T> Last(const StateKey& prefix, std::size_t count, std::size_t offset = 0) const
    {
        return DecodeAll<T>(Page(T::Kind, prefix, Order::HighestFirst, count, offset));
    }
    template <class T> std::size_t Count(const StateKey& prefix = {}) const { return Count(T::Kind, prefix); }

    template <class T> void Put(const StateKey& key, const T& value)
    {
        MessageWriter writer;
        writer.Write(value);
        Put(T::Kind, key, writer.Take());
    }

    // Erases every value whose key is this one or begins with these parts.
    template <class T> void Erase(const StateKey& prefix) { Erase(T::Kind, prefix.Text(), prefix.End()); }
    // Of those that begin with the prefix, erases all but the highest keys…
    template <class T> void KeepLast(const StateKey& prefix, std::size_t count) { KeepLast(T::Kind, prefix, count); }
    // …or those whose next part is a lower number, such as an earlier date.
    template <class T> void EraseBelow(const StateKey& prefix, std::int64_t number)
    {
        Erase(T::Kind, prefix.Text(), StateKey(prefix, number).Text());
    }

private:
    enum class Order
    {
        LowestFirst,
        HighestFirst
    };
    static constexpr std::size_t NoLimit = std::numeric_limits<std::int64_t>::max();

    // Nullopt: it is damaged. What remains is still served.
    template <class T> std::optional<T> Decode(std::string bytes) const
    {
        bytes.append(sizeof(T), '\0'); // Zero padding for the fields that were added since it was stored.
        try {
            return MessageReader(bytes).Read<T>();
        } catch (const std::exception& error) {
            ReportDamaged(T::Kind, error);
            return std::nullopt;
        }
    }
    template <class T> std::vector<T> DecodeAll(std::vector<std::string> list) const
    {
        std::vector<T> values;
        values.reserve(list.size());
        for (std::string& bytes : list)
            if (std::optional<T> value = Decode<T>(std::move(bytes)))
                values.push_back(std::move(*value));
        return values;
    }
    void ReportDamaged(std::string_view kind, const std::exception& error) const; // Once for each kind.

    std::optional<std::string> Find(std::string_view kind, const StateKey& key) const;
    std::vector<std::string> Page(std::string_view kind, const StateKey& prefix, Order order, std::size_t count,
                                  std::size_t offset) const;
    std::size_t Count(std::string_view kind, const StateKey& prefix) const;
    void Put(std::string_view kind, const StateKey& key, std::string bytes);
    void Erase(std::string_view kind, const std::string& begin, const std::string& end);
    void KeepLast(std::string_view kind, const StateKey& prefix, std::size_t count);

    Database& m_Database;
    mutable std::set<std::string_view> m_Damaged; // Kinds.
};
