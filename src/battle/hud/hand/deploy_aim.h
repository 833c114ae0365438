// The field overlays shown while the player aims a card: its zone, the cell, its range, and ghost previews of its
// units.
#pragma once

#include "battle/hud/hand/deploy_grid.h"
#include "battle/hud/hand/pair_marks.h"
#include "battle/hud/unit_hints.h"
#include "battle/scene/unit_range.h"

class DeployAim final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Grid", &DeployAim::m_GridVisual);
        type.Field("TwoPairs", &DeployAim::m_TwoPairs);
        type.Field("Range", &DeployAim::m_RangeObject);
        type.Field("Previews", &DeployAim::m_PreviewRoot);
        type.Field("PreviewMaterial", &DeployAim::m_PreviewMaterial);
    }

    // Where the card lands when it is dropped at that point of the screen. Nullopt off the field, or without room.
    static std::optional<FVector3> LandingPoint(const CardData& card, Vec2 screenPoint);

    void ShowDefenceZone(const CardData& card);
    void HideDefenceZone();

    // One card at a time: the last one shown. Hiding another one does nothing.
    void ShowDeployHint(const CardData& card, FVector3 position);
    void HideDeployHint(const CardData& card);

private:
    struct Preview
    {
        Ref<SceneObject> DragModel, MirrorDragModel;
    };

    std::vector<const KSWardlineAI*> ReachedBy(const SkillData& spell, FVector3 position) const;
    void LoadPreview(const CardData& card);
    SceneObject* CreateGhosts(const UnitData* unit, int count);

    Ref<WLBattleGridVisual> m_GridVisual;
    Ref<KSTwoPairsManager> m_TwoPairs;
    Ref<KSUnitRange> m_RangeObject;
    Ref<SceneObject> m_PreviewRoot;
    Asset<SharedMaterial> m_PreviewMaterial;

    std::map<std::int64_t, Preview> m_PreviewObjects; // by the card's serial
    const CardData* m_Aimed = nullptr;
    UnitHints m_Hints;
};
