// Where the player was when he asked for something. If he has left before the answer, nothing opens any more:
//
//   const AskedFrom place;
//   const auto answer = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, account);
//   co_await place.EndIfLeft();
#pragma once

#include "lobby/lobby.h"
#include "ui/windows/window_manager.h"

class AskedFrom
{
public:
    bool HasLeft() const
    {
        return (m_Window && !UIWindowManager::Instance->IsStacked(*m_Window)) ||
               !UILobby::Instance->CheckIsInPage(m_Page);
    }
    Routine EndIfLeft() const
    {
        if (HasLeft())
            co_await EndTask();
    }

private:
    // Menus close with the tap, so they don't count.
    static Ref<UIGenericWindow> LowestWindow()
    {
        UIGenericWindow* const lowest = UIWindowManager::Instance->BottomWindow();
        return lowest && lowest->style() != WindowStyles::SubMenu ? lowest : nullptr;
    }

    Ref<UIGenericWindow> m_Window = LowestWindow();
    Ref<Component> m_Page = UILobby::Instance->PageManager()->currentPage();
};
