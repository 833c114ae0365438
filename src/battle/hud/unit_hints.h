// The units highlighted because a skill or a card would hit them.
#pragma once

#include "battle/scene/battle_scene.h"

class UnitHints
{
public:
    // Replaces the previous highlights.
    void Show(const BattleScene& scene, std::vector<const KSWardlineAI*> units)
    {
        Enable(scene, false);
        m_Units = std::move(units);
        Enable(scene, true);
    }

private:
    void Enable(const BattleScene& scene, bool enable) const
    {
        for (const KSWardlineAI* const unit : m_Units) {
            if (UnitView* const view = scene.ViewOf(unit))
                view->SetHintEnabled(enable);
        }
    }

    std::vector<const KSWardlineAI*> m_Units;
};
