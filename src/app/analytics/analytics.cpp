/*
 * Turns game actions into named analytics events by listing their values in the order the
 * catalogue expects and handing them to Record, which adds the account's own figures. Cards,
 * items, lures and missions are first reduced to texts and numbers by the helpers at the top. A
 * battle is reported by two calls that share a start time and a battle ID through StoredSettings,
 * so Log_battleStart has to run before the Log_battleEnd that belongs to it. Arguments are matched
 * by position alone, so a reordering here needs the same change in the catalogue.
 */
#include "app/analytics/analytics.h"

#include "app/analytics/currency_flow.h"
#include "app/analytics/event_catalogue.h"
#include "app/tools/card_labels.h"
#include "base/dates.h"
#include "base/log.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"

#include <random>

namespace KSDeltaDNAHelper {

using CoreObjects::Card;
using CoreObjects::EMissionType;
using CoreObjects::Mission;

namespace {

constexpr std::string_view BattleStartTimeKey = "LOG_BATTLE_START_TIME";
constexpr std::string_view BattleIDKey = "LOG_BATTLE_ID";

std::string RarityName(int rarity)
{
    // Counted from 0, so 1 gives "COMMON". These texts are sent as spelt, and a number beyond the
    // list is sent as digits.
    return NameInList("NONE, COMMON, RARE, EPIC, LENGENDARY, CONSTELLATION_LEGENDARY", rarity);
}

std::string EntityTypeName(int type)
{
    // This list is counted from 1: type 1 gives "weapon", while 0 is out of range and gives "0".
    return NameInList("weapon, alien, Material_alien, Material_weapon, Lure", type, 1);
}

std::string NameText(const auto& record) { return WLLocalization::Get(record.Name().First().ID); }

// A negative serial refers to the player's record, whose template is the row.
template <class Own> std::int64_t RowSerial(const CoreID& id)
{
    // Only a negative serial is looked up among the player's records. If that record is gone, the
    // negative number is clamped to 0, so -7 without a record gives 0, while 20031 passes through
    // unchanged.
    const Own* const own = id.ID < 0 ? Own::Resolve(id.ID) : nullptr;
    return own ? own->Template() : std::max<std::int64_t>(id.ID, 0);
}

std::string SerialText(const Mission* mission) { return mission ? std::to_string(mission->SerialNumber()) : ""; }

bool IsBounty(EMissionType type)
{
    return type == EMissionType::Permanent || type == EMissionType::Boss || type == EMissionType::Bounty;
}

// Shared by the accept and complete events, which have the same arguments and leave out the same
// mission types.
void RecordMission(std::string_view event, const Mission& mission, eKS_Log_MissionStatus status)
{
    const EMissionType type = mission.Type();
    if (type == EMissionType::Alien || type == EMissionType::Event || type == EMissionType::Campaign)
        return;
    // Permanent and Boss missions are folded into Bounty, so three types arrive under one name.
    // The number then indexes the list below, whose order therefore has to follow the values of
    // EMissionType.
    const int source = static_cast<int>(IsBounty(type) ? EMissionType::Bounty : type);
    Record(event, {SerialText(&mission),
                   NameInList("Assign, Permanent, Boss, Alien, Daily, Bounty, Event, Lure", source), NameOf(status)});
}

// Up to four cards of one side.
struct Allies
{
    // Unused places keep these defaults, so the event has four numbered parameters however few
    // cards there are.
    FourValues Names{"", "", "", ""};
    FourValues Levels{0, 0, 0, 0};
    FourValues Rarities{"", "", "", ""};
    std::size_t Count = 0;

    void Add(const CoreID& id, int level)
    {
        const Card* const card = GetAllyUsedCard(id);
        // A card without a row is skipped without using a place: with the second of three cards
        // unknown, the third lands in place 1. The size check keeps a fifth card from writing past
        // the arrays.
        if (!card || Count == Names.size())
            return;
        Names[Count] = GetAllyUsedCardName(id);
        Levels[Count] = level;
        // Count advances in the last of the three writes, so that name, level and rarity share one
        // index.
        Rarities[Count++] = RarityName(card->Rarity());
    }
};

// The deck in use: its first card is the weapon.
struct ReportedDeck
{
    std::string Weapon;
    int WeaponLevel = 1;
    std::string WeaponRarity = "COMMON";
    Allies Others;

