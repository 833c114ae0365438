// What the guide and the features below it tell each other.
#pragma once

#include <map>
#include <string>
#include <string_view>

class GuideHelper
{
public:
    // Deeds of the player that close a guide's flag.
    enum class KeyType
    {
        MissionComplete,
        BattleWin, // Of a capture.
        BattleLose
    };

    // Opens the flag, until the player does that to the mission or alien of this id. Replaces the last one of the type.
    void SetPrefsKey(KeyType type, std::string_view key, std::string_view checkString);

    // True when this closes the flag.
    bool CheckGuideMissionComplete(std::string_view mission) { return Check(KeyType::MissionComplete, mission); }
    bool CheckGuideBattleWin(std::string_view alien) { return Check(KeyType::BattleWin, alien); }
    bool CheckGuideBattleLose(std::string_view alien) { return Check(KeyType::BattleLose, alien); }

    bool IsReadyToShowAccountUpgradeWindow = false; // The level-up window will open in a moment.

private:
    struct Key
    {
        std::string Flag, CheckString;
    };
    bool Check(KeyType type, std::string_view done);

    std::map<KeyType, Key> m_KeyList;
};

// Lasts as long as the program, since a flag may be armed in the lobby for a capture.
inline GuideHelper KSGuideHelper;
