#include "server/guilds/guild_chat_log.h"

#include "server/game_server.h"

using namespace KSGuildChatCenter;

namespace {

constexpr std::size_t KeptEntries = 100;

struct StoredChatEntry
{
    static constexpr std::string_view Kind = "guild chat entry"; // By guild and date.
    std::string Json;
};

struct LastChatDate
{
    static constexpr std::string_view Kind = "guild chat date";
    std::int64_t Date = 0;
};

bool IsOpen(const GuildChat::Entry& entry)
{
    const auto* const cards = entry.As<CGuildChatDonate>();
    return entry.As<CGuildRequest>() || entry.As<CGuildLive>() || (cards && cards->Number < cards->NumberMax);
}

} // namespace

namespace GuildChat {

std::int64_t NextDate(GameServer& server, const CoreObjects::Guild& guild, std::int64_t time)
{
    const std::int64_t last = server.State.Find<LastChatDate>(guild.SerialNumber()).value_or(LastChatDate{}).Date;
    const std::int64_t next = std::max(time, last + 1);
    server.State.Put(guild.SerialNumber(), LastChatDate{next});
    return next;
}

void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content)
{
    Post(server, guild, std::move(content), server.UtcSeconds());
}

void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content, std::int64_t time)
{
    Change(server, guild, {NextDate(server, guild, time), std::move(content)});
    std::vector<Entry> closed = All(server, guild);
    std::erase_if(closed, IsOpen);
    for (std::size_t i = 0; i + KeptEntries < closed.size(); ++i)
        Remove(server, guild, closed[i]);
}

void PostNews(GameServer& server, const CoreObjects::Guild& guild, int text, std::vector<std::string> arguments,
              EGuildSystemType type)
{
    Post(server, guild, CGuildSystem{type, text, std::move(arguments)});
}

std::vector<Entry> All(const GameServer& server, const CoreObjects::Guild& guild)
{
    std::vector<std::string> texts;
    for (StoredChatEntry& stored : server.State.All<StoredChatEntry>(guild.SerialNumber()))
        texts.push_back(std::move(stored.Json));
    std::vector<Entry> entries = ToStructure(texts);
    std::ranges::sort(entries, {}, &Entry::Date);
    return entries;
}

void Change(GameServer& server, const CoreObjects::Guild& guild, const Entry& entry)
{
    server.State.Put({guild.SerialNumber(), entry.Date}, StoredChatEntry{ToJsonString(entry)});
}

void Remove(GameServer& server, const CoreObjects::Guild& guild, const Entry& entry)
{
    server.State.Erase<StoredChatEntry>({guild.SerialNumber(), entry.Date});
}

void RemoveCardRequestOf(const ServerPlayer& member, const CoreObjects::Guild& guild)
{
    while (const std::optional<Entry> request = FindBy<CGuildChatDonate>(member.Server, guild, member.ID()))
        Remove(member.Server, guild, *request);
}

void Erase(GameServer& server, const CoreObjects::Guild& guild)
{
    server.State.Erase<StoredChatEntry>(guild.SerialNumber());
    server.State.Erase<LastChatDate>(guild.SerialNumber());
}

} // namespace GuildChat
