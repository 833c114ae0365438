// Statements and executions that open the lobby's pages and windows.
#include "lobby/lobby.h"
#include "guide/machine/guide_function.h"
#include "guide/steps/together.h"
#include "guide/window/guide_window.h"
#include "kit/tools/object_query.h"
#include "lobby/lobby_popups.h"
#include "progression/campaign/lock_windows.h"
#include "shop/stalls/shop_page.h"
#include "shop/stalls/stall_kinds.h"
#include "social/people/naming_windows.h"

namespace Guides {

namespace {

enum class LobbyWindow
{
    None,
    ShowNamingWindow,
    AvatarPage,
    Map,
    Shop
};
// In the order of the enumerators, since such names are looked up by the enumerator's number.
EnumNames Names(LobbyWindow) { return {"None", "ShowNamingWindow", "AvatarPage", "Map", "Shop"}; }

GUIDE_EXECUTION(GuideExecutionShowWindow, ("Operation"), [](LobbyWindow what) {
    if (what == LobbyWindow::ShowNamingWindow)
        return ShowNamingWindow();
    // Indexed by the enumerator: Map is 3 and gives Content/Town. ShowNamingWindow has returned
    // above, so slot 1 just keeps the later ones in place. A new page needs an entry at the same
    // position here, in the enum and in Names.
    constexpr const char* pages[] = {"", "", "Content/AvatarPage", "Content/Town", "Content/SHOP_WINDOW"};
    // A page that isn't found leaves the lobby where it is.
    if (const SceneObject* const page = ObjectQuery::Find(pages[static_cast<int>(what)]))
        UILobby::Instance->GotoPage(*RectTransform::Of(*page));
});

// In a task of its own, which a refused request may end.
GUIDE_EXECUTION(GuideExecutionShowDailyReward, (), []() -> Routine {
    std::vector<Routine> gifts;
    gifts.push_back(LobbyPopups::Show(LobbyPopup::LoginReward));
    // The lambda awaits nothing itself; it hands on the routine of StepAside, which the step then
    // runs.
    return UIGuideWindow::StepAside(RunTogether(std::move(gifts)));
});

GUIDE_STATEMENT(GuideStatementShowPVPLocked, (), ShowPvpLocked);

enum class ShopStall
{
    Resource,
    Stone,
    Chest,
    FreeChest,
    AP,
    Combination,
    Lures
};
EnumNames Names(ShopStall) { return {"Resource", "Stone", "Chest", "FreeChest", "AP", "Combination", "Lures"}; }

GUIDE_STATEMENT(GuideStatementShopScrollToStall, ("_TargetShopType"), [](ShopStall stall) {
    using Type = CoreObjects::EShopType;
    // Translates by position, so the order must match ShopStall: FreeChest is 3 and gives
    // Type::FreeChest. A stall added to the enum without an entry here would read past the end.
    constexpr Type types[] = {Type::Resource, Type::Stone,       Type::Chest, Type::FreeChest,
                              Type::AP,       Type::Combination, Type::Lures};
    UIShop::Instance->Drag2StallType(types[static_cast<int>(stall)]);
});

} // namespace

} // namespace Guides
