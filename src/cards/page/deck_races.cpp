#include "cards/page/deck_races.h"

#include "cards/page/card_page.h"
#include "engine/animation/tween.h"
#include "lobby/goods/goods_windows.h"

REGISTER_COMPONENT(UIDeckRaces, "DeckRaces");

int UIDeckRaces::ResolveRace(std::int64_t raceCard) const
{
    const auto found = std::ranges::find(m_RaceCards, raceCard);
    return found != m_RaceCards.end() ? static_cast<int>(found - m_RaceCards.begin())
                                      : static_cast<int>(KSGlobalEnum::RACE_TYPE::MAX);
}

std::int64_t UIDeckRaces::selectedRaceAssetID() const
{
    const int race = m_RaceSelections->Selected();
    return race < 0 ? 0 : m_RaceCards.at(race);
}

void UIDeckRaces::selectedRaceAssetID(std::int64_t raceCard)
{
    if (const int race = ResolveRace(raceCard); race < std::ssize(m_RaceCards))
        m_RaceSelections->Select(race);
}

void UIDeckRaces::SwitchBackground()
{
    for (const Ref<Group>& background : m_RaceBackgrounds)
        Tween(background).To("Group.Alpha", background == m_RaceBackgrounds.front() ? 1 : 0, 1.5f);
}

void UIDeckRaces::ShowInfo(int race)
{
    UICardPage::Instance->Deck().Discard();
    ShowRaceInfo(m_RaceCards.at(race));
}
