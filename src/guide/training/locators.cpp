/*
 * Turns what a beat names in its data, be it scene paths, unit serials or a card slot, into scene
 * objects. Each call searches anew and stores no result, so a beat can ask every frame until it
 * gets something other than null. Units and cards come from the running battle and yield nothing
 * until it is loaded. Card lookups go through HandOfPlayer, which the card beats also use to see
 * what is selected.
 */
#include "guide/training/locators.h"

namespace Guides {

REGISTER_COMPONENT(TrainingSceneLocator, "TrainingSceneLocator");
REGISTER_COMPONENT(TrainingUnitLocator, "TrainingUnitLocator");
REGISTER_COMPONENT(TrainingBattleCardLocator, "TrainingBattleCardLocator");

SceneObject* TrainingSceneLocator::GetSingleObject() const
{
    // Tries the first path alone, so a later path that would match doesn't help.
    // GetMultipleObjects goes through FindInactive instead, which lets a beat get hold of a window
    // that isn't open yet.
    return m_SceneObjects.empty() ? nullptr : m_SceneObjects.front().FindGameObject();
}

void TrainingSceneLocator::GetMultipleObjects(std::vector<Ref<SceneObject>>& found) const
{
    for (const ObjectFinder& finder : m_SceneObjects)
        if (SceneObject* const object = finder.FindInactive())
            found.push_back(*object);
}

// Units

SceneObject* TrainingUnitLocator::GetSingleObject() const
{
    std::vector<Ref<SceneObject>> found;
    GetMultipleObjects(found);
    return found.empty() ? nullptr : found.front().Get();
}

void TrainingUnitLocator::GetMultipleObjects(std::vector<Ref<SceneObject>>& found) const
{
    if (!WLBattle::Instance || !WLBattle::Instance->IsLoaded())
        return;
    const WLBattle& battle = *WLBattle::Instance;
    const int side = m_TargetSide == Side::MainSide ? battle.Session().MainSide() : battle.Session().OppSide();
    for (const KSWardlineAI* const unit : battle.Battle().Units.AliveAIs()) {
        // With the serials 5 and 7, two living units of serial 5 on the wanted side are both
        // found, while a 7 on the other side is skipped. An empty list matches no unit.
        if (unit->PlayerID.Side != side || std::ranges::count(m_TargetID, unit->Data.Serial) == 0)
            continue;
        if (const UnitView* const view = battle.Scene().ViewOf(unit))
            found.push_back(view->Object());
    }
}

// Cards

WLBattleCardSlotSet* HandOfPlayer()
{
    if (!WLBattle::Instance || !WLBattle::Instance->IsLoaded())
        return nullptr;
    const auto hands = WLBattle::Instance->Object().GetInChildren<WLBattleCardSlotSet>();
    const auto own = std::ranges::find_if(hands, &WLBattleCardSlotSet::IsControllable);
    return own == hands.end() ? nullptr : *own;
}

WLBattleCard* TrainingBattleCardLocator::FindCard() const
{
    const WLBattleCardSlotSet* const hand = HandOfPlayer();
    if (!hand)
        return nullptr;
    // An empty slot is never wanted. The serial counts for hand cards alone; in the race and
    // ambush slots whatever card lies there will do.
    const auto isWanted = [&](int slot) {
        const DeckCard* const card = hand->GetCardWithIndex(slot).Card();
        return card && (m_Slot != CardSlot::Hand || m_TargetID == 0 || card->Data->Serial == m_TargetID);
    };
    if (m_Slot == CardSlot::Hand) {
        for (int slot = 0; slot < PlayerBattleCards::MAX_MAIN_CARD; ++slot)
            if (isWanted(slot))
                return &hand->GetCardWithIndex(slot);
        return nullptr;
    }
    const int slot =
        m_Slot == CardSlot::Race ? PlayerBattleCards::RACE_CARD_INDEX : PlayerBattleCards::AMBUSH_CARD_INDEX;
    return isWanted(slot) ? &hand->GetCardWithIndex(slot) : nullptr;
}

SceneObject* TrainingBattleCardLocator::GetSingleObject() const
{
    const WLBattleCard* const card = FindCard();
    if (!card)
        return nullptr;
    switch (m_LocateType) {
    case SubObject::Whole:
        break;
    case SubObject::Crystal:
        return card->Face().CostObject();
    case SubObject::Amount:
        // Null for a hand or ambush card, so a beat that waits for this object would go on
        // waiting.
        return m_Slot == CardSlot::Race ? card->Face().ReadyCountObject() : nullptr;
    }
    return &card->Object();
}

} // namespace Guides
