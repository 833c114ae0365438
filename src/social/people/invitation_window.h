// Friends and invitations: the friends, the players who joined by the player's link, the tickets that they bring, and
// the link itself. RECOMMEND_WINDOW.
#pragma once

#include "lobby/gain_burst.h"
#include "lobby/goods/countdown.h"
#include "net/client/social/recommendations.h"
#include "social/people/player_row.h"
#include "ui/windows/tab_window.h"

// A player whom one has invited, or who has invited one: template social/people/invited.
class UIRecommendItem final : public UIPlayerRow
{
public:
    static void Describe(auto& type)
    {
        UIPlayerRow::Describe(type);
        type.Field("Kind", &UIRecommendItem::m_Kind);
        type.Field("Seen", &UIRecommendItem::m_LastLogin);
        type.Field("Ready", &UIRecommendItem::m_Ready);
        type.Field("ReadyCount", &UIRecommendItem::m_ReadyCount);
        type.Field("Progress", &UIRecommendItem::m_Progress);
        type.Field("ProgressFill", &UIRecommendItem::m_ProgressFill);
        type.Field("ProgressText", &UIRecommendItem::m_ProgressText);
        type.Field("Received", &UIRecommendItem::m_Received);
        type.Field("Loading", &UIRecommendItem::m_Loading);
        type.Method("Open", &UIRecommendItem::OnGUIClick);
        type.Method("Receive", &UIRecommendItem::OnGUIRecommendReceive);
    }

    void Assign(const WLClient::KSRecommendView& view);
    void ShowReward(const WLClient::KSRecommendInfo& info);

private:
    void ShowOnly(const Ref<SceneObject>& reward);
    void OnGUIClick();
    void OnGUIRecommendReceive();

    Ref<Label> m_Kind, m_LastLogin, m_ReadyCount, m_ProgressText;
    Ref<SceneObject> m_Ready, m_Progress, m_Received, m_Loading; // One is shown.
    Ref<RectTransform> m_ProgressFill;
    std::optional<WLClient::KSRecommendView> m_View;
};

class UIRecommendWindow final : public UITabWindow
{
public:
    static void Describe(auto& type)
    {
        UITabWindow::Describe(type);
        type.Field("List", &UIRecommendWindow::m_Controller);
        type.Field("Empty", &UIRecommendWindow::m_Empty);
        type.Field("Tickets", &UIRecommendWindow::m_TicketText);
        type.Field("TicketIcon", &UIRecommendWindow::m_TicketIcon);
        type.Field("Midnight", &UIRecommendWindow::m_Midnight);
        type.Field("Invited", &UIRecommendWindow::m_RecommendText);
        type.Field("Friends", &UIRecommendWindow::m_FriendText);
        type.Field("ReceiveAll", &UIRecommendWindow::m_ReceiveAllButton);
        type.Field("RewardMark", &UIRecommendWindow::m_RewardMark);
        type.Field("RewardCount", &UIRecommendWindow::m_RewardCount);
        type.Method("Invite", &UIRecommendWindow::OnGUIInvite);
        type.Method("ReceiveAll", &UIRecommendWindow::OnGUIReceiveALL);
        type.Method("ShowWheel", &UIRecommendWindow::OnGUIFortuneWheel);
        type.Method("CountToMidnight", &UIRecommendWindow::CountToMidnight);
    }

    static inline Ref<UIRecommendWindow> Instance; // Once it has been opened.

    void RecommendDel(std::int64_t accountID);
    void Remove(std::int64_t accountID) { m_Players.Remove(accountID); }
    Routine CoUpdateOthers(); // The counters.
    void RefreshRewards();    // Of the rows in view, at once.
    void ShowNewTickets(int count) { m_TicketIcon->Emit(count); }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void OnGUIInvite();
    void OnGUIReceiveALL();
    void OnGUIFortuneWheel();
    void LoadPlayers();
    Routine PollCounters();
    Routine PollRewards();
    void CountToMidnight(); // UTC, when the day's limits end.

    Ref<ListView> m_Controller;
    Ref<SceneObject> m_Empty, m_RewardMark;
    Ref<Label> m_TicketText, m_RecommendText, m_FriendText, m_RewardCount;
    Ref<Button> m_ReceiveAllButton;
    Ref<UIGainBurst> m_TicketIcon;
    Ref<UICountdown> m_Midnight;
    int m_Rewards = 0; // That can be collected.
    int m_FriendCount = 0;
    PagedList<WLClient::KSRecommendView> m_Players{*this};
    KSObjectCoroutine m_Counters{*this}, m_UpdateState{*this}, m_RecommendInfoState{*this};
};

void ShowRecommend();
void ShowFriendActivityWindow(); // The same, on the page of the invited players.

void RecommendReceive(std::int64_t accountID); // Collects the tickets for one player; 0: for all.
