/*
 * Translates the entries of a guild's chat between JSON text and structures. One ForEachField()
 * overload per structure names its keys, and the same overload serves both directions: FieldReader
 * fills the members from JSON, FieldWriter stores them there, and both recurse through lists, maps
 * and nested structures. The key "T" holds the index of the entry's kind in the variant, so
 * Parse() reads it first and creates that kind before its fields are visited. Reordering the kinds
 * would change the meaning of stored entries.
 */
#include "datacenters/guilds/guild_chat.h"

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

namespace KSGuildChatCenter {

namespace {

using Json = nlohmann::ordered_json;

// Each kind's fields are listed once, for reading and writing. A list may be missing from the JSON.

template <class Fields> void ForEachField(CGuildSystem& line, Fields&& fields)
{
    fields("ST", line.SubType);
    fields("S", line.StringID);
    fields("A", line.Args);
}

template <class Fields> void ForEachField(CGuildChatMsg& message, Fields&& fields)
{
    fields("A", message.AccID);
    fields("N", message.Name);
    fields("M", message.Msg);
    fields("RO", message.Identity);
}

template <class Fields> void ForEachField(CGuildChatDonate& request, Fields&& fields)
{
    fields("A", request.AccID);
    fields("N", request.Name);
    fields("C", request.CardID);
    fields("NB", request.Number);
    fields("NM", request.NumberMax);
    fields("RD", request.Record);
}

template <class Fields> void ForEachField(CGuildRequest& request, Fields&& fields)
{
    fields("A", request.AccID);
    fields("N", request.Name);
}

template <class Fields> void ForEachField(CGuildMatchInviteInfo& member, Fields&& fields)
{
    fields("N", member.Name);
    // The reader ignores the flag and looks for the key, while the writer ignores the key and goes
    // by the flag. A race of 0 is therefore written only along with cards, and a missing one
    // leaves the member as it was.
    if (fields.Has("RE", member.Race != 0 || !member.Cards.empty()))
        fields("RE", member.Race);
    fields("CS", member.Cards);
}

template <class Fields> void ForEachField(CGuildMatchInvite& invitation, Fields&& fields)
{
    fields("RI", invitation.RoomID);
    fields("GT", invitation.GameType);
    fields("MB", invitation.MemberInfo);
}

template <class Fields> void ForEachField(CGuildLiveAndShareInfo& player, Fields&& fields)
{
    fields("N", player.PlayerName);
    fields("GN", player.GuildName);
    fields("GI", player.GuildIcon);
    fields("GB", player.GuildIconBG);
    fields("A", player.AccID);
}

template <class Fields> void ForEachField(CGuildLive& match, Fields&& fields)
{
    fields("MI", match.MatchID);
    fields("GT", match.GameType);
    fields("SD", match.SubDate);
    fields("MB", match.MemberInfo);
}

template <class Fields> void ForEachField(CGuildShare& match, Fields&& fields)
{
    // The cast picks the overload for CGuildLive; without it this function would call itself
    // forever.
    ForEachField(static_cast<CGuildLive&>(match), fields);
    fields("ST", match.SubType);
    // When reading, SubType has just been filled by the line above, so "ST" has to stay ahead of
    // the fields that depend on it.
    if (match.SubType == EGuildShareType::Review) {
        fields("A", match.AccID);
        fields("N", match.Name);
    }
}

// Has no fields, but std::visit needs an overload for this kind too.
template <class Fields> void ForEachField(LatestNews&, Fields&&) {}

template <class T> constexpr bool IsList = false;
template <class T> constexpr bool IsList<std::vector<T>> = true;
template <class T> constexpr bool IsMap = false;
template <class Key, class T> constexpr bool IsMap<std::map<Key, T>> = true;

struct FieldReader
{
    const Json& Object;

    bool Has(const char* key, bool) const { return Object.contains(key); }

    template <class T> void operator()(const char* key, T& value) const
    {
        // A missing list or map is skipped and stays empty. Any other missing key goes on to at(),
        // which throws, and ToStructure() then drops the entry.
        if (Object.contains(key) || !(IsList<T> || IsMap<T>))
            Read(Object.at(key), value);
    }

