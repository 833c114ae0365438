#include "lobby/page_bar.h"

#include "app/analytics/attribution.h"
#include "base/dates.h"
#include "datacenters/data_center.h"
#include "engine/core/clock.h"
#include "kit/event_bus.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"

REGISTER_COMPONENT(UILobbyPageSelectionPanel, "PageBar");

// The guide to lures begins in the shop, from the player's second day on.
static void EnterShop()
{
    using namespace KSGlobalDefine;
    KSAppsFlyer::Log("Click Shop");
    const bool isDue = Time::UtcSeconds() - DataCenter::Account().CreateDate() >= Dates::SecondsPerDay &&
                       !GuideFlags::IsClosed("ScannerTutorialPurchase");
    if (isDue && KSGameData.GetData<int>(SAVEKEY_FIRST_LURE_BUY) == 0)
        KSEventManager::SendEvent(EGameEvent::LURE_BUY);
}

void UILobbyPageSelectionPanel::OnCreate()
{
    for (const PageToggle& entry : m_Pages)
        entry.Button->OnChange.Add(*this, [this, page = entry.Page](bool on) {
            if (!on)
                return;
            m_TargetPagedRect->currentPage(*page);
            if (page->Object().Name() == "SHOP_WINDOW")
                EnterShop();
        });
    m_TargetPagedRect->onPageChanged.Add(*this, [this](int) { ShowCurrent(); });
}

void UILobbyPageSelectionPanel::OnEnable() { ShowCurrent(); }

void UILobbyPageSelectionPanel::ShowCurrent()
{
    for (const PageToggle& entry : m_Pages)
        if (entry.Page == m_TargetPagedRect->currentPage())
            entry.Button->On(true);
}
