// Discs on the field for a card that acts on own units with a certain buff, or on pairs of them. Only an aid for
// aiming: it doesn't affect the simulation.
#pragma once

#include "battle/hud/hud_part.h"
#include "coreobjects/records/cards.h"

class KSTwoPairsManager final : public HudPart
{
public:
    struct Disc
    {
        Vec3 Centre;
        float Radius;

        bool Contains(Vec3 point) const;
    };

    static void Describe(auto& type)
    {
        type.Field("Marker", &KSTwoPairsManager::m_MarkerPrefab);
        type.Field("Color", &KSTwoPairsManager::m_Color);
        type.Field("Highlight", &KSTwoPairsManager::m_Highlight);
    }

    // With a count of 1 a disc on each unit. Otherwise one between each unit and the nearest later one within the
    // distance, the closest pairs first, at most one for every `count` units.
    static std::vector<Disc> DiscsAround(const std::vector<Vec3>& units, int count, float distance);

    // Whether any of the card's condition sets is met there.
    static bool CheckTwoPairs(const CoreObjects::Card& card, Vec3 position);

    void SetTwoPairs(const CoreObjects::Card* card) { m_Card = card; } // null: no markers
    // The nearest disc that contains the position is highlighted.
    void PointerOnGrid(Vec3 position) { m_PointerOnGrid = position; }

private:
    static std::vector<Disc> DiscsOf(const CoreObjects::Card& card, int set);
    void Refresh() override;

    Asset<Template> m_MarkerPrefab;
    Color m_Color, m_Highlight;

    const CoreObjects::Card* m_Card = nullptr;
    std::optional<Vec3> m_PointerOnGrid;
};
