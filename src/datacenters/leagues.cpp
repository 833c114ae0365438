#include "datacenters/leagues.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"
#include "datacenters/plain_line.h"

#include <algorithm>
#include <nlohmann/json.hpp>

using KSGameConfigDataCenter::GConfig;

namespace LeagueRules {

// What isn't a number is 0, so that the others keep their indexes.
static std::vector<int> SpacedNumbers(std::string_view text)
{
    std::vector<int> numbers;
    if (text.empty())
        return numbers;
    for (const std::string_view part : Strings::Split(text, ' '))
        numbers.push_back(Numbers::ParseInt32(part).value_or(0));
    return numbers;
}

bool AreOpenTo(const CoreObjects::Account& account) { return account.HighestTrophy() >= GConfig().EnableLeague(); }

std::vector<int> ScaleNames() { return SpacedNumbers(GConfig().LeagueScaleNames()); }
std::vector<int> JoinFees() { return SpacedNumbers(GConfig().LeagueRegistrationFeeList()); }
std::vector<int> HostFees() { return SpacedNumbers(GConfig().LeagueHostFeeList()); }
std::vector<int> Durations() { return SpacedNumbers(GConfig().LeagueDurationList()); }
std::vector<int> PreparingTimes() { return SpacedNumbers(GConfig().LeaguePreparingTimeList()); }

static bool IsNameUpTo(std::string_view text, int maxLength)
{
    return IsPlainLine(text, 1, static_cast<std::size_t>(maxLength));
}

bool IsTitle(std::string_view text) { return IsNameUpTo(text, GConfig().LeagueMaxTitleLength()); }

bool IsDescription(std::string_view text)
{
    return IsPlainLine(Strings::Replace(text, "\n", " "), 0, static_cast<std::size_t>(GConfig().LeagueMaxDescLength()));
}

bool IsPassword(std::string_view text)
{
    return IsPlainLine(text, 0, static_cast<std::size_t>(GConfig().LeagueMaxPasswordLength()));
}

bool IsGroupName(std::string_view text) { return IsNameUpTo(text, GConfig().LeagueMaxGroupNameLength()); }

bool AreGroupNames(const std::vector<std::string>& names)
{
    for (auto name = names.begin(); name != names.end(); ++name)
        if (!IsGroupName(*name) || std::find(names.begin(), name, *name) != name)
            return false;
    return !names.empty() && names.size() <= MaxGroups;
}

template <class T, class Read> static std::vector<T> ListFrom(std::string_view json, Read read)
{
    const JsonText list(json);
    std::vector<T> values;
    for (std::size_t i = 0; i < list.Size(); ++i)
        values.push_back(read(list[i]));
    return values;
}

std::vector<std::string> GroupNames(std::string_view json)
{
    return ListFrom<std::string>(json, [](const JsonText& name) { return name.Text(); });
}
std::vector<int> Counts(std::string_view json)
{
    return ListFrom<int>(json, [](const JsonText& number) { return number.Int(); });
}

static std::string Dump(const nlohmann::json& json)
{
    return json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}
std::string ToJson(const std::vector<std::string>& names) { return Dump(names); }
std::string ToJson(const std::vector<int>& numbers) { return Dump(numbers); }

bool IsGroupFull(int group, int groupCount, int participants, int playersInGroup)
{
    const int share = GConfig().LeagueSubForbidPer();
    if (groupCount * share < 100 || participants < GConfig().LeagueSubForbidMin())
        return false;
    const float limit =
        static_cast<float>(participants * share) / 100.0f + static_cast<float>(GConfig().LeagueSubForbidTolerance());
    return group >= groupCount || limit < static_cast<float>(playersInGroup);
}

} // namespace LeagueRules
