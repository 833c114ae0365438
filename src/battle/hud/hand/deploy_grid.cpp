/*
 * Works out where a card may be deployed and paints that as coloured cells over the field. ZoneOf
 * applies a deploy rule to a copy of the battle's grid. Refresh colours the cells from that copy
 * and has BuildMesh make a new mesh only when a colour changed. The cell under the finger is a
 * separate object and doesn't depend on the zone.
 */
#include "battle/hud/hand/deploy_grid.h"

#include "battle/scene/view_space.h"
#include "engine/graphics/mesh_builder.h"

REGISTER_COMPONENT(WLBattleGridVisual, "BattleGridVisual");

KSBattleGrid WLBattleGridVisual::ZoneOf(const BattleSimulation& battle, WLBattlePlayerID player,
                                        KSGlobalEnum::CARD_DEPLOY_RULE rule)
{
    // A copy, since the changes below must not reach the simulation. Rules other than the two
    // handled here get it back unchanged.
    KSBattleGrid grid = battle.Grid;
    if (rule == KSGlobalEnum::CARD_DEPLOY_RULE::NORMAL) {
        // Each goal opens more of the field, up to the last area.
        const int lastArea = static_cast<int>(battle.Field.DefenceAreas.size()) - 1;
        // With three areas the last index is 2, so a third or fourth goal still uses area 2.
        grid.AppendDefenceArea(std::min(battle.Goal(player.Side), lastArea), player.Side);
    } else if (rule == KSGlobalEnum::CARD_DEPLOY_RULE::DEVIL_ARMY) {
        // Around the player's core, or else the side's. Without a living one, nowhere.
        const UnitList& cores = battle.Units.OfType(player.Side, KSGlobalEnum::UNIT_TYPE::CORE);
        const auto own = std::ranges::find(cores, player, &KSWardlineAI::PlayerID);
        // The fallback is the first core in the side's list; with no core at all this is null.
        const KSWardlineAI* const core = own != cores.end() ? *own : cores.empty() ? nullptr : cores.front();
        const int radius = static_cast<int>(std::lrint(battle.Tables.Config.DevilGuardsDeployRadius));
        const bool stands = core && !core->IsDeadOrWillDestroy();
        // Without a standing core the radius is 0 and the cell is only a placeholder.
        grid.UpdateDefenceArea(stands ? grid.FPointToGrid(core->Position) : Byte2(), stands ? radius : 0, player.Side);
    }
    return grid;
}

void WLBattleGridVisual::ShowDeployHint(FVector3 position)
{
    const Vec3 centre = ToVec3(Battle().Grid.PointToGridPoint(position));
    // Only x and z follow the cell. The height stays as it was placed, so the marker keeps its
    // distance from the ground.
    m_DeployHint->Position({centre.x, m_DeployHint->Position().y, centre.z});
    m_DeployHint->Active(true);
}

void WLBattleGridVisual::Refresh()
{
    using enum KSGlobalEnum::CARD_DEPLOY_RULE;
    // Other rules show no cells, which is why HideZone only has to set one of them.
    SetActive(m_Cells, m_Rule == NORMAL || m_Rule == DEVIL_ARMY);
    if (!m_Cells->Running())
        return;

    const KSBattleGrid zone = ZoneOf(Battle(), MainID(), m_Rule);
    const int closed = KSBattleGrid::GetDefenceMask(MainID().Side);
    // One colour per cell, kept between frames as the record of what the mesh shows.
    m_CellColors.resize(static_cast<std::size_t>(zone.Columns()) * static_cast<std::size_t>(zone.Rows()));
    bool isDirty = false;
    for (int i = 0; i < std::ssize(m_CellColors); ++i) {
        // With 10 columns, index 25 is column 5 of row 2.
        const Byte2 cell(i % zone.Columns(), i / zone.Columns());
        // Blocked is tested first, so a cell that is both blocked and closed shows as blocked.
        const Color color = zone.CheckGrid(cell, KSBattleGrid::NotWalkable) ? m_BlockedColor
                            : zone.CheckGrid(cell, closed)                  ? m_ClosedColor
                                                                            : m_OpenColor;
        // Every cell must store its new colour, even after a change was found, so this may not
        // stop early.
        isDirty |= std::exchange(m_CellColors[i], color) != color;
    }
    if (isDirty)
        BuildMesh();
}

void WLBattleGridVisual::BuildMesh()
{
    constexpr float Half = 0.46f; // The gaps make the grid lines.
    const KSBattleGrid& grid = Battle().Grid;
    MeshBuilder mesh;
    // The index is split into column and row just as in Refresh; the two must agree or colours
    // land on the wrong cells.
    for (int i = 0; i < std::ssize(m_CellColors); ++i) {
        const Vec3 centre = ToVec3(grid.GridToFPoint(Byte2(i % grid.Columns(), i / grid.Columns())));
        const Vec3 corners[] = {centre + Vec3(-Half, 0, Half), centre + Vec3(Half, 0, Half),
                                centre + Vec3(Half, 0, -Half), centre + Vec3(-Half, 0, -Half)};
        mesh.AddFace(corners, {0, 1, 0}, m_CellColors[i]);
    }
    m_Cells->Show(mesh.Build());
}
