#include "datacenters/cards/held_card.h"
#include "datacenters/items.h"
#include "tests/server/served_test.h"

namespace {

using namespace WLClient;

constexpr std::int64_t Cannon = 205020, Vega = 202320, Grumm = 201020, Lyra = 202220, Gob = 201420, Aquila = 206320;
constexpr std::int64_t Cells = 141000010, Tissue = 141000020, Core = 141000030, Screws = 141000110, Feather = 142206320;

struct CardRequests : ServedTest
{
    HeldCard Held(std::int64_t card) { return {Player().Account, card}; }
    std::int64_t Entity(std::int64_t card) { return Held(card).entityData()->SerialNumber(); }
    int Count(std::int64_t item) { return KSItemDataCenter::CountHeld(Player().Account, item); }
    CoreID Stack(std::int64_t item) { return KSItemDataCenter::GetHoldItem(Player().Account, item)->ID(); }
    void Give(const char* category, std::int64_t row, int count)
    {
        Grant(Player(), {.Things = {{{category, row}, count}}});
    }

    std::vector<std::int64_t> Deck(int index)
    {
        std::vector<std::int64_t> cards;
        ServerRecords& records = Server->Records;
        for (const auto* const card : records.AllIn<CoreObjects::CardEntity>(
                 records.getCoreObject<CoreObjects::CardDeck>(Player().Account.DeckList()[index])->CardList()))
            cards.push_back(card->Template());
        return cards;
    }
};

TEST_F(CardRequests, ADeckIsAWeaponAndThreeDifferentOwnedAliens)
{
    const std::vector<std::int64_t> starter = Deck(0);
    const std::vector<std::int64_t> refused[] = {
        {Cannon, Vega, Grumm},       {Cannon, Vega, Grumm, Lyra, Lyra}, {Cannon, Vega, Vega, Lyra},
        {Vega, Cannon, Grumm, Lyra}, {Cannon, Vega, Grumm, Gob},        {Cannon, Vega, Grumm, 0},
    };
    for (const auto& cards : refused) {
        Client.Ask(NetUpdateDeck{{0, {{5, 0, cards}}}});
        EXPECT_EQ(Deck(5), starter);
    }
    for (const int index : {-1, 6}) {
        Client.Ask(NetUpdateDeck{{index, {{index, 0, starter}}}});
        EXPECT_EQ(Player().Account.Deck(), 0);
    }

    Give("Card", Gob, 1);
    const std::vector<std::int64_t> changed{Cannon, Gob, Lyra, Vega};
    Client.Ask(NetUpdateDeck{{5, {{5, 0, changed}}}});
    Restart();
    EXPECT_EQ(Player().Account.Deck(), 5);
    EXPECT_EQ(Player().Account.DeckList().size(), 6u);
    EXPECT_EQ(Deck(5), changed);
    EXPECT_EQ(Deck(0), starter);
}

TEST_F(CardRequests, ALevelUpTakesCopiesAndGoldAndGivesExperience)
{
    const NetCardEvolution request{Entity(Vega)};
    Give("Card", Vega, 1);
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_CARD_EVOLUTION_NOT_ENOUGH_CARD);
    Give("Card", Vega, 2);
    Player().Account.Gold(49);
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_CARD_EVOLUTION_NOT_ENOUGH_GOLD);
    Player().Account.Gold(60);
    EXPECT_EQ(CodeOf(request), ErrorCode::SUCCEED);
    EXPECT_EQ(std::tuple(Held(Vega).level(), Held(Vega).Copies(), Client.Account().Gold()), std::tuple(2, 1, 10));
    EXPECT_GT(Client.Account().Exp(), 0);

    Held(Vega).entityData()->Lv(10);
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_CARD_EVOLUTION_LV_OUT_OF_RANGE);
    Give("Card", Aquila, 1);
    EXPECT_EQ(CodeOf(NetCardEvolution{Entity(Aquila)}), ErrorCode::ERROR_CARD_EVOLUTION_LIMIT);
    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(other.Ask(request).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
}

