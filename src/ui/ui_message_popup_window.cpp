#include "ui/ui_message_popup_window.h"

static const RegisterComponent<UIMessagePopupWindow> registered("PopupWindow");

void UIMessagePopupWindow::Show(RectTransform& tagTo, std::string_view message)
{
    Assign(message);
    UIAnimatedTagWindow::Show(tagTo);
}
