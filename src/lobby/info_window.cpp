#include "lobby/info_window.h"

#include "kit/localization.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(UIGenericInfoWindow, "InfoWindow");
REGISTER_COMPONENT(UIGenericInfoShown, "Info");

void UIGenericInfoWindow::Show(std::string_view title, std::string_view content, int preferredWidth,
                               RectTransform& where)
{
    m_Layout->Preferred.x = static_cast<float>(preferredWidth);
    m_Layout->OnFieldChanged();
    SetText(m_TitleText, title);
    SetText(m_ContentText, content);
    UIAnimatedTagWindow::Show(where);
}

void UIGenericInfoShown::ShowInfo()
{
    if (auto* window = UIWindowManager::LoadWindow<UIGenericInfoWindow>("INFO_WINDOW"))
        window->Show(WLLocalization::Get(m_TitleID), WLLocalization::Get(m_ContentID), m_PreferredWidth,
                     *RectTransform::Of(Object()));
}
