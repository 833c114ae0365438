// The aliens on a turntable. One is in front, with its name, story and stats below.
#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text/label.h"

class Hangar final : public Component, public OnClick, public OnDrag
{
public:
    struct Alien
    {
        static void Describe(auto& type)
        {
            type.Field("Figure", &Alien::Figure);
            type.Field("Story", &Alien::Story);
            type.Field("Tint", &Alien::Tint);
            type.Field("Health", &Alien::Health);
            type.Field("Attack", &Alien::Attack);
            type.Field("Speed", &Alien::Speed);
        }
        Ref<Animator> Figure;
        std::string Story;
        Color Tint;
        float Health = 0, Attack = 0, Speed = 0; // Fractions of a full bar.
    };

    static void Describe(auto& type)
    {
        type.Field("Aliens", &Hangar::m_Aliens);
        type.Field("Disc", &Hangar::m_Disc);
        type.Field("Name", &Hangar::m_Name);
        type.Field("Story", &Hangar::m_Story);
        type.Field("Light", &Hangar::m_Light);
        type.Field("Health", &Hangar::m_Health);
        type.Field("Attack", &Hangar::m_Attack);
        type.Field("Speed", &Hangar::m_Speed);
        type.Field("OnTurn", &Hangar::OnTurn);
        type.Method("Show", &Hangar::Show);
        type.Method("Attack", &Hangar::AttackNow);
        type.Method("Walk", &Hangar::Walk);
    }

    Event<int> OnTurn; // With the index of the alien that comes to the front.

    void Show(int alien); // The disc rotates the shorter way.
    void AttackNow();
    void Walk(bool walk); // All of them walk in place.

    void OnCreate() override;
    void OnUpdate() override;
    void Click(PointerEvent& event) override; // A click on the view makes the front alien attack.
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

private:
    float StepAngle() const { return 360 / static_cast<float>(m_Aliens.size()); }
    void ShowTexts(const Alien& alien);

    std::vector<Alien> m_Aliens; // Clockwise around the disc.
    Ref<SceneObject> m_Disc;
    Ref<Label> m_Name, m_Story;
    Ref<Image> m_Light;
    Ref<RectTransform> m_Health, m_Attack, m_Speed; // They fill their bars from the left.

    int m_Shown = 0;
    float m_Angle = 0; // The disc's resting angle.
    float m_Grip = 0;  // The angle at which the drag began.
};
