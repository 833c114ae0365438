/*
 * Turns the strategy tables into data that can be run without resolving rows again. For each
 * StrategySetting row it resolves the referenced conditions and positions into callables, collects
 * a line for each reference it can't resolve, and stores the result under the row's serial number
 * for FindStrategy.
 */
#include "simulation/units/opponent/strategy_book.h"

#include "base/format.h"
#include "coreobjects/global_enum.h"
#include "datacenters/data_center.h"
#include "simulation/stable_sort.h"
#include "simulation/units/opponent/strategy_conditions.h"
#include "simulation/units/opponent/strategy_positions.h"
#include "simulation/units/opponent/strategy_usage.h"

namespace {

using CoreObjects::StrategyCondition;
using CoreObjects::StrategyPosition;
using CoreObjects::StrategySetting;

StrategyData CompileStrategy(const StrategySetting& row, std::vector<std::string>& faults)
{
    const auto fault = [&](std::string_view message, int value) {
        faults.push_back(Format(message, row.ID().CombinedID(), value));
    };
    // Codes are shifted by one, with 0 meaning any race, so MAX itself is accepted.
    const auto isRace = [](int code) { return code >= 0 && code <= static_cast<int>(KSGlobalEnum::RACE_TYPE::MAX); };

    StrategyData data{row.AILevel(), row.SelfRace(), row.EnemyRace(), row.MaxPriority(), {}, {}};
    if (!isRace(data.SelfRace))
        fault("WLStrategy [{0}] SelfRace[{1}] Miss...", data.SelfRace);
    if (!isRace(data.EnemyRace))
        fault("WLStrategy [{0}] EnemyRace[{1}] Miss...", data.EnemyRace);

    for (int slot = 1; slot <= 6; ++slot) {
        const int serial = row.ConditionID(slot);
        // A serial of 0 marks an unused slot and passes silently. A negative or unresolvable
        // serial adds a fault and no condition.
        if (const StrategyCondition* const condition = serial > 0 ? StrategyCondition::Resolve(serial) : nullptr)
            data.Conditions.push_back(CreateStrategyCond(*condition));
        else if (serial != 0)
            fault("WLStrategy [{0}] CreateStrategyCond[{1}] Miss...", serial);
    }

    for (const StrategySetting::Usage& slot : row.Usages()) {
        if (slot.IsEmpty())
            continue;
        // FindUsageKind returns an entry of a static table, so the pointer stays valid for the
        // life of the program.
        UsageData usage{&FindUsageKind(slot.Type), slot.CardID, slot.Priority, slot.Weight, {}};
        const int serial = slot.PositionID;
        // Without a resolved row Position stays empty, which DeployCard takes as nothing to play.
        if (const StrategyPosition* const position = serial > 0 ? StrategyPosition::Resolve(serial) : nullptr)
            usage.Position = CreateStrategyPos(*position, faults);
        else if (serial != 0)
            fault("WLStrUsageCardDelop [{0}] CreateStrategyPos[{1}] Miss...", serial);
        data.Usages.push_back(std::move(usage));
    }
    // Stability keeps the slot order among equal priorities: 1, 3, 3 becomes 3, 3, 1 with the two
    // 3s in their original order.
    StableSort(data.Usages, [](const UsageData& a, const UsageData& b) { return a.Priority > b.Priority; });
    return data;
}

} // namespace

StrategyBook::StrategyBook(std::vector<std::string>& faults)
{
    // If two rows share a serial number, the later one replaces the earlier.
    for (const StrategySetting* const row : SheetRows<StrategySetting>())
        m_Strategies[row->SerialNumber()] = CompileStrategy(*row, faults);
}

const StrategyData* StrategyBook::FindStrategy(std::int64_t serial) const
{
    const auto found = m_Strategies.find(serial);
    return found == m_Strategies.end() ? nullptr : &found->second;
}
