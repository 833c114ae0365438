#include "battle/hud/units/floating_combat_text.h"

#include "engine/core/clock.h"

#include <algorithm>

REGISTER_COMPONENT(KSFloatingCombatText, "FloatingCombatText");

void KSFloatingCombatText::Show(std::string number, std::string description, ETextType type)
{
    if (number.empty() && description.empty())
        return;
    m_Waiting.push_back({std::move(number), std::move(description), type});
    StartNext();
}

bool KSFloatingCombatText::IsIdle() const { return !HasText() && m_SummedDamage == 0; }

bool KSFloatingCombatText::HasText() const
{
    return !m_Waiting.empty() ||
           std::ranges::any_of(m_Slots, [](const Slot& slot) { return slot.Animation->Object().Active(); });
}

void KSFloatingCombatText::OnUpdate()
{
    for (const Slot& slot : m_Slots) {
        if (!slot.Animation->Playing())
            SetActive(slot.Animation, false);
    }
    if (m_SummedDamage > 0 && !HasText())
        Show(std::to_string(-std::exchange(m_SummedDamage, 0)), "", ETextType::Damage);
    StartNext();
}

void KSFloatingCombatText::StartNext()
{
    // A long queue runs faster: a unit under constant fire doesn't fall behind.
    constexpr float SpeedUpThreshold = 3;
    const float interval = m_Interval / std::max(1.0f, m_Waiting.size() / SpeedUpThreshold);
    if (m_Waiting.empty() || Time::Now() - m_LastStart < interval)
        return;
    m_LastStart = Time::Now();
    const Text text = std::move(m_Waiting.front());
    m_Waiting.pop_front();

    const Slot& slot = FreeSlot();
    const auto fill = [&](Label& label, const std::string& content) {
        label.Text(content);
        label.Tint(m_Colors.at(static_cast<std::size_t>(text.Type)));
        label.Object().Active(!content.empty());
    };
    fill(*slot.Number, text.Number);
    fill(*slot.Description, text.Description);
    SetActive(slot.Animation, true);
    slot.Animation->Play(text.Type == ETextType::Critical ? "FloatingCombatText_Critical" : "FloatingCombatText");
}

KSFloatingCombatText::Slot& KSFloatingCombatText::FreeSlot()
{
    for (Slot& slot : m_Slots) {
        if (!slot.Animation->Object().Active())
            return slot;
    }
    const SceneObject& object = Instantiate(*m_SlotPrefab, &Object());
    m_Slots.push_back(
        {object.Get<Animator>(), object.Find("Number")->Get<Label>(), object.Find("Description")->Get<Label>()});
    return m_Slots.back();
}
