// The grid on the field while a card is selected: where it can't be deployed, what buildings block, and the cell under
// the finger. It decides the deploy zone, on its own copy of the grid.
#pragma once

#include "battle/hud/hud_part.h"
#include "engine/graphics/mesh_renderer.h"

class WLBattleGridVisual final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Cells", &WLBattleGridVisual::m_Cells);
        type.Field("DeployHint", &WLBattleGridVisual::m_DeployHint);
        type.Field("OpenColor", &WLBattleGridVisual::m_OpenColor);
        type.Field("ClosedColor", &WLBattleGridVisual::m_ClosedColor);
        type.Field("BlockedColor", &WLBattleGridVisual::m_BlockedColor);
    }

    // The battle's grid, with the cells closed on which the player may not deploy a card of that rule.
    static KSBattleGrid ZoneOf(const BattleSimulation& battle, WLBattlePlayerID player,
                               KSGlobalEnum::CARD_DEPLOY_RULE rule);

    void ShowZone(KSGlobalEnum::CARD_DEPLOY_RULE rule) { m_Rule = rule; } // It tracks the battle from now on.
    void HideZone() { m_Rule = KSGlobalEnum::CARD_DEPLOY_RULE::FULL_FEILD; }

    void ShowDeployHint(FVector3 position);
    void HideDeployHint() { SetActive(m_DeployHint, false); }

private:
    void Refresh() override;
    void BuildMesh();

    Ref<MeshRenderer> m_Cells;
    Ref<SceneObject> m_DeployHint;
    Color m_OpenColor, m_ClosedColor, m_BlockedColor;

    KSGlobalEnum::CARD_DEPLOY_RULE m_Rule{};
    std::vector<Color> m_CellColors; // row by row, as the mesh has them
};
