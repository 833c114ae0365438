/*
 * Turns a screen point into a landing point for a card, and shows on the field what dropping it
 * there would do. LandingPoint needs no instance and only answers where, or whether, the card can
 * land; ShowDeployHint then draws the cell, ghosts, range and reached units for that position. The
 * grid, range and unit marks are shared by all cards, so one card is aimed at a time, while the
 * ghosts are built once per card serial and kept.
 */
#include "battle/hud/hand/deploy_aim.h"

#include "battle/effects/battle_effect.h"
#include "battle/hud/hand/preview_model.h"
#include "battle/scene/view_space.h"
#include "engine/core/world.h"
#include "simulation/units/formation.h"

REGISTER_COMPONENT(DeployAim, "DeployAim");

std::optional<FVector3> DeployAim::LandingPoint(const CardData& card, Vec2 screenPoint)
{
    using enum KSGlobalEnum::RACE_TYPE;
    constexpr float Margin = 2; // A drop slightly outside the field still counts.
    const std::optional<Vec3> ground = Scene().GroundPointAt(screenPoint);
    const FieldData& field = Battle().Field;
    // On a field 20 wide, x may reach 12 to either side before the drop counts as off the field.
    if (!ground || std::abs(ground->x) > field.Width / 2.0f + Margin ||
        std::abs(ground->z) > field.Height / 2.0f + Margin)
        return std::nullopt;

    const int side = MainID().Side;
    // The player's own zone, a copy of the battle's grid with this card's rule applied.
    const KSBattleGrid zone = WLBattleGridVisual::ZoneOf(Battle(), MainID(), card.DeployRule);
    const FVector3 point = ToFVector3({ground->x, 0, ground->z});
    if (card.Type != KSGlobalEnum::CARD_TYPE::RACE_SKILL) {
        // Cards with the CARD rule are never dropped on the field, so they have no landing point.
        const bool aimsAtField = card.DeployRule != KSGlobalEnum::CARD_DEPLOY_RULE::CARD;
        return aimsAtField ? zone.PointToGridPointEx(card.Unit, point, side) : std::nullopt;
    }
    const auto race = Battle().Player(MainID()).Race;
    // Race skills land by race. This one is kept out of the side's closed cells as well as those
    // that can't be walked on.
    if (race == DEVIL)
        return zone.PointToGridPointEx(point, side, KSBattleGrid::GetDefenceMask(side) | KSBattleGrid::NotWalkable, 1,
                                       1);
    // The pair is checked at the raw ground point; only the result is snapped to the grid.
    if (race == FUSION && KSTwoPairsManager::CheckTwoPairs(*CoreObjects::Card::Resolve(card.Serial), *ground))
        return zone.PointToGridPoint(point);
    return std::nullopt;
}

void DeployAim::ShowDefenceZone(const CardData& card)
{
    m_GridVisual->ShowZone(card.DeployRule);
    m_TwoPairs->SetTwoPairs(CoreObjects::Card::Resolve(card.Serial));
}

void DeployAim::HideDefenceZone()
{
    m_GridVisual->HideZone();
    m_TwoPairs->SetTwoPairs(nullptr);
}