TEST_F(CardRequests, AnAbilityTakesAllItsMaterialsOnce)
{
    const NetActivateSpecialAbility request{Entity(Vega)}; // 8 cells, 2 tissue, 500 gold.
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_ASA_ITEM_NOT_FOUND);
    Give("Item", Tissue, 1);
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_ASA_ITEM_NOT_ENOUGH);
    Give("Item", Tissue, 1);
    Player().Account.Gold(499);
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_ASA_COST_NOT_ENOUGH);
    Player().Account.Gold(500);
    EXPECT_EQ(CodeOf(request), ErrorCode::SUCCEED);
    EXPECT_EQ(std::tuple(Count(Cells), Count(Tissue), Client.Account().Gold()), std::tuple(2, 0, 0));
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_ASA_ALREADY_ACTIVATED);
    Give("Card", 207020, 1); // A spell.
    EXPECT_EQ(CodeOf(NetActivateSpecialAbility{Entity(207020)}), ErrorCode::ERROR_ASA_CARD_NOT_FOUND);
}

TEST_F(CardRequests, SynthesisCountsTotalsAndTakesStepsInAnyOrder)
{
    Give("Item", Cells, 3); // 13
    Player().Account.Gold(35);
    const std::vector<CoreID> ids{{}, {}, Stack(Cells), Stack(Screws)};
    const std::pair<std::vector<SynthEvent::SynthOperator>, ErrorCode> refused[] = {
        {{}, ErrorCode::ERROR_SYNTHESIS_MORE_REQUEST},
        {{{2, 4, 1}}, ErrorCode::ERROR_INVALID_PARAM},
        {{{2, 1, 0}}, ErrorCode::ERROR_SYNTHESIS_MORE_NUMBER},
        {{{2, 1, -1}}, ErrorCode::ERROR_SYNTHESIS_MORE_NUMBER},
        {{{2, 1, 1 << 30}}, ErrorCode::ERROR_SYNTHESIS_MORE_NUMBER},
        {{{2, 1, 4}}, ErrorCode::ERROR_SYNTHESIS_ITEM_NOT_ENOUGH},
        {{{1, 0, 1}}, ErrorCode::ERROR_SYNTHESIS_ITEM_NOT_FOUND},
        {{{2, 3, 1}}, ErrorCode::ERROR_SYNTHESIS_ITEM_DIFFERENCE},
        {{{1, 0, 1}, {2, 1, 2}}, ErrorCode::ERROR_SYNTHESIS_ITEM_NOT_ENOUGH},
    };
    for (const auto& [steps, code] : refused)
        EXPECT_EQ(CodeOf(NetSynthesis{{ids, steps}}), code);

    const NetSynthesis core{{ids, {{1, 0, 1}, {2, 1, 3}}}};
    Player().Account.Gold(34);
    EXPECT_EQ(CodeOf(core), ErrorCode::ERROR_SYNTHESIS_COST_NOT_ENOUGH);
    Player().Account.Gold(35);
    EXPECT_EQ(CodeOf(core), ErrorCode::SUCCEED);
    EXPECT_EQ(std::tuple(Count(Cells), Count(Tissue), Count(Core), Client.Account().Gold()), std::tuple(1, 0, 1, 0));
}

TEST_F(CardRequests, ALimitedCardIsMadeOnceAndThenItsFragmentsSell)
{
    Give("Item", Feather, 130);
    Player().Account.Gold(9000);
    const auto make = [&](int count) { return CodeOf(NetSynthesis{{{Stack(Feather), {}}, {{0, 1, count}}}}); };
    const auto sell = [&](CoreID stack, int count) { return CodeOf(NetSale{{{stack, count}}}); };
    EXPECT_EQ(sell(Stack(Feather), 1), ErrorCode::ERROR_SALE_LIMIT);
    EXPECT_EQ(make(2), ErrorCode::ERROR_LIMIT_IN_BACKPACK);
    EXPECT_EQ(make(1), ErrorCode::SUCCEED);
    EXPECT_TRUE(Held(Aquila).obtained());
    EXPECT_EQ(make(1), ErrorCode::ERROR_LIMIT_IN_BACKPACK);

    EXPECT_EQ(sell({"ItemEntity", -99999}, 1), ErrorCode::ERROR_SALE_NOT_FOUND);
    EXPECT_EQ(sell(Stack(Cells), 1), ErrorCode::ERROR_SALE_LIMIT);
    for (const int count : {0, -1, 71})
        EXPECT_EQ(sell(Stack(Feather), count), ErrorCode::ERROR_SALE_NUMBER);
    EXPECT_EQ(sell(Stack(Feather), 70), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Account().Gold(), 6000 + 70 * 40);
}

} // namespace
