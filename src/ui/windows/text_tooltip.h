// A text tooltip that pops up next to a UI element. A tap anywhere closes it.
#pragma once

#include "engine/ui/pointer.h"
#include "ui/windows/animated_tag_window.h"

class UIMessagePopupWindow final : public UIAnimatedTagWindow, public OnClick
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("Text", &UIMessagePopupWindow::m_Text);
    }

    void Show(RectTransform& tagTo, std::string_view message);
    void Assign(std::string_view message) { SetText(m_Text, message); }

    void Click(PointerEvent&) override { Close(); }

private:
    Ref<Label> m_Text;
};
