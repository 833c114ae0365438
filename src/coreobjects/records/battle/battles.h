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
    FIELD(std::string, Scene)                   // where it is fought
    FIELD(CoreIDs, Display, "Card")             // the alien that stands for the mission on the map and in windows
    FIELDS(4, CoreIDs, Card, "Card{0}", "Card") // empty: one card less
    FIELDS(4, int, CardLv, "Card{0}Lv", 1)      // LevelLinear's level for mission and player, if any, counts instead
    FIELDS(4, int, CardSA, "Card{0}SA")         // not 0: its special ability is active
    FIELD(CoreIDs, Reward, "ChestConfig")       // empty: none; such a campaign stage is hidden
    FIELD(CoreIDs, FirstReward, "ChestConfig")  // for a campaign stage's first victory
    FIELD(CoreIDs, Name, "String")              // not empty: the campaign stage has the other background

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
    FIELDS(8, int, Card, "Card{0}", "Card") // 0: one card less
    FIELDS(8, int, CardLevel, "Card{0}Level", 1)
    FIELDS(8, int, SKEanble, "SK{0}Eanble") // not 0: the card's special ability is active
    FIELD(int, PlayerLevel)                 // not used

    std::vector<ScriptedCard> Cards() const;
};

// A battle that the program `battle` and the tests fight without a screen. The computer plays all sides.
class BattleScenario : public CoreObject
{
    RECORD(BattleScenario)
    FIELD(std::string, Name)
    FIELDS(4, std::string, Deck, "Deck{0}") // by player: serials of cards, and "?" for any that can be collected
    FIELDS(4, int, Race, "Race{0}")         // KSGlobalEnum::RACE_TYPE
    FIELD(int, MinLevel, 1)                 // each card's level is drawn between these
    FIELD(int, MaxLevel, 1)
    FIELD(int, AbilityProb)    // the chance of each card's special ability, in ten-thousandths
    FIELD(bool, EqualRarities) // a "?" of side 1 has the rarity of the card in the same place of side 0
    FIELD(int, MaxAILevel, 100)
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
