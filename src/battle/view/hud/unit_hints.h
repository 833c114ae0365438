// The units that light up because a skill or a card would reach them.
#pragma once

#include "battle/view/scene/battle_scene.h"

class UnitHints
{
public:
    // In place of those shown before.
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
