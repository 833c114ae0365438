#include "coreobjects/records/missions.h"

#include "base/format.h"

namespace CoreObjects {

static const RegisterRecords<Achievement, LevelLinear, Mission, PlayableLocationsSummary> s_Registered;

std::vector<std::int64_t> Mission::Links() const
{
    if (NextID().empty())
        return {};
    return {NextID().First().ID};
}

int Achievement::TargetOf(int level) const { return getAttribute(Format("Level{0}", level)).ToInt32(); }

int Achievement::RewardOf(int level) const { return getAttribute(Format("RewardID{0}", level)).ToInt32(); }

int Achievement::ExpOf(int level) const { return getAttribute(Format("RewardExp{0}", level)).ToInt32(); }

} // namespace CoreObjects
