// The players of a match and their decks, as sent by the battle server and stored in game records.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "net/protocol/codec.h"

struct WLNetCardData
{
    std::int32_t ID;
    std::int32_t Level;
    bool SP; // Its special ability is active.
};

struct WLNetPlayerData
{
    std::int32_t AccID;
    std::string Token;
    std::string Name;
    std::string GuildName;
    std::string GuildIcon;
    std::string GuildIconBackground;
    std::int32_t Level;
    std::int32_t Trophy;
    std::int32_t Race; // KSGlobalEnum::RACE_TYPE
    bool Unused = false;
    std::vector<WLNetCardData> Deck;
};

struct WLNetPlayerDataPack
{
    std::vector<WLNetPlayerData> PlayerDatas;

    // Parses the Base64 text stored in records. Throws if it is corrupt.
    static WLNetPlayerDataPack Parse(std::string_view b64str);
    static WLNetPlayerDataPack ConvertPlayerDataPack(const CoreObjects::GameRecord& record);
};
