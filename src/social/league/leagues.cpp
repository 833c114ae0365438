#include "social/league/leagues.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/numbers.h"
#include "coreobjects/global_string.h"
#include "coreobjects/number_lists.h"
#include "datacenters/arenas.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"
#include "datacenters/leagues.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "lobby/lobby_work.h"
#include "net/client/social/leagues.h"
#include "social/league/strings.h"
#include "ui/windows/message_box.h"

#include <algorithm>

using Error = WLClient::ErrorCode;

namespace LeagueUI {

namespace {

constexpr struct
{
    Action Refused;
    Error Code;
    int Text;
} Refusals[] = {
    {Action::Create, Error::ERROR_SERVICE_UNAVAILABLE, LeagueStrings::HasLeague},
    {Action::Create, Error::ERROR_SHORT_OF_RESOURCE, LeagueStrings::NotEnoughStones},
    {Action::Create, Error::ERROR_AVATARNAME_REPEAT, LeagueStrings::TitleIsTaken},
    {Action::Create, Error::ERROR_AVATARNAME_NOTINRULE, KSGlobalString::REGEX_FILTER_DISABLE},
    {Action::Edit, Error::ERROR_AVATARNAME_NOTINRULE, KSGlobalString::REGEX_FILTER_DISABLE},
    {Action::Edit, Error::ERROR_OUT_OF_DATE, LeagueStrings::HasBegun},
    {Action::Join, Error::ERROR_SERVICE_UNAVAILABLE, LeagueStrings::HasLeague},
    {Action::Join, Error::ERROR_SHORT_OF_RESOURCE, LeagueStrings::NotEnoughGold},
    {Action::Join, Error::ERROR_UNAUTHORIZED, LeagueStrings::WrongPassword},
    {Action::Join, Error::ERROR_WAIT_FOR_MORE, LeagueStrings::TooManyTries},
    {Action::Join, Error::ERROR_GUILD_ARRIVE_MAX_MEMBER, LeagueStrings::GroupIsFull},
    {Action::Join, Error::ERROR_OUT_OF_DATE, LeagueStrings::IsOver},
};

// By Action. They name the error, for support.
constexpr int OtherRefusals[] = {LeagueStrings::NotShown, LeagueStrings::NotSaved, LeagueStrings::NotSaved,
                                 LeagueStrings::NotJoined, LeagueStrings::NotCollected};

std::string TextOf(Error error, Action action)
{
    if (error == Error::ERROR_NOT_QUALIFIED)
        return ClosedText();
    if (error == Error::ERROR_DATA_NOT_FOUND)
        return WLLocalization::Get(LeagueStrings::Gone);
    for (const auto& [refused, code, text] : Refusals)
        if (refused == action && code == error)
            return WLLocalization::Get(text);
    return Format(WLLocalization::Get(OtherRefusals[static_cast<std::size_t>(action)]), ToString(error));
}

} // namespace

static Routine ShowForTwoSeconds(std::string text) { return UIMessage::Instance->Show(text, 2.0f, false); }

Routine ShowNotice(int text) { return ShowForTwoSeconds(WLLocalization::Get(text)); }
Routine ShowRefusal(Error error, Action action) { return ShowForTwoSeconds(TextOf(error, action)); }

Routine EndIfRefused(WLClient::NetAsyncOperation answer, Action action)
{
    if (!answer.isError())
        co_return;
    co_await ShowRefusal(answer.error(), action);
    co_await EndTask();
}

RoutineOf<WLClient::KSLeagueView> Query(std::int64_t league)
{
    const auto answer = co_await RequestAnswer(
        +[](std::int32_t id) { return WLClient::QueryLeague(id); }, static_cast<std::int32_t>(league));
    co_await EndIfRefused(answer, Action::Look);
    if (answer.data().leagueViews.empty()) {
        co_await ShowRefusal(Error::ERROR_DATA_NOT_FOUND, Action::Look);
        co_await EndTask();
    }
    co_return answer.data().leagueViews.front();
}

std::string ClosedText()
{
    const int trophies = KSGameConfigDataCenter::GConfig().EnableLeague();
    return Format(WLLocalization::Get(LeagueStrings::OpenInArena), KSArenaConfigDataCenter::GetArena(trophies));
}

std::string ScaleName(int scale)
{
    const int text = NumberLists::ValueAt(LeagueRules::ScaleNames(), scale);
    return text == 0 ? "" : WLLocalization::Get(text);
}

std::string GoldText(int amount, std::string_view sign)
{
    return Format("<sprite name=gold> {0}{1}", sign, KSGameTools::NumberText(amount));
}

// {"group's index": score}, the best first. What names no group is left out.
static std::vector<std::pair<int, int>> ScoresOf(const CoreObjects::LeagueView& league)
{
    std::vector<std::pair<int, int>> scores;
    const JsonText entries(league.GroupScores());
    for (std::size_t i = 0; i < entries.Size(); ++i)
        for (const auto& [group, score] : entries[i].Members())
            if (const auto index = Numbers::ParseInt32(group))
                scores.emplace_back(*index, score.Int());
    return scores;
}

std::vector<Group> GroupsOf(const CoreObjects::LeagueView& league)
{
    std::vector<std::string> names = LeagueRules::GroupNames(league.GroupNames());
    const std::vector<int> players = LeagueRules::Counts(league.GroupPlayerCnts());
    const auto scores = ScoresOf(league);
    std::vector<Group> groups;
    for (int i = 0; i < std::min<int>(static_cast<int>(names.size()), LeagueRules::MaxGroups); ++i) {
        const auto score = std::ranges::find(scores, i, &std::pair<int, int>::first);
        groups.push_back({i, std::move(names[static_cast<std::size_t>(i)]), NumberLists::ValueAt(players, i),
                          score == scores.end() ? 0 : score->second});
    }
    return groups;
}

std::vector<Group> RankedGroups(const CoreObjects::LeagueView& league)
{
    const auto scores = ScoresOf(league);
    const auto place = [&](const Group& group) {
        return std::ranges::find(scores, group.Index, &std::pair<int, int>::first) - scores.begin();
    };
    std::vector<Group> groups = GroupsOf(league);
    std::ranges::stable_sort(groups, {}, place);
    return groups;
}

static std::string PreparingKey(std::int64_t league) { return Format("LeaguePrepareIdx:{0}", league); }

int PreparingTimeOf(std::int64_t league) { return static_cast<int>(StoredSettings::Int(PreparingKey(league))); }

void StorePreparingTime(std::int64_t league, int index)
{
    StoredSettings::SetInt(PreparingKey(league), index);
    StoredSettings::Save();
}

void ForgetPreparingTime(std::int64_t league)
{
    StoredSettings::Delete(PreparingKey(league));
    StoredSettings::Save();
}

} // namespace LeagueUI