void DeployAim::ShowDeployHint(const CardData& card, FVector3 position)
{
    // The shared overlays and the old card's ghosts must go first, or the previous card's ghosts
    // would stay on the field. Cards are told apart by the address of their data.
    if (m_Aimed && m_Aimed != &card)
        HideDeployHint(*m_Aimed);
    m_Aimed = &card;
    const int side = MainID().Side;
    const CoreObjects::Card& record = *CoreObjects::Card::Resolve(card.Serial);
    const Vec3 point = ToVec3(position);
    m_TwoPairs->PointerOnGrid(point);

    if (card.Unit) {
        m_GridVisual->ShowDeployHint(position);
        LoadPreview(card);
        // The ghosts stand where the unit's size puts it on the grid, which can differ from the
        // aimed position.
        const Vec3 place = ToVec3(KSBattleGrid::GetGridOffsetFPos(*card.Unit, position, side));
        // A group is null when its unit or model is missing, and then nothing is moved.
        const auto show = [](const Ref<SceneObject>& ghosts, Vec3 at) {
            SetActive(ghosts, true);
            if (ghosts)
                ghosts->Position(at);
        };
        show(m_PreviewObjects[card.Serial].DragModel, place);
        // The phantom's ghosts mirror the place across the field's middle line: x = 3 becomes x =
        // -3.
        show(m_PreviewObjects[card.Serial].MirrorDragModel, {-place.x, place.y, place.z});
    } else if (card.Type == KSGlobalEnum::CARD_TYPE::RACE_SKILL &&
               Battle().Player(MainID()).Race == KSGlobalEnum::RACE_TYPE::DEVIL)
    {
        Scene().Effects().EnableBossRushEffect(point);
    }

    // A card without a prompt range shows no circle and marks no units.
    if (const auto range = static_cast<float>(record.PromptMaxRange()); range > 0) {
        SetActive(m_RangeObject, true);
        m_RangeObject->SetRange(range, static_cast<float>(record.PromptMinRange()));
        m_RangeObject->Object().Position(point);
        // A spell picks its targets by its own scope. Other cards mark units of the opposite side
        // within range; side ^ 1 turns 0 into 1 and 1 into 0.
        m_Hints.Show(Scene(), card.Skill ? ReachedBy(*card.Skill, position)
                                         : Battle().Units.UnitInSkillRange(side ^ 1, position, FInt32(range)));
    }
}

std::vector<const KSWardlineAI*> DeployAim::ReachedBy(const SkillData& spell, FVector3 position) const
{
    // A copy, so that draws made for this preview don't advance the battle's own random sequence
    // and change its outcome.
    KSRandom random = Battle().Random;
    KSSkillScope scope;
    spell.Scope({Battle(), spell, MainID(), nullptr, position, random}, scope);
    return {scope.Targets.begin(), scope.Targets.end()};
}

void DeployAim::HideDeployHint(const CardData& card)
{
    // A late call for a card that is no longer aimed must not clear the overlays of the current
    // one.
    if (m_Aimed != &card)
        return;
    m_Aimed = nullptr;
    m_GridVisual->HideDeployHint();
    SetActive(m_RangeObject, false);
    Scene().Effects().DisableBossRushEffect();
    m_Hints.Show(Scene(), {});
    if (const auto preview = m_PreviewObjects.find(card.Serial); preview != m_PreviewObjects.end()) {
        SetActive(preview->second.DragModel, false);
        SetActive(preview->second.MirrorDragModel, false);
    }
}

void DeployAim::LoadPreview(const CardData& card)
{
    // Tested by key and not by pointer: a card without a model has null groups stored and isn't
    // tried again.
    if (m_PreviewObjects.contains(card.Serial))
        return;
    // The second group is for the card's mirror phantom; it stays null when the tables have no
    // such unit.
    const UnitData* const phantom = Battle().Tables.FindUnit(CoreObjects::Card::Resolve(card.Serial)->MirrorPhantom());
    m_PreviewObjects[card.Serial] = {CreateGhosts(card.Unit, card.Count), CreateGhosts(phantom, card.Count)};
}

SceneObject* DeployAim::CreateGhosts(const UnitData* unit, int count)
{
    const Asset<Template> model = unit ? Module().Assets().GetPrefab(unit->Serial) : nullptr;
    if (!model)
        return nullptr;
    SceneObject& group = World::Current().Create("Preview", m_PreviewRoot.Get());
    const int side = MainID().Side;
    for (int index = 0; index < count; ++index) {
        SceneObject& ghost = Instantiate(*model, &group);
        // Places are taken around zero, so that moving the group later moves the whole formation.
        ghost.Position(ToVec3(KSAIFormation::GetPosition(FVector3::Zero, count, index, side)));
        ghost.Euler({0, YawOfSide(side), 0});
        ghost.Add<KSPreviewModel>().Material(m_PreviewMaterial);
    }
    return &group;
}
