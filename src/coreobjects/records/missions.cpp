#include "coreobjects/records/missions.h"

namespace CoreObjects {

static const RegisterRecords<Achievement, LevelLinear, Mission, PlayableLocationsSummary> s_Registered;

std::vector<std::int64_t> Mission::Links() const
{
    if (NextID().empty())
        return {};
    return {NextID().First().ID};
}

} // namespace CoreObjects
