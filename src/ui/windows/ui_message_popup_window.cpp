/*
 * Fills in the message first, then opens the window at the element.
 */
#include "ui/windows/ui_message_popup_window.h"

REGISTER_COMPONENT(UIMessagePopupWindow, "PopupWindow");

void UIMessagePopupWindow::Show(RectTransform& tagTo, std::string_view message)
{
    Assign(message);
    UIAnimatedTagWindow::Show(tagTo);
}
