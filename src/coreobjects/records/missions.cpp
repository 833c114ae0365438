#include "coreobjects/records/missions.h"

namespace CoreObjects {

REGISTER_RECORDS(Achievement, LevelLinear, Mission, PlayableLocationsSummary);

std::vector<std::int64_t> Mission::Links() const
{
    if (NextID().empty())
        return {};
    return {NextID().First().ID};
}

} // namespace CoreObjects
