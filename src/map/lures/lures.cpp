#include "map/lures/lures.h"

#include "app/analytics/analytics.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/lobby.h"
#include "map/lures/avatar_lure.h"
#include "map/lures/lure_backpack.h"
#include "map/lures/lure_button.h"
#include "map/map_world.h"
#include "map/town/town_page.h"
#include "net/client/map.h"

namespace Lures {

namespace {

constexpr const char* BackpackWindow = "LURE_BACKPACK_UI";

bool IsOwned(std::int64_t lureEID)
{
    const CoreIDs backpack = DataCenter::Account().LureBackpack();
    return std::ranges::count(backpack, lureEID, &CoreID::ID) > 0 &&
           CoreObjects::LureEntity::Resolve(lureEID)->Count() > 0;
}

Routine Do_UseLure(std::int64_t lureEID)
{
    if (!IsOwned(lureEID))
        co_return;
    UILobby::Instance->EnableZoonInMask(true);
    const auto answer = co_await RequestAnswerOnce(WLClient::UseLure, lureEID);
    if (!answer.isError()) {
        KSDeltaDNAHelper::Log_lureActivated(lureEID);
        const Ref<UILureButton> button = UITownPage::Instance->LureButton();
        const Ref<KSAvatarLure> avatar = KSGameWorld::Instance->Avatar().Lure();
        button->EnableExpire(false);
        co_await avatar->CoUseLure();
        co_await button->CoUseLure();
        button->Refresh();
        avatar->ShowActiveLure();
        UITownPage::Instance->SetScannerTip();
    }
    UILobby::Instance->EnableZoonInMask(false);
}

} // namespace

void ShowLureBackpackUI() { UILobby::Instance->PostWork(ShowWindow<UILureBackpack>(BackpackWindow)); }
void ShowScannerSummaryWindow() { UILobby::Instance->PostWork(ShowWindow("ScannerSummaryWindow")); }

void ConfirmUseLure(std::int64_t lureEID, std::int64_t lureCID)
{
    ShowUseLureWindow(lureEID, lureCID, [lureEID] { UseLure(lureEID); });
}

void UseLure(std::int64_t lureEID)
{
    if (UIGenericWindow* const backpack = UIWindowManager::FindWindow(BackpackWindow); backpack && backpack->isShown())
        backpack->Close();
    UILobby::Instance->PostWork(Do_UseLure(lureEID));
}

const CoreObjects::Lure* Current()
{
    const CoreIDs current = DataCenter::Account().LureCurrent();
    return current.empty() ? nullptr : ResolveID<CoreObjects::Lure>(current.First());
}

std::int64_t SecondsLeft() { return Current() ? DataCenter::Account().LureCurrentExpire() - Time::UtcSeconds() : 0; }

} // namespace Lures
