// Server data on matches between players: match records, and the player's league.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

enum class EGameType
{
    None = 0,
    NormalGame = 1,
    FixedCardLevelGame = 2,
    MaxCardLevelGame = 3,
    NormalGame2v2 = 4,
    FixedCardLevelGame2v2 = 5,
    MaxCardLevelGame2v2 = 6,
    ProtectedNormalGame = 7, // for new players
    LeagueGame = 8,
    NonMatchGame = 9 // between friends
};

// A match replay. Its serial is the match's id.
class GameRecord : public CoreObject
{
    RECORD(GameRecord)
    FIELD(int, GameType)
    FIELD(int, StartTime)   // in epoch seconds
    FIELD(int, GameTime)    // 0: there is no result to show
    FIELD(int, PlayerCount) // 2 or 4
    FIELD(int, Team1Score)  // the higher score wins
    FIELD(int, Team2Score)
    FIELD(int, TrophyDiff) // trophies that the winner got
    FIELD(int, RandomSeed) // with the next two (Base64), all that a replay needs
    FIELD(std::string, PlayerData)
    FIELD(std::string, TurnData)
    FIELD(int, ABVersion)
    FIELD(int, GameServerId)
    FIELD(std::string, Player1CardUseCount)
    FIELD(std::string, Player2CardUseCount)
};

// The player's league, named by the account's LeagueID. Screens show leagues from a LeagueView instead.
class League : public CoreObject
{
    RECORD(League)
    FIELD(std::string, Title)
    FIELD(std::string, Description)
    FIELD(std::string, Password) // never log it
    FIELD(int, Scale)
    FIELD(int, StartTime)
    FIELD(int, Duration)
    FIELD(int, HostAccountID)
    FIELD(int, HostFee)
    FIELD(int, RegistrationFee)
    FIELD(int, ParticipantCnt)
    FIELD(std::string, GroupNames)
    FIELD(std::string, GroupPlayerCnts)
    FIELD(std::string, Top3Prizes)
    FIELD(int, TopGroupPrize)
    FIELD(int, TotalPrize)
    FIELD(std::string, GameOnMatchID)
    FIELD(std::string, GameOnTournamentID)
};

} // namespace CoreObjects
