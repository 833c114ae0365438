// The player's friends: a page of the window of friends and invitations.
#pragma once

#include "net/client/social/friends.h"
#include "social/people/player_row.h"

// Template social/people/friend.
class UIFriendItem final : public UIPlayerRow
{
public:
    static void Describe(auto& type)
    {
        UIPlayerRow::Describe(type);
        type.Method("Open", &UIFriendItem::OnGUIClick);
    }

    void Assign(const WLClient::KSFriendListView& view);

private:
    void OnGUIClick();

    std::optional<WLClient::KSFriendListView> m_View;
};

class UIFriendWindow final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("List", &UIFriendWindow::m_Controller);
        type.Field("Empty", &UIFriendWindow::m_Empty);
    }

    static inline Ref<UIFriendWindow> Instance; // Null while it isn't shown.

    void Assign(); // Reloads it.

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override { m_Friends.Update(); }

private:
    Ref<ListView> m_Controller;
    Ref<SceneObject> m_Empty;
    PagedList<WLClient::KSFriendListView> m_Friends{*this};
    KSObjectCoroutine m_UpdateState{*this};
};
