// MISSION_WINDOW: the assigned missions, a row each, and the time until the next batch.
#pragma once

#include "engine/animation/animator.h"
#include "lobby/goods/countdown.h"
#include "lobby/goods/goods_icon.h"
#include "progression/activities/task_progress.h"
#include "ui/windows/animated_window.h"

class UIMissionItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Empty", &UIMissionItem::m_EmptyDescription);
        type.Field("Content", &UIMissionItem::m_Content);
        type.Field("Name", &UIMissionItem::m_Name);
        type.Field("Description", &UIMissionItem::m_Description);
        type.Field("Progress", &UIMissionItem::m_Bar);
        type.Field("Chest", &UIMissionItem::m_Chest);
        type.Field("Exp", &UIMissionItem::m_Exp);
        type.Field("ReplaceButton", &UIMissionItem::m_ReplaceBtn);
        type.Field("FinishButton", &UIMissionItem::m_FinishBtn);
        type.Method("Claim", &UIMissionItem::OnClick);
        type.Method("Replace", &UIMissionItem::OnGUIReplace);
        type.Method("ShowDetail", &UIMissionItem::OnGUIDetail);
    }

    void Assign(CoreID entity); // The empty id: an empty slot.

    void OnClick();
    void OnGUIReplace() { StartTask(CoReplace()); }
    void OnGUIDetail();

private:
    Routine CoAnimation(bool isFinished);
    Routine CoReplace();

    Ref<Label> m_EmptyDescription, m_Name, m_Description, m_Exp;
    Ref<UITaskProgress> m_Bar;
    Ref<Image> m_Chest;
    Ref<SceneObject> m_Content, m_ReplaceBtn, m_FinishBtn;
    CoreID m_EID;
};

class UIMissionWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Rows", &UIMissionWindow::m_Layer);
        type.Field("Countdown", &UIMissionWindow::m_Countdown);
        type.Field("TagFrame", &UIMissionWindow::m_TagFrame);
        type.Field("Reward", &UIMissionWindow::m_Reward);
        type.Field("Alien", &UIMissionWindow::m_AlienImg);
    }

    void Show();
    void ShowReward(); // The alien of the running capture, over the rows.

    void OnCreate() override;
    void OnAssignForeground() override;

private:
    Ref<SceneObject> m_Layer, m_Reward;
    Ref<Image> m_AlienImg;
    Ref<UICountdown> m_Countdown;
    Ref<SceneObject> m_TagFrame; // Lights up the button that has opened the window.
};
