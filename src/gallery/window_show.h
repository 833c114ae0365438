// Demonstrates the framework's windows, message boxes and counters.
#pragma once

#include "ui/widgets/number_tween.h"
#include "ui/windows/text_tooltip.h"

class WindowShow final : public Component
{
public:
    // The strings are the registered names. They are independent of the C++ identifiers, so
    // renaming a member doesn't change them.
    static void Describe(auto& type)
    {
        type.Field("Bubble", &WindowShow::m_Bubble);
        type.Field("Count", &WindowShow::m_Count);
        type.Method("Ask", &WindowShow::Ask);
        type.Method("Note", &WindowShow::Note);
        type.Method("Hint", &WindowShow::Hint);
        type.Method("Download", &WindowShow::Download);
        type.Method("Explain", &WindowShow::Explain);
        type.Method("Order", &WindowShow::Order);
    }

    void Ask();
    void Note();
    void Hint(std::string text);
    void Download();
    void Explain(Ref<SceneObject> tapped);
    // Takes a signed change, not a new count; the result stays within 1 to 99.
    void Order(int more);

private:
    // Static, so that the sequences use no members of a page that may be gone.
    static Routine CoAsk();
    static Routine CoDownload();

    Ref<UIMessagePopupWindow> m_Bubble;
    Ref<UINumberTween> m_Count;
    int m_Ordered = 10;
};
