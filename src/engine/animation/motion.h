// What moves by itself: playing animations and tweens. Whatever is at rest isn't looked at.
#pragma once

#include "engine/core/world.h"

class Motion
{
public:
    virtual ~Motion() = default;

    bool Moving() const { return m_Moving; }

    // Follows the game's time, or goes on while that stands still.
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

// Steps the motions of a world in the order of their start: what started later has the last word on a field.
class Motions final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Animation;

    // From now on until it rests. One that moves already goes on.
    void Start(std::shared_ptr<Motion> motion);

    const std::vector<std::shared_ptr<Motion>>& List() const { return m_Motions; }

    void Frame() override;

private:
    std::vector<std::shared_ptr<Motion>> m_Motions;
};
