// The races that the deck editor offers, each with a toggle, a race card and a background. The choice doesn't reach the
// deck: every deck is human, and the page lists only that race.
#pragma once

#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"

class UIDeckRaces final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Toggles", &UIDeckRaces::m_RaceSelections);
        type.Field("Cards", &UIDeckRaces::m_RaceCards);
        type.Field("Backgrounds", &UIDeckRaces::m_RaceBackgrounds);
        type.Method("ShowInfo", &UIDeckRaces::ShowInfo);
        type.Method("SwitchBackground", &UIDeckRaces::SwitchBackground);
    }

    int ResolveRace(std::int64_t raceCard) const; // The race's index; RACE_TYPE::MAX when it isn't offered.

    std::int64_t selectedRaceAssetID() const; // The race card; 0: none.
    void selectedRaceAssetID(std::int64_t raceCard);

    void SwitchBackground(); // Fades to the human race's background.

private:
    void ShowInfo(int race);

    Ref<ToggleGroup> m_RaceSelections;
    std::vector<int> m_RaceCards; // In the order of the toggles.
    std::vector<Ref<Group>> m_RaceBackgrounds;
};