    template <class T> static void Read(const Json& json, T& value)
    {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            // Neither 1.5 nor a quoted "5" counts as an integer. Going through the text lets
            // ParseInt32() refuse a number instead of having a cast cut it down.
            const auto number = json.is_number_integer() ? Numbers::ParseInt32(json.dump()) : std::nullopt;
            if (!number)
                throw std::invalid_argument("a number is missing");
            value = static_cast<T>(*number);
        } else if constexpr (std::is_same_v<T, std::string>) {
            value = json.get<std::string>();
        } else if constexpr (IsList<T>) {
            for (const Json& element : json.get_ref<const Json::array_t&>())
                Read(element, value.emplace_back());
        } else if constexpr (IsMap<T>) {
            // JSON keys are strings, so they are turned back into numbers; value() throws for one
            // that isn't a number.
            for (const auto& [key, element] : json.get_ref<const Json::object_t&>())
                Read(element, value[Numbers::ParseInt32(key).value()]);
        } else {
            ForEachField(value, FieldReader{json});
        }
    }
};

struct FieldWriter
{
    Json& Object;

    static bool Has(const char*, bool isSet) { return isSet; }

    template <class T> void operator()(const char* key, T& value) const
    {
        if constexpr (IsList<T> || IsMap<T>) {
            // Leaving out empty lists keeps the text short, and the reader accepts their absence.
            if (value.empty())
                return;
        }
        Object[key] = JsonOf(value);
    }

    template <class T> static Json JsonOf(T& value)
    {
        if constexpr (std::is_enum_v<T>) {
            return static_cast<std::int32_t>(value);
        } else if constexpr (std::is_integral_v<T> || std::is_same_v<T, std::string>) {
            return value;
        } else if constexpr (IsList<T>) {
            Json list = Json::array();
            for (auto& element : value)
                list.push_back(JsonOf(element));
            return list;
        } else if constexpr (IsMap<T>) {
            Json object = Json::object();
            for (auto& [key, element] : value)
                object[std::to_string(key)] = JsonOf(element);
            return object;
        } else {
            Json object = Json::object();
            ForEachField(value, FieldWriter{object});
            return object;
        }
    }
};

// Turns a type known only at run time into a variant's alternative: each index is compared, and
// for type 2 just emplace<2>() runs. A type that matches no index would leave the first
// alternative.
template <std::size_t... Types> CGuildChatBase::Kinds ContentOf(std::size_t type, std::index_sequence<Types...>)
{
    CGuildChatBase::Kinds content;
    ((type == Types ? void(content.emplace<Types>()) : void()), ...);
    return content;
}

std::optional<CGuildChatBase> Parse(const std::string& text)
{
    const Json json = Json::parse(text);
    const FieldReader fields{json};
    CGuildChatBase entry;
    std::size_t type = 0;
    fields("T", type);
    // A negative type ends here as well, since -1 turns into the largest std::size_t.
    if (type >= static_cast<std::size_t>(EGuildChatType::LatestNews))
        return std::nullopt; // Of a later version.
    fields("D", entry.Date);
    entry.Content = ContentOf(type, std::make_index_sequence<std::variant_size_v<CGuildChatBase::Kinds>>());
    std::visit([&](auto& content) { ForEachField(content, fields); }, entry.Content);
    return entry;
}

// Compact, on a single line. Invalid UTF-8, as in a name or message, is replaced instead of making
// dump() throw.
std::string Dump(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }

} // namespace

std::string ToJsonString(const CoreObjects::Account& sender, std::string_view text)
{
    // The result has no "D", which Parse() requires, so ToStructure() can't read it until a date
    // is added.
    CGuildChatMsg message{static_cast<std::int32_t>(sender.SerialNumber()), sender.PlayerName(), std::string(text),
                          sender.GuildIdentity()};
    Json json;
    json["T"] = static_cast<int>(EGuildChatType::Message);
    ForEachField(message, FieldWriter{json});
    return Dump(json);
}

// Takes a copy because the ForEachField() overloads, shared with reading, want members that can be
// changed.
std::string ToJsonString(CGuildChatBase entry)
{
    Json json;
    json["T"] = entry.Content.index();
    json["D"] = entry.Date;
    std::visit([&](auto& content) { ForEachField(content, FieldWriter{json}); }, entry.Content);
    return Dump(json);
}

std::vector<CGuildChatBase> ToStructure(const std::vector<std::string>& msgs)
{
    std::vector<CGuildChatBase> entries;
    for (const std::string& text : msgs) {
        try {
            // Entries of an unknown kind are passed over silently, unreadable ones with a warning.
            // The result keeps the order but can be shorter than msgs, so positions in the two
            // needn't match.
            if (std::optional<CGuildChatBase> entry = Parse(text))
                entries.push_back(std::move(*entry));
        } catch (const std::exception& error) {
            Log::Warning(Format("An entry of the guild's chat can't be read: {0}", error.what()));
        }
    }
    return entries;
}

} // namespace KSGuildChatCenter
