// A battle's players and decks. The same set-up and the same action words give the same battle everywhere.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/records/battle/battles.h"
#include "datacenters/fint32.h"

#include <span>
#include <vector>

struct WLNetPlayerData;

struct BattleSetup
{
    struct Player
    {
        KSGlobalEnum::RACE_TYPE Race = KSGlobalEnum::RACE_TYPE::HUMAN;

        // At most eight cards count. More than four are also dealt as a hand, to be played for crystals.
        std::vector<CoreObjects::ScriptedCard> Deck;

        bool IsAI = false;   // An AI player: its units choose their commands automatically.
        bool IsAuto = false; // A real player who starts on auto. His units stay on their target, the AI's don't.

        // The units that start on the field, as goals of the other side. Where no player of a side has any, the units
        // of its decks do.
        std::vector<CoreObjects::ScriptedCard> Starters{};
    };

    // A live match, a watched one, a replay and the server's check. The AI plays any player without an account.
    static BattleSetup ForMatch(int seed, std::span<const WLNetPlayerData> players);

    static Player ScriptedPlayer(const CoreObjects::TrainingAI& record);
    static Player DummyOpponent(KSGlobalEnum::RACE_TYPE race);

    // Lets a player who is dealt a hand start with the core of his race and its guards: cards separated by spaces.
    // They stand on the open field, and everything else is deployed from the hands.
    void StartWithCore(int player, std::string_view guards, int level);

    int Seed = 0;
    std::vector<Player> Players; // 2 or 4, by player index
    int StageCenterID = 3;       // the BattleField; 4 is the open field, with a river and two lanes
    FInt32 GenerationSpeed = 1;  // scales the time per crystal
    FInt32 CommandTimeout;       // after this long without a command, a unit chooses automatically; 0: never
    FInt32 TimeLimit = 0;        // a battle that is undecided after this long is a draw; 0: no limit
    bool DrawDeckSeeds = true;   // Training battles skip these first draws.
};
