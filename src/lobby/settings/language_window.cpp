#include "lobby/settings/language_window.h"

#include "app/login_helpers.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/small_tables.h"
#include "kit/localization.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UILanguageWindow, "LanguageWindow");

std::string UILanguageWindow::NameOf(std::string_view locale)
{
    constexpr int LanguageNameText = 1001021;
    const auto* const names = CoreObjects::String::Resolve(LanguageNameText);
    return names ? names->getAttribute(locale).As<std::string>() : "";
}

void UILanguageWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    std::erase_if(m_Keys, [](const std::string& key) { return NameOf(key).empty(); });
    const auto options = ShowChildren<Toggle>(m_Options->Object(), *m_OptionPrefab, m_Keys.size());
    for (std::size_t i = 0; i < options.size(); ++i) {
        options[i]->Object().Name(m_Keys[i]);
        options[i]->Object().GetInChildren<Label>().at(0)->Text(NameOf(m_Keys[i]));
    }
    m_Options->OnChange.Add(*this, [this](int id) { OnLanguageChange(id); });
}

void UILanguageWindow::Show()
{
    UIAnimatedWindow::Show();
    ResetToggle();
}

void UILanguageWindow::ResetToggle()
{
    if (const auto current = std::ranges::find(m_Keys, WLLocalization::LocaleOfTexts()); current != m_Keys.end())
        m_Options->Select(static_cast<int>(current - m_Keys.begin()));
}

void UILanguageWindow::OnLanguageChange(int id)
{
    if (id >= 0 && m_Keys[id] != WLLocalization::LocaleOfTexts())
        StartTask(CoLanguageChange(m_Keys[id]));
}

Routine UILanguageWindow::CoLanguageChange(std::string lang)
{
    constexpr int QuestionText = 1001022;
    const std::string question = WLLocalization::Get(QuestionText), yes = WLClientAssistant::OKButton(),
                      no = WLLocalization::Get(KSGlobalString::CANCEL);
    if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1) {
        ResetToggle();
        co_return;
    }
    Close();
    WLLocalization::Locale(lang);
    WLModuleManager::Instance->LoadModuleOrTraining(WLModuleManager::LOBBY);
}
