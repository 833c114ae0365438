#include "server/people/names.h"

#include "base/strings.h"
#include "datacenters/plain_line.h"
#include "datacenters/word_filters.h"
#include "net/protocol/messages/cards.h"
#include "server/hooks.h"
#include "server/requests.h"

#include <cwctype>

using WLClient::ErrorCode;

namespace {

constexpr std::string_view PlayerNames = "player";
constexpr std::size_t ShortestName = 2, LongestName = 12; // In characters.

bool IsLetterOrDigit(char32_t character)
{
    static const locale_t s_Unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return s_Unicode ? iswalnum_l(character, s_Unicode) : std::iswalnum(character);
}

struct NumberedName
{
    std::string Name, Number; // Together a name that nobody has.
};

NumberedName FindFreeName(const GameServer& server, std::string_view name, std::int64_t firstNumber)
{
    const std::u32string characters = Strings::ToCodePoints(name);
    for (std::int64_t number = firstNumber;; ++number) {
        NumberedName free{{}, std::to_string(number)};
        free.Name =
            Strings::FromCodePoints(characters.substr(0, LongestName - std::min(LongestName, free.Number.size())));
        if (!server.Names.Find(PlayerNames, free.Name + free.Number))
            return free;
    }
}

WLClient::NetChangePlayerNameAck RenamePlayer(ServerPlayer& player, const WLClient::NetChangePlayerName& request)
{
    GameServer& server = player.Server;
    const std::string name = Strings::WithoutWhiteSpace(request.newName);
    RefuseUnless(IsPlayerName(name), ErrorCode::ERROR_AVATARNAME_NOTINRULE);
    const std::optional<std::int64_t> holder = server.Names.Find(PlayerNames, name);
    if (holder && holder != player.ID()) {
        const NumberedName free = FindFreeName(server, name, server.Random.Between(10, 99));
        return {free.Name + "-" + free.Number, ErrorCode::ERROR_AVATARNAME_REPEAT, {}};
    }
    GivePlayerName(player, name);
    return {};
}
SERVE(RenamePlayer);

// Until the player chooses another one.
void NameNewPlayer(ServerPlayer& player) { GivePlayerName(player, "Recruit"); }
ON_NEW_PLAYER(NameNewPlayer);

// Accounts from before names were unique.
void NameOldPlayers(GameServer& server)
{
    server.Transactions.Run([&] {
        for (auto& [id, player] : server.Accounts.All())
            if (server.Names.Find(PlayerNames, player.Account.PlayerName()) != id)
                GivePlayerName(player, player.Account.PlayerName());
    });
}
ON_SERVER_START(NameOldPlayers);

} // namespace

bool IsPlayerName(std::string_view name)
{
    const std::u32string characters = Strings::ToCodePoints(name);
    const std::size_t visible = std::max(characters.size(), ShortestName); // All of them.
    return IsPlainLine(name, visible, LongestName) && std::ranges::all_of(characters, IsLetterOrDigit) &&
           !KSFilterWordDataCenter::IsMatch(name);
}

void GivePlayerName(ServerPlayer& player, std::string_view name)
{
    UniqueNames& names = player.Server.Names;
    if (const std::string old = player.Account.PlayerName(); names.Find(PlayerNames, old) == player.ID())
        names.Free(PlayerNames, old);
    std::string unique(name);
    if (!names.Claim(PlayerNames, unique, player.ID())) {
        const NumberedName free = FindFreeName(player.Server, name, -player.ID());
        unique = free.Name + free.Number;
        names.Claim(PlayerNames, unique, player.ID());
    }
    player.Account.PlayerName(unique);
}
