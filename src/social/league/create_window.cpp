#include "social/league/create_window.h"

#include "app/tools/duration_text.h"
#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "datacenters/word_filters.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/social/leagues.h"
#include "social/league/groups_window.h"
#include "social/league/join_window.h"
#include "social/league/league_page.h"
#include "social/league/leagues.h"
#include "social/league/strings.h"

#include <algorithm>

REGISTER_COMPONENT(UILeagueCreateWindow, "LeagueCreateWindow");

namespace {

// The server never sends a password back. This stands for it until the player types another one.
constexpr std::string_view StandInLetter = "•", StandIn = "••••••••";

std::vector<std::string> DurationTexts(const std::vector<int>& seconds)
{
    std::vector<std::string> texts;
    texts.reserve(seconds.size());
    for (const int duration : seconds)
        texts.push_back(KSGameTools::TimeSpan2String(duration));
    return texts;
}

std::vector<std::string> NewGroupNames(int count)
{
    std::vector<std::string> names;
    for (int i = 1; i <= count; ++i)
        names.push_back(Format(WLLocalization::Get(LeagueStrings::NewGroup), i));
    return names;
}

Routine Do_ShowCreateWindow(std::optional<WLClient::KSLeagueView> edited)
{
    return ShowWindow<UILeagueCreateWindow>("LEAGUE_CREATE_WINDOW", std::move(edited));
}

} // namespace

void ShowLeagueCreateWindow() { UILobby::Instance->DoWork(Do_ShowCreateWindow(std::nullopt)); }
void ShowLeagueEditWindow(WLClient::KSLeagueView own)
{
    UILobby::Instance->DoWork(Do_ShowCreateWindow(std::move(own)));
}

// The form

void UILeagueCreateWindow::Show(std::optional<WLClient::KSLeagueView> edited)
{
    m_IsCreateMode = !edited;
    if (edited)
        ShowForEdit(**edited);
    else
        ShowForCreate();
    SetText(m_TitleText, WLLocalization::Get(edited ? LeagueStrings::EditTitle : LeagueStrings::CreateTitle));
    SetInteractable(m_LeagueTitleInput, m_IsCreateMode);
    SetActive(m_Create, m_IsCreateMode);
    SetActive(m_Save, !m_IsCreateMode);
    UIAnimatedWindow::Show();
}

void UILeagueCreateWindow::ShowForCreate()
{
    std::vector<std::string> numbers, scales;
    for (int i = 1; i <= LeagueRules::MaxGroups; ++i)
        numbers.push_back(std::to_string(i));
    for (int i = 0; i < std::ssize(LeagueRules::ScaleNames()); ++i)
        scales.push_back(LeagueUI::ScaleName(i));
    m_LeagueGroupNum->Show(std::move(numbers), 0);
    m_LeagueScale->Show(std::move(scales), 0);
    ShowFees(0);
    ShowForm("", {.GroupNames = NewGroupNames(1)});
}

// The scale and the number of groups stay as they are.
void UILeagueCreateWindow::ShowForEdit(const CoreObjects::LeagueView& league)
{
    const std::vector<int> durations = LeagueRules::Durations();
    const auto duration = std::ranges::find(durations, league.Duration());
    m_Backup = {.Description = league.Description(),
                .Password = league.HasPassword() ? std::string(StandIn) : "",
                .GroupNames = LeagueRules::GroupNames(league.GroupNames()),
                .PreparingTime = LeagueUI::PreparingTimeOf(league.LeagueID()),
                .Duration = duration == durations.end() ? 0 : static_cast<int>(duration - durations.begin())};
    m_LeagueGroupNum->Show({std::to_string(m_Backup.GroupNames.size())}, 0);
    m_LeagueScale->Show({LeagueUI::ScaleName(league.Scale())}, 0);
    SetText(m_LeagueJoinFee, LeagueUI::GoldText(league.RegistrationFee()));
    ShowForm(league.Title(), m_Backup);
}

void UILeagueCreateWindow::ShowForm(const std::string& title, const Form& form)
{
    const CoreObjects::GameConfig& config = KSGameConfigDataCenter::GConfig();
    const auto fill = [](const Ref<InputFieldEx>& input, int limit, const std::string& text) {
        input->characterLimit(limit);
        input->text(text);
    };
    fill(m_LeagueTitleInput, config.LeagueMaxTitleLength(), title);
    fill(m_LeagueDescInput, config.LeagueMaxDescLength(), form.Description);
    fill(m_LeaguePasswordInput, config.LeagueMaxPasswordLength(), form.Password);
    fill(m_LeaguePasswordConfirmInput, config.LeagueMaxPasswordLength(), form.Password);
    SetGroupNames(form.GroupNames);
    m_LeaguePreparingTime->Show(DurationTexts(LeagueRules::PreparingTimes()), form.PreparingTime);
    m_LeagueDuration->Show(DurationTexts(LeagueRules::Durations()), form.Duration);
}

