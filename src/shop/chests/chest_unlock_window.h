// A locked chest's contents, with the offer to start its countdown or to open it immediately for stones.
#pragma once

#include "lobby/goods/countdown.h"
#include "lobby/goods/price.h"
#include "shop/chests/chest_info.h"
#include "shop/chests/chest_slot.h"
#include "ui/widgets/activate.h"
#include "ui/windows/animated_window.h"

class UIChestUnlockWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Countdown", &UIChestUnlockWindow::m_Countdown);
        type.Field("StatusLock", &UIChestUnlockWindow::m_StatusLock);
        type.Field("StatusCooldown", &UIChestUnlockWindow::m_StatusCooldown);
        type.Field("StatusOtherChest", &UIChestUnlockWindow::m_StatusOtherChestCountdown);
        type.Field("UnlockTime", &UIChestUnlockWindow::m_UnlockTime);
        type.Field("Pay", &UIChestUnlockWindow::m_Pay);
        type.Field("Info", &UIChestUnlockWindow::m_ChestInfo);
        type.Field("Odds", &UIChestUnlockWindow::m_ChanceOfDummy);
        type.Method("OnGUIUnlock", &UIChestUnlockWindow::OnGUIUnlock);
        type.Method("OnGUIPayToOpen", &UIChestUnlockWindow::OnGUIPayToOpen);
        type.Method("OnGUIShowChanceOf", &UIChestUnlockWindow::OnGUIShowChanceOf);
    }

    static void Open(UIChestItem& slot); // For a chest that is locked or counting down.
    static void Hide();
    static UIChestItem* ShownSlot(); // Null while it is closed.

    void OnGUIUnlock();
    void OnGUIPayToOpen();
    void OnGUIShowChanceOf();

    void OnUpdate() override;

private:
    void ShowSlot(UIChestItem& slot);

    Ref<UICountdown> m_Countdown; // For whichever chest is counting down.
    Ref<UIActivate> m_StatusLock, m_StatusCooldown, m_StatusOtherChestCountdown;
    Ref<Label> m_UnlockTime;
    Ref<UIPayButton> m_Pay;
    Ref<UIChestInfo> m_ChestInfo;
    Ref<RectTransform> m_ChanceOfDummy;
    Ref<UIChestItem> m_Target;
    int m_Price = -1;
};
