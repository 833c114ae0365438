// Opens the windows about cards, items and gold from any feature. They are found by name, and implement the interfaces
// below. In the lobby the info windows load in its slot, so a call is dropped while that is busy.
#pragma once

#include "coreobjects/core_id.h"
#include "net/protocol/messages/matches.h"
#include "ui/windows/generic_window.h"

struct CardInfoRequest
{
    std::int64_t Card = 0;
    // 0: as the player holds it, or at level 1 if it isn't owned. Otherwise: a generic card at that level.
    int Level = 0;
    bool Toolbar = false;                                        // Shows the level-up and use buttons.
    bool Swipe = true;                                           // Allows swiping to the other cards of the collection.
    WLClient::MatchType Match = WLClient::MatchType::NormalGame; // Some matches fix the level.
};

void ShowCardInfo(const CardInfoRequest& request, std::function<void()> onShown = nullptr);
// For use inside other lobby work.
Routine Do_ShowCardInfo(CardInfoRequest request, std::function<void()> onShown = nullptr);
void ShowRaceInfo(std::int64_t raceCard);
void ShowItemInfoWindow(std::int64_t item, IGenericWindowHandler* handler = nullptr);
void ShowGoodsInfo(const CoreID& id, IGenericWindowHandler* handler = nullptr); // Nothing for other categories.
void ShowItemBackpackWindow();

// Offers the missing gold for stones.
void ShowBuyGoldWindow(int price, IGenericWindowHandler* handler = nullptr);
void ShowBuyStoneWindow(); // Offers to go to the stone stall.

// Describes a lure that the player owns, by the serials of its LureEntity and Lure, and calls back to use it.
void ShowUseLureWindow(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use);

struct ICardInfoWindow // CARDINFO_WINDOW
{
    virtual ~ICardInfoWindow() = default;
    virtual void Show(const CardInfoRequest& request) = 0;
};

struct IItemInfoWindow // ITEMINFO_WINDOW
{
    virtual ~IItemInfoWindow() = default;
    virtual void Show(std::int64_t item, IGenericWindowHandler* handler) = 0;
};

struct IBuyGoldWindow // BUY_GOLD_WINDOW
{
    virtual ~IBuyGoldWindow() = default;
    virtual void Assign(int price, IGenericWindowHandler* handler) = 0; // Shows it, unless nothing is missing.
};

struct IUseLureWindow // SHOP_CONFIRM_LURE
{
    virtual ~IUseLureWindow() = default;
    virtual void ShowOwned(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use) = 0;
};
