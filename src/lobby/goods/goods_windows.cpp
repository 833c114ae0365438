#include "lobby/goods/goods_windows.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/items.h"
#include "datacenters/data_center.h"
#include "lobby/lobby.h"

namespace {

// Ends the task when the content has no such window.
template <class Interface> RoutineOf<Interface*> CoLoadGoodsWindow(std::string name)
{
    const auto load = UIWindowManager::LoadWindowAsync(name);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    Interface* const window = dynamic_cast<Interface*>(load->result().Get());
    if (!window)
        co_await EndTask();
    co_return window;
}

Routine Do_ShowItemInfoWindow(std::int64_t item, Ref<Component> handler)
{
    IItemInfoWindow* const window = co_await CoLoadGoodsWindow<IItemInfoWindow>("ITEMINFO_WINDOW");
    window->Show(item, dynamic_cast<IGenericWindowHandler*>(handler.Get()));
}

Routine Do_ShowBuyGoldWindow(int price, Ref<Component> handler)
{
    IBuyGoldWindow* const window = co_await CoLoadGoodsWindow<IBuyGoldWindow>("BUY_GOLD_WINDOW");
    window->Assign(price, dynamic_cast<IGenericWindowHandler*>(handler.Get()));
}

Routine Do_ShowUseLureWindow(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use)
{
    IUseLureWindow* const window = co_await CoLoadGoodsWindow<IUseLureWindow>("SHOP_CONFIRM_LURE");
    window->ShowOwned(lureEntity, lure, std::move(use));
}

void StartOutsideSlot(Routine work)
{
    KESTOVA::Coroutines::CoroutineManager::Start(Ref<EngineObject>(*UIWindowManager::Instance), std::move(work));
}

void OpenGoodsWindow(Routine work)
{
    if (UILobby::Instance)
        UILobby::Instance->DoWork(std::move(work));
    else
        StartOutsideSlot(std::move(work));
}

} // namespace

Routine Do_ShowCardInfo(CardInfoRequest request, std::function<void()> onShown)
{
    ICardInfoWindow* const window = co_await CoLoadGoodsWindow<ICardInfoWindow>("CARDINFO_WINDOW");
    window->Show(request);
    if (onShown)
        onShown();
}

void ShowCardInfo(const CardInfoRequest& request, std::function<void()> onShown)
{
    OpenGoodsWindow(Do_ShowCardInfo(request, std::move(onShown)));
}

void ShowRaceInfo(std::int64_t raceCard)
{
    ShowCardInfo({.Card = raceCard, .Level = DataCenter::Account().Level(), .Toolbar = true});
}

void ShowItemInfoWindow(std::int64_t item, IGenericWindowHandler* handler)
{
    OpenGoodsWindow(Do_ShowItemInfoWindow(item, dynamic_cast<Component*>(handler)));
}

void ShowGoodsInfo(const CoreID& id, IGenericWindowHandler* handler)
{
    if (id.Category == CoreObjects::Card::Category)
        ShowCardInfo({.Card = id.ID, .Swipe = false});
    else if (id.Category == CoreObjects::Item::Category)
        ShowItemInfoWindow(id.ID, handler);
}

void ShowItemBackpackWindow() { OpenGoodsWindow(ShowWindow("ITEMS_WINDOW")); }

void ShowBuyGoldWindow(int price, IGenericWindowHandler* handler)
{
    StartOutsideSlot(Do_ShowBuyGoldWindow(price, dynamic_cast<Component*>(handler)));
}

void ShowBuyStoneWindow() { StartOutsideSlot(ShowWindow("BUY_STONE_WINDOW")); }

void ShowUseLureWindow(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use)
{
    OpenGoodsWindow(Do_ShowUseLureWindow(lureEntity, lure, std::move(use)));
}
