#include "ui/windows/generic_window.h"

#include "engine/animation/tween.h"
#include "ui/town_culling.h"
#include "ui/windows/window_manager.h"

using namespace KESTOVA::Coroutines;

REGISTER_COMPONENT(UIGenericWindow, "Window");

void UIGenericWindow::OnCreate()
{
    m_CanvasGroup = Object().Get<Group>();
    if (!m_CanvasGroup)
        m_CanvasGroup = Object().Add<Group>();
    m_CanvasGroup->Hits(false);
    m_CanvasGroup->Alpha(0);
    if (m_CloseButton)
        m_CloseButton->OnClick.Add(*this, [this] { Close(); });
}

// A window that is destroyed while open leaves the stack as if it closed.
void UIGenericWindow::OnDestroy()
{
    if (!UIWindowManager::Instance)
        return;
    UIWindowManager::PopWindow(*this);
    if (m_HideMapObjectsBehind)
        KSTownCullingByPagedRect::SetMainCameraCullingMask();
}

bool UIGenericWindow::isShown() const { return Object().Active() && m_CanvasGroup && m_CanvasGroup->Hits(); }

void UIGenericWindow::Show(IGenericWindowHandler* handler)
{
    UIWindowManager::PushWindow(*this, handler);
    OnAssignForeground();
}

void UIGenericWindow::Close()
{
    UIWindowManager::PopWindow(*this);
    OnEnterBackground();
}

bool UIGenericWindow::CanLeave() const
{
    return !m_CloseButton || (m_CloseButton->Object().Active() && m_CloseButton->Interactable());
}

void UIGenericWindow::GoBack()
{
    if (CanLeave())
        Close();
}

void UIGenericWindow::OnAssignForeground()
{
    if (isShown())
        return;
    Object().Active(true);
    m_CanvasGroup->Hits(true);
    CoroutineManager::Start(m_State, OnFade(true));
}

void UIGenericWindow::OnEnterBackground()
{
    if (!isShown())
        return;
    m_CanvasGroup->Hits(false);
    CoroutineManager::Start(m_State, DoClose());
    if (m_HideMapObjectsBehind)
        KSTownCullingByPagedRect::SetMainCameraCullingMask();
}

Routine UIGenericWindow::OnFade(bool isOpen)
{
    constexpr float Seconds = 0.3f;
    co_await Tween(*this).To("Group.Alpha", isOpen ? 1 : 0, Seconds).Unscaled();
}

Routine UIGenericWindow::DoClose()
{
    co_await OnFade(false);
    if (m_InvativeOnHide)
        Object().Active(false);
}
