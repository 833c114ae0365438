/*
 * Runs a battle in fixed frames, so that equal set-ups and actions give equal results. The
 * constructor places both sides' units and counts the goals each side needs. PlayTurn() then
 * applies a turn's actions and steps its frames through DoGameTurn(). Fallen goals come in through
 * ScoreGoal(), which may decide the battle; it then runs on until the units settle. Events go out
 * through TakeEvents(), and Hash() sums up the state for comparison.
 */
#include "simulation/battle_simulation.h"

#include "coreobjects/global_define.h"

#include <stdexcept>

namespace {

// The timeout for the units to settle after the battle is decided.
constexpr int MaxSettleFrames = 10 * 32;

// Called from the initialiser list, so a bad set-up throws before the grid and the other members
// are built from the field.
const FieldData& CheckedField(const BattleTables& tables, const BattleSetup& setup)
{
    if (setup.Players.size() != 2 && setup.Players.size() != 4)
        throw std::invalid_argument("a battle needs two or four players");
    const FieldData* const field = tables.FindField(setup.StageCenterID);
    if (!field)
        throw std::invalid_argument("there is no BattleField " + std::to_string(setup.StageCenterID));
    return *field;
}

FVector3 WholeUnits(FVector3 position) { return {position.x.ToInt(), position.y.ToInt(), position.z.ToInt()}; }

} // namespace

BattleSimulation::BattleSimulation(const BattleTables& tables, const BattleSetup& setup, bool recordEvents)
    : Tables(tables), Field(CheckedField(tables, setup)), CommandTimeout(setup.CommandTimeout),
      TimeLimit(setup.TimeLimit), Random(setup.Seed), SecondRandom(setup.Seed ^ 0x2545f491), Grid(Field), Paths(Grid),
      Cost(tables.Config, static_cast<int>(setup.Players.size()), setup.GenerationSpeed), Cards(*this, setup),
      Skills(*this), Units(*this), m_RecordEvents(recordEvents)
{
    for (const BattleSetup::Player& player : setup.Players) {
        m_Players.push_back(
            {WLBattlePlayerID::FromIndex(PlayerCount()), player.Race, player.IsAI, player.IsAI || player.IsAuto});
        // The value is dropped, but the draw moves Random on: leaving it out would change the
        // results of later draws.
        if (setup.DrawDeckSeeds)
            Random.Next();
    }

    for (const int side : {0, 1})
        CreateCoreUnit(side);
    Units.LetActFirst(setup.Seed & 1); // By chance, or one seat would win most battles of equal decks.
    // Until now CheckGoal() did nothing, because with the goals still uncounted 0 of 0 would have
    // been a win. The checks below catch a side whose enemy has no goals: it wins at once.
    m_HasStarted = true;
    for (const int side : {0, 1})
        CheckGoal(side);
}

void BattleSimulation::CreateCoreUnit(int side)
{
    const bool hasStarters = std::ranges::any_of(m_Players, [&](const BattlePlayer& player) {
        return player.PlayerID.Side == side && !Cards.GetPlayerCards(player.PlayerID).Starters.empty();
    });

    UnitList team;
    for (const BattlePlayer& player : m_Players) {
        const PlayerBattleCards& cards = Cards.GetPlayerCards(player.PlayerID);
        for (const DeckCard& card : hasStarters ? cards.Starters : cards.DeckCards) {
            const CardData& data = *card.Data;
            if (player.PlayerID.Side != side || !data.Unit ||
                (!hasStarters && data.Type == KSGlobalEnum::CARD_TYPE::CORE))
                continue;
            // Skipped cards take no slot, and the players of a side share one numbering.
            const int slot = static_cast<int>(team.size());
            const FVector3 position = WholeUnits(Field.Locate(side, slot));
            std::optional<KSBattleGrid::Area> blocked;
            // The offset is taken off to get from the unit's position to its anchor cell. If the
            // cells can't be built on, `blocked` stays empty and the unit is created all the same.
            if (const auto& footprint = data.Unit->Footprint; footprint && hasStarters)
                blocked =
                    Grid.PlacedOnGrid(*footprint, Grid.FPointToGrid(position - footprint->Offset.ForSide(side)), side);
            KSWardlineAI& unit = Units.Create(*data.Unit, {.PlayerID = player.PlayerID,
                                                           .Level = card.Level,
                                                           .MaxLevel = data.MaxLV,
                                                           .Position = position,
                                                           .DeployTime = data.DeployTime,
                                                           .Card = &data,
                                                           .SpecialAbility = card.SpecialAbility,
                                                           .LocateIdx = slot,
                                                           .BlockedCells = blocked});
            unit.Birth();
            // Counted for the enemy: three goal units on side 0 mean that side 1 has to score
            // three.
            m_GoalFinal[side ^ 1] += unit.IsGoal();
            team.push_back(&unit);
        }
    }
    // Only now, so that an ability for the whole team reaches all of it.
    for (auto unit = team.rbegin(); unit != team.rend(); ++unit)
        (*unit)->Skills.CreateSkill((*unit)->SpecialAbility);
}