UILeagueCreateWindow::Form UILeagueCreateWindow::Edited() const
{
    return {m_LeagueDescInput->text(), m_LeaguePasswordInput->text(), m_EditGroupNames, m_LeaguePreparingTime->Chosen(),
            m_LeagueDuration->Chosen()};
}

void UILeagueCreateWindow::SetGroupNames(std::vector<std::string> names)
{
    m_EditGroupNames = std::move(names);
    SetText(m_GroupNamesText, Strings::Join(m_EditGroupNames, ", "));
}

void UILeagueCreateWindow::ResetGroupNames(int choice) { SetGroupNames(NewGroupNames(choice + 1)); }

void UILeagueCreateWindow::OnGroupNameEditClick()
{
    ShowLeagueEditGroupNames(m_EditGroupNames, [window = Ref(this)](const LeagueGroupNames& names) {
        if (window)
            window->SetGroupNames(names);
    });
}

void UILeagueCreateWindow::ShowFees(int scale)
{
    SetText(m_LeagueJoinFee, LeagueUI::GoldText(NumberLists::ValueAt(LeagueRules::JoinFees(), scale)));
    m_Create->Show({Currency::Stones, NumberLists::ValueAt(LeagueRules::HostFees(), scale)});
}

void UILeagueCreateWindow::DropStandIn(std::string)
{
    for (const Ref<InputFieldEx>& input : {m_LeaguePasswordInput, m_LeaguePasswordConfirmInput})
        if (input->text() != StandIn)
            input->text(Strings::Replace(input->text(), StandInLetter, ""));
}

// Sending it

void UILeagueCreateWindow::OnCreateClick()
{
    const int mistake = FindMistake();
    UILobby::Instance->DoWork(mistake != 0     ? LeagueUI::ShowNotice(mistake)
                              : m_IsCreateMode ? CoCreateLeague()
                                               : CoEditLeague());
}

int UILeagueCreateWindow::FindMistake() const
{
    const std::string title = m_LeagueTitleInput->text(), password = m_LeaguePasswordInput->text();
    if (!LeagueRules::IsTitle(title))
        return LeagueStrings::NoTitle;
    if (!password.empty() && password != m_LeaguePasswordConfirmInput->text())
        return LeagueStrings::WrongPassword;
    if (KSFilterWordDataCenter::IsMatch(title) || KSFilterWordDataCenter::IsMatch(m_LeagueDescInput->text()))
        return KSGlobalString::REGEX_FILTER_DISABLE;
    return 0;
}

static int PreparingSeconds(int index) { return NumberLists::ValueAt(LeagueRules::PreparingTimes(), index); }

Routine UILeagueCreateWindow::CoCreateLeague()
{
    const Form form = Edited();
    const auto created = co_await RequestAnswerOnce(
        WLClient::CreateLeague, m_LeagueTitleInput->text(), form.Description, LeagueRules::ToJson(form.GroupNames),
        PreparingSeconds(form.PreparingTime), form.Duration, m_LeagueScale->Chosen(), form.Password);
    co_await LeagueUI::EndIfRefused(created, LeagueUI::Action::Create);
    const int league = DataCenter::Account().LeagueID();
    LeagueUI::StorePreparingTime(league, form.PreparingTime);
    Close();
    const WLClient::KSLeagueView view = co_await LeagueUI::Query(league);
    co_await Do_ShowLeagueJoinWindow(view, false);
}

Routine UILeagueCreateWindow::CoEditLeague()
{
    const Form now = Edited();
    WLClient::NetLeagueEditInfo edit{};
    const auto add = [&edit](auto flag, const auto& value, const auto& before, auto& field, const auto& sent) {
        if (value == before)
            return;
        edit.flags |= flag;
        field = sent;
    };
    add(edit.Description, now.Description, m_Backup.Description, edit.desc, now.Description);
    add(edit.GroupNames, now.GroupNames, m_Backup.GroupNames, edit.groupNames, LeagueRules::ToJson(now.GroupNames));
    add(edit.PreparingTime, now.PreparingTime, m_Backup.PreparingTime, edit.preparingSecs,
        static_cast<std::uint32_t>(PreparingSeconds(now.PreparingTime)));
    add(edit.Duration, now.Duration, m_Backup.Duration, edit.durationType, static_cast<std::uint32_t>(now.Duration));
    add(edit.Password, now.Password, m_Backup.Password, edit.password, now.Password);
    if (edit.flags == 0) {
        Log::Info("LeagueEditInfo: nothing to edit.");
        co_return Close();
    }
    const auto edited = co_await RequestAnswer(WLClient::EditLeagueInfo, edit.flags, edit.desc, edit.groupNames,
                                               edit.preparingSecs, edit.durationType, edit.password);
    co_await LeagueUI::EndIfRefused(edited, LeagueUI::Action::Edit);
    if (edit.flags & edit.PreparingTime)
        LeagueUI::StorePreparingTime(DataCenter::Account().LeagueID(), now.PreparingTime);
    UILeaguePage::Instance->Reload();
    Close();
}
