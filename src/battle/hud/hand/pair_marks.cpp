#include "battle/hud/hand/pair_marks.h"

#include "base/numbers.h"
#include "battle/scene/view_space.h"
#include "engine/graphics/mesh_renderer.h"
#include "ui/widgets/child_list.h"

#include <glm/geometric.hpp>

REGISTER_COMPONENT(KSTwoPairsManager, "TwoPairsManager");

namespace {

constexpr int SetsInOrder[] = {2, 3, 1};

float GroundDistance(Vec3 a, Vec3 b) { return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z)); }

} // namespace

bool KSTwoPairsManager::Disc::Contains(Vec3 point) const { return GroundDistance(Centre, point) <= Radius; }

std::vector<KSTwoPairsManager::Disc> KSTwoPairsManager::DiscsAround(const std::vector<Vec3>& units, int count,
                                                                    float distance)
{
    std::vector<Disc> discs;
    if (count == 1) {
        for (const Vec3 unit : units)
            discs.push_back({unit, distance});
    } else if (count > 1) {
        std::multimap<float, Vec3> pairs; // their centres, by their distance
        for (auto unit = units.begin(); unit != units.end(); ++unit) {
            const auto partner = std::ranges::min_element(unit + 1, units.end(), {},
                                                          [&](Vec3 other) { return GroundDistance(*unit, other); });
            if (partner != units.end() && GroundDistance(*unit, *partner) <= distance)
                pairs.emplace(GroundDistance(*unit, *partner), (*unit + *partner) * 0.5f);
        }
        for (const auto& [apart, centre] : pairs) {
            if (std::ssize(discs) < std::ssize(units) / count)
                discs.push_back({centre, distance});
        }
    }
    return discs;
}

std::vector<KSTwoPairsManager::Disc> KSTwoPairsManager::DiscsOf(const CoreObjects::Card& card, int set)
{
    constexpr int BUFF_ID = 1; // the only type of condition that shows anything
    if (card.TwoPairsShowType(set) != BUFF_ID)
        return {};
    const auto condition = [&](int number) {
        const std::string text = set == 1   ? card.Show1Cond(number)
                                 : set == 2 ? card.Show2Cond(number)
                                            : card.Show3Cond(number);
        return Numbers::ParseInt32(text).value_or(0);
    };
    const int buff = condition(1);
    const KSScopeExcluded* const filter = Battle().Tables.Skills.FindExcluded(condition(3));

    std::vector<Vec3> units;
    for (const auto moveType : {KSGlobalEnum::UNIT_MOVE_TYPE::FLY, KSGlobalEnum::UNIT_MOVE_TYPE::GROUND}) {
        for (const KSWardlineAI* const unit : Battle().Units.OfMoveType(MainID().Side, moveType)) {
            if (!unit->IsDeadOrWillDestroy() && !IsExcluded(filter, *unit) && unit->Buffs.HasBuff(buff))
                units.push_back(ToVec3(unit->Position));
        }
    }
    return DiscsAround(units, condition(2), static_cast<float>(card.TwoPairsDistance(set)));
}

bool KSTwoPairsManager::CheckTwoPairs(const CoreObjects::Card& card, Vec3 position)
{
    return std::ranges::any_of(SetsInOrder, [&](int set) {
        return std::ranges::any_of(DiscsOf(card, set), [&](const Disc& disc) { return disc.Contains(position); });
    });
}

void KSTwoPairsManager::Refresh()
{
    std::vector<Disc> discs;
    std::optional<std::size_t> highlighted; // in the first set that has one
    for (const int set : SetsInOrder) {
        if (!m_Card)
            break;
        const bool isDecided = highlighted.has_value();
        for (const Disc& disc : DiscsOf(*m_Card, set)) {
            if (!isDecided && m_PointerOnGrid && disc.Contains(*m_PointerOnGrid) &&
                (!highlighted || GroundDistance(disc.Centre, *m_PointerOnGrid) <
                                     GroundDistance(discs[*highlighted].Centre, *m_PointerOnGrid)))
                highlighted = discs.size();
            discs.push_back(disc);
        }
    }

    const auto markers = ShowChildren<MeshRenderer>(Object(), *m_MarkerPrefab, discs.size());
    for (std::size_t i = 0; i < discs.size(); ++i) {
        markers[i]->Object().Position({discs[i].Centre.x, 0.1f, discs[i].Centre.z});
        markers[i]->Object().Scale({2 * discs[i].Radius, 1, 2 * discs[i].Radius});
        markers[i]->Tint = i == highlighted ? m_Highlight : m_Color;
    }
}
