/*
 * Runs the lobby's hints in one task: first a hand on a chest until its slot is empty, then a hand
 * on the match button or the guild toggle, chosen by trophies and guild. The offer to use an epic
 * card is posted to the lobby as separate work, so the second hand doesn't wait for the player's
 * answer to it.
 */
#include "guide/window/lobby_guide.h"

#include "cards/page/card_page.h"
#include "datacenters/data_center.h"
#include "guide/window/gesture.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/town/town_page.h"
#include "shop/chests/chest_slots.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

namespace Guides {

REGISTER_COMPONENT(UILobbyGuide, "LobbyGuide");

// Null unless the player has exactly one card of that rarity or above, and no copies of it.
static const UICard* FindFirstEpicCard()
{
    const UICard* found = nullptr;
    for (const Ref<UICard>& card : UICardPage::Instance->Cards()) {
        const HeldCard held = card->Held();
        if (!held.obtained() || held.cardData().Rarity() < static_cast<int>(KSGlobalEnum::CARD_RARITY::EPIC))
            continue;
        // A second match ends the search at once: with two such cards the result is null, not the
        // first of them.
        if (found || held.Copies() > 1)
            return nullptr;
        found = card.Get();
    }
    return found;
}

static Routine DoFirstEpicCardGuide()
{
    const UICard* const card = FindFirstEpicCard();
    if (!card)
        co_return;
    // Only the ID is used after the waits, not the raw pointer to the card on its page.
    const std::int64_t id = card->ID();
    // The question waits until no window is open, so that it doesn't cover another one.
    co_await Until([] { return UIWindowManager::Instance->Count() < 1; });
    const std::string question = WLLocalization::Get(1600022010), yes = WLLocalization::Get(1091080);
    const std::string no = WLLocalization::Get(1091090);
    if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1)
        co_return;
    UILobby::Instance->GotoPage(*UICardPage::Instance);
    UICardPage::Instance->Deck().UseCard(id);
    // A card page that is gone ends the wait as well; the check must come first, as the second
    // half dereferences it.
    co_await Until([] { return !UICardPage::Instance || !UICardPage::Instance->Deck().IsUsing(); });
    if (UITownPage::Instance)
        UILobby::Instance->GotoPage(*UITownPage::Instance);
}

Routine UILobbyGuide::DoGuide()
{
    if (const Ref<UIChestItem> slot = UIChestV2::Instance ? UIChestV2::Instance->GetChest(CHEST_ID) : nullptr) {
        UIChestV2::Instance->AddBackground(CHEST_ID, *NeedAsset<Template>("guide/chest-glow"));
        const Ref<UIGesture> hand = UIGesture::CreateTouch(slot->Object(), false);
        co_await slot->WaitOnState(UIChestItem::ELockState::EMPTY);
        if (hand)
            hand->Remove();
        UILobby::Instance->PostWork(DoFirstEpicCardGuide());
    }
    constexpr int Beginner = 99, Experienced = 150;
    const CoreObjects::Account& account = DataCenter::Account();
    const auto guilds = account.BelongGuild();
    const bool isNew = account.Trophy() <= Beginner && m_MatchButton;
    // A first entry equal to a default ID counts as no guild. With 120 trophies the match button
    // is out, as 120 > 99, but the guild toggle still qualifies, as 120 < 150.
    const bool isAlone = account.Trophy() < Experienced && m_GuildToggle && (guilds.empty() || guilds[0] == CoreID());
    if (!isNew && !isAlone)
        co_return;
    const Ref<UIGesture> hand = UIGesture::CreateTouch((isNew ? m_MatchButton : m_GuildToggle)->Object(), true);
    co_await UIGesture::WaitClickedAndDestroy(hand);
}

} // namespace Guides
