#include "social/people/invitation_window.h"

#include "app/tools/duration_text.h"
#include "base/dates.h"
#include "base/numbers.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "net/client/social/friends.h"
#include "shop/rewards/reward_requests.h"
#include "social/people/friend_list.h"
#include "social/people/player_actions.h"
#include "social/people/share_invitation.h"
#include "ui/windows/message_box.h"

#include <limits>
#include <utility>

using KESTOVA::Coroutines::CoroutineManager;
using KSGameConfigDataCenter::GConfig;
using WLClient::KSRecommendView;

REGISTER_COMPONENT(UIRecommendItem, "InvitedPlayer");
REGISTER_COMPONENT(UIRecommendWindow, "FriendsWindow");

namespace {

constexpr int CrownsNeeded = 10;
constexpr std::string_view LastCollected = KSGlobalDefine::SAVEKEY_RECOMMEND_RECEIVE_ALL_TIME; // In epoch seconds.

enum Page
{
    FriendsPage,
    InvitedPage
};

RoutineOf<PagedList<KSRecommendView>::Page> LoadInvited(int offset, int count)
{
    const auto answer = co_await RequestAnswer(WLClient::RecommendsGet, offset, count);
    if (answer.isError())
        co_return std::nullopt;
    co_return answer.data().recommends;
}

Routine Do_RecommendReceive(std::int64_t accountID)
{
    constexpr int NothingText = 1600060071, ReceivedText = 1500420032;
    const int before = DataCenter::Account().Tickets();
    const auto answer = co_await RequestAnswerOnce(WLClient::RecommendReceive, accountID);
    if (answer.isError()) {
        UIMessage::Instance->PopHint(WLLocalization::Get(NothingText), 2);
        co_return;
    }
    const int tickets = DataCenter::Account().Tickets() - before;
    if (tickets > 0)
        UIMessage::Instance->PopHint(Format(WLLocalization::Get(ReceivedText), tickets), 2, UIMessage::News);
    if (const Ref<UIRecommendWindow> window = UIRecommendWindow::Instance) {
        window->ShowNewTickets(tickets);
        window->RefreshRewards();
        co_await window->CoUpdateOthers();
    }
}

Routine Do_RecommendDel(std::int64_t accountID)
{
    using enum WLClient::ErrorCode;
    constexpr int LimitText = 1500420029, RemovedText = 1500420031, StillActiveText = 1600060072;
    const auto answer = co_await RequestAnswerOnce(WLClient::RecommendDel, accountID);
    if (!answer.isError() && UIRecommendWindow::Instance)
        UIRecommendWindow::Instance->Remove(accountID);
    const int text = !answer.isError()                                        ? RemovedText
                     : answer.error() == ERROR_RECOMMEND_LIMIT_REACHED        ? LimitText
                     : answer.error() == ERROR_RECOMMEND_DAYS_REACHED_NOT_YET ? StillActiveText
                                                                              : 1090004;
    UIMessage::Instance->PopHint(WLLocalization::Get(text), 2, answer.isError() ? UIMessage::Refusal : UIMessage::News);
}

} // namespace

void ShowRecommend() { UILobby::Instance->DoWork(ShowWindow<UIRecommendWindow>("RECOMMEND_WINDOW", int{FriendsPage})); }
void ShowFriendActivityWindow()
{
    UILobby::Instance->DoWork(ShowWindow<UIRecommendWindow>("RECOMMEND_WINDOW", int{InvitedPage}));
}
void RecommendReceive(std::int64_t accountID) { UILobby::Instance->DoWork(Do_RecommendReceive(accountID)); }

// A row

void UIRecommendItem::Assign(const KSRecommendView& view)
{
    constexpr int InvitedText = 1600060065, InvitedByText = 1600060066, SeenText = 1500420012;
    m_View = view;
    ShowPlayer(*view);
    SetText(m_Kind, WLLocalization::Get(view->Type() == 0 ? InvitedText : InvitedByText));
    const std::string ago = KSGameTools::TimeSpan2String(view->LastLoginSecsBefore(), true);
    SetText(m_LastLogin, view->LastLoginSecsBefore() < 60 ? "" : Format(WLLocalization::Get(SeenText), ago));
    ShowOnly(m_Loading);
}

void UIRecommendItem::ShowOnly(const Ref<SceneObject>& reward)
{
    for (const Ref<SceneObject>& state : {m_Ready, m_Progress, m_Received, m_Loading})
        SetActive(state, state.Get() == reward.Get());
}

void UIRecommendItem::ShowReward(const WLClient::KSRecommendInfo& info)
{
    ShowOnly(info.Reward == 0 ? m_Received : info.Reward < 0 ? m_Progress : m_Ready);
    SetText(m_ReadyCount, info.Reward);
    const int crowns = std::clamp(info.Crown, 0, CrownsNeeded);
    SetText(m_ProgressText, Format("{0}/{1}", crowns, CrownsNeeded));
    m_ProgressFill->AnchorMax({static_cast<float>(crowns) / CrownsNeeded, 1});
}

void UIRecommendItem::OnGUIClick() { ShowRecommendActionWindow(**m_View, *RectTransform::Of(Object())); }
void UIRecommendItem::OnGUIRecommendReceive() { RecommendReceive((*m_View)->PlayerID()); }

