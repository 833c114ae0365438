// Statements and executions about cards: those of the page, and the weapons to capture with.
#include "capture/engage/engage_window.h"
#include "cards/page/card_page.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/machine/text_id.h"
#include "guide/window/guide_window.h"
#include "kit/tools/object_query.h"
#include "kit/user_data.h"

namespace Guides {

namespace {

using Direction = UIGesture::DirectionType;

enum class DeckSlot
{
    Slot1,
    Slot2,
    Slot3,
    Slot4
};
EnumNames Names(DeckSlot) { return {"Slot1", "Slot2", "Slot3", "Slot4"}; }

GUIDE_STATEMENT(GuideStatementClickDeckSlot, ("_deckSlot"), [](DeckSlot slot) {
    // The path counts from 0 while the names count from 1: Slot1 gives CardPage/DeckSlots/#0 and
    // Slot4 gives #3. The enumerators have to stay in this order.
    const std::string path = Format("CardPage/DeckSlots/#{0}", static_cast<int>(slot));
    const SceneObject* const object = ObjectQuery::Find(path);
    // A missing object and an object without a UIDeckSlot end the same way: the path is reported
    // and no slot gets the focus.
    if (auto* const found =
            FindOrWarn(object ? object->Get<UIDeckSlot>() : nullptr, "GuideStatementClickDeckSlot", path))
        UICardPage::Instance->Deck().OnFocus(*found);
});

// The rarest alien outside the deck, for a CardFinder with the same key.
GUIDE_STATEMENT(GuideStatementPickHighestRarityAlien, ("PathCacheKey"), [](std::string key) {
    const UICard* best = nullptr;
    for (const Ref<UICard>& card : UICardPage::Instance->Cards()) {
        const HeldCard held = card->Held();
        // The type of its origin tells where a card belongs. A card without an origin counts as
        // outside the deck, as the cast of a null pointer gives null.
        const bool isInDeck = dynamic_cast<const UIDeckSlot*>(card->origin()) != nullptr;
        // Whatever isn't a building passes as an alien.
        const bool isAlien = held.cardData().Type() != static_cast<int>(KSGlobalEnum::CARD_TYPE::BUILDING);
        // The comparison is strict, so the first of equals wins: with rarities 3, 5 and 5 the
        // second card is kept.
        if (held.obtained() && !isInDeck && isAlien &&
            (!best || held.cardData().Rarity() > best->Held().cardData().Rarity()))
            best = card.Get();
    }
    // Without a candidate nothing is stored, and an older value under the key stays. An empty key
    // still runs the search but keeps no result.
    if (FindOrWarn(best, "GuideStatementPickHighestRarityAlien", "a candidate card") && !key.empty())
        KSGameData.SetData(key, best->ID());
});

GUIDE_STATEMENT(GuideStatementUnLockDataBasePerformance, (), [] {
    UICardDeck& deck = UICardPage::Instance->Deck();
    // The deck is handed the routine to run; the statement itself doesn't wait for its end.
    deck.StartTask(deck.UnlockDataBase());
});

Routine WaitForScroll()
{
    // A closed page counts as done, or the guide would wait for a deck that no longer exists.
    co_await Until([] { return !UICardPage::Instance || !UICardPage::Instance->Deck().isScrollAnimating(); });
}

enum class CardStep
{
    Tip,
    Click
};
EnumNames Names(CardStep) { return {"Tip", "Click"}; }

GUIDE_EXECUTION(GuideExecutionCardOperation, ("TipStringID", "CardFinder", "Operation", "GestureDirection"),
                [](TextID tip, CardFinder finder, CardStep operation, Direction direction) -> Routine {
                    const Ref<UICard> card = FindOrWarn(finder.FindCard(), "GuideExecutionCardOperation", "the card");
                    if (!card)
                        co_return;
                    UICardPage::Instance->Deck().Arrange(false); // It may still be on its way to its slot.
                    // The scroll has to end before the guide points at the card, since the card
                    // moves on the screen until then.
                    UICardPage::Instance->Deck().SmoothScrollTo(*card);
                    co_await WaitForScroll();
                    if (operation == CardStep::Tip)
                        co_return co_await UIGuideWindow::Instance->TipObjectUntilClicked(card->Object(), tip);
                    // Read before the click, since the gesture may move the card: the focus goes
                    // to the slot it had before.
                    const Ref<UICardSlot> slot = card->origin();
                    co_await UIGuideWindow::Instance->ClickObject(card->Object(), tip, direction);
                    if (slot)
                        UICardPage::Instance->Deck().OnFocus(*slot);
                    // Setting the focus may scroll the deck again, and the next step should find
                    // it at rest.
                    co_await WaitForScroll();
                });

GUIDE_EXECUTION(GuideExecutionEngageWeaponOperation,
                ("TipStringID", "WeaponFinder", "Operation", "GestureDirection", "UseSubstitution"),
                [](TextID tip, std::int64_t weapon, CardStep operation, Direction direction,
                   bool useSubstitution) -> Routine {
                    // The weapon is given by its number and looked up in the engage window, not
                    // with a CardFinder. If it isn't there, the execution ends without a tip or a
                    // click.
                    UIEngageCard* const card = FindOrWarn(UIEngageWindow::GetWeaponInEngageUI(weapon),
                                                          "GuideExecutionEngageWeaponOperation", "the weapon");
                    if (!card)
                        co_return;
                    // Used by Click alone; a Tip ignores the direction and the substitution.
                    const UIGuideWindow::ClickObjectCommand click{.ClickTarget = card->Object(),
                                                                  .TipStringID = tip,
                                                                  .GestureDirection = direction,
                                                                  .UseSubstitution = useSubstitution};
                    if (operation == CardStep::Tip)
                        co_await UIGuideWindow::Instance->TipObjectUntilClicked(card->Object(), tip);
                    else
                        co_await UIGuideWindow::Instance->ClickObject(click);
                });

enum class DeckState
{
    Normal,
    Using
};
EnumNames Names(DeckState) { return {"Normal", "Using"}; }

GUIDE_EXECUTION(GuideExecutionDeckOperation, ("WaitState"), [](DeckState state) -> Routine {
    std::function<bool()> isReached = [=] {
        // A closed page ends the wait. Otherwise two yes/no answers have to agree: for Normal, a
        // deck not in use gives false == false and the wait is over.
        return !UICardPage::Instance || UICardPage::Instance->Deck().IsUsing() == (state == DeckState::Using);
    };
    co_await UIGuideMachine::WaitFor("the deck's state", std::move(isReached));
});

enum class DeckRace
{
    HUMAN,
    DEVIL,
    FUSION
};
EnumNames Names(DeckRace) { return {"HUMAN", "DEVIL", "FUSION"}; }

GUIDE_EXECUTION(GuideExecutionDeckRaceOperation, ("WaitRace"), [](DeckRace race) -> Routine {
    co_await Until([=] {
        if (!UICardPage::Instance)
            return true;
        const UIDeckRaces& races = UICardPage::Instance->Deck().Races();
        // The enumerators stand for the numbers that ResolveRace() returns, 0 for HUMAN, 1 for
        // DEVIL and 2 for FUSION, so their order mustn't change.
        return races.ResolveRace(races.selectedRaceAssetID()) == static_cast<int>(race);
    });
});

} // namespace

} // namespace Guides
