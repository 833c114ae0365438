#include "social/guild/activity_window.h"

#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/data_center.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "net/client/account.h"
#include "net/client/connection.h"
#include "net/client/social/guilds.h"
#include "social/guild/chest_progress.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "social/guild/member_row.h"
#include "social/guild/settings_window.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

#include <cstdlib>

using CoreObjects::EGuildAllowWay;
using CoreObjects::GuildUserView;
using WLClient::KSGuildDetailView;
using namespace KSGlobalString;

REGISTER_COMPONENT(UIGuildActivity, "GuildActivityWindow");
REGISTER_COMPONENT(UIGuildDetail, "GuildDetail");
REGISTER_COMPONENT(UIGuildActivityChest, "GuildActivityChest");

namespace {

constexpr std::string_view GuildWindowName = "GUILD_ACTIVITY_WINDOW";

UIGuildActivity* ShownGuildWindow() // A member's profile may cover it.
{
    auto* const window = UIWindowManager::FindWindow<UIGuildActivity>(GuildWindowName);
    return window && UIWindowManager::Instance->IsStacked(*window) ? window : nullptr;
}

bool IsOwnGuild(const KSGuildDetailView& guild) { return guild.DetailView->GuildID() == UIGuild::GuildID().ID; }

} // namespace

// The window

Routine UIGuildActivity::Show(std::int64_t guildID)
{
    const AskedFrom place;
    co_await CoAssign(guildID);
    co_await place.EndIfLeft();
    UITabWindow::Show(0);
    for (ListView* const members : Object().GetInChildren<ListView>(true)) // Perhaps of another guild than last time.
        members->ScrollTo(0);
}

Routine UIGuildActivity::CoAssign(std::int64_t guildID)
{
    const auto answer = co_await RequestAnswer(WLClient::QueryGuildInfo, guildID);
    co_await Guilds::EndIfRefused(answer);
    const KSGuildDetailView& guild = answer.data().guildDetailView;
    m_ID = guildID;
    m_UIDetail->Assign(guild);
    m_UIChest->Assign(guild);
    HideTab(ChestTab, guild.DetailView->ChestConfig().First().ID == 0);
}

void UIGuildActivity::CloseShown()
{
    if (UIGuildActivity* const window = ShownGuildWindow())
        window->Close();
}

Routine UIGuildActivity::CoRefreshShown()
{
    UIGuildActivity* const window = ShownGuildWindow();
    if (window && UIGuild::HasGuild()) // Without a guild, the guild page closes it.
        co_await window->CoAssign(window->m_ID);
}

// The members

void UIGuildDetail::Assign(const KSGuildDetailView& guild)
{
    m_Guild = guild;
    const auto& view = *guild.DetailView;
    const bool canJoin = !UIGuild::HasGuild() && view.AllowWay() != EGuildAllowWay::DenyAllow &&
                         DataCenter::Account().Trophy() >= view.TrophyMin();
    SetActive(m_Join, canJoin);
    SetActive(m_Quit, IsOwnGuild(guild));
    SetActive(m_Setting, IsOwnGuild(guild) && UIGuild::CanUseSetting());

    m_Mark->Assign(view.IconBackground(), view.Icon());
    SetText(m_Name, view.Name());
    SetText(m_IDTag, std::abs(view.GuildID()));
    SetText(m_Members, Format("{0}/{1}", view.MemCount(), view.MemLimit()));
    SetText(m_Trophies, KSGameTools::NumberText(view.Trophy()));
    SetText(m_Description, view.Description());
    SetActive(m_Description, !view.Description().empty());
    SetText(m_Condition, Condition());

    std::vector<ViewOf<GuildUserView>> members = guild.UsersView;
    std::ranges::stable_sort(members, std::greater{}, [](const auto& member) { return member->Trophy(); });
    int number = 0;
    std::vector<std::pair<ViewOf<GuildUserView>, int>> rows;
    rows.reserve(members.size());
    for (const auto& member : members)
        rows.emplace_back(member, ++number);
    m_Controller->Fill<UIGuildPerson>(std::move(rows), [](UIGuildPerson& row, const auto& member) {
        row.AssignByTrophies(*member.first, member.second);
    });
}

std::string UIGuildDetail::Condition() const
{
    const auto& view = *m_Guild->DetailView;
    const int allowWay = view.AllowWay() == EGuildAllowWay::AutoAllow     ? GUILD_CREATE_AUTO_ALLOW
                         : view.AllowWay() == EGuildAllowWay::ManualAllow ? GUILD_CREATE_MANUAL_ALLOW
                                                                          : GuildStrings::Closed;
    const auto* const location = ResolveID<CoreObjects::GuildLocation>(view.Location().First());
    return WLLocalization::Get(allowWay) + "\n" +
           Format(WLLocalization::Get(GUILD_DETAIL_TROPHYIES), KSGameTools::NumberText(view.TrophyMin())) + "\n" +
           Format(WLLocalization::Get(GUILD_DETAIL_LOCATION),
                  location ? WLLocalization::Get(location->NameID().First().ID) : "") +
           "\n" + Format(WLLocalization::Get(GUILD_DETAIL_DONATE), view.WeekDonaciones());
}

