// The texts that the server names in a guild's chat and in messages to its members: String rows, with what fills their
// placeholders.
#pragma once

namespace GuildTexts {

// In the chat.
constexpr int Founded = 1500430001;   // Who.
constexpr int Joined = 1500430002;    // Who.
constexpr int Left = 1500430003;      // Who.
constexpr int Removed = 1500430004;   // Who, by whom.
constexpr int NewLeader = 1500430005; // Who.
constexpr int NewRank = 1500430032;   // By whom, who, and the rank's number.

// In-game messages.
constexpr int CardsReceived = 1501900001; // From whom, the card's serial, how many.
constexpr int Admitted = 1501900002;      // To which guild.
constexpr int Expelled = 1501900005;      // From which guild.
constexpr int FriendlyMatch = 1501900003; // The match's type, which the text doesn't show.

} // namespace GuildTexts
