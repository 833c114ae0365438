// Alpha, hit testing and interactability of a whole subtree of UI objects.
#pragma once

#include "engine/ui/rect_part.h"

class Group final : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Property("Alpha", &Group::Alpha, &Group::Alpha);
        type.Property("Hits", &Group::Hits, &Group::Hits);
        type.Property("Interactable", &Group::Interactable, &Group::Interactable);
    }

    float Alpha() const { return m_Alpha; } // Multiplies with the alpha of ancestors and descendants.
    void Alpha(float alpha);
    bool Hits() const { return m_Hits; } // False: pointers pass through to what lies behind.
    void Hits(bool hits);
    bool Interactable() const { return m_Interactable; } // False: its controls look disabled and take no input.
    void Interactable(bool interactable);
    void Show(bool show); // All three at once.

private:
    void LookChanged();
    void Join(CanvasNode& node) override;

    float m_Alpha = 1;
    bool m_Hits = true;
    bool m_Interactable = true;
};
