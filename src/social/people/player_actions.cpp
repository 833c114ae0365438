#include "social/people/player_actions.h"

#include "base/dates.h"
#include "battle/matchmaking/match_invitations.h"
#include "datacenters/game_config.h"
#include "lobby/lobby.h"
#include "net/client/social/friends.h"
#include "progression/replays/record_player.h"
#include "social/people/invitation_window.h"
#include "social/people/profile_window.h"
#include "social/social_links.h"

REGISTER_COMPONENT(UIUserActionWindow, "UserActionWindow");

namespace {

UIUserActionWindow* LoadActions() { return UIWindowManager::LoadWindow<UIUserActionWindow>("USER_ACTION_WINDOW"); }

template <class View> void ShowActions(const View& view, RectTransform& where)
{
    if (UIUserActionWindow* const window = LoadActions())
        window->Show(view, where);
}

// Calls the method of that name on each of the object's components that has one.
void Tell(const Ref<SceneObject>& object, std::string_view method)
{
    if (!object)
        return;
    Event<> told;
    for (const auto& component : object->Components())
        if (const Method* const called = component->Type().Fields().FindMethod(method))
            told.Bound.push_back({*component, called, {}});
    told();
}

Routine Do_ShowUserActionWindow(std::int64_t accountID, Ref<RectTransform> where)
{
    const auto answer = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, accountID);
    if (where && where->Running()) // Its list may have been closed meanwhile.
        ShowActions(*answer.data().playerDetail, *where);
}

} // namespace

void ShowUserActionWindow(std::int64_t accountID, RectTransform& where)
{
    UILobby::Instance->DoWork(Do_ShowUserActionWindow(accountID, where));
}
FILL_LINK(UIReviewPlayer::ShowUserActionWindow, ShowUserActionWindow);

void ShowFriendActionWindow(const CoreObjects::FriendListView& view, RectTransform& where) { ShowActions(view, where); }
void ShowRecommendActionWindow(const CoreObjects::RecommendView& view, RectTransform& where)
{
    ShowActions(view, where);
}
void ShowSocialActionWindow(RectTransform& where)
{
    if (UIUserActionWindow* const window = LoadActions())
        window->ShowForSocialActions(where);
}

void UIUserActionWindow::Show(const CoreObjects::PlayerView& view, RectTransform& where)
{
    ShowWithParams(view.PlayerID(), view.PlayerName(), view.GuildName().empty() ? 0 : view.BelongGuild()[0].ID,
                   UserInfo, where);
}

void UIUserActionWindow::Show(const CoreObjects::FriendListView& view, RectTransform& where)
{
    ShowWithParams(view.PlayerID(), view.PlayerName(), view.GuildID(), UserInfo | Match | TeamMatch, where);
}

void UIUserActionWindow::Show(const CoreObjects::RecommendView& view, RectTransform& where)
{
    const std::int64_t removable = KSGameConfigDataCenter::GConfig().FriendDelDays() * Dates::SecondsPerDay;
    const int remove = view.LastLoginSecsBefore() > removable ? RecommendDel : 0;
    ShowWithParams(view.PlayerID(), view.PlayerName(), view.GuildID(), UserInfo | Match | TeamMatch | remove, where);
}

void UIUserActionWindow::ShowForSocialActions(RectTransform& where)
{
    m_SocialInvoker = where.Object();
    ShowWithParams(0, "", 0, ToChatBot | Unbind, where);
}

void UIUserActionWindow::ShowWithParams(std::int64_t account, std::string_view name, std::int64_t guild, int buttons,
                                        RectTransform& where)
{
    m_AccountID = account;
    SetText(m_Name, name);
    SetActive(m_Name, !name.empty());
    m_GuildID = guild;
    SetActive(m_InfoButton, buttons & UserInfo);
    SetActive(m_GuildButton, guild != 0);
    SetActive(m_MatchButton, buttons & Match);
    SetActive(m_TeamMatchButton, buttons & TeamMatch);
    SetActive(m_ToChatBotButton, buttons & ToChatBot);
    SetActive(m_UnbindButton, buttons & Unbind);
    SetActive(m_RecommendDelButton, buttons & RecommendDel);
    UIAnimatedTagWindow::Show(where);
}

void UIUserActionWindow::OnGUIInfo()
{
    ShowUserInfoWindow(m_AccountID);
    Close();
}

void UIUserActionWindow::OnGUIGuild()
{
    SocialLinks::ShowGuildActivityWindow(m_GuildID);
    Close();
}

void UIUserActionWindow::OnGUIMatch()
{
    MatchInvitations::InviteMatch(CoreObjects::EGameType::NonMatchGame, m_AccountID);
    Close();
}

void UIUserActionWindow::OnGUITeamMatch()
{
    MatchInvitations::InviteMatch(CoreObjects::EGameType::NormalGame2v2, m_AccountID);
    Close();
}

void UIUserActionWindow::OnGUIToChatBot()
{
    Tell(m_SocialInvoker, "OnToChatBotAction");
    Close();
}

void UIUserActionWindow::OnGUIUnbind()
{
    Tell(m_SocialInvoker, "OnUnbindAction");
    Close();
}

void UIUserActionWindow::OnGUIRecommendDel()
{
    if (UIRecommendWindow::Instance)
        UIRecommendWindow::Instance->RecommendDel(m_AccountID);
    Close();
}
