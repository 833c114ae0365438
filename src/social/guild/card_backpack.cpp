#include "social/guild/card_backpack.h"

#include "app/tools/card_labels.h"
#include "app/tools/number_text.h"
#include "base/dates.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_donations.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/goods_windows.h"
#include "social/guild/donations.h"
#include "social/guild/strings.h"
#include "ui/scroll_rect_animator.h"

using CoreObjects::Card;
using CoreObjects::CardEntity;

REGISTER_COMPONENT(UICardBackPack, "CardBackpackWindow");

static constexpr int EpicRarity = 3;

std::vector<CardEntity*> UICardBackPack::GetBackpack()
{
    const CoreObjects::Account& account = DataCenter::Account();
    std::vector<CardEntity*> cards = ResolveAll<CardEntity>(account.CardBackpack());
    std::erase_if(
        cards, [&](const CardEntity* card) { return !GuildDonations::CanRequest(account, *card, Time::UtcSeconds()); });
    std::ranges::sort(cards, {}, [](const CardEntity* card) { return card->Template(); });
    return cards;
}

std::string UICardBackPack::RequestAmounts(bool hasEpic)
{
    std::vector<std::string> amounts;
    for (int rarity = 1; rarity <= (hasEpic ? EpicRarity : EpicRarity - 1); ++rarity) {
        if (const int amount = GuildDonations::RequestAmount(DataCenter::Account(), rarity))
            amounts.push_back(KSGameTools::RarityWithColor(rarity) + ' ' + KSGameTools::AmountText(amount));
    }
    return Strings::Join(amounts, WLLocalization::Get(GuildStrings::Or));
}

void UICardBackPack::Show()
{
    Refresh();
    UIAnimatedWindow::Show();
}

void UICardBackPack::Refresh()
{
    const std::vector<CardEntity*> cards = GetBackpack();
    const auto cardOf = [](const CardEntity* entity) { return Card::Resolve(entity->Template()); };
    const bool hasEpic =
        std::ranges::any_of(cards, [&](const auto* card) { return cardOf(card)->Rarity() == EpicRarity; });

    SetText(m_RequestArena, Format(WLLocalization::Get(KSGlobalString::GUILD_CARD_BACKPACK_ARENA),
                                   KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy())));
    SetText(m_RequestRare, RequestAmounts(hasEpic));
    SetActive(m_SuperImg, hasEpic);
    m_SuperTheEnds->RunUntil(Dates::NextMidnight(Time::UtcSeconds()));
    SetActive(m_Empty, cards.empty());

    // The races with a heading of their own, and then all others.
    constexpr int OtherRaces = 4;
    m_Cards.clear();
    std::vector<int> headings;
    for (int race = 1; race <= OtherRaces; ++race) {
        const std::size_t heading = m_Cards.size();
        for (const CardEntity* const card : cards) {
            const int own = cardOf(card)->Race();
            if ((own >= 1 && own < OtherRaces ? own : OtherRaces) != race)
                continue;
            if (m_Cards.size() == heading)
                m_Cards.push_back(nullptr);
            m_Cards.push_back(card);
        }
        headings.resize(m_Cards.size(), race);
    }
    const auto bind = [this, headings](SceneObject& cell, int index) {
        if (const CardEntity* const card = m_Cards[index]) {
            cell.Get<UICardInfoVisual>()->Assign(OwnCard(card->Template()));
            cell.Get<Button>()->OnClick.Remove(*this);
            cell.Get<Button>()->OnClick.Add(*this, [this, index] { Focus(index); });
        } else {
            constexpr int FirstRace = 1500200001;
            const int race = headings[index];
            cell.Get<Label>()->Text(
                WLLocalization::Get(race == OtherRaces ? GuildStrings::OtherRaces : FirstRace + race - 1));
        }
    };
    m_List->Fill(static_cast<int>(m_Cards.size()), bind, [this](int index) { return m_Cards[index] ? 1 : 0; });
    m_List->ScrollTo(0);
    Focus(-1);
}

void UICardBackPack::LockToTop(bool on)
{
    m_List->ScrollTo(0);
    m_List->Object().Get<ScrollView>()->Enabled(!on);
}

// The focused card

void UICardBackPack::Focus(int item)
{
    m_Focus = item;
    SetActive(m_FocusObject, item >= 0);
    OnLateUpdate();
    if (m_Focus < 0)
        return;
    m_FocusFrame->RebuildNow();
    m_List->Object().Get<ScrollRectAnimator>()->AnimateVerticalToPreferred(*m_FocusFrame, Vec2(12), 0.15f);
}

// The buttons follow their card while the list scrolls.
void UICardBackPack::OnLateUpdate()
{
    if (m_Focus < 0)
        return;
    if (const SceneObject* const cell = m_List->CellOf(m_Focus))
        m_FocusObject->Object().WorldPosition(cell->WorldPosition());
    else
        Focus(-1);
}

void UICardBackPack::OnClickButton1()
{
    ShowCardInfo({.Card = m_Cards[m_Focus]->Template(), .Swipe = false});
    Focus(-1);
}

void UICardBackPack::OnClickButton2()
{
    Guilds::GuildDonateRequest(m_Cards[m_Focus]->SerialNumber());
    Close();
}
