#include "engine/animation/motion.h"

#include "engine/core/guard.h"

namespace {

REGISTER_SYSTEM(Motions);

} // namespace

double Motion::Now() const { return m_Unscaled ? Time::Unscaled() : Time::Now(); }

void Motion::Unscaled(bool unscaled)
{
    if (std::exchange(m_Unscaled, unscaled) != unscaled)
        m_Last = Now();
}

void Motions::Start(std::shared_ptr<Motion> motion)
{
    if (motion->m_Moving)
        return;
    motion->m_Moving = true;
    motion->m_Last = motion->Now();
    if (!std::exchange(motion->m_Listed, true))
        m_Motions.push_back(std::move(motion));
}

void Motions::Frame()
{
    // Motions started during the loop take their first step in the next frame.
    const std::size_t count = m_Motions.size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<Motion> motion = m_Motions[i]; // The step may start others and reallocate the list.
        if (!motion->m_Moving)
            continue;
        const double now = motion->Now();
        const auto seconds = static_cast<float>(now - std::exchange(motion->m_Last, now));
        if (!Guard("An animation ended early", [&] { motion->Advance(seconds); }))
            motion->Rest();
    }
    std::erase_if(m_Motions, [](const auto& motion) {
        motion->m_Listed = motion->m_Moving;
        return !motion->m_Moving;
    });
}
