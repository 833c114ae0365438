// Scheduled content: seasons, events, drops, login rewards, zodiac activities, news and notifications. Dates are UTC
// strings.
#pragma once

#include "coreobjects/record_class.h"
#include "coreobjects/records/player/matches.h"

#include <string>
#include <vector>

namespace CoreObjects {

enum class ELoginRewardDisplay
{
    FIXED = 0,             // the reward's own icon and count
    RANDOM_MULTI_ITEM = 1, // what the chest gave, once it is open
    RANDOM_ITEM = 2        // the same, with the item count shown beforehand
};

enum class ENewsType
{
    Headline = 0,
    Title = 1 // in the list of news
};

enum class ENotificationType
{
    UnlockChest = 0, // a chest is unlocked
    FreeChest1 = 1,
    FreeChest2 = 2,
    CrownChest = 3,
    EpicChest = 4,
    LegendaryChest = 5,
    ArenaPack = 6,
    GuildChestStart = 7,
    GuildChestEnd = 8,
    GuildDonateRequest = 9,
    DropActivity = 10,
    Recommend = 11,
    Banner1 = 12, // offers of the shop's stalls of the same name
    Banner2 = 13,
    Banner3 = 14,
    Banner4 = 15,
    Banner5 = 16,
    Banner6 = 17,
    Banner7 = 18,
    Banner8 = 19,
    Banner9 = 20,
    Banner10 = 21,
    Banner11 = 22,
    Banner12 = 23,
    Banner13 = 24,
    Banner14 = 25,
    Banner15 = 26,
    Banner16 = 27,
    Banner17 = 28,
    Banner18 = 29,
    Banner19 = 30,
    Banner20 = 31,
    Fixed = 32,   // at its Date
    Return3 = 33, // this many days after the last login
    Return7 = 34,
    Return14 = 35,
    Return30 = 36,
    MissionAssign = 37
};

// One trophy season. The first one that is running counts.
class Season : public CoreObject
{
    RECORD(Season)
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
};

// Not used.
class Event : public CoreObject
{
    RECORD(Event)
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
    FIELD(CoreIDs, Mission, "Mission")
};

// A period in which matches of one type give extra drops.
class Drop : public CoreObject
{
    RECORD(Drop)
    FIELD(EGameType, Type)                                       // NormalGame also applies to ProtectedNormalGame
    FIELD(std::string, StartDate)                                // empty: already started
    FIELD(std::string, EndDate)                                  // empty: already ended
    FIELDS(3, std::string, DropID, "Drop{0}", SerialsOf("Item")) // what can drop: "Item:12 Card:1001"; empty: nothing
    FIELDS(3, int, Probability, "Probability{0}")
    FIELDS(3, std::string, Number, "Number{0}") // how many, as "1,2,5"

    // Not used.
    FIELD(CoreIDs, Name, "String")
    FIELD(std::string, Icon)
    FIELD(int, Notice)

    struct Group
    {
        std::vector<CoreID> Records; // no duplicates
        int Probability = 0;
        std::vector<int> Numbers;

        bool operator==(const Group&) const = default;
    };
    // The non-empty groups above, plus extra ones: a table can add the columns Drop4, Probability4, Number4…
    std::vector<Group> Groups() const;
};

// One day's login reward: a chest, cards, items or a currency, the first of these whose count is set. The days of a
// series have consecutive serials; GameConfig holds each series' first.
class LoginRewardItem : public CoreObject
{
    RECORD(LoginRewardItem)
    FIELD(int, TitleID, "String")    // 0: same as the series' first day
    FIELD(int, SubTitleID, "String") // 0: same as the series' first day
    FIELD(std::string, Icon)         // overrides the reward's icon
    FIELD(ELoginRewardDisplay, DisplayType)
    FIELD(CoreIDs, Chest, "ChestConfig")
    FIELD(int, ChestCount)
    FIELD(CoreIDs, Card, "Card")
    FIELD(int, CardCount)
    FIELD(CoreIDs, Item, "Item")
    FIELD(int, ItemCount)
    FIELD(CoreIDs, Resources, "Resources")
    FIELD(int, ResourcesCount)

    std::pair<CoreID, int> Gift() const; // with its count, which is 0 when there is none
};

// A period in which one zodiac item is featured. Both dates must be set.
class ZodiacActivity : public CoreObject
{
    RECORD(ZodiacActivity)
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
    FIELD(CoreIDs, Item, "Item")   // the featured one; empty: no activity
    FIELD(std::string, ShopPrefab) // the shop's stall, JSON: Zodiac (its name, for pictures) and Title (a text id)
    FIELD(std::string, SkyboxPrefab)
    FIELD(std::string, TimerTexture)
    FIELD(bool, Repeats) // it restarts each time it ends
};

// One news item: for each language the layout in the package "news/bundle"; empty: not shown in that language.
class News : public CoreObject
{
    RECORD(News)
    FIELD(ENewsType, Type)
    FIELD(std::string, StartDate) // UTC
    FIELD(std::string, ar_ae)
    FIELD(std::string, de_dd)
    FIELD(std::string, en_ca)
    FIELD(std::string, en_sc)
    FIELD(std::string, en_us)
    FIELD(std::string, es_bs)
    FIELD(std::string, fr_mf)
    FIELD(std::string, it_it)
    FIELD(std::string, ja_jp)
    FIELD(std::string, ko_kr)
    FIELD(std::string, pt_pt)
    FIELD(std::string, ru_ru)
    FIELD(std::string, zh_cn)
    FIELD(std::string, zh_tw)
};

// The texts of one kind of notification; without both texts it isn't sent. If a kind has several rows, the first is
// used.
class Notification : public CoreObject
{
    RECORD(Notification)
    FIELD(ENotificationType, Type)
    FIELD(CoreIDs, TitleID, "String")
    FIELD(CoreIDs, DescriptionID, "String")
    FIELD(std::string, Date) // when a Fixed one fires
    FIELD(std::string, Day)  // weekdays on which a banner's offer is announced, as "0,6" from Sunday; empty: every day
};

} // namespace CoreObjects
