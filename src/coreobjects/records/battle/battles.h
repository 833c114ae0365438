// AI players: the enemy line-ups of missions, and the players of training battles.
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

// A card in a AI player's deck.
struct ScriptedCard
{
    std::int64_t Card = 0;
    int Level = 0;
    bool SpecialAbility = false; // whether that is active

    bool operator==(const ScriptedCard&) const = default;
};

// The opponent's cards of one mission or campaign stage, and the rewards for a victory.
class Battle : public CoreObject
{
    RECORD(Battle)
    FIELD(std::string, Scene)                   // where it is fought
    FIELD(CoreIDs, Display, "Card")             // the alien that represents the mission on the map and in windows
    FIELDS(4, CoreIDs, Card, "Card{0}", "Card") // empty: unused slot
    FIELDS(4, int, CardLv, "Card{0}Lv", 1)      // overridden by LevelLinear's level for the mission and player, if any
    FIELDS(4, int, CardSA, "Card{0}SA")         // not 0: its special ability is active
    FIELD(CoreIDs, Reward, "ChestConfig")       // empty: none; such a campaign stage is hidden
    FIELD(CoreIDs, FirstReward, "ChestConfig")  // for a campaign stage's first victory
    FIELD(CoreIDs, Name, "String")              // not empty: the campaign stage uses the alternate background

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
    FIELD(int, MinAILevel)    // it uses the strategies whose AILevel is in this range
    FIELD(int, MaxAILevel)
    FIELDS(8, int, Card, "Card{0}", "Card") // 0: unused slot
    FIELDS(8, int, CardLevel, "Card{0}Level", 1)
    FIELDS(8, int, SKEanble, "SK{0}Eanble") // not 0: the card's special ability is active
    // With more than four cards, which are dealt as a hand: those that start on the field beside the player's core, at
    // the level of the first card.
    FIELD(std::string, Guards)
    FIELD(int, PlayerLevel) // not used

    std::vector<ScriptedCard> Cards() const;
};

// A headless battle for the `battle` tool and the tests. The AI plays all sides.
class BattleScenario : public CoreObject
{
    RECORD(BattleScenario)
    FIELD(std::string, Name)
    FIELDS(4, std::string, Deck, "Deck{0}")     // per player: card serials, "?" for a random collectible card
    FIELDS(4, int, Race, "Race{0}")             // KSGlobalEnum::RACE_TYPE
    FIELDS(2, std::string, Guards, "Guards{0}") // of a dealt hand: what starts on the field beside the side's core
    FIELD(int, MinLevel, 1)                     // range of each card's random level
    FIELD(int, MaxLevel, 1)
    FIELD(int, AbilityProb)    // the chance of each card's special ability, in ten-thousandths
    FIELD(bool, EqualRarities) // a "?" of side 1 has the rarity of the card in the same slot of side 0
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
