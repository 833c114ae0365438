// Settles a match's result for one player: trophies, chest, gold, drops and streaks.
#pragma once

#include "net/protocol/messages/battle.h"

class ServerPlayer;

enum class MatchOutcome
{
    Defeat,
    Victory,
    Draw
};

// For the career and the tasks: any battle against another player.
void CountBattle(ServerPlayer& player, bool hasWon);

// Inside a transaction. `stake` is the trophies that change hands. Returns the message for the player.
WLClient::NetMatchOverAck SettlePlayer(ServerPlayer& player, WLClient::MatchType type, MatchOutcome outcome, int stake);
