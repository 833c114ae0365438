// The gallery shows every control, text in many scripts, cards, live models and effects: newcomers copy from it. Here,
// its pages.
#pragma once

#include "engine/core/scene_object.h"

// A page switcher that shows one child at a time. A tab bar chooses: `ToggleGroup: { OnChange: Content.Show }`.
class Pages final : public Component
{
public:
    static void Describe(auto& type) { type.Method("Show", &Pages::Show); }

    // By child index. The page slides in from the side of its tab.
    void Show(int page);

    void OnCreate() override;

private:
    int m_Shown = 0;
};
