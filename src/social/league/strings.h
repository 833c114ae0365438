// Texts of the league's windows that code shows: rows of String/league.csv.
#pragma once

namespace LeagueStrings {

constexpr int Open = 1502000105;
constexpr int HasPassword = 1502000106;
constexpr int BeginsIn = 1502000107;
constexpr int CreateTitle = 1502000110;
constexpr int NameGroups = 1502000113;
constexpr int EndsIn = 1502000124;
constexpr int GroupRanking = 1502000125;
constexpr int Players = 1502000126;
constexpr int GroupIsFull = 1502000128;
constexpr int Rank = 1502000138;
constexpr int WrongPassword = 1502000145;
constexpr int NotSaved = 1502000146;
constexpr int NotJoined = 1502000147;
constexpr int NotCollected = 1502000148;
constexpr int Finished = 1502000150;
constexpr int NoLeague = 1502000153;
constexpr int NoTitle = 1502000154;
constexpr int HasLeague = 1502000157;
constexpr int EditTitle = 1502000160;
constexpr int GroupNames = 1502000162; // With the most letters.
constexpr int OpenInArena = 1500100027;
constexpr int NotEnoughStones = 1001311;
constexpr int NotEnoughGold = 1001312;

constexpr int Gone = 1600080001;
constexpr int NotShown = 1600080002;
constexpr int TitleIsTaken = 1600080003;
constexpr int TooManyTries = 1600080004;
constexpr int HasBegun = 1600080005;
constexpr int IsOver = 1600080006;
constexpr int Collect = 1600080007;
constexpr int Leave = 1600080008;
constexpr int NoneFound = 1600080009;
constexpr int FindOthers = 1600080010; // For players in a league.
constexpr int LastMatches = 1600080011;
constexpr int NewGroup = 1600080084; // With its number.

} // namespace LeagueStrings
