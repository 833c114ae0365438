// A small window that pops up next to a UI element, about as wide as the element. It closes with the element, such as
// one in a window that closes by itself at midnight.
#pragma once

#include "ui/windows/generic_window.h"

struct MinMaxValue
{
    static void Describe(auto& type)
    {
        type.Field("Min", &MinMaxValue::Min);
        type.Field("Max", &MinMaxValue::Max);
    }
    float Min = 1, Max = 1;
};

class UIAnimatedTagWindow : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Frame", &UIAnimatedTagWindow::m_TagFrame);
        type.Field("InnerWindow", &UIAnimatedTagWindow::m_InnerWindow);
        type.Field("Scale", &UIAnimatedTagWindow::m_Scale);
    }

    using UIGenericWindow::Show;
    void Show(RectTransform& tagTo);

    void OnUpdate() override;

protected:
    Routine OnFade(bool isOpen) override;

private:
    void PlaceFrame();
    void AdjustInnerWindowRect(Rect& rect, const Rect& tag) const;

    Ref<RectTransform> m_TagFrame; // The visible frame, positioned by its centre.
    bool m_InnerWindow = true;     // The frame stays inside the window.
    MinMaxValue m_Scale;           // The frame's scale limits when matching the element's width.

    float m_CurrentSize = 1;
    Ref<RectTransform> m_CurrentTagTo;
};
