// The gallery shows every control, text in many scripts, cards, live models and effects: newcomers copy from it. Here,
// its pages.
#pragma once

#include "engine/core/scene_object.h"

// Several pages in one place, of which one is seen. A tab bar chooses: `ToggleGroup: { OnChange: Content.Show }`.
class Pages final : public Component
{
public:
    static void Describe(auto& type) { type.Method("Show", &Pages::Show); }

    // The children in their order, counted from 0. Comes in from the side on which its tab lies.
    void Show(int page);

    void OnCreate() override;

private:
    int m_Shown = 0;
};
