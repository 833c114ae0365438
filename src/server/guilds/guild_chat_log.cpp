#include "server/guilds/guild_chat_log.h"

#include "server/game_server.h"

using namespace KSGuildChatCenter;

namespace {

constexpr std::size_t KeptLines = 100, KeptNews = 50;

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
    return entry.As<CGuildRequest>() || entry.As<CGuildLive>() || entry.As<CGuildMatchInvite>() ||
           (cards && cards->Number < cards->NumberMax);
}

void KeepNewest(GameServer& server, const CoreObjects::Guild& guild, const std::vector<GuildChat::Entry>& entries,
                std::size_t count)
{
    for (std::size_t i = 0; i + count < entries.size(); ++i)
        GuildChat::Remove(server, guild, entries[i]);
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
    std::vector<Entry> lines = All(server, guild);
    std::erase_if(lines, IsOpen);
    const auto news = std::stable_partition(lines.begin(), lines.end(), std::not_fn(IsNews));
    KeepNewest(server, guild, {news, lines.end()}, KeptNews);
    KeepNewest(server, guild, {lines.begin(), news}, KeptLines);
}

void PostNews(GameServer& server, const CoreObjects::Guild& guild, int text, std::vector<std::string> arguments,
              EGuildSystemType type)
{
    for (const Entry& entry : All(server, guild))
        if (const auto* const old = entry.As<CGuildSystem>(); old && old->StringID == text && old->Args == arguments)
            Remove(server, guild, entry);
    Post(server, guild, CGuildSystem{type, text, std::move(arguments)});
}

bool IsNews(const Entry& entry)
{
    const auto* const match = entry.As<CGuildShare>();
    return !IsOpen(entry) && !entry.As<CGuildChatMsg>() && !(match && match->SubType == EGuildShareType::Review);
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