    // Reads the account's deck at the moment of construction. Without a deck the list is empty and
    // the defaults above are what gets reported.
    ReportedDeck()
    {
        const CoreObjects::Account& account = DataCenter::Account();
        const auto* const deck = ResolveID<CoreObjects::CardDeck>(account.DeckInUse());
        const auto cards = ResolveAll<CoreObjects::CardEntity>(deck ? deck->CardList() : CoreIDs());
        for (const CoreObjects::CardEntity* const own : cards) {
            // Records are compared by address to pick out the first. If the first card has no row,
            // the weapon keeps its defaults and the card isn't counted among the others.
            if (own != cards.front()) {
                Others.Add(own->ID(), own->Lv());
            } else if (const Card* const card = GetAllyUsedCard(own->ID())) {
                Weapon = NameText(*card);
                WeaponLevel = own->Lv();
                WeaponRarity = RarityName(card->Rarity());
            }
        }
    }
};

// A failed lookup is logged and gives an empty side rather than stopping the caller, so the end of
// the battle is still reported.
Allies OpponentsOf(const BattleEnd& end)
{
    Allies opponents;
    const Mission* const mission = GetMission(end.Mission);
    if (!mission || mission->Battle().empty()) {
        Log::Error(Format("cant find mission error !!battleType={0} Mission={1} MissionTemplate={2}", NameOf(end.Type),
                          end.Mission.CombinedID(), RowSerial<CoreObjects::MissionEntity>(end.Mission)));
    } else if (const auto* const battle = ResolveID<CoreObjects::Battle>(mission->Battle().First()); !battle) {
        Log::Error(Format("cant find battle error  Mission={0} Battle={1}", end.Mission.CombinedID(),
                          mission->Battle().First().CombinedID()));
    } else if (end.Type == eKSBattleEndBattleType::Capture) {
        // A capture has a single opponent: the card on display, with the level stored for place 1.
        opponents.Add(battle->Display().First(), battle->CardLv(1));
    } else {
        // Cards of a battle are numbered from 1, unlike the places in Allies. Places whose card
        // has no row are dropped by Add.
        for (int i = 1; i <= 4; ++i)
            opponents.Add(battle->Card(i).First(), battle->CardLv(i));
    }
    return opponents;
}

// A random UUID.
std::string NewBattleID()
{
    std::random_device random;
    // The 4 is the version digit of a random UUID and stays as it is, as do the hyphens.
    std::string id = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& digit : id) {
        // An x becomes any of the 16 hex digits. The y carries the variant bits, so it is limited
        // to 8, 9, a or b: a remainder of 2 gives 8 + 2 = 10, which is "a".
        if (digit == 'x' || digit == 'y')
            digit = "0123456789abcdef"[digit == 'x' ? random() % 16 : 8 + random() % 4];
    }
    return id;
}

} // namespace

Entity::Entity(const Card& card)
    : Type(EntityTypeName(card.Type())), Category(KSGameTools::SubTypeName(card.SubType())),
      ID(std::to_string(card.SerialNumber())), Name(NameText(card)), Rarity(RarityName(card.Rarity()))
{
}

Entity::Entity(const CoreObjects::Item& item)
    : Type(EntityTypeName(item.Type())), Category(item.IsChip() ? "" : "evolution material"),
      ID(std::to_string(item.SerialNumber())), Name(NameText(item)), Rarity(RarityName(item.MaterialRarity()))
{
}

Entity::Entity(const CoreObjects::Lure& lure)
    : Type("Lure"), ID(std::to_string(lure.SerialNumber())), Name(NameText(lure)), Rarity(RarityName(lure.Rarity()))
{
}

const Card* GetAllyUsedCard(const CoreID& id) { return Card::Resolve(RowSerial<CoreObjects::CardEntity>(id)); }

const Mission* GetMission(const CoreID& id) { return Mission::Resolve(RowSerial<CoreObjects::MissionEntity>(id)); }

std::string GetAllyUsedCardName(const CoreID& id)
{
    const Card* const card = GetAllyUsedCard(id);
    // The serial in brackets is the row's, even if the id named the player's own card, so copies
    // of one card get the same text.
    return card ? Format("{0}({1})", NameText(*card), card->SerialNumber()) : "";
}

void Log_upgrade(const Entity& entity)
{
    Record("upgrade", {entity.Type, entity.Category, entity.ID, entity.Name, entity.Rarity});
}

void Log_evolve(const Entity& entity)
{
    // The ID comes before the category here, the reverse of "upgrade" and "collect". Both are
    // texts, so Record would accept a swap without complaint.
    Record("evolve", {entity.Type, entity.ID, entity.Category, entity.Name, entity.Rarity});
}

void Log_collect(const Entity& entity, eKS_Log_ConsumableFlowSource source)
{
    Record("collect", {entity.Type, entity.Category, entity.ID, entity.Name, entity.Rarity,
                       source == eKS_Log_ConsumableFlowSource::shopItem ? GetShopSourceString() : NameOf(source)});
}

void Log_alienLevelUp(int alienLevel, const Card& alien)
{
    Record("alienLevelUp", {std::to_string(alienLevel), GetAllyUsedCardName(alien.ID()), RarityName(alien.Rarity())});
}