// The window

void UIRecommendWindow::OnCreate()
{
    UITabWindow::OnCreate();
    Instance = this;
}

void UIRecommendWindow::OnEnable()
{
    m_FriendCount = std::numeric_limits<int>::max(); // The lists are about to load.
    LoadPlayers();
    CoroutineManager::Start(m_Counters, PollCounters());
    CoroutineManager::Start(m_UpdateState, PollAccountStatus<UIRecommendItem>(&m_Players));
    RefreshRewards();
    CountToMidnight();
}

void UIRecommendWindow::LoadPlayers()
{
    SetActive(m_Empty, false);
    m_Players.Start(
        *m_Controller,
        {.Load = LoadInvited,
         .Key = [](const KSRecommendView& view) { return view->PlayerID(); },
         .Show = [](SceneObject& row, const KSRecommendView& view) { row.Get<UIRecommendItem>()->Assign(view); },
         .OnLoaded = [this] { SetActive(m_Empty, m_Players.Items().empty()); }});
}

void UIRecommendWindow::CountToMidnight()
{
    m_Midnight->RunUntil(Dates::NextMidnight(DataCenter::Outside.UtcSeconds()));
}

void UIRecommendWindow::OnDisable()
{
    m_Players.Stop();
    for (KSObjectCoroutine* const task : {&m_Counters, &m_UpdateState, &m_RecommendInfoState})
        task->Reset();
}

void UIRecommendWindow::OnUpdate()
{
    constexpr std::int64_t Pause = 10;
    m_Players.Update();
    SetText(m_TicketText, DataCenter::Account().Tickets());
    const std::int64_t last = Numbers::ParseInt64(StoredSettings::Text(LastCollected)).value_or(0);
    SetInteractable(m_ReceiveAllButton, m_Rewards > 0 && std::abs(Time::UtcSeconds() - last) > Pause);
}

Routine UIRecommendWindow::PollCounters()
{
    while (true) {
        if (WLClient::CurrentServer() == WLClient::ConnectionStatus::LOBBY)
            co_await CoUpdateOthers();
        co_await Seconds(10);
    }
}

Routine UIRecommendWindow::CoUpdateOthers()
{
    const auto invitations = co_await RequestAnswer(WLClient::RecommendInfo);
    if (invitations.isError())
        co_return;
    m_Rewards = invitations.data().rewardCount;
    SetText(m_RecommendText, Format("{0}/{1}", invitations.data().totalCount, GConfig().RecommendMax()));
    SetActive(m_RewardMark, m_Rewards > 0);
    SetText(m_RewardCount, m_Rewards);

    const auto friends = co_await RequestAnswer(WLClient::QueryFriendshipStatus, 1u); // Since ever.
    if (friends.isError())
        co_return;
    const WLClient::NewFriends& made = WLClient::NewlyMadeFriends();
    const int count = made.newlyManuallyAddedFriendCount + made.newlyFacebookFriendCount + made.newlyLINEFriendCount +
                      made.newlyWeChatFriendCount;
    SetText(m_FriendText, Format("{0}/{1}", count, GConfig().FriendMax()));
    if (std::exchange(m_FriendCount, count) >= count)
        co_return;
    LoadPlayers(); // Somebody has followed the player's link.
    if (UIFriendWindow::Instance)
        UIFriendWindow::Instance->Assign();
}

void UIRecommendWindow::RefreshRewards() { CoroutineManager::Start(m_RecommendInfoState, PollRewards()); }

Routine UIRecommendWindow::PollRewards()
{
    while (true) {
        std::vector<std::int64_t> shown;
        while (shown.empty()) {
            co_await Seconds(0.2);
            if (WLClient::CurrentServer() == WLClient::ConnectionStatus::LOBBY)
                m_Players.ForEachVisible<UIRecommendItem>(
                    [&](UIRecommendItem&, const KSRecommendView& view) { shown.push_back(view->PlayerID()); });
        }
        auto request = WLClient::RecommendStatusQuery(shown);
        co_await request;
        const auto& rewards = request.data().accID2Info;
        m_Players.ForEachVisible<UIRecommendItem>([&](UIRecommendItem& row, const KSRecommendView& view) {
            if (const auto found = rewards.find(view->PlayerID()); !request.isError() && found != rewards.end())
                row.ShowReward(found->second);
        });
        co_await Seconds(5);
    }
}

void UIRecommendWindow::RecommendDel(std::int64_t accountID) { UILobby::Instance->DoWork(Do_RecommendDel(accountID)); }

void UIRecommendWindow::OnGUIInvite() { UILobby::Instance->DoWork(PerformInviteAndShare()); }

void UIRecommendWindow::OnGUIReceiveALL()
{
    StoredSettings::SetText(LastCollected, std::to_string(Time::UtcSeconds()));
    StoredSettings::Save();
    // The button now rests for a while, so this also waits for the answer to another.
    UILobby::Instance->PostWork(Do_RecommendReceive(0));
}

void UIRecommendWindow::OnGUIFortuneWheel() { LobbyRewards::ShowFortuneWheel(); }
