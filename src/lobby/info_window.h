// A tooltip with a title and a text that explains what the player has tapped. The next touch closes it.
#pragma once

#include "engine/ui/layout/layout.h"
#include "engine/ui/pointer.h"
#include "ui/windows/animated_tag_window.h"

class UIGenericInfoWindow final : public UIAnimatedTagWindow, public OnPointerDown
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("Content", &UIGenericInfoWindow::m_ContentText);
        type.Field("Layout", &UIGenericInfoWindow::m_Layout);
    }

    // The width is the text's; negative: auto-size.
    void Show(std::string_view title, std::string_view content, int preferredWidth, RectTransform& where);

    void PointerDown(PointerEvent&) override { Close(); }

private:
    Ref<Label> m_ContentText;
    Ref<LayoutItem> m_Layout; // The text's layout item.
};

// The tooltip content for this object.
class UIGenericInfoShown final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("TitleID", &UIGenericInfoShown::m_TitleID);
        type.Field("ContentID", &UIGenericInfoShown::m_ContentID);
        type.Field("PreferredWidth", &UIGenericInfoShown::m_PreferredWidth);
        type.Method("ShowInfo", &UIGenericInfoShown::ShowInfo);
    }

    void ShowInfo();

private:
    int m_TitleID = 0, m_ContentID = 0; // String records.
    int m_PreferredWidth = -1;
};
