// The entries of each guild's chat, in the database.
#pragma once

#include "datacenters/guilds/guild_chat.h"
#include "server/server_player.h"

namespace GuildChat {

using Entry = KSGuildChatCenter::CGuildChatBase;

// Gives it the first free second from the time on, as clients tell a guild's entries apart by their dates. Only the
// most important lines and news are kept. Requests that aren't answered yet stay, and don't count.
void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content);
void Post(GameServer& server, const CoreObjects::Guild& guild, Entry::Kinds content, std::int64_t time);
// What a member says or shares. Throws Refusal when that comes too fast.
void Say(const ServerPlayer& member, const CoreObjects::Guild& guild, Entry::Kinds content);
// The same news take the place of earlier ones.
void PostNews(GameServer& server, const CoreObjects::Guild& guild, int text, std::vector<std::string> arguments,
              KSGuildChatCenter::EGuildSystemType type = {});

bool IsNews(const Entry& entry); // Neither said by a member nor waiting for an answer.

// The oldest first.
std::vector<Entry> All(const GameServer& server, const CoreObjects::Guild& guild);
// The newest first, but nobody pushes out what others have said: behind the rest stands what somebody has said beyond
// his last lines, and then the news. All who are new to the guild count as one.
std::vector<Entry> MostImportantFirst(GameServer& server, const CoreObjects::Guild& guild, std::vector<Entry> entries);

// The newest entry of that kind by that player; nullopt: none.
template <class Kind>
std::optional<Entry> FindBy(const GameServer& server, const CoreObjects::Guild& guild, std::int64_t player)
{
    std::optional<Entry> found;
    for (Entry& entry : All(server, guild))
        if (const Kind* const content = entry.As<Kind>(); content && content->AccID == player)
            found = std::move(entry);
    return found;
}

void Change(GameServer& server, const CoreObjects::Guild& guild, const Entry& entry); // Found by its date.
void Remove(GameServer& server, const CoreObjects::Guild& guild, const Entry& entry);
void Erase(GameServer& server, const CoreObjects::Guild& guild);

// All entries of that kind by that player.
template <class Kind> void RemoveBy(GameServer& server, const CoreObjects::Guild& guild, std::int64_t player)
{
    for (const Entry& entry : All(server, guild))
        if (const Kind* const content = entry.As<Kind>(); content && content->AccID == player)
            Remove(server, guild, entry);
}

} // namespace GuildChat
