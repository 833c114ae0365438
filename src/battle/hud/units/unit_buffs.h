// A unit's buffs as the HUD lists them: icons on its bar, and rows in a tooltip.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/graphics/texture.h"
#include "simulation/units/unit.h"

struct ShownBuff
{
    std::int64_t Serial = 0;
    int Remain = 0; // own actions; not above 0: no number is shown

    // The active buffs that have an icon, in the order they were bound.
    static void Collect(const KSWardlineAI& unit, std::vector<ShownBuff>& buffs);

    Asset<Picture> Icon() const;
    bool operator==(const ShownBuff&) const = default;
};

class KSBattleBuffTooltip final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Row", &KSBattleBuffTooltip::m_RowPrefab); }

    // Hides itself when there are none.
    void ShowBuffTooltip(const std::vector<ShownBuff>& buffs);

private:
    Asset<Template> m_RowPrefab;
};