void Log_lureActivated(std::int64_t lureEntity)
{
    const auto* const own = CoreObjects::LureEntity::Resolve(lureEntity);
    // A count of zero still passes, and only a negative one is treated as no lure. The event's ID
    // is that of the player's record, while name and rarity come from its template.
    const auto* const lure = own && own->Count() >= 0 ? CoreObjects::Lure::Resolve(own->Template()) : nullptr;
    if (lure)
        Record("lureActivated", {static_cast<int>(lureEntity), NameText(*lure), RarityName(lure->Rarity())});
    else
        Log::Error("Log_lureActivated() no Lure Error!!");
}

void Log_tutorial(const std::string& stepID)
{
    // An empty step is dropped silently.
    if (!stepID.empty())
        Record("tutorial", {stepID});
}

void Log_levelUp(int levelReached) { Record("levelUp", {levelReached}); }
void Log_friendInviteSent(const std::string& inviteSource) { Record("friendInviteSent", {inviteSource}); }
void Log_screenChange(const std::string& screenID) { Record("screenChange", {screenID}); }
void Log_viewShopItem(std::int64_t itemID) { Record("viewShopItem", {std::to_string(itemID)}); }
void Log_pvpBattle(const std::string& opponent, int famePoints) { Record("pvpBattle", {opponent, famePoints}); }

void Log_changeAvatar(const AvatarLook& look)
{
    // The order is that of the catalogue entry. All eight values are texts, so a misplaced one
    // wouldn't be noticed.
    Record("changeAvatar",
           {look.Gender, look.BodyType, look.SkinTone, look.Hair, look.Suit, look.Tie, look.Sunglasses, look.Vehicle});
}

void Log_acceptMission(const Mission& mission, eKS_Log_MissionStatus status)
{
    RecordMission("acceptMission", mission, status);
}

void Log_completeMission(const Mission& mission, eKS_Log_MissionStatus status)
{
    RecordMission("completeMission", mission, status);
}

void Log_battleStart(eKS_Log_BattleType battleType, const CoreID& missionID, bool troopsSent)
{
    const std::string battleID = NewBattleID();
    // Kept in the settings for Log_battleEnd. A further start overwrites both values, so only the
    // latest battle can be matched with its end.
    StoredSettings::SetText(BattleStartTimeKey, Dates::ToText(DataCenter::Outside.UtcSeconds()));
    StoredSettings::SetText(BattleIDKey, battleID);

    using enum eKS_Log_BattleSource;
    const Mission* const mission = GetMission(missionID);
    // An id that leads to no mission counts as Assign, so a match between players is sent with the
    // source "assignment" and an empty mission ID.
    const EMissionType type = mission ? mission->Type() : EMissionType::Assign;
    // Daily, Lure, Event and Campaign missions also fall through to assignment.
    const eKS_Log_BattleSource source = IsBounty(type) ? bounty : type == EMissionType::Alien ? free_roam : assignment;
    const ReportedDeck deck;
    Record("battleStart", {NameOf(battleType), NameOf(source), deck.Weapon, troopsSent, deck.WeaponLevel, battleID,
                           SerialText(mission), deck.Others.Names, deck.Others.Levels});
}

void Log_battleEnd(const BattleEnd& end)
{
    const bool hasMission = end.Type != eKSBattleEndBattleType::PVP;
    // A match between players has no mission to look up. Skipping the search avoids logging an
    // error for it and leaves the opponents' places at their defaults.
    const Allies opponents = hasMission ? OpponentsOf(end) : Allies();
    const std::int64_t now = DataCenter::Outside.UtcSeconds();
    // A start time that is missing or unreadable is replaced by now, which makes the duration 0. A
    // start 95 seconds ago gives 95.0.
    const auto duration =
        static_cast<double>(now - Dates::ParseUtc(StoredSettings::Text(BattleStartTimeKey)).value_or(now));
    // The deck is read afresh, so it is the one in use at the end, not a copy from the start.
    const ReportedDeck deck;
    // Damage arrives as a change of health and is negated for the event: -120 is sent as 120.
    Record("battleEnd", {NameOf(end.Type),
                         end.Result == CoreObjects::EBattleResult::Success,
                         deck.Weapon,
                         end.WeaponEnergyUsed,
                         deck.WeaponLevel,
                         end.AllyEnergyUsed,
                         deck.Others.Names,
                         deck.Others.Levels,
                         end.OpponentLevel,
                         -end.DamageDone,
                         -end.DamageReceived,
                         duration,
                         StoredSettings::Text(BattleIDKey),
                         SerialText(hasMission ? GetMission(end.Mission) : nullptr),
                         end.OpponentID,
                         end.FameChange,
                         end.EnergyBought,
                         end.ArEnabled,
                         opponents.Names,
                         opponents.Levels,
                         deck.Others.Rarities,
                         deck.WeaponRarity});
}

} // namespace KSDeltaDNAHelper