KSWardlineAI& BattleSimulation::CreateSummonUnit(WLBattlePlayerID player, const UnitData& unit, int level, int maxLevel,
                                                 FVector3 position)
{
    return Units.Create(unit,
                        {.PlayerID = player, .Level = level, .MaxLevel = maxLevel, .Position = WholeUnits(position)});
}

void BattleSimulation::DoGameTurn()
{
    if (m_IsOver)
        return;
    ++m_GameFrame;
    Cost.DoGameTurn();
    Cards.DoGameTurn();
    // The order of these steps is part of the result; changing it would make the same battle run
    // differently.
    Skills.DoGameTurn();
    Units.DoGameTurn();

    // Once there is a winner the time limit no longer counts. The battle ends when no dying unit
    // is left and the actions are complete, or after 320 frames at the latest.
    if (m_Winner)
        m_IsOver = (!Units.HasDeathAI() && Units.CompleteAction()) || m_GameFrame - m_DecidedFrame >= MaxSettleFrames;
    else
        m_IsOver = TimeLimit > 0 && AccGameTime() >= TimeLimit;
    if (m_IsOver)
        Emit({.Type = BattleEvent::Kind::Finished});
}

void BattleSimulation::PlayTurn(const KSLSActionList& turn)
{
    // All actions take effect in list order before the turn's first frame.
    for (const KSLSAction action : turn.ActionList)
        Do(action);
    for (int frame = 0; frame < KSGlobalDefine::GAME_TURN_FRAMES; ++frame)
        DoGameTurn();
}

void BattleSimulation::ScoreGoal(const KSWardlineAI& fallen)
{
    const int side = fallen.EnemySide();
    ++m_Goal[side];
    Emit({.Type = BattleEvent::Kind::Goal, .Unit = &fallen, .Value = side});
    CheckGoal(side);
}

void BattleSimulation::CheckGoal(int side)
{
    // The first side to reach its number stays the winner. Later goals still raise the count, but
    // decide nothing.
    if (!m_HasStarted || m_Winner || m_Goal[side] < m_GoalFinal[side])
        return;
    m_Winner = side;
    m_DecidedFrame = m_GameFrame;
    Emit({.Type = BattleEvent::Kind::Decided, .Value = side});
}

void BattleSimulation::ReportInvalid(WLBattlePlayerID player, KSLSAction::InvSig reason)
{
    m_Reports.push_back(KSLSAction::Create(player, KSLSAction::Type::INVSIG, static_cast<int>(reason)));
}

void BattleSimulation::TakeEvents(std::vector<BattleEvent>& events)
{
    // The swap hands the caller's emptied buffer back for the next events, so its memory is
    // reused.
    events.clear();
    events.swap(m_Events);
}

std::uint64_t BattleSimulation::Hash() const
{
    StateHash hash;
    hash.Add(m_GameFrame, m_Goal[0], m_Goal[1], m_Winner.value_or(-1));
    // The target goes in by its SID, since a pointer would differ between devices. An undecided
    // battle counts as winner -1, and events and reports are left out.
    for (const BattlePlayer& player : m_Players)
        hash.Add(player.IsAuto, player.MissedTurns, player.FocusTarget ? player.FocusTarget->SID : -1);
    Random.AddToHash(hash);
    SecondRandom.AddToHash(hash);
    Cost.AddToHash(hash);
    Cards.AddToHash(hash);
    Skills.AddToHash(hash);
    Units.AddToHash(hash);
    return hash.Value();
}
