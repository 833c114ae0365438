/*
 * Keeps the list of fingers that are down by applying each frame's pointer inputs, in order, to
 * the touches left from the frame before. Frame has to run before others read the list; GetPinch
 * derives its values from the first two entries and their movement.
 */
#include "engine/ui/touches.h"

#include "engine/ui/screen_point.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <cmath>

REGISTER_SYSTEM(Touches);

void Touches::Frame()
{
    m_Wheel = 0;
    // A touch that ended stays for one frame, so that readers can see its release.
    std::erase_if(m_Touches, [](const Touch& touch) { return touch.Ended; });
    for (Touch& touch : m_Touches) {
        touch.Began = false;
        touch.Delta = {0, 0};
    }
    for (const PointerInput& input : World::Current().Get<Input>().Pointers()) {
        // Ended touches are passed over, so a pointer that goes up and down again within a frame
        // gets a second entry.
        const auto same = [&](const Touch& touch) { return touch.Pointer == input.Pointer && !touch.Ended; };
        const auto touch = std::ranges::find_if(m_Touches, same);
        if (input.What == PointerInput::Phase::Scroll) {
            m_Wheel += ObjectAt(input.Position) ? 0 : input.Scroll.y;
        } else if (input.What == PointerInput::Phase::Down) {
            std::erase_if(m_Touches, same); // The system swallowed the end of the last touch.
            m_Touches.push_back({.Pointer = input.Pointer,
                                 .Position = input.Position,
                                 .Began = true,
                                 .OverInterface = ObjectAt(input.Position) != nullptr});
        } else if (touch != m_Touches.end()) {
            touch->Delta += input.Position - touch->Position;
            touch->Position = input.Position;
            touch->Ended = input.What == PointerInput::Phase::Up;
        }
    }
}

std::optional<Pinch> Touches::GetPinch() const
{
    // Two entries of one pointer are not two fingers.
    if (m_Touches.size() < 2 || m_Touches[0].Pointer == m_Touches[1].Pointer)
        return std::nullopt;
    const Touch &a = m_Touches[0], &b = m_Touches[1];
    const Vec2 now = b.Position - a.Position, before = now - (b.Delta - a.Delta);
    const float distance = glm::length(now);
    // The lower bound of one pixel avoids dividing by zero. Fingers going from 10 to 20 apart give
    // a scale of 2.
    return Pinch{(a.Position + b.Position) / 2.0f, distance,
                 std::max(distance, 1.0f) / std::max(glm::length(before), 1.0f),
                 glm::degrees(std::atan2(before.x * now.y - before.y * now.x, glm::dot(before, now)))};
}
