// Chooses the game's language among those that have texts. A change reloads the lobby.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/ui/controls/toggle.h"
#include "ui/windows/animated_window.h"

class UILanguageWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Languages", &UILanguageWindow::m_Keys);
        type.Field("Options", &UILanguageWindow::m_Options);
        type.Field("Option", &UILanguageWindow::m_OptionPrefab);
    }

    static std::string NameOf(std::string_view locale); // The language's native name; empty if it has no texts.

    void Show();

    void OnCreate() override;

private:
    void ResetToggle();
    void OnLanguageChange(int id);
    Routine CoLanguageChange(std::string lang);

    std::vector<std::string> m_Keys; // Columns of the String records, in display order.
    Ref<ToggleGroup> m_Options;
    Asset<Template> m_OptionPrefab; // A Toggle with a Label below it.
};
