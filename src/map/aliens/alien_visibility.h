// Limits how many aliens of places are shown at once, and picks the next when one leaves: the rarest, then the nearest.
#pragma once

#include "kit/iks_singleton.h"

class KSPlayableAlien;

class KSPlayableVisibilityController final : public IKSSingleton<KSPlayableVisibilityController>
{
public:
    struct Rules
    {
        // "13,true,true". A part that is missing or unparsable keeps its default.
        static Rules Parse(std::string_view text);

        int MaxVisibleAliens = 13;
        bool UseClassPriority = true;
        bool UseDistPriority = true;

        friend bool operator==(const Rules&, const Rules&) = default;
    };

    void AddVisible(KSPlayableAlien& alien); // Shows it, or queues it.
    void RemoveVisible(KSPlayableAlien& alien);

private:
    void Init() override;
    void Refresh();

    Rules m_Rules;
    std::vector<Ref<KSPlayableAlien>> m_VisibleAliens, m_ReadyToVisibleAliens;
};
