#include "server/guilds/guild_chat_log.h"

#include "server/guilds/guild_members.h"
#include "server/people/strangers.h"
#include "server/rate_limit.h"
#include "server/requests.h"

using namespace KSGuildChatCenter;

namespace {

constexpr std::size_t KeptLines = 100, KeptNews = 50;

struct StoredChatEntry
{
    static constexpr std::string_view Kind = "guild chat entry"; // By guild and date.
    std::string Json;
};

struct TalkPace
{
    explicit TalkPace(GameServer&) {}
    std::map<std::pair<std::int64_t, std::int64_t>, RateLimit> Lines; // By guild and sender.
};

bool IsOpen(const GuildChat::Entry& entry)
{
    const auto* const cards = entry.As<CGuildChatDonate>();
    return entry.As<CGuildRequest>() || entry.As<CGuildLive>() || entry.As<CGuildMatchInvite>() ||
           (cards && cards->Number < cards->NumberMax);
}

// Who has said it or shared it; 0: it is no talk.
std::int64_t SpeakerOf(const GuildChat::Entry& entry)
{
    if (const auto* const line = entry.As<CGuildChatMsg>())
        return line->AccID;
    const auto* const match = entry.As<CGuildShare>();
    return match && match->SubType == EGuildShareType::Review ? match->AccID : 0;
}

std::int64_t SenderOf(GameServer& server, const CoreObjects::Guild& guild, std::int64_t speaker)
{
    const ServerPlayer* const player = server.Accounts.Find(speaker);
    return player ? SenderTo(guild, *player) : AllStrangers;
}

} // namespace

namespace GuildChat {

void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content)
{
    Post(server, guild, std::move(content), server.UtcSeconds());
}

void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content, std::int64_t time)
{
    while (server.State.Find<StoredChatEntry>({guild.SerialNumber(), time}))
        ++time;
    Change(server, guild, {time, std::move(content)});
    std::size_t lines = 0, news = 0;
    for (const Entry& entry : MostImportantFirst(server, guild, All(server, guild)))
        if (!IsOpen(entry) && (IsNews(entry) ? ++news > KeptNews : ++lines > KeptLines))
            Remove(server, guild, entry);
}

void Say(const ServerPlayer& member, const CoreObjects::Guild& guild, Entry::Kinds content)
{
    constexpr double Interval = 1, StrangersAtOnce = 5;
    GameServer& server = member.Server;
    const std::int64_t sender = SenderTo(guild, member);
    RateLimit& lines = server.Service<TalkPace>().Lines[{guild.SerialNumber(), sender}];
    RefuseUnless(lines.Allows(server.Now()), WLClient::ErrorCode::ERROR_WAIT_FOR_MORE);
    lines.Count(server.Now(), Interval, sender == AllStrangers ? StrangersAtOnce : 1);
    Post(server, guild, std::move(content));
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

std::vector<Entry> MostImportantFirst(GameServer& server, const CoreObjects::Guild& guild, std::vector<Entry> entries)
{
    constexpr int LinesOfEach = 30;
    std::ranges::sort(entries, std::greater(), &Entry::Date);
    std::map<std::int64_t, int> said; // By sender.
    std::array<std::vector<Entry>, 3> groups;
    for (Entry& entry : entries) {
        const std::int64_t speaker = SpeakerOf(entry);
        const bool isTooMuch = speaker != 0 && ++said[SenderOf(server, guild, speaker)] > LinesOfEach;
        groups[IsNews(entry) ? 2 : isTooMuch ? 1 : 0].push_back(std::move(entry));
    }
    for (std::vector<Entry>& group : std::span(groups).subspan(1))
        std::ranges::move(group, std::back_inserter(groups[0]));
    return std::move(groups[0]);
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

void Erase(GameServer& server, const CoreObjects::Guild& guild)
{
    server.State.Erase<StoredChatEntry>(guild.SerialNumber());
}

} // namespace GuildChat
