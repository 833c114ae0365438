/*
 * Answers questions about an account by parsing its text fields as JSON and combining them with
 * the data sheet. Titles and scene names are built from the account's current state, and unusable
 * input leads to an empty text or a cautious number. Seasons come from an index of rows that have
 * both dates. The current time is first mapped into the first run of that calendar by StartOver,
 * so both season queries must use the same mapping.
 */
#include "datacenters/account_queries.h"

#include "base/dates.h"
#include "base/format.h"
#include "coreobjects/global_define.h"
#include "coreobjects/records/calendar.h"
#include "datacenters/activities.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"

#include <limits>

namespace KSAccountDataCenter {

// What to collect, as the server names it: cards of a rarity (CR) or of a type (CT). 0: unknown.
static int TextOfTarget(const std::string& kind, int number)
{
    struct Target
    {
        std::string_view Kind;
        int Number;
        int TextID;
    };
    static constexpr Target targets[] = {
        {"CR", 1, 1500931001}, // common cards
        {"CR", 2, 1500931002}, // rare cards
        {"CR", 3, 1500931003}, // epic cards
        {"CT", 1, 1500931004}, // weapons
        {"CT", 4, 1500931005}, // spells
        {"CT", 2, 1500931006}, // aliens
    };
    for (const Target& target : targets) {
        if (target.Kind == kind && target.Number == number)
            return target.TextID;
    }
    return 0;
}

std::string GetAchievementTitle(const CoreObjects::Account& account, const CoreObjects::Achievement* achievement)
{
    if (!achievement || achievement->NameID().empty())
        return "";
    const std::string name = DataCenter::Outside.Text(achievement->NameID().First().ID);
    if (achievement->Keyword() != "RandomDaily")
        return name;

    // The field maps an achievement's serial to an array, in which element 1 is the kind and
    // element 2 its number.
    const JsonText target = JsonText(account.AchievementRandom())[std::to_string(achievement->SerialNumber())];
    const std::string kind = target[1].Text();
    if (kind.empty())
        return "";
    // The name serves as the pattern: its first placeholder takes the target's text, its second
    // the amount for level 1.
    return Format(name, DataCenter::Outside.Text(TextOfTarget(kind, target[2].Int())), achievement->TargetOf(1));
}

int GetMissionPermanentResetTimes(const CoreObjects::Account& account, const CoreID& mission)
{
    constexpr int tooOften = std::numeric_limits<int>::max();
    if (mission.ID < 1)
        return tooOften;
    const std::string resets = account.MissionPermanentResetTimes();
    // An empty field means that nothing was reset yet. A text that isn't a JSON object is unknown
    // instead, and gives the largest number.
    if (resets.empty())
        return 0;
    const JsonText byMission(resets);
    return byMission.IsObject() ? byMission[std::to_string(mission.ID)].Int() : tooOften;
}

std::string GetPVPMapSceneName(const CoreObjects::Account& account)
{
    // The arena follows from the current trophies, so the scene can change after each match.
    const int arena = KSArenaConfigDataCenter::GetArena(account.Trophy());
    return Format("{0}{1:000}", KSGlobalDefine::BATTLE_PVP_MAP_PRE, arena);
}

std::vector<int> GetRaceWins(const CoreObjects::Account& account)
{
    const JsonText list(account.RaceWins());
    std::vector<int> wins;
    // The position in the list identifies the race, so no entry may be skipped.
    for (std::size_t race = 0; race < list.Size(); ++race)
        wins.push_back(list[race].Int());
    return wins;
}

CardCollection GetCollectCard(const CoreObjects::Account& account, std::int64_t now)
{
    return {static_cast<int>(account.CardBackpack().size()),
            static_cast<int>(KSArenaConfigDataCenter::GetAllCards(false, now).size())};
}

static SheetIndex s_Seasons([] {
    std::vector<std::pair<const CoreObjects::Season*, ActivityPeriod>> seasons;
    // A season that lacks a date is left out, so it neither runs nor stretches the calendar that
    // StartOver measures.
    for (const auto* const season : SheetRows<CoreObjects::Season>())
        if (const auto period = ActivityPeriod::Of(*season))
            seasons.emplace_back(season, *period);
    return seasons;
});

const CoreObjects::Season* GetCurrentSeason(std::int64_t now)
{
    // If seasons overlap, the first in index order wins.
    for (const auto& [season, period] : *s_Seasons)
        if (period.IsRunning(StartOver(now, *s_Seasons)))
            return season;
    return nullptr;
}

std::int64_t GetCurrentSeasonRemainSecs(std::int64_t now)
{
    const CoreObjects::Season* const season = GetCurrentSeason(now);
    // The period can be dereferenced because the index holds only seasons with both dates. End is
    // in the first run, so the mapped time is subtracted, not the real one.
    return season ? ActivityPeriod::Of(*season)->End - StartOver(now, *s_Seasons) : -1;
}

} // namespace KSAccountDataCenter
