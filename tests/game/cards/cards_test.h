// The whole game on the card page.
#pragma once

#include "cards/page/card_page.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "net/protocol/messages/cards.h"
#include "server/economy/goods.h"
#include "tests/game/game_test.h"

class CardsTest : public GameTest
{
protected:
    static constexpr std::int64_t Cannon = 205020, Vega = 202320, Grumm = 201020, Lyra = 202220, Gob = 201420,
                                  Azhur = 203220, Rifle = 205320, Aquila = 206320;
    static constexpr std::int64_t Cells = 141000010, Tissue = 141000020, Core = 141000030, Feather = 142206320;

    void SetUp() override { m_Game.Reach("cards"); }

    void Give(const Goods& goods)
    {
        EditPlayer([&](ServerPlayer& player) { Grant(player, goods); });
    }
    void GiveCards(std::int64_t card, int count) { Give({.Things = {{{"Card", card}, count}}}); }
    void GiveItems(std::int64_t item, int count) { Give({.Things = {{{"Item", item}, count}}}); }
    static std::int64_t Items(std::int64_t item) { return CountHeld({"Item", item}); }
    static int Health(std::int64_t card)
    {
        return CoreObjects::Unit::Resolve(OwnCard(card).cardData().CallID())->MinHP();
    }
    static std::int64_t Gold() { return CountHeld(Currency::Gold); }

    void TapCard(std::int64_t card)
    {
        const std::string path = Format("Card_{0}", card);
        m_Game.ScrollTo(path);
        m_Game.Tap(path);
    }

    static std::vector<std::int64_t> ShownCards(std::size_t count = 4)
    {
        std::vector<std::int64_t> cards;
        for (const UICard* const card : UICardPage::Instance->Deck().Cards())
            cards.push_back(card->ID());
        cards.resize(count);
        return cards;
    }
};
