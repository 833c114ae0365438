#include "engine/ui/controls/input_field_caret.h"

#include "engine/core/world.h"

#include <algorithm>
#include <cmath>

CaretMark& CaretMark::Make(Label& label)
{
    SceneObject& object = World::Current().Create("Caret", &label.Object());
    auto& mark = object.Add<CaretMark>();
    mark.Transform().AnchorPreset("stretch");
    mark.Hits(false);
    mark.m_Label = label;
    return mark;
}

void CaretMark::Show(std::size_t anchor, std::size_t caret, const Color& selectionTint)
{
    m_Anchor = anchor;
    m_Caret = caret;
    m_SelectionTint = selectionTint;
    m_Shown = Time::Unscaled();
    m_Lit = true;
    LookChanged();
}

void CaretMark::Blink(float rate)
{
    const bool lit = std::fmod((Time::Unscaled() - m_Shown) * rate, 1.0) < 0.5;
    if (std::exchange(m_Lit, lit) != lit)
        LookChanged();
}

void CaretMark::Build(GraphicMesh& mesh)
{
    const Label* label = m_Label.Get();
    if (!label)
        return;
    const Rect room = Transform().Area();
    const auto add = [&](Rect area, const Color& color) {
        area.Min += room.Min + label->Scroll();
        if (const Rect shown = area.Intersection(room); !shown.Empty())
            mesh.AddQuad(shown, {}, color);
    };
    for (const Rect& area : label->Block().AreasOf(std::min(m_Anchor, m_Caret), std::max(m_Anchor, m_Caret)))
        add(area, m_SelectionTint);
    if (m_Lit) {
        constexpr float width = 3;
        Rect caret = label->Block().CaretAt(m_Caret);
        // Keeps it inside the rectangle, even at the very edge.
        caret.Min.x =
            std::clamp(caret.Min.x - width / 2 + label->Scroll().x, 0.0f, room.Size.x - width) - label->Scroll().x;
        caret.Size.x = width;
        add(caret, label->Tint());
    }
}
