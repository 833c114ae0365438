// Scripted players: the line-ups that missions are fought against, and the players of training battles.
#pragma once

#include "coreobjects/record_class.h"

#include <string>
#include <vector>

namespace CoreObjects {

enum class EBattleType
{
    None = 0,
    Capture = 1,
    PVE = 2,
    PVP = 3
};

// How a battle or capture ended for the player.
enum class EBattleResult
{
    Defeat = 0,
    Success = 1,
    Exit = 2 // the player left it
};

// A card in a scripted player's deck.
struct ScriptedCard
{
    std::int64_t Card = 0;
    int Level = 0;
    bool SpecialAbility = false; // whether that is active

    bool operator==(const ScriptedCard&) const = default;
};

// The opponent's cards of one mission or campaign stage, and what a victory brings.
class Battle : public CoreObject
{
    RECORD(Battle)
    FIELD(std::string, Scene)       // where it is fought
    FIELD(CoreIDs, Display, "Card") // the alien that stands for the mission on the map and in windows
    FIELD(CoreIDs, Card1, "Card")   // empty: one card less
    FIELD(CoreIDs, Card2, "Card")
    FIELD(CoreIDs, Card3, "Card")
    FIELD(CoreIDs, Card4, "Card")
    FIELD(int, Card1Lv, 1) // where LevelLinear has a level for the mission and the player, that one counts
    FIELD(int, Card2Lv, 1)
    FIELD(int, Card3Lv, 1)
    FIELD(int, Card4Lv, 1)
    FIELD(int, Card1SA) // not 0: its special ability is active
    FIELD(int, Card2SA)
    FIELD(int, Card3SA)
    FIELD(int, Card4SA)
    FIELD(CoreIDs, Reward, "ChestConfig")      // empty: none; such a campaign stage is hidden
    FIELD(CoreIDs, FirstReward, "ChestConfig") // for a campaign stage's first victory
    FIELD(CoreIDs, Name, "String")             // not empty: the campaign stage has the other background

    // Not used.
    FIELD(EBattleType, Type)
    FIELD(CoreIDs, Description, "String")

    std::vector<ScriptedCard> Cards() const;
};

// A player of a training battle.
class TrainingAI : public CoreObject
{
    RECORD(TrainingAI)
    FIELD(std::string, Name, SerialsOf("String"))
    FIELD(int, AIPlayerLevel) // shown with the name
    FIELD(int, Race)          // KSGlobalEnum::RACE_TYPE
    FIELD(int, MinAILevel)    // the strategies that it uses are those whose AILevel lies between
    FIELD(int, MaxAILevel)
    FIELD(int, Card1, "Card") // 0: one card less
    FIELD(int, Card2, "Card")
    FIELD(int, Card3, "Card")
    FIELD(int, Card4, "Card")
    FIELD(int, Card5, "Card")
    FIELD(int, Card6, "Card")
    FIELD(int, Card7, "Card")
    FIELD(int, Card8, "Card")
    FIELD(int, Card1Level, 1)
    FIELD(int, Card2Level, 1)
    FIELD(int, Card3Level, 1)
    FIELD(int, Card4Level, 1)
    FIELD(int, Card5Level, 1)
    FIELD(int, Card6Level, 1)
    FIELD(int, Card7Level, 1)
    FIELD(int, Card8Level, 1)
    FIELD(int, SK1Eanble) // not 0: the card's special ability is active
    FIELD(int, SK2Eanble)
    FIELD(int, SK3Eanble)
    FIELD(int, SK4Eanble)
    FIELD(int, SK5Eanble)
    FIELD(int, SK6Eanble)
    FIELD(int, SK7Eanble)
    FIELD(int, SK8Eanble)
    FIELD(int, PlayerLevel) // not used

    std::vector<ScriptedCard> Cards() const;
};

// Not used.
class Race : public CoreObject
{
    RECORD(Race)
    FIELD(int, Type)
    FIELD(int, NameID)
    FIELD(std::string, Description)
    FIELD(int, RaceSkill)
    FIELD(int, SingleLocationID)
    FIELD(int, DLocationID)
    FIELD(int, FLocationID)
    FIELD(int, HLocationID)
};

// Not used.
class RaceBattleLocation : public CoreObject
{
    RECORD(RaceBattleLocation)
    FIELD(int, AverageLV)
    FIELD(int, Core1ID)
    FIELD(int, Core1X)
    FIELD(int, Core1Y)
    FIELD(int, Core2ID)
    FIELD(int, Core2X)
    FIELD(int, Core2Y)
    FIELD(int, Core3ID)
    FIELD(int, Core3X)
    FIELD(int, Core3Y)
};

} // namespace CoreObjects
