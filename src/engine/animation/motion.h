// The update list of running animators and tweens. Idle ones cost nothing.
#pragma once

#include "engine/core/world.h"

class Motion
{
public:
    virtual ~Motion() = default;

    bool Moving() const { return m_Moving; }

    // Whether it ignores the time scale.
    bool Unscaled() const { return m_Unscaled; }
    void Unscaled(bool unscaled);

protected:
    // Once a frame, with the time since the last call.
    virtual void Advance(float seconds) = 0;

    void Rest() { m_Moving = false; }

private:
    friend class Motions;
    double Now() const;

    double m_Last = 0;
    bool m_Moving = false;
    bool m_Listed = false;
    bool m_Unscaled = false;
};

// Steps the motions of a world in start order, so the later one wins when two write the same field.
class Motions final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Animation;

    // Runs it until it is idle. No effect on one that is running.
    void Start(std::shared_ptr<Motion> motion);

    const std::vector<std::shared_ptr<Motion>>& List() const { return m_Motions; }

    void Frame() override;

private:
    std::vector<std::shared_ptr<Motion>> m_Motions;
};
