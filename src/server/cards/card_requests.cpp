// Levelling a card up and activating its special ability.
#include "datacenters/cards/held_card.h"
#include "datacenters/items.h"
#include "net/protocol/messages/cards.h"
#include "server/economy/goods.h"
#include "server/economy/progress.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

// The request names a card by its entity id, while HeldCard is built from the template, so the id
// is first looked up in the caller's own backpack. The error code is a parameter because each
// request reports a missing card differently.
HeldCard CallersCard(ServerPlayer& player, std::int64_t entity, ErrorCode ifMissing)
{
    const auto* const owned =
        player.Server.Records.FindIn<CoreObjects::CardEntity>(player.Account.CardBackpack(), entity);
    const HeldCard card(player.Account, owned ? owned->Template() : 0);
    RefuseUnless(card, ifMissing);
    return card;
}

WLClient::NetCardEvolutionAck ServeCardEvolution(ServerPlayer& player, const WLClient::NetCardEvolution& request)
{
    const HeldCard card = CallersCard(player, request.cardID, ErrorCode::ERROR_DATA_NOT_FOUND);
    // The limit is tested before the step is looked up, so a card at its limit gets its own code
    // instead of the one for a missing step.
    RefuseUnless(!card.isLimit(), ErrorCode::ERROR_CARD_EVOLUTION_LIMIT);
    const CoreObjects::CardEvolution* const step = card.Evolution();
    RefuseUnless(step, ErrorCode::ERROR_CARD_EVOLUTION_LV_OUT_OF_RANGE);
    // The price is paid in copies of the card itself and then in gold. Two payments let the client
    // learn which of them fell short.
    Pay(player, {.Things = {{card.cardData().ID(), step->Number()}}}, ErrorCode::ERROR_CARD_EVOLUTION_NOT_ENOUGH_CARD);
    Pay(player, {.Gold = step->Gold()}, ErrorCode::ERROR_CARD_EVOLUTION_NOT_ENOUGH_GOLD);
    card.entityData()->Lv(card.level() + 1);
    Grant(player, {.Experience = step->EXP()});
    CountProgress(player, Progress::CardLevelUp);
    // CardLevelUp counts the step once, while CardLevel is passed the card's level as its amount.
    CountProgress(player, Progress::CardLevel, card.level());
    return {};
}
SERVE(ServeCardEvolution);

WLClient::NetActivateSpecialAbilityAck ServeActivateSpecialAbility(ServerPlayer& player,
                                                                   const WLClient::NetActivateSpecialAbility& request)
{
    const HeldCard card = CallersCard(player, request.cardID, ErrorCode::ERROR_ASA_CARD_NOT_FOUND);
    // The cost is dereferenced below, so a card without one has to be turned away here.
    RefuseUnless(card.HasAbility() && card.AbilityCost(), ErrorCode::ERROR_ASA_CARD_NOT_FOUND);
    RefuseUnless(!card.IsSPActivated(), ErrorCode::ERROR_ASA_ALREADY_ACTIVATED);
    Goods materials;
    for (const auto& [item, number] : card.AbilityMaterials()) {
        // An item that isn't held at all gets a different code from one held in too small a
        // number, which Pay reports below. Entries of 0 or less need not be held.
        RefuseUnless(number <= 0 || KSItemDataCenter::GetHoldItem(player.Account, item.ID),
                     ErrorCode::ERROR_ASA_ITEM_NOT_FOUND);
        materials.Things[item] += number;
    }
    Pay(player, materials, ErrorCode::ERROR_ASA_ITEM_NOT_ENOUGH);
    Pay(player, {.Gold = *card.AbilityCost()}, ErrorCode::ERROR_ASA_COST_NOT_ENOUGH);
    // Set only after both payments; from then on the test above refuses a second activation.
    card.entityData()->IsSPActivated(true);
    CountProgress(player, Progress::SpecialAbility);
    return {};
}
SERVE(ServeActivateSpecialAbility);

} // namespace
