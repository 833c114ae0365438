#include "battle/scene/battle_scene.h"

#include "battle/battle_module.h"
#include "battle/effects/battle_effect.h"
#include "battle/effects/combat_effects.h"
#include "battle/scene/projectile_view.h"
#include "battle/scene/view_space.h"
#include "engine/core/clock.h"
#include "engine/graphics/screen.h"
#include "engine/ui/screen_point.h"
#include "kit/assetbundles/resource_bundle.h"
#include "net/client/matches/battle_link.h"

REGISTER_COMPONENT(BattleScene, "BattleScene");

namespace {

// Units that walk need the whole field in view; those that take turns stand close together.
KSCameraManager::Framing FramingOf(const BattleSimulation& battle)
{
    for (int index = 0; index < battle.PlayerCount(); ++index) {
        if (battle.Cards.GetPlayerCards(WLBattlePlayerID::FromIndex(index)).IsDealt())
            return KSCameraManager::Framing::Field;
    }
    return battle.PlayerCount() == 4 ? KSCameraManager::Framing::FourTeams : KSCameraManager::Framing::TwoTeams;
}

std::vector<const KSWardlineAI*> LivingUnits(const BattleSimulation& battle, int side)
{
    std::vector<const KSWardlineAI*> units;
    for (int sid = 0; sid < battle.Units.Count(); ++sid) {
        const KSWardlineAI& unit = battle.Units.Get(sid);
        if (unit.Side() == side && unit.Data.UnitType != KSGlobalEnum::UNIT_TYPE::EMPTY && !unit.IsDeadOrWillDestroy())
            units.push_back(&unit);
    }
    return units;
}

} // namespace

bool BattleScene::Load(WLBattle& battle)
{
    m_Battle = battle;
    const BattleSession& session = battle.Session();
    const auto arena = KESTOVA::AssetBundles::ResourceBundle::Load<Template>("resource/scene/" + session.Scene);
    if (!arena || !arena->Root().Get<BattleSceneComponent>()) {
        Log::Error(Format("BattleSceneVisual cannot Load {0}", session.Scene));
        return false;
    }
    const KSCameraManager::Framing framing = FramingOf(battle.Battle());
    m_Arena = Instantiate(*arena, &Object()).Get<BattleSceneComponent>();
    m_Arena->SetUp(battle.Battle(), framing == KSCameraManager::Framing::Field, battleCamera());
    m_Arena->TurnTo(session.MainSide());
    m_CameraMgr->SetUp(session.MainSide(), framing, battle.Battle().Grid.Rows());
    WLClient::Battle().OnCheer.Add(*this, [this](WLClient::AudienceAction action) { Cheer(action); });
    return true;
}

Routine BattleScene::PlayOpening()
{
    m_Arena->PlayOpening(m_Battle->Session().Setup.StageCenterID);
    co_await m_CameraMgr->PlayOpening();
    while (m_Arena->IsOpening())
        co_await NextFrame();
}

void BattleScene::SkipOpening() { m_Arena->SkipOpening(m_Battle->Session().Setup.StageCenterID); }

Vec2 BattleScene::ScreenPointOf(Vec3 worldPosition) const
{
    const Vec2 screen = Screen::Size();
    return battleCamera().PointOf(worldPosition, screen.x / screen.y) * screen;
}

std::optional<Vec3> BattleScene::GroundPointAt(Vec2 screenPoint) const
{
    const auto ray = RayOf(battleCamera(), screenPoint);
    if (!ray || ray->Direction.y >= 0)
        return std::nullopt;
    return ray->Origin - ray->Direction * (ray->Origin.y / ray->Direction.y);
}

void BattleScene::Cheer(WLClient::AudienceAction action)
{
    using enum WLClient::AudienceAction;
    constexpr double MinInterval = 1; // However many spectators cheer, only a few effects play at once.
    if (action != HomeCheer && action != RoadCheer)
        return;
    double& next = m_NextCheer[action == RoadCheer];
    if (Time::Real() < next)
        return;
    next = Time::Real() + MinInterval;
    KSIPlayEffectAgent::PlayAll(action == HomeCheer ? *m_HomeCheerEffect : *m_RoadCheerEffect);
}

void BattleScene::ShowBuffTooltip(UnitView* unit)
{
    m_HideBuffTooltip.Reset();
    OnBuffTooltip(unit);
}

