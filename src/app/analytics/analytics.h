// Usage analytics: a function for each event, called where the event happens. Events that requests report automatically
// are in request_events.h, the currencies in currency_flow.h.
#pragma once

#include "app/analytics/analytics_enums.h"
#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/missions.h"

namespace KSDeltaDNAHelper {

// An event's description of a card, an item or a lure. Pass the record itself.
struct Entity
{
    Entity(const CoreObjects::Card& card);
    Entity(const CoreObjects::Item& item);
    Entity(const CoreObjects::Lure& lure);

    std::string Type, Category, ID, Name, Rarity;
};

void Log_upgrade(const Entity& entity);
void Log_evolve(const Entity& entity);
void Log_collect(const Entity& entity, eKS_Log_ConsumableFlowSource source);
void Log_alienLevelUp(int alienLevel, const CoreObjects::Card& alien);
void Log_lureActivated(std::int64_t lureEntity);

void Log_tutorial(const std::string& stepID);
void Log_levelUp(int levelReached);
void Log_friendInviteSent(const std::string& inviteSource);
void Log_screenChange(const std::string& screenID);
void Log_viewShopItem(std::int64_t itemID);

struct AvatarLook
{
    std::string Gender; // "Male" or "Female"
    std::string BodyType = "Tall", SkinTone = "White";
    std::string Hair = "HairNoImplement", Suit = "SuitNoImplement", Tie = "TieNoImplement";
    std::string Sunglasses = "SunglassNoImplement", Vehicle = "VehicleNoImplement";
};
void Log_changeAvatar(const AvatarLook& look);

// Aliens on the map, events and stages of the campaign are not reported.
void Log_acceptMission(const CoreObjects::Mission& mission, eKS_Log_MissionStatus status);
void Log_completeMission(const CoreObjects::Mission& mission, eKS_Log_MissionStatus status);

// With the deck in use. The mission is the id of a Mission or a MissionEntity; a match against players has none.
void Log_battleStart(eKS_Log_BattleType battleType, const CoreID& mission = {}, bool troopsSent = false);
void Log_pvpBattle(const std::string& opponent, int famePoints);

struct BattleEnd
{
    eKSBattleEndBattleType Type = eKSBattleEndBattleType::PVE;
    CoreObjects::EBattleResult Result = CoreObjects::EBattleResult::Defeat;
    CoreID Mission = {};
    int WeaponEnergyUsed = 0; // shots fired
    int AllyEnergyUsed = 0;
    int DamageDone = 0; // changes of health: negative for damage
    int DamageReceived = 0;
    std::string OpponentID = {}; // "0" for an AI opponent, empty in a capture
    int OpponentLevel = 0;
    int FameChange = 0; // trophies
    int EnergyBought = 0;
    bool ArEnabled = false;
};
void Log_battleEnd(const BattleEnd& battle);

// The card or the mission for the id of a row or of the player's own record; null if there is none.
const CoreObjects::Card* GetAllyUsedCard(const CoreID& id);
const CoreObjects::Mission* GetMission(const CoreID& id);

std::string GetAllyUsedCardName(const CoreID& id); // "Reaper(20031)"

} // namespace KSDeltaDNAHelper
