// Reading a guild's chat, and saying something there.
#include "datacenters/guilds/guild_settings.h"
#include "datacenters/json_text.h"
#include "server/guilds/catch_up.h"
#include "server/guilds/chat_answer.h"
#include "server/guilds/friendly_rooms.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_members.h"
#include "server/requests.h"

using CoreObjects::Guild;
using KSGuildChatCenter::CGuildChatMsg;
using KSGuildChatCenter::EGuildChatType;

namespace {

using namespace WLClient;

constexpr std::size_t MaxAnswerBytes = 48 * 1024; // Leaves room in the frame for the player's records.

// Only the type and the text are taken from the client's JSON. The sender's ID, name and identity
// come from his account.
void Say(ServerPlayer& player, const std::string& message)
{
    const Guild& guild = GuildMembers::GuildOrRefuse(player);
    const JsonText json(message);
    const std::string text = json["M"].Text();
    RefuseUnless(json["T"].AsInt() == static_cast<int>(EGuildChatType::Message) && GuildSettings::IsLine(text),
                 ErrorCode::ERROR_GUILD_CHAT_FORMAT);
    GuildChat::Say(player, guild,
                   CGuildChatMsg{static_cast<std::int32_t>(player.ID()), player.Account.PlayerName(), text,
                                 player.Account.GuildIdentity()});
}

NetGuildChatAck ServeGuildChat(ServerPlayer& player, const NetGuildChat& request)
{
    // Any other operation just reads the chat.
    if (request.operation == EGuildChatOperation::Say)
        Say(player, request.msg);
    return ChatAnswer(player);
}
SERVE(ServeGuildChat);

} // namespace

WLClient::NetGuildChatAck ChatAnswer(ServerPlayer& player)
{
    GameServer& server = player.Server;
    Guild& guild = GuildMembers::GuildOrRefuse(player);
    // Comes before the chat is read, or the answer would still show what has expired.
    CatchUpGuild(server, guild);
    std::vector<GuildChat::Entry> entries = GuildChat::All(server, guild);
    std::ranges::move(FriendlyRooms::In(server, guild), std::back_inserter(entries));
    std::vector<std::pair<std::int64_t, std::string>> texts; // By date.
    std::size_t bytes = 0;
    for (const GuildChat::Entry& entry : GuildChat::MostImportantFirst(server, guild, std::move(entries))) {
        texts.emplace_back(entry.Date, ToJsonString(entry));
        bytes += texts.back().second.size();
        // Stops at the first entry that doesn't fit, without trying smaller ones after it: with 47
        // KB used, one of 2 KB ends the loop. As the most important come first, what is left out
        // matters least.
        if (bytes > MaxAnswerBytes) {
            texts.pop_back();
            break;
        }
    }
    // Back from importance to the order of time, oldest first. Entries of the same date are
    // ordered by their text.
    std::ranges::sort(texts);
    NetGuildChatAck answer{};
    for (auto& [date, text] : texts)
        answer.msgs.push_back(std::move(text));
    // Counts the members who have a client at the moment, the asking player's guild only.
    answer.online = static_cast<std::int32_t>(
        std::ranges::count_if(GuildMembers::Of(server, guild), [](const auto* member) { return member->Client; }));
    return answer;
}