void BattleScene::HideBuffTooltipLater()
{
    KESTOVA::Coroutines::CoroutineManager::Start(m_HideBuffTooltip, CoHideBuffTooltip());
}

Routine BattleScene::CoHideBuffTooltip()
{
    co_await Seconds(2);
    OnBuffTooltip(nullptr);
}

// Units

UnitView* BattleScene::ViewOf(const KSWardlineAI* unit) const
{
    const auto found = unit ? m_Units.find(unit->SID) : m_Units.end();
    return found != m_Units.end() ? found->second.Get() : nullptr;
}

std::vector<UnitView*> BattleScene::UnitViews() const
{
    std::vector<UnitView*> views;
    for (const auto& [sid, view] : m_Units)
        views.push_back(view.Get());
    return views;
}

UnitView* BattleScene::CreateView(const KSWardlineAI& unit)
{
    const Asset<Template> model = m_Battle->Assets().GetPrefab(unit.Data.Serial);
    if (!model)
        return nullptr;
    UnitView& view = *Instantiate(*m_UnitTemplate, m_AIRoot.Get()).Get<UnitView>();
    view.Initial(*m_Battle, unit, *model);
    m_Units[unit.SID] = view;
    OnUnitShown(&view);
    return &view;
}

void BattleScene::CreateCoreUnit(int side)
{
    for (UnitView* const view : UnitViews())
        view->SetVisibleByScale(false);
    m_Arena->TurnTo(side ^ 1);
    for (const KSWardlineAI* const unit : LivingUnits(m_Battle->Battle(), side)) {
        if (UnitView* const view = CreateView(*unit)) {
            view->ShowCurrentState();
            view->Arrive(0.1f + 0.12f * static_cast<float>(std::max(0, unit->LocateIdx) % 4));
        }
    }
}

void BattleScene::ShowCoreUnit()
{
    ShowAllUnits();
    m_Arena->TurnTo(m_Battle->Session().MainSide());
    CreateMissingViews();
    m_CameraMgr->RecoverImmediate();
}

void BattleScene::ShowAllUnits()
{
    for (const auto& [sid, view] : m_Units)
        view->SetVisibleByScale(true);
}

void BattleScene::CreateMissingViews()
{
    const KSWLAIManager& units = m_Battle->Battle().Units;
    for (int sid = 0; sid < units.Count(); ++sid) {
        if (const KSWardlineAI& unit = units.Get(sid); !unit.IsDeadOrWillDestroy() && !ViewOf(&unit)) {
            if (UnitView* const view = CreateView(unit))
                view->ShowCurrentState();
        }
    }
}

void BattleScene::RemoveViews()
{
    for (const auto& [sid, view] : std::exchange(m_Units, {})) {
        CombatEffects::StopPersistentBuffs(*this, *view);
        view->Remove();
    }
    for (const auto& [id, view] : std::exchange(m_Projectiles, {}))
        view->Remove();
    ShowBuffTooltip(nullptr);
}

void BattleScene::Rebuild()
{
    RemoveViews();
    CreateMissingViews();
    m_CameraMgr->RecoverImmediate();
}

void BattleScene::ShowWinners(int side)
{
    RemoveViews();
    m_AttackerMarker->Active(false);
    m_TargetMarker->Active(false);
    m_SceneRoot->Active(false);

    const BattleSimulation& battle = m_Battle->Battle();
    std::vector<const KSWardlineAI*> winners = LivingUnits(battle, side);
    // The starting units in their order, then those that came later.
    std::ranges::sort(winners, {}, [](const KSWardlineAI* unit) {
        return std::tuple(unit->LocateIdx < 0, unit->LocateIdx, unit->SID);
    });
    std::vector<Vec3> places;
    for (const KSWardlineAI* const unit : winners) {
        if (UnitView* const view = CreateView(*unit)) {
            places.push_back(ToVec3(battle.Field.LocateWin(side, static_cast<int>(places.size()))));
            view->Celebrate(places.back());
        }
    }
    m_CameraMgr->FrameWinners(places);
    m_Arena->TurnTo(side ^ 1);
}

// Frames

