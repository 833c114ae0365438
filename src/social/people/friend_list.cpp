#include "social/people/friend_list.h"

#include "lobby/lobby_work.h"
#include "social/people/player_actions.h"

using KESTOVA::Coroutines::CoroutineManager;
using WLClient::KSFriendListView;

REGISTER_COMPONENT(UIFriendItem, "FriendItem");
REGISTER_COMPONENT(UIFriendWindow, "FriendList");

namespace {

RoutineOf<PagedList<KSFriendListView>::Page> LoadFriends(int offset, int count)
{
    const auto answer = co_await RequestAnswer(WLClient::QueryFriends, WLClient::FriendsQueryFilter::Manual,
                                               static_cast<std::uint32_t>(offset), static_cast<std::uint32_t>(count));
    if (answer.isError())
        co_return std::nullopt;
    co_return answer.data().friends;
}

} // namespace

void UIFriendItem::Assign(const KSFriendListView& view)
{
    m_View = view;
    ShowPlayer(*view);
}

void UIFriendItem::OnGUIClick() { ShowFriendActionWindow(**m_View, *RectTransform::Of(Object())); }

void UIFriendWindow::OnEnable()
{
    Instance = this;
    Assign();
}

void UIFriendWindow::OnDisable()
{
    Instance = nullptr;
    m_Friends.Stop();
    m_UpdateState.Reset();
}

void UIFriendWindow::Assign()
{
    SetActive(m_Empty, false);
    m_Friends.Start(*m_Controller, {.Load = LoadFriends,
                                    .Key = [](const KSFriendListView& view) { return view->PlayerID(); },
                                    .Show = [](SceneObject& row,
                                               const KSFriendListView& view) { row.Get<UIFriendItem>()->Assign(view); },
                                    .OnLoaded = [this] { SetActive(m_Empty, m_Friends.Items().empty()); }});
    CoroutineManager::Start(m_UpdateState, PollAccountStatus<UIFriendItem>(&m_Friends));
}
