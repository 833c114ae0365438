#include "battle/scene/crowd_spacing.h"

#include "battle/scene/view_space.h"

void SpreadCrowd(std::span<CrowdMember* const> crowd, float seconds)
{
    constexpr float Gap = 1.2f;       // Leaves room for the bars.
    constexpr float MaxOffset = 2.5f; // Further away, a unit would seem to be out of its own reach.
    constexpr float GoldenAngle = 2.4f;
    const float push = Approach(10, seconds), pull = Approach(1.5f, seconds);

    for (std::size_t i = 0; i < crowd.size(); ++i) {
        CrowdMember& one = *crowd[i];
        for (CrowdMember* const other : crowd.subspan(i + 1)) {
            const Vec3 way = (other->Place + other->Offset - one.Place - one.Offset) * Vec3(1, 0, 1);
            const float distance = glm::length(way), overlap = one.Radius + other->Radius + Gap - distance;
            if (overlap <= 0)
                continue;
            // Those on the very same spot each leave in a direction of their own.
            const float angle = GoldenAngle * static_cast<float>(i);
            const Vec3 direction = distance > 0.01f ? way / distance : Vec3(std::cos(angle), 0, std::sin(angle));
            const Vec3 step = direction * overlap * push * (one.IsFixed || other->IsFixed ? 1 : 0.5f);
            if (!one.IsFixed)
                one.Offset -= step;
            if (!other->IsFixed)
                other->Offset += step;
        }
        one.Offset *= std::min(1 - pull, MaxOffset / std::max(glm::length(one.Offset), 0.01f));
    }
}
