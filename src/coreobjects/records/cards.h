// Cards: the catalogue, their level-up steps, and the player's own cards and decks.
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/global_enum.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/battle/units.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace CoreObjects {

class CardEvolution;

// One card. Names in capitals are KSGlobalEnum enums; times are in seconds, distances in battlefield units.
class Card : public CoreObject
{
    RECORD(Card)
    FIELD(CoreIDs, Name, "String")
    FIELD(int, Type)           // CARD_TYPE. An ARMY card is an alien; a BUILDING card is also a weapon against aliens
    FIELD(int, Race)           // CARD_RACE; IsCardForRace() tells which decks may hold it
    FIELD(int, Rarity)         // CARD_RARITY
    FIELD(ESubType, SubType)   // aliens and weapons: decides the type advantage
    FIELD(std::string, Icon)   // its class: Class_CC, Class_DD, Class_Rapid, Class_Healer, Class_Support or Class_Tank
    FIELD(int, ShowInBackpack) // not 0: shown in the collection even when not owned
    FIELD(std::string, OpenDate) // release date, UTC; empty: always available

    // Levelling.
    FIELD(int, MaxLV)
    FIELD(CoreIDs, MinEvolutionID, "CardEvolution") // its first level-up step; empty: can't level up

    // In battle.
    FIELD(int, Cost)   // in crystals
    FIELD(int, CallID) // the Unit that it deploys or, if it is a spell or race card, the Skill that it casts
    FIELD(int, Count)  // how many units
    FIELD(int, MirrorPhantom, "Unit")                      // shown beside them before they are placed
    FIELD(std::string, Prefabs)                            // models to preload for a battle, as unit serials: "101 102"
    FIELD(int, DeployRule)                                 // CARD_DEPLOY_RULE
    FIELD(double, DeployTime)                              // delay before the units act
    FIELD(double, PromptMaxRange)                          // radius of the range ring shown while dragging; 0: no ring
    FIELD(double, PromptMinRange)                          // inner radius of that ring
    FIELD(std::string, SpecialSkillID, SerialsOf("Skill")) // also cast when it is played, each if its trigger allows
    FIELD(std::string, CardStrategy, SerialsOf("StrategySetting")) // for AI opponents with this card in their deck
    FIELD(int, SPCard, "Card")                                     // what it can be turned into in the hand
    FIELD(int, AISpecialRule)                                      // not 0: the AI decides by itself when to play it

    // The special ability, once the player has paid its materials.
    FIELD(int, SpecialAbilityID, "Skill")                   // 0: none. The Card of the same serial describes it
    FIELD(int, SpecialAbilityType)                          // SPECIAL_ABILITY_TYPE
    FIELDS(4, CoreIDs, MaterialID, "Material{0}ID", "Item") // empty: unused slot
    FIELDS(4, int, MaterialNumber, "Material{0}Number")

    // On the map and in capture mode.
    FIELD(std::string, MapCall, SerialsOf("Unit")) // the unit whose model is shown
    FIELD(std::string, CaptureBG)                  // scene of the capture, without _Day or _Night; empty: the city
    FIELD(int, Appear) // the alien spawns this long after the hour before its place's time…
    FIELD(int, Life)   // …and stays this long

    // Up to three rules for a card that is played on units: see TargetHint.
    FIELDS(3, int, TwoPairsShowType, "TwoPairs{0}ShowType")
    FIELDS(3, std::string, Show1Cond, "Show1Cond{0}")
    FIELDS(3, std::string, Show2Cond, "Show2Cond{0}")
    FIELDS(3, std::string, Show3Cond, "Show3Cond{0}")
    FIELDS(3, double, TwoPairsDistance, "TwoPairs{0}Distance")

    // Not used.
    FIELD(int, Available)
    FIELD(std::string, Description)
    FIELD(CoreIDs, CardChipID)
    FIELD(CoreIDs, MaxEvolutionID, "CardEvolution")

    // Whether it is available at a time in epoch seconds.
    bool IsReleased(std::int64_t now) const;

    // The level-up step from that level; null at max level.
    CardEvolution* EvolutionFrom(int level, CoreObjectManager& store = CoreObjectManager::Current()) const;

    struct Material
    {
        CoreID Item;
        int Number = 0;

        bool operator==(const Material&) const = default;
    };
    std::vector<Material> Materials() const;

    // The card may be dropped where one of the rules finds a target among the player's units that have a buff.
    struct TargetHint
    {
        int Kind = 0;         // 1 searches; any other finds nothing
        std::string Buff;     // its serial
        std::string Number;   // "1": the nearest such unit; otherwise two of them that are near each other
        std::string Excluded; // the SkillScopeExcluded that filters the units
        double Distance = 0;
    };
    std::array<TargetHint, 3> TargetHints() const;

    std::vector<CoreID> References() const override;
};

// One level-up step of a card. A card's steps have consecutive serials. Player levels use the same table, starting at
// GameConfig's MinEvolutionID.
class CardEvolution : public CoreObject
{
    RECORD(CardEvolution)
    FIELD(int, Level)  // before the step
    FIELD(int, Number) // card copies required; for a player level, the experience
    FIELD(int, Gold)   // gold cost
    FIELD(int, EXP)    // player experience gained

    // Not used.
    FIELD(int, Type)
};

// One card that the player owns.
class CardEntity : public CoreObject
{
    RECORD(CardEntity)
    FIELD(std::int64_t, Template, "Card")
    FIELD(int, Lv)
    FIELD(int, Count)          // copies, for the next step
    FIELD(bool, IsSPActivated) // whether its special ability is active
    FIELD(int, Serial)         // not used
};

// One of the player's decks. It is complete with four cards.
class CardDeck : public CoreObject
{
    RECORD(CardDeck)
    FIELD(CoreIDs, CardList, "CardEntity") // in slot order
    FIELD(int, Race)                       // RACE_TYPE, which is also the player's in battle
};

} // namespace CoreObjects
