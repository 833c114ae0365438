#include "guide/window/guide_window.h"

#include "engine/graphics/screen.h"
#include "engine/ui/group.h"
#include "engine/ui/screen_point.h"
#include "guide/machine/guide_machine.h"
#include "kit/tools/scene_tools.h"
#include "lobby/lobby.h"
#include "ui/rect_transform_extensions.h"

namespace Guides {

REGISTER_COMPONENT(UIGuideWindow, "GuideWindow");

void UIGuideWindow::OnCreate()
{
    UIGenericWindow::OnCreate();
    Instance = *this;
    m_Layer->Parent(nullptr);
    m_Layer->Active(true);
}

void UIGuideWindow::OnDestroy()
{
    UIGenericWindow::OnDestroy();
    if (UIGuideMachine::Instance) // Its steps run on this window.
        UIGuideMachine::Instance->Stop();
    if (m_Layer)
        Destroy(m_Layer.Get());
    if (Instance == this)
        Instance = nullptr;
}

// The dimming

void UIGuideWindow::FadeCover(float alpha)
{
    m_TipBackground->Hits(alpha > 0);
    Tween(m_TipBackground).To("Image.Tint.a", alpha, 0.4f, Ease::OutCirc).Unscaled();
}

void UIGuideWindow::UpdateTipBackground()
{
    const bool isLifted = m_TipGroup->ChildCount() > 1; // Besides the cover.
    FadeCover(isLifted ? AssignTipAlpha : 0);
}

TransformRestorable& UIGuideWindow::TipObject(SceneObject& object, bool useSubstitution)
{
    if (TransformRestorable* const already = object.Get<TransformRestorable>())
        return *already;
    TransformRestorable& lifted = object.Add<TransformRestorable>();
    lifted.StoreAndSetParent(*m_TipGroup, useSubstitution);
    return lifted;
}

void UIGuideWindow::PutBack()
{
    for (TransformRestorable* const lifted : m_TipGroup->GetInChildren<TransformRestorable>(true))
        lifted->RestoreAndDestroy();
    for (const Ref<Graphic>& graphic : std::exchange(m_Untouchable, {}))
        if (graphic)
            graphic->Hits(true);
    for (const Ref<UITipArrow>& arrow : std::exchange(m_Arrows, {}))
        if (arrow)
            Destroy(&arrow->Object());
    if (m_Hand)
        m_Hand->Remove();
}

void UIGuideWindow::EndStep()
{
    PutBack();
    HideTip();
    UpdateTipBackground();
}

void UIGuideWindow::Reset()
{
    if (!m_Layer || !m_TipGroup || !m_TipBackground || !m_Chat) // The whole scene is being destroyed.
        return;
    PutBack();
    ClearTipBackground();
    SetActive(m_Shield, false);
    SetActive(m_Tip, false);
    SetActive(m_AlienGesture, false);
    m_Chat->Hide();
}

// Steps

Routine UIGuideWindow::WaitForTap()
{
    m_IsPointerDown = false;
    SetActive(m_Shield, true);
    co_await Until([this] { return m_IsPointerDown; });
    SetActive(m_Shield, false);
}

Routine UIGuideWindow::StepAside(Routine steps)
{
    const Ref<UIGuideWindow> guide = Instance;
    const bool blocks = guide && guide->isShown();
    if (blocks)
        guide->Close();
    co_await std::move(steps);
    if (blocks && guide)
        guide->Show();
}

Routine UIGuideWindow::Present(Ref<SceneObject> object, Routine change)
{
    TipObject(*object);
    UpdateTipBackground();
    co_await std::move(change);
    EndStep();
}

Routine UIGuideWindow::ClickObject(ClickObjectCommand command)
{
    SceneObject& target = *command.ClickTarget;
    if (command.HideChildRaycast)
        for (std::size_t i = 0; i < target.ChildCount(); ++i)
            for (Graphic* const graphic : target.Child(i).GetInChildren<Graphic>())
                if (graphic->Hits()) {
                    graphic->Hits(false);
                    m_Untouchable.push_back(graphic);
                }
    TipObject(target, command.UseSubstitution);
    SceneObject& pointedAt = command.GestureTarget ? *command.GestureTarget : target;
    m_Hand = UIGesture::CreateTouch(pointedAt, true, command.GestureDirection, command.EventHandler);
    FadeCover(command.HideBackGround ? 0 : AssignTipAlpha);
    m_TipBackground->Hits(true);
    if (command.TipStringID != 0)
        ShowTip(GetTipPreferredWorldPosition(target), command.TipStringID);
    co_await UIGesture::WaitClickedAndDestroy(m_Hand);
    EndStep();
}

Routine UIGuideWindow::ClickObject(Ref<SceneObject> object, int tipStringID, UIGesture::DirectionType direction)
{
    return ClickObject({.ClickTarget = object, .TipStringID = tipStringID, .GestureDirection = direction});
}

Routine UIGuideWindow::TipObjectUntilClicked(TipObjectCommand command)
{
    for (const Ref<SceneObject>& target : command.TipTargets)
        if (target && RectTransform::Of(*target))
            TipObject(*target, command.UseSubstitution);
    for (const TipArrowCommand& arrow : command.ArrowCommands)
        if (arrow.Target)
            m_Arrows.push_back(UITipArrow::CreateTipArrow(*arrow.Target, *m_Layer, arrow.Scale, arrow.Direction));
    FadeCover(command.HideBackGround ? 0 : AssignTipAlpha);
    if (command.TipString != 0)
        ShowTip(command.TipTargets.empty() ? GetTipCenter() : GetTipPreferredWorldPosition(*command.TipTargets.front()),
                command.TipString);
    co_await WaitForTap();
    EndStep();
}

Routine UIGuideWindow::TipObjectUntilClicked(Ref<SceneObject> object, int stringID)
{
    TipObjectCommand command;
    command.TipString = stringID;
    command.TipTargets.push_back(object);
    return TipObjectUntilClicked(std::move(command));
}

Routine UIGuideWindow::ChatUntilClicked(UIGuideChat::Line line, bool hideBackground, bool hideChat)
{
    FadeCover(hideBackground ? 0 : AssignTipAlpha);
    m_Chat->Assign(line);
    m_Chat->Show();
    co_await WaitForTap();
    if (m_Chat->ShowFinish())
        co_await WaitForTap();
    if (hideChat) {
        m_Chat->Hide();
        UpdateTipBackground();
    } else {
        m_Chat->EndLine();
    }
}

static void AllowLobby(bool allow)
{
    if (UILobby::Instance)
        KSCoreTools::GetAddComponent<Group>(UILobby::Instance->Object()).Interactable(allow);
}

Routine UIGuideWindow::ShowAlienGesture(Ref<SceneObject> alien)
{
    Reset();
    UIGuideMachine::Instance->Allow("Use of the lobby", false, AllowLobby);
    m_AlienGesture->Show(*alien);
    co_await UIAlienGesture::WaitClicked(m_AlienGesture);
    co_await Seconds(0.5); // The zoom hides the buttons. Until then they would flash.
    UIGuideMachine::Instance->Allow("Use of the lobby", true, AllowLobby);
}

// Places

bool UIGuideWindow::IsInReach() const
{
    const SceneObject* awaited = m_Shield.Get();
    if (m_Hand)
        awaited = m_Hand->Object().Parent();
    else if (m_AlienGesture && m_AlienGesture->Object().Active())
        awaited = &m_AlienGesture->Object();
    if (!awaited || !awaited->ActiveInTree())
        return true;
    const Rect area = RectTransformExtensions::GetWorldRect(RectTransform::Of(*awaited));
    const Vec2 screen = Screen::Size();
    for (const float y : {0.5f, 0.1f, 0.9f}) // Some of it may be covered.
        for (const float x : {0.5f, 0.1f, 0.9f}) {
            const Vec2 point = area.Min + area.Size * Vec2(x, y);
            const bool isOnScreen = Rect{{0, 0}, screen}.Contains(point);
            const SceneObject* const hit = isOnScreen ? PointerTargetAt({point.x, screen.y - point.y}) : nullptr;
            if (hit && hit->IsWithin(*awaited))
                return true;
        }
    return false;
}

Vec3 UIGuideWindow::GetTipCenter() const
{
    return Vec3(RectTransformExtensions::GetWorldRect(RectTransform::Of(*m_Layer)).Center(), 0);
}

Vec3 UIGuideWindow::GetTipPreferredWorldPosition(const SceneObject& explained) const
{
    const Rect window = RectTransformExtensions::GetWorldRect(RectTransform::Of(*m_Layer));
    const Rect object = RectTransformExtensions::GetWorldRect(RectTransform::Of(explained));
    const float above = window.Max().y - object.Max().y, below = object.Min.y - window.Min.y;
    return {window.Center().x, below > above ? window.Min.y + below / 2 : window.Max().y - above / 2, 0};
}

} // namespace Guides
