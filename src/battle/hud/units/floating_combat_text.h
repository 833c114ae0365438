// Floating combat text. The text objects are pooled.
#pragma once

#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/text/label.h"
#include "simulation/battle_events.h"

#include <deque>

class KSFloatingCombatText final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Slot", &KSFloatingCombatText::m_SlotPrefab);
        type.Field("Colors", &KSFloatingCombatText::m_Colors);
        type.Field("Interval", &KSFloatingCombatText::m_Interval);
    }

    // Simultaneous texts are staggered, so that each can be read.
    void Show(std::string number, std::string description, ETextType type);
    // Accumulates it, and shows the sum when no other text is showing.
    void AddDamage(int damage) { m_SummedDamage += damage; }
    bool IsIdle() const;

    void OnUpdate() override;

private:
    struct Text
    {
        std::string Number, Description;
        ETextType Type;
    };
    struct Slot
    {
        Ref<Animator> Animation; // Its object is active while it plays.
        Ref<Label> Number, Description;
    };

    bool HasText() const;
    void StartNext();
    Slot& FreeSlot();

    Asset<Template> m_SlotPrefab;
    std::vector<Color> m_Colors; // by ETextType
    float m_Interval = 0.25f;

    std::vector<Slot> m_Slots;
    std::deque<Text> m_Waiting;
    int m_SummedDamage = 0;
    double m_LastStart = -1e9;
};
