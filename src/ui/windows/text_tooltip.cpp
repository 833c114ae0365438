/*
 * Sets the tooltip's text before its base class shows the window.
 */
#include "ui/windows/text_tooltip.h"

REGISTER_COMPONENT(UIMessagePopupWindow, "PopupWindow");

void UIMessagePopupWindow::Show(RectTransform& tagTo, std::string_view message)
{
    Assign(message);
    UIAnimatedTagWindow::Show(tagTo);
}