// Members of the own guild who are in a match can be watched.
Routine UIGuildDetail::CoUpdateState()
{
    for (co_await Seconds(2);; co_await Seconds(3)) {
        std::vector<std::int64_t> shown;
        const auto rows = [this] { return m_Controller->Object().GetInChildren<UIGuildPerson>(); };
        if (m_Guild && IsOwnGuild(*m_Guild) && WLClient::CurrentServer() == WLClient::ConnectionStatus::LOBBY)
            for (const UIGuildPerson* const row : rows())
                shown.push_back(row->PlayerID());
        if (shown.empty())
            continue;
        auto status = WLClient::GetAccountStatus(shown);
        co_await status;
        if (status.isError())
            continue;
        for (UIGuildPerson* const row : rows()) {
            const auto& infos = status.data().accID2Info;
            if (const auto info = infos.find(row->PlayerID()); info != infos.end())
                row->MatchID(info->second.Status == CoreObjects::EAccountStatus::Busy ? info->second.UnfinishedGame
                                                                                      : 0);
        }
    }
}

void UIGuildDetail::OnGUIJoin()
{
    if (UIGuild::HasGuild())
        UIMessage::Instance->PopHint(WLLocalization::Get(GUILD_OP_ALREADY_JOINOTHER), 2);
    else if (DataCenter::Account().Trophy() < m_Guild->DetailView->TrophyMin())
        UIMessage::Instance->PopHint(WLLocalization::Get(GUILD_OP_YOU_NEED_MORE_TROPHIES), 2);
    else
        Guilds::JoinGuild(m_Guild->DetailView->GuildID());
}

void UIGuildDetail::OnGUIQuit() { StartTask(CoQuit()); }

Routine UIGuildDetail::CoQuit()
{
    if (!UIGuild::HasGuild())
        co_return UIMessage::Instance->PopHint(WLLocalization::Get(GUILD_OP_YOU_NEED_A_GUILD), 2);
    const std::string question = WLLocalization::Get(GUILD_DETAIL_QUIT_CONFIRM), yes = WLLocalization::Get(CONFIRM),
                      no = WLLocalization::Get(CANCEL);
    if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) == UIMessage::BUTTON_1)
        Guilds::DropGuild(DataCenter::Account().SerialNumber());
}

void UIGuildDetail::OnGUISetting() { ShowGuildSettingWindow(); }

// The chest

void UIGuildActivityChest::Assign(const KSGuildDetailView& guild)
{
    const auto& view = *guild.DetailView;
    const GuildChestProgress progress(view);
    SetText(m_TotalCrowns,
            Format(WLLocalization::Get(GUILD_DETAIL_TOTAL_CROWNS), KSGameTools::NumberText(progress.TotalCrowns())));
    SetText(m_ChestStep, progress.Step());
    m_CrownAmount->AnchorMax({progress.Fill(), 1});
    const auto* const level = progress.CurrentLevel();
    SetText(m_CrownsNum, level ? KSGameTools::ProgressText(progress.ChestCount, level->Max()) : "");

    SetActive(m_Timer, !view.ChestFinished() && Time::UtcSeconds() < view.ChestDueDate());
    m_Timer->RunUntil(view.ChestDueDate());

    struct Row
    {
        ViewOf<GuildUserView> Member;
        bool Joined;
        int Crown;
        int Number = 0;
    };
    const auto crowns = KSGuildChestDataCenter::GetJoinedInfo(view.ChestRecord());
    std::vector<Row> rows;
    for (const auto& member : guild.UsersView) {
        const auto own = crowns.find(member->PlayerID()); // Without crowns, it holds an earlier reward.
        const int given = own == crowns.end() ? 0 : own->second;
        rows.push_back({member, given > 0, given});
    }
    std::ranges::stable_sort(rows, std::greater{}, [](const Row& row) { return std::pair(row.Joined, row.Crown); });
    for (int i = 0; i < std::ssize(rows); ++i)
        rows[i].Number = i + 1;
    m_Controller->Fill<UIGuildPerson>(std::move(rows), [](UIGuildPerson& person, const Row& row) {
        person.AssignByChest(*row.Member, row.Number, row.Crown, row.Joined);
    });
}
