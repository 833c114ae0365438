// Rewards that aren't won in a game: login gifts, the fortune wheel, seasons and gift codes. This file has the codes.
// They are kept in the server's database, since every client can read the tables.
#pragma once

#include <cstdint>
#include <string_view>

class GameServer;

// Each player can redeem it once, in upper or lower case, and gets that ChestConfig by mail.
void IssueGiftCode(GameServer& server, std::string_view code, std::int64_t chest);
