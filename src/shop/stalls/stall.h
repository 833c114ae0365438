// One section of the shop page, which sells the offers of one shop type: template shop/stall. The stalls' classes
// (stall_kinds.h) say by a StallKind how they differ. The page assigns them and notifies them of purchases.
#pragma once

#include "engine/audio/sound.h"
#include "kit/coroutines.h"
#include "shop/stalls/stall_cells.h"

struct StallKind
{
    enum class SoldOutLook
    {
        Marked,
        HideCells, // Once all of them are sold out.
        HideStall
    };

    int CountdownText = 0;         // With the time as {0}.
    std::string_view Confirm = {}; // The dialog's window. Without one a tap buys.
    bool FirstOnly = false;        // It sells only the first entry of its list.
    SoldOutLook SoldOut = SoldOutLook::Marked;
    int BoughtText = 0;   // The hint after a purchase without a chest of cards, with the goods as {0}.
    int BoughtBadges = 0; // The WLNotification flags to recount then.

    // The template in "shop/bundle" that is named after the shop type lies behind the cells. Each stall loads its own
    // after a random delay up to this one, to spread the loads over frames.
    std::optional<float> ArtDelay = {};
};

class UIShopStall : public Component
{
public:
    using EShopType = CoreObjects::EShopType;

    static void Describe(auto& type)
    {
        type.Field("Type", &UIShopStall::m_ShopType);
        type.Field("Cell", &UIShopStall::m_CellPrefab);
        type.Field("BuyOneSound", &UIShopStall::m_Buy1Sound);
        type.Field("BuyManySound", &UIShopStall::m_Buy50Sound);
    }

    static constexpr std::string_view BUNDLE = "shop/bundle";

    // Reloads the offers. False: it has nothing to sell, and has hidden itself.
    virtual bool Assign();
    virtual void OnGUIClickItem(std::size_t index);
    // Called for this stall's purchases, with the offer's state afterwards.
    virtual void OnNetBuyShopItem(const ShopOffer& offer, int num);
    virtual void OnPageEnter() {}

    EShopType ShopType() const { return m_ShopType; }
    const std::vector<ShopOffer>& Offers() const { return m_Offers; }
    const CoreObjects::ShopConfig* Config() const { return m_Config; }
    std::optional<std::int64_t> RefreshTime() const { return m_RefreshTime; } // When its offers end or renew.
    bool SoldOut() const;
    virtual std::string Title() const;

protected:
    explicit UIShopStall(const StallKind& kind) : m_Kind(kind) {}

    virtual void ReadOffers();
    virtual std::string ArtName() const;
    virtual std::string_view ConfirmFor(const ShopOffer&) const { return m_Kind.Confirm; }

    std::vector<ShopOffer> m_Offers;
    std::optional<std::int64_t> m_RefreshTime;

private:
    void ShowCells();
    void ShowArt();
    Routine CoLoadBundle(std::string name);

    const StallKind m_Kind;
    EShopType m_ShopType = EShopType::All;
    const CoreObjects::ShopConfig* m_Config = nullptr; // A row of the tables, which outlive the lobby.
    Asset<Template> m_CellPrefab;
    Asset<Sound> m_Buy1Sound, m_Buy50Sound;
    std::string m_ShownArt;
    KSObjectCoroutine m_ArtLoad{*this};
};

// The parts of the stall's template. A stall whose offer another one shows has none.
class UIStallFrame final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Title", &UIStallFrame::Title);
        type.Field("Countdown", &UIStallFrame::Countdown);
        type.Field("Items", &UIStallFrame::Items);
        type.Field("SoldOut", &UIStallFrame::SoldOut);
        type.Field("Art", &UIStallFrame::Art);
    }

    Ref<Label> Title;
    Ref<UICountdown> Countdown;
    Ref<SceneObject> Items, SoldOut, Art;
};
