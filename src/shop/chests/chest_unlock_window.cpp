#include "shop/chests/chest_unlock_window.h"

#include "app/tools/duration_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "shop/chests/chest_popups.h"
#include "shop/chests/chest_requests.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(UIChestUnlockWindow, "ChestUnlockWindow");

static constexpr std::string_view UnlockWindowName = "CHEST_UNLOCK_WINDOW";

static const CoreObjects::ChestEntity* ChestCountingDown()
{
    return ChestRules::CountingDown(DataCenter::Account(), DataCenter::Outside.UtcSeconds());
}

void UIChestUnlockWindow::Open(UIChestItem& slot)
{
    if (auto* const window = UIWindowManager::LoadWindow<UIChestUnlockWindow>(UnlockWindowName))
        window->ShowSlot(slot);
}

void UIChestUnlockWindow::Hide()
{
    if (UIGenericWindow* const window = UIWindowManager::FindWindow(UnlockWindowName))
        window->Close();
}

UIChestItem* UIChestUnlockWindow::ShownSlot()
{
    const auto* const window = UIWindowManager::FindWindow<UIChestUnlockWindow>(UnlockWindowName);
    return window && UIWindowManager::Instance->IsStacked(*window) ? window->m_Target.Get() : nullptr;
}

void UIChestUnlockWindow::ShowSlot(UIChestItem& slot)
{
    m_Target = slot;
    m_Price = -1;
    Show();
    const CoreObjects::ChestEntity* const counting = ChestCountingDown();
    (!counting                     ? m_StatusLock
     : counting->ID() == slot.ID() ? m_StatusCooldown
                                   : m_StatusOtherChestCountdown)
        ->Execute();
    if (counting)
        m_Countdown->RunUntil(counting->UnlockDate());
    SetText(m_UnlockTime, KSGameTools::TimeSpan2String(slot.Data()->UnlockSecs()));
    m_ChestInfo->Assign(slot.Data()->ID());
    OnUpdate();
}

// The price falls with the countdown.
void UIChestUnlockWindow::OnUpdate()
{
    const int price = m_Target ? m_Target->NeedStone() : -1;
    if (price >= 0 && std::exchange(m_Price, price) != price)
        m_Pay->Show(Price{Currency::Stones, price});
}

void UIChestUnlockWindow::OnGUIUnlock()
{
    using namespace KSGlobalString;
    if (ChestCountingDown())
        UIMessage::Instance->Show(WLLocalization::Get(OTHER_CHEST_COUNTDOWN_ONGOING), WLLocalization::Get(CONFIRM));
    else if (m_Target && m_Target->Data())
        LobbyChests::UnlockChest(m_Target->ID().ID);
}

void UIChestUnlockWindow::OnGUIPayToOpen()
{
    if (!m_Target || !m_Target->Data() || m_Target->LockState() == UIChestItem::ELockState::FINISHED)
        return;
    Close();
    LobbyChests::OpenChest(m_Target->ID().ID, WLClient::EChestUnlockMode::PayToOpen);
}

void UIChestUnlockWindow::OnGUIShowChanceOf()
{
    if (m_Target && m_Target->Data())
        PopupChanceOfChest(*m_ChanceOfDummy, *m_Target->Data());
}
