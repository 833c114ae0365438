// The rules and stakes of each match type. The server and the screens share it.
#pragma once

#include "net/protocol/messages/matches.h"

struct MatchRules
{
    // The server says this, with the seconds, when a search waits for the end of a match that the player has left.
    static constexpr int LateSearchText = 1600013022;

    enum class CardLevels
    {
        Own,
        Fixed,
        Highest
    };

    int PlayerCount = 0; // 0: there is no such type.
    CardLevels Levels = CardLevels::Own;
    bool MovesTrophies = false;
    bool IsRewarded = false; // A victory gives a chest and gold, and counts for streaks.

    static constexpr MatchRules Of(WLClient::MatchType type)
    {
        using enum WLClient::MatchType;
        switch (type) {
        case NormalGame:
        case ProtectedNormalGame:
            return {2, CardLevels::Own, true, true};
        case NormalGame2v2:
            return {4, CardLevels::Own, false, true};
        case FixedCardLevelGame:
        case NonMatchGame:
            return {2, CardLevels::Fixed};
        case FixedCardLevelGame2v2:
            return {4, CardLevels::Fixed};
        case MaxCardLevelGame:
            return {2, CardLevels::Highest};
        case MaxCardLevelGame2v2:
            return {4, CardLevels::Highest};
        case LeagueGame:
            return {2};
        default:
            return {};
        }
    }
};
