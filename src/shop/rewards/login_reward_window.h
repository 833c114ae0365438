// The calendar of login gifts, for the new-player series and the repeating one. It hands out today's gift, or only
// shows the last one that was claimed.
#pragma once

#include "datacenters/shop/login_rewards.h"
#include "engine/audio/sound.h"
#include "engine/ui/pointer.h"
#include "lobby/lobby_work.h"
#include "shop/rewards/login_reward_gift.h"
#include "ui/windows/animated_window.h"

class LoginRewardWindow final : public UIAnimatedWindow, public OnPointerDown
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Gifts", &LoginRewardWindow::m_GiftsRoot);
        type.Field("Gift", &LoginRewardWindow::m_GiftPrefab);
        type.Field("Places", &LoginRewardWindow::m_Places);
        type.Field("SubTitle", &LoginRewardWindow::m_SubTitleText);
        type.Field("Get", &LoginRewardWindow::m_GetAnimation);
        type.Field("GetIcon", &LoginRewardWindow::m_GetIcon);
        type.Field("Next", &LoginRewardWindow::m_NextObject);
        type.Field("NextIcon", &LoginRewardWindow::m_NextIcon);
        type.Field("Receive", &LoginRewardWindow::m_Btn_ReceiveReward);
        type.Field("TapToContinue", &LoginRewardWindow::m_TabToContinue);
        type.Field("OpenSound", &LoginRewardWindow::m_ClipOnOpen);
        type.Field("StampSound", &LoginRewardWindow::m_ClipOnStamp);
        type.Field("HighlightSound", &LoginRewardWindow::m_ClipOnHighlight);
        type.Method("SetReceiveReward", &LoginRewardWindow::SetReceiveReward);
    }

    // Show the windows in sequence: the first those with a gift due, the second both without claiming.
    static Routine ShowDueGifts();
    static Routine ShowCalendars();
    static bool IsAnyGiftDue();

    void Show(bool isNewbieLoginReward, bool justDisplay);
    void SetReceiveReward() { m_ReceiveReward = true; }
    Routine SwapCycle(); // Clears the stamps, one gift after the other.

    void PointerDown(PointerEvent&) override { m_Touched = true; }

private:
    void Assign(bool isNewbieLoginReward, bool justDisplay);
    const CoreObjects::LoginRewardItem* ItemAt(int index) const;
    void Highlight(int index); // Highlights only that gift, if it exists.
    void PresentToday();
    Routine Reactive();
    RoutineOf<WLClient::ErrorCode> CoClaim() const;
    Routine IE_Display();
    Routine WaitForTouch();

    Ref<SceneObject> m_GiftsRoot;
    Asset<Template> m_GiftPrefab;
    int m_Places = 7; // Gifts per page.
    Ref<Label> m_SubTitleText;
    Ref<Animator> m_GetAnimation; // On the panel that shows the gift being received.
    Ref<UIGoodsIcon> m_GetIcon, m_NextIcon;
    Ref<SceneObject> m_NextObject, m_Btn_ReceiveReward, m_TabToContinue;
    Asset<Sound> m_ClipOnOpen, m_ClipOnStamp, m_ClipOnHighlight;

    LoginRewardInfo m_Info;
    std::vector<Ref<LoginRewardGift>> m_Gifts;
    bool m_ReceiveReward = false, m_Touched = false;
    KSObjectCoroutine m_Flow{*this}; // Keeps running when another window covers this one.
};
