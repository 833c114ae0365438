#include "battle/scene/battle_scene_component.h"

#include "battle/scene/view_space.h"
#include "engine/graphics/sky.h"
#include "simulation/battle_simulation.h"

REGISTER_COMPONENT(BattleSceneComponent, "Arena");

void BattleSceneComponent::OnCreate()
{
    for (const Ref<SceneObject>& places : {m_Scenery, m_Foreground, m_FieldSides}) {
        for (std::size_t place = 0; !m_Props.empty() && place < places->ChildCount(); ++place)
            Instantiate(*m_Props[place % m_Props.size()], &places->Child(place));
    }
}

void BattleSceneComponent::SetUp(const BattleSimulation& battle, bool usesWholeField, Camera& camera)
{
    const Fog& air = *Object().Get<Fog>();
    Fog& fog = *camera.Object().Get<Fog>();
    const float depth = usesWholeField ? 2 : battle.PlayerCount() == 4 ? 1.5f : 1; // As the camera's distance.
    fog.Color = air.Color;
    fog.Start = air.Start * depth;
    fog.End = air.End * depth;

    if (battle.PlayerCount() == 4 && !usesWholeField) { // Or those who fall at its edge would lie outside.
        const Vec3 wider(1.14f, 1, 1.14f);
        for (std::size_t i = 0; i < m_Stage->ChildCount(); ++i)
            m_Stage->Child(i).Scale(m_Stage->Child(i).Scale() * wider);
        m_Scenery->Scale(wider);
        m_Foreground->Scale(wider);
    }
    m_Stage->Active(!usesWholeField);
    m_Foreground->Active(!usesWholeField);
    m_Field->Active(usesWholeField);
    if (!usesWholeField)
        return;
    m_Scenery->Parent(m_FieldScenery.Get());

    const KSBattleGrid& grid = battle.Grid;
    m_FieldGround->Scale({static_cast<float>(grid.Columns() + 2), 1, static_cast<float>(grid.Rows() + 2)});
    for (int index = 0; index < grid.Columns() * grid.Rows(); ++index) {
        const Byte2 cell(index % grid.Columns(), index / grid.Columns());
        const bool isRiver = grid.CheckGrid(cell, KSBattleGrid::GRID_MASK_BLOCK);
        if (!isRiver && !grid.CheckGrid(cell, KSBattleGrid::GRID_MASK_BRIGE))
            continue;
        const Ref<SceneObject>& part = isRiver ? m_RiverBlock : m_Bridge;
        SceneObject& block = Instantiate(*part, part->Parent());
        block.Position(ToVec3(grid.GridToFPoint(cell)));
        if (isRiver)
            block.Euler({0, 90.0f * static_cast<float>(index % 4), 0}); // Or the rocks would look alike.
        block.Active(true);
    }
}

void BattleSceneComponent::TurnTo(int side) { m_Backdrop->Euler({0, YawOfSide(side), 0}); }

void BattleSceneComponent::StartOpening(int centerID, float from)
{
    const bool hasBridge = centerID >= 1 && centerID <= std::ssize(m_BridgesAnimation);
    const OpeningAnimation bridge = hasBridge ? m_BridgesAnimation[centerID - 1] : OpeningAnimation{};
    m_Opening.clear();
    for (const OpeningAnimation& part : {m_IslandAnimation, bridge, m_ExBridgeAnimation}) {
        if (part.Player && part.Player->Running()) {
            part.Player->Play(part.Motion, 0, from);
            m_Opening.push_back(part.Player);
        }
    }
}

bool BattleSceneComponent::IsOpening() const
{
    return std::ranges::any_of(m_Opening, [](const Ref<Animator>& part) { return part->Playing(); });
}
