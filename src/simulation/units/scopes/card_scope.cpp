// The scope whose targets are cards.
#include "simulation/units/scopes/scope_kinds.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"

namespace {

enum class CardFilter
{
    RaceCard = 0,
    All = 1,
    Spells = 2,
    Armies = 3,
    Buildings = 4,
    Hand = 5,
    HandWithoutSP = 6
};

bool TakesCard(CardFilter filter, const DeckCard& card, bool inHand, bool isSPCard)
{
    using KSGlobalEnum::CARD_TYPE;
    switch (filter) {
    case CardFilter::All:
        return true;
    case CardFilter::Spells:
        return card.Data->Type == CARD_TYPE::COMMON_SKILL;
    case CardFilter::Armies:
        return card.Data->Type == CARD_TYPE::ARMY;
    case CardFilter::Buildings:
        return card.Data->Type == CARD_TYPE::BUILDING;
    case CardFilter::Hand:
        return inHand;
    case CardFilter::HandWithoutSP:
        return inHand && !isSPCard;
    // RaceCard lands here too, so hand and queue add nothing for it; Collect adds the race card
    // itself.
    default:
        return false;
    }
}

struct CardSelection
{
    std::vector<DeckCard*> Cards;
    std::vector<DeckCard*> SPCards; // what cards can be turned into

    void Collect(CardFilter filter, const PlayerBattleCards& player)
    {
        // Hand slots and queue entries may be null. A card and its SPCard are filtered separately,
        // each by its own type, so an army card can be left out while its SPCard, a spell, is
        // taken.
        const auto add = [&](DeckCard* card, bool inHand) {
            if (card && TakesCard(filter, *card, inHand, false))
                Cards.push_back(card);
            if (card && card->SPCard && TakesCard(filter, *card->SPCard, inHand, true))
                SPCards.push_back(card->SPCard.get());
        };
        if (filter == CardFilter::RaceCard && player.RaceCard)
            Cards.push_back(player.RaceCard.get());
        for (DeckCard* const card : player.HandCards)
            add(card, true);
        for (DeckCard* const card : player.Queue)
            add(card, false);
    }

    void KeepAtRandom(int count, KSRandom& random)
    {
        // Shuffled even when everything is kept, so the order is random and the generator advances
        // in either case.
        random.Shuffle(Cards);
        random.Shuffle(SPCards);
        if (count >= std::ssize(Cards) + std::ssize(SPCards))
            return;
        // The count is split between the two lists at random. A count of 2 with five cards and
        // three SPCards gives a share of 0 to 2 SPCards, and cards fill the rest.
        const int spShare = random.Range(0, std::clamp(count, 0, static_cast<int>(SPCards.size())) + 1);
        KeepFirst(SPCards, spShare);
        KeepFirst(Cards, count - spShare);
    }
};

} // namespace

ScopeKind KSSkillCardScope(Columns& columns)
{
    const TARGET_SIDE_TYPE side = columns.Side(1);
    const auto filter = static_cast<CardFilter>(columns.Byte(2));
    const bool atRandom = columns.Byte(3) == 1 && filter != CardFilter::RaceCard;
    const int count = columns.Int(4);
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        CardSelection selection;
        // The cards of all chosen players are pooled before the draw, so the count applies to them
        // together and not to each player.
        for (const WLBattlePlayerID player : ChoosePlayers(query.Battle, query.PlayerID, side, query.Random))
            selection.Collect(filter, query.Battle.Cards.GetPlayerCards(player));
        if (atRandom)
            selection.KeepAtRandom(count, query.Random);
        // Replaces the cards of the last search, with the SPCards after the others. An empty
        // result still counts as success.
        scope.Cards = std::move(selection.Cards);
        scope.Cards.insert(scope.Cards.end(), selection.SPCards.begin(), selection.SPCards.end());
        return true;
    };
}