void BattleScene::Show(const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    if (event.Type == UnitCreated && !ViewOf(event.Unit)) {
        if (UnitView* const created = CreateView(*event.Unit))
            created->Arrive(0);
    }
    UnitView* const view = ViewOf(event.Unit);
    if (view)
        view->Show(event);
    CombatEffects::Show(*this, event);
    MoveCamera(event);

    if (event.Type == ProjectileArrived) {
        FollowProjectiles();
        if (const auto found = m_Projectiles.find(event.Value); found != m_Projectiles.end())
            found->second->Arrive();
    } else if (event.Type == UnitDestroyed && view) {
        m_Units.erase(event.Unit->SID);
        view->Remove();
    }
}

// Only the viewing side's commands move the camera.
void BattleScene::MoveCamera(const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    const UnitView* const attacker = ViewOf(event.Unit);
    if (!attacker || !attacker->IsOfViewingSide())
        return;
    const UnitView* const target = ViewOf(event.Other);
    if (event.Type == CommandTaken && event.Value == static_cast<int>(SKILL_TRIGGER::TRIGGER_ACTION) && target) {
        m_CameraMgr->LeanTowards(attacker->Position(), target->Position());
    } else if (event.Type == SkillCameraStarted && target) {
        const std::optional<KSSkillScope> scope = event.Unit->Skills.PreviewScope(event.Unit->CommandGive);
        const UnitList reached = scope && !scope->Targets.empty() ? scope->Targets : UnitList{event.Unit->Target()};
        std::vector<Vec3> places;
        for (const KSWardlineAI* const unit : reached)
            places.push_back(ToVec3(unit->Position));
        m_CameraMgr->PlayImmediate(*event.Unit, attacker->Position(), places);

        const SkillData* const skill = m_Battle->Battle().Tables.Skills.FindSkill(event.Serial);
        for (const KSWardlineAI* const unit :
             m_Battle->Battle().Units.UnitsHiddenBy(*event.Unit, reached, skill->HideMode)) {
            if (UnitView* const hidden = ViewOf(unit))
                hidden->SetVisibleByScale(false);
        }
    } else if (event.Type == SkillCameraEnded || event.Type == TurnEnded) {
        m_CameraMgr->Recover();
        ShowAllUnits();
    }
}

void BattleScene::NextView()
{
    m_CameraMgr->NextView();
    ShowAllUnits();
}

void BattleScene::DoGameTurn()
{
    for (const auto& [sid, view] : m_Units)
        view->Sample();
    FollowProjectiles();
}

void BattleScene::FollowProjectiles()
{
    const auto& flying = m_Battle->Battle().Skills.Projectiles();
    for (const KSProjectile& projectile : flying) {
        Ref<ProjectileView>& view = m_Projectiles[projectile.ID()];
        if (!view)
            view = ProjectileView::Launch(*this, projectile, *m_ProjectileRoot);
        view->Sample(projectile, m_Battle->Battle().GameFrame());
    }
    std::erase_if(m_Projectiles, [&](const auto& entry) {
        const bool isGone = std::ranges::find(flying, entry.first, &KSProjectile::ID) == flying.end();
        if (isGone)
            entry.second->Remove();
        return isGone;
    });
}

void BattleScene::Interpolate(float blend)
{
    m_Crowd.clear();
    for (const auto& [sid, view] : m_Units) {
        view->Interpolate(blend);
        if (!view->TakesTurns() && view->IsShown() && !view->Unit().IsDead && !view->Unit().IsPassenger)
            m_Crowd.push_back(&view->InCrowd());
    }
    SpreadCrowd(m_Crowd, Time::Delta());
    for (const auto& [id, view] : m_Projectiles)
        view->Interpolate(blend);
    ShowMarkers();
}

void BattleScene::ShowMarkers()
{
    const auto mark = [this](SceneObject& marker, const KSWardlineAI* unit) {
        const UnitView* const view = unit && unit->IsCanBeTarget() ? ViewOf(unit) : nullptr;
        const bool isShown = view && view->IsShown();
        if (isShown) {
            marker.Position(view->Position());
            marker.Scale(Vec3(view->Radius()));
        }
        marker.Active(isShown);
    };
    const BattleSimulation& battle = m_Battle->Battle();
    const KSWardlineAI* const acting = battle.Units.CommandWait();
    mark(*m_AttackerMarker, acting);

    const WLBattlePlayerID viewer = m_Battle->Session().MainID;
    const bool isChoosing = acting && acting->PlayerID == viewer && acting->State() == StateID::WAITING_ATTACK;
    mark(*m_TargetMarker, isChoosing ? acting->Target() : battle.Player(viewer).FocusTarget);
}
