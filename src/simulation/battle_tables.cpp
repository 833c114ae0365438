/*
 * Turns the rows of the data sheet into plain structs that a battle reads without going back to a
 * record. The constructor follows the dependencies: config, skills and strategies come first, then
 * the units, which are given the skills, then the cards, which look up both, and the fields last.
 * A compile function throws when a row is unusable, and CompileRows turns that into a line of
 * m_Faults, so one bad row doesn't stop the others. The Find methods hand out pointers into the
 * maps, valid as long as the tables live.
 */
#include "simulation/battle_tables.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/battle/unit_bodies.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "simulation/battle_grid.h"

#include <stdexcept>

namespace {

using CoreObjects::BattleField;
using KSGlobalEnum::CARD_TYPE;

BattleConfig CompileConfig(const CoreObjects::GameConfig& row)
{
    return {.Crystals1v1 = {row.CrystalLimit(), row.DefaultCrystal(), FInt32(row.CrystalGenerateRate())},
            .Crystals2v2 = {row.CrystalLimit2v2(), row.DefaultCrystal2v2(), FInt32(row.CrystalGenerateRate2v2())},
            .TypeAdvantagePlus = row.TypeAdvantagePlus(),
            .CriticalCoefficient = FInt32(row.CriticalCoefficient()),
            .RebuildPathTime = FInt32(row.RebuildPathTime()),
            .CanntMoveDistanceSqr = FInt32(row.CanntMoveDistance() * row.CanntMoveDistance()),
            .MaxReachRangeTurn = row.MaxReachRangeTurn(),
            .CollisionUnitPush = FInt32(row.CollisionUnitPush()),
            .CollisionCenterPush = FInt32(row.CollisionCenterPush()),
            .CollisionBoundPush = FInt32(row.CollisionBoundPush()),
            .SpellsValue = row.SpellsValue(),
            .DevilGuardsDeployRadius = row.DevilGuardsDeployRadius()};
}

// The first cooldown and the charges are text in the skill's numbered conditions, and one that
// doesn't parse counts as 0. The regular cooldown is the skill's own CD.
void CompileRaceCooldown(CardData& card, const CoreObjects::Skill& skill)
{
    card.FirstCooldown = FInt32(static_cast<float>(Numbers::ParseReal(skill.TiggerCond(1)).value_or(0)));
    card.MaxCharges = Numbers::ParseInt32(skill.TiggerCond(2)).value_or(0);
    card.StartCharges = Numbers::ParseInt32(skill.TiggerCond(3)).value_or(0);
    card.Cooldown = FInt32(skill.CD());
}

CardData CompileCard(const CoreObjects::Card& row, const BattleTables& tables)
{
    CardData card;
    card.Serial = row.SerialNumber();
    card.Type = static_cast<CARD_TYPE>(row.Type());
    card.DeployRule = static_cast<KSGlobalEnum::CARD_DEPLOY_RULE>(row.DeployRule());
    card.Race = static_cast<KSGlobalEnum::CARD_RACE>(row.Race());
    card.IsCollectible = row.ShowInBackpack() != 0;
    card.Rarity = row.Rarity();
    card.MaxLV = row.MaxLV();
    card.Cost = row.Cost();
    card.Count = row.Count();
    card.DeployTime = FInt32(row.DeployTime());
    card.AISpecialRule = row.AISpecialRule();
    card.CardStrategy = NumberLists::Serials(row.CardStrategy());
    card.SpecialAbility = tables.Skills.FindSkill(row.SpecialAbilityID());
    card.SPCard = row.SPCard();
    for (const std::int32_t serial : NumberLists::Serials(row.SpecialSkillID())) {
        if (const SkillData* const skill = tables.Skills.FindSkill(serial))
            card.SpecialSkills.push_back(skill);
    }

    // The type decides which table CallID refers to, so a compiled card has either Skill or Unit
    // and the other stays null. CardController tells a deployment from a cast by that.
    if (card.Type == CARD_TYPE::RACE_SKILL || card.Type == CARD_TYPE::COMMON_SKILL)
        card.Skill = tables.Skills.FindSkill(row.CallID());
    else
        card.Unit = tables.FindUnit(row.CallID());
    if (!card.Skill && !card.Unit)
        throw std::runtime_error("its CallID names nothing that can be used");
    if (card.Type == CARD_TYPE::RACE_SKILL)
        CompileRaceCooldown(card, *CoreObjects::Skill::Resolve(row.CallID()));
    return card;
}

std::vector<FVector3> ReadPoints(std::string_view text)
{
    std::vector<FVector3> points;
    for (const std::string_view entry : Strings::Split(text, ' ')) {
        if (!entry.empty())
            points.push_back(FVector3::Parse(entry));
    }
    return points;
}

// Rectangles from corner to corner: "0,0-17,15 …".
std::vector<Byte2> ReadCells(std::string_view text)
{
    std::vector<Byte2> cells;
    for (const std::string_view entry : Strings::Split(text, ' ')) {
        if (entry.empty())
            continue;
        // The dash becomes a comma, so "0,0-17,15" reads as 0, 0, 17, 15. Both corners belong to
        // the rectangle, which makes 18 columns by 16 rows, 288 cells.
        const std::vector<std::int32_t> corners = NumberLists::Values(Strings::Replace(entry, "-", ","));
        if (corners.size() != 4 || *std::ranges::max_element(corners) >= KSBattleGrid::MaxCells)
            throw std::runtime_error("'" + std::string(entry) + "' is no rectangle of cells");
        for (int y = corners[1]; y <= corners[3]; ++y) {
            for (int x = corners[0]; x <= corners[2]; ++x)
                cells.emplace_back(x, y);
        }
    }
    return cells;
}

FieldData CompileField(const BattleField& row)
{
    FieldData field;
    field.Width = row.Width();
    field.Height = row.Height();
    if (std::min(field.Width, field.Height) < 2 || std::max(field.Width, field.Height) > KSBattleGrid::MaxCells)
        throw std::runtime_error("a field has 2 to 32 cells each way");
    field.River = ReadPoints(row.River());
    for (int list = 0; list < 3; ++list)
        field.DefenceAreas[list] = ReadCells(row.DefenceArea(list + 1));
    field.LocateAnchors = ReadPoints(row.Locate());
    field.WinAnchors = ReadPoints(row.LocateWin());
    // AnchorOfSlot takes the slot modulo the number of anchors, so an empty list would divide by
    // zero there.
    if (field.LocateAnchors.empty() || field.WinAnchors.empty())
        throw std::runtime_error("it has no places for the units");
    field.RangeAnchor = FVector3::Parse(row.Range());
    field.MagicAnchor = FVector3::Parse(row.MagicStart());
    for (int index = 0; index < 4; ++index) {
        // The low bit of the player index is the side, and the rest is the place in the team,
        // counted from 1 in the sheet: index 3 is side 1, number 2.
        const int side = index & 1, number = index / 2 + 1;
        field.DevilStartPos[index] = FVector3::Parse(row.DevilStart(number)).ForSide(side);
        field.FusionLeftTowerPos[index] = FVector3::Parse(row.FusionLeftTower(number)).ForSide(side);
        field.FusionRightTowerPos[index] = FVector3::Parse(row.FusionRightTower(number)).ForSide(side);
    }
    return field;
}

// Slots run through the anchors and then start over one row further back. With 3 anchors, slot 7
// takes anchor 7 % 3 = 1 and moves 7 / 3 = 2 rows, 8 units, back. The shift comes before ForSide,
// so that it is converted to the side together with the anchor.
FVector3 AnchorOfSlot(const std::vector<FVector3>& anchors, int side, int slot)
{
    constexpr int RowDistance = 4;
    const int count = static_cast<int>(anchors.size());
    return (anchors[slot % count] + FVector3::Back * (slot / count * RowDistance)).ForSide(side);
}

// Emplace doesn't overwrite, so of several rows with the same serial the first one stays. A row
// whose compile function throws gets no entry at all.
template <class Record, class Data, class Compile>
void CompileRows(std::map<std::int64_t, Data>& compiled, std::vector<std::string>& faults, Compile compile)
{
    for (const Record* const row : SheetRows<Record>()) {
        try {
            compiled.emplace(row->SerialNumber(), compile(*row));
        } catch (const std::exception& error) {
            faults.push_back(row->ID().CombinedID() + ": " + error.what());
        }
    }
}

// The nodes of a std::map don't move when others are added, so the pointers that cards keep to
// their units stay valid.
template <class Data> const Data* FindRow(const std::map<std::int64_t, Data>& rows, std::int64_t serial)
{
    const auto found = rows.find(serial);
    return found == rows.end() ? nullptr : &found->second;
}

} // namespace

