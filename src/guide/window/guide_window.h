// The guide's overlay: it dims the screen, lifts what the player is to use above the dimming, points at it, explains
// it, and lets the guide character speak. While it is shown, nothing below it can be touched.
//
// All that the player sees of it is on a canvas of its own in front of all windows, and visible even while the window
// itself is closed, so that a guide can also point at things in a game that goes on.
#pragma once

#include "guide/window/alien_marker.h"
#include "guide/window/chat.h"
#include "guide/window/gesture.h"
#include "guide/window/tip.h"
#include "ui/widgets/transform_restorable.h"
#include "ui/windows/generic_window.h"

namespace Guides {

class UIGuideWindow final : public UIGenericWindow
{
public:
    static constexpr std::string_view Name = "GUIDE_WINDOW";

    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Layer", &UIGuideWindow::m_Layer);
        type.Field("Tips", &UIGuideWindow::m_TipGroup);
        type.Field("Cover", &UIGuideWindow::m_TipBackground);
        type.Field("Shield", &UIGuideWindow::m_Shield);
        type.Field("Tip", &UIGuideWindow::m_Tip);
        type.Field("Chat", &UIGuideWindow::m_Chat);
        type.Field("AlienMarker", &UIGuideWindow::m_AlienGesture);
        type.Method("Tap", &UIGuideWindow::Tap);
    }

    static inline Ref<UIGuideWindow> Instance;

    // The dimming

    void ForceTipBackground() { FadeCover(AssignTipAlpha); }
    void ClearTipBackground() { FadeCover(0); }
    void UpdateTipBackground(); // Dimmed while something is lifted.

    // Lifts an object above the dimming, until RestoreAndDestroy().
    TransformRestorable& TipObject(SceneObject& object, bool useSubstitution = false);

    // Meanwhile the player can use other windows: its own, above all others, would take the taps.
    static Routine StepAside(Routine steps);

    Routine Present(Ref<SceneObject> object, Routine change); // Lifted while something happens to it.

    // The steps that a guide waits for. They put the screen back when they end; Reset() does it if they are stopped.

    struct ClickObjectCommand
    {
        Ref<SceneObject> ClickTarget = {};
        int TipStringID = 0;
        Ref<SceneObject> GestureTarget = {}; // Where the hand points; null: at the click target.
        UIGesture::DirectionType GestureDirection = UIGesture::DirectionType::UpRight;
        GuidePart<GuideEventHandler> EventHandler = {};
        bool UseSubstitution = false;
        bool HideBackGround = false;
        bool HideChildRaycast = false; // Only the target itself takes taps, not what is on it.
    };
    Routine ClickObject(ClickObjectCommand command); // Until the player has tapped it; or it is gone.
    Routine ClickObject(Ref<SceneObject> object, int tipStringID, UIGesture::DirectionType direction);

    struct TipArrowCommand
    {
        Ref<SceneObject> Target;
        UITipArrow::DirectionType Direction = UITipArrow::DirectionType::UpMiddle;
        Vec2 Scale{1};
    };
    struct TipObjectCommand
    {
        int TipString = 0;
        bool UseSubstitution = false;
        bool HideBackGround = false;
        std::vector<Ref<SceneObject>> TipTargets = {}; // The text stands beside the first. None: in the middle.
        std::vector<TipArrowCommand> ArrowCommands = {};
    };
    Routine TipObjectUntilClicked(TipObjectCommand command); // Until a tap anywhere, which does nothing else.
    Routine TipObjectUntilClicked(Ref<SceneObject> object, int stringID);

    // One tap when the text is complete, otherwise another one before to complete it.
    Routine ChatUntilClicked(UIGuideChat::Line line, bool hideBackground, bool hideChat);
    void HideChat() { m_Chat->Hide(); }

    // Until the player has tapped it. Meanwhile the lobby's buttons look as disabled as they are.
    Routine ShowAlienGesture(Ref<SceneObject> alien);

    bool TakesTaps() const { return m_TipBackground && m_TipBackground->Hits(); } // All but those on what is lifted.
    bool IsInReach() const; // Whether a tap can hit what it waits for; also true while it waits for no tap.

    void ShowTip(Vec3 worldPosition, int stringID) { m_Tip->Show(worldPosition, stringID); }
    void HideTip() { m_Tip->Hide(); }
    Vec3 GetTipCenter() const;
    Vec3 GetTipPreferredWorldPosition(const SceneObject& explained) const; // In the larger room above or below it.

    void Reset(); // Puts back all that is lifted and hides everything.

    void OnCreate() override;
    void OnDestroy() override;

protected:
    Routine OnFade(bool) override { co_return; } // The window itself is invisible.

private:
    static constexpr float AssignTipAlpha = 225.0f / 255;

    void FadeCover(float alpha);
    void PutBack(); // What the last step has lifted and added.
    void EndStep();
    void Tap() { m_IsPointerDown = true; }
    Routine WaitForTap();

    Ref<SceneObject> m_Layer;    // The canvas.
    Ref<SceneObject> m_TipGroup; // What is lifted hangs here, behind the cover in the list and so in front of it.
    Ref<Image> m_TipBackground;
    Ref<SceneObject> m_Shield; // Takes all taps while any tap will do.
    Ref<UIGuideTip> m_Tip;
    Ref<UIGuideChat> m_Chat;
    Ref<UIAlienGesture> m_AlienGesture;
    bool m_IsPointerDown = false;
    // Of the step that runs.
    Ref<UIGesture> m_Hand;
    std::vector<Ref<UITipArrow>> m_Arrows;
    std::vector<Ref<Graphic>> m_Untouchable;
};

} // namespace Guides
