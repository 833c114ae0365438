/*
 * Fills one row of the arena ladder and the card cells inside it, and answers the clicks on both.
 * setContent compares the player's trophies with the arena's threshold and passes the resulting
 * lock down to the decoration and each cell. The row keeps only the arena's serial number, so the
 * info handlers work from that and need setContent to have run first.
 */
#include "progression/arenas/arena_item.h"

#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/goods_windows.h"
#include "shop/chests/chest_popups.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIArenaCard, "ArenaCard");
REGISTER_COMPONENT(UIArenaItem, "ArenaItem");

namespace {

constexpr int RaceChestType = 100;

} // namespace

void UIArenaCard::Assign(std::int64_t card, int arena, bool isLocked)
{
    const auto* const record = CoreObjects::Card::Resolve(card);
    // A card with no record counts as unreleased, so its chroma is off and the not-open mark
    // shows.
    const bool isOpen = record && record->IsReleased(Time::UtcSeconds());
    m_CardID = card;
    // Holds the arena only while locked, so that its presence tells the click handler to explain
    // the lock instead of opening the card.
    m_LockedArena = isLocked ? std::optional(arena) : std::nullopt;
    m_Card->Assign(card, 0);
    m_Card->chroma(isOpen && !isLocked);
    SetActive(m_NotOpenText, !isOpen);
}

void UIArenaCard::OnClick_CardButton()
{
    if (!m_LockedArena)
        return ShowCardInfo({.Card = m_CardID, .Level = 1, .Swipe = false});
    UIMessage::Instance->Show(Format(WLLocalization::Get(KSGlobalString::ARENA_CARD_INAVAILABLE), *m_LockedArena),
                              WLLocalization::Get(KSGlobalString::CONFIRM));
}

void UIArenaItem::setContent(const CoreObjects::ArenaConfig& arena, int trophies)
{
    // Reaching the threshold exactly unlocks: 400 trophies open an arena that needs 400.
    const bool isLocked = trophies < arena.Trophy();
    m_Arena = arena.SerialNumber();
    m_Decoration->Assign(arena.Arena(), isLocked);
    SetActive(m_Lock, isLocked);
    // Unlocked isn't the same as current: a player above several thresholds has all those arenas
    // unlocked, while GetArena names one.
    SetActive(m_Current, arena.Arena() == KSArenaConfigDataCenter::GetArena(trophies));
    SetActive(m_Season, arena.ResetTrophy() != -1);
    SetText(m_TitleText, WLLocalization::Get(arena.NameID().First().ID));
    SetText(m_ScoreText, KSGameTools::NumberText(arena.Trophy()) + "+");
    for (const Ref<SceneObject>& object : m_HideObject)
        SetActive(object, m_Arena != KSGlobalString::ARENA_FIRST);
    SetSprite(m_NormalChestSprite, GoodsLook::Of(arena.ChestID().First()).Picture);
    SetSprite(m_RaceChestSprite, KSGameTools::Chest2Sprite(RaceChestType));

    std::vector<CoreID> cards;
    // Appended by rarity, so that the cells run from normal to legendary.
    for (const CoreIDs& ofRarity : {arena.Normal(), arena.Rare(), arena.Epic(), arena.Legendary()})
        cards.insert(cards.end(), ofRarity.begin(), ofRarity.end());
    SetActive(m_Unlocks, !cards.empty());
    const auto cells = ShowChildren<UIArenaCard>(*m_ContentGrid, *m_CardPrefab, cards.size());
    for (std::size_t i = 0; i < cards.size(); ++i)
        cells[i]->Assign(cards[i].ID, arena.Arena(), isLocked);
}

void UIArenaItem::OnClick_InfoButton() { ShowArenaChestInfo(m_Arena); }

void UIArenaItem::OnClick_InfoChest(int kind)
{
    const CoreObjects::ArenaConfig& arena = *CoreObjects::ArenaConfig::Resolve(m_Arena);
    const bool isRaceChest = kind == 1;
    const Ref<Image>& button = isRaceChest ? m_RaceChestSprite : m_NormalChestSprite;
    // An ID with no chest record opens no popup.
    if (const auto* const chest =
            CoreObjects::ChestConfig::Resolve((isRaceChest ? arena.ChooseChestID() : arena.ChestID()).First().ID))
        PopupArenaChestInfo(*RectTransform::Of(button->Object()), *chest,
                            isRaceChest ? KSGameTools::Chest2Sprite(RaceChestType) : nullptr);
}