FVector3 FieldData::Locate(int side, int slot) const { return AnchorOfSlot(LocateAnchors, side, slot); }

FVector3 FieldData::LocateWin(int side, int slot) const { return AnchorOfSlot(WinAnchors, side, slot); }

// Skills and Strategies are handed m_Faults while they are constructed, so it has to be declared
// before them in the class.
BattleTables::BattleTables(const CoreObjects::GameConfig& config)
    : Config(CompileConfig(config)), Skills(m_Faults), Strategies(m_Faults)
{
    CompileRows<CoreObjects::Unit>(m_Units, m_Faults, [&](const auto& row) { return UnitData::Compile(row, Skills); });
    // CompileCard looks up units through *this. If this ran before the units were compiled, each
    // card that deploys one would end up as a fault.
    CompileRows<CoreObjects::Card>(m_Cards, m_Faults, [&](const auto& row) { return CompileCard(row, *this); });
    CompileRows<BattleField>(m_Fields, m_Faults, CompileField);
}

const UnitData* BattleTables::FindUnit(std::int64_t serial) const { return FindRow(m_Units, serial); }

const CardData* BattleTables::FindCard(std::int64_t serial) const { return FindRow(m_Cards, serial); }

const FieldData* BattleTables::FindField(std::int64_t stageCenterID) const { return FindRow(m_Fields, stageCenterID); }

const CardData* BattleTables::FindRaceCard(KSGlobalEnum::RACE_TYPE race) const
{
    // The map is ordered by serial, so if several cards fit the race, the one with the lowest
    // serial is taken on client and server alike.
    for (const auto& [serial, card] : m_Cards) {
        if (card.Type == CARD_TYPE::RACE_SKILL && KSGlobalEnum::IsCardForRace(race, card.Race))
            return &card;
    }
    return nullptr;
}
