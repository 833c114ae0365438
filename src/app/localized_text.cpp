#include "app/localized_text.h"

#include "base/format.h"
#include "datacenters/game_config.h"
#include "engine/ui/text/label.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UILocalizationText, "LocalizedText");

std::string UILocalizationText::Parameter::Text() const
{
    return Type == ParameterType::Const ? Key : KSGameConfigDataCenter::GConfig().getAttribute(Key).ToString();
}

void UILocalizationText::StringID(int id)
{
    if (m_StringID == id)
        return;
    m_StringID = id;
    Show();
}

void UILocalizationText::OnEnable()
{
    if (m_Locale != WLLocalization::Locale())
        Show();
}

void UILocalizationText::Show()
{
    m_Locale = WLLocalization::Locale();
    std::string text = WLLocalization::Get(m_StringID);
    if (!m_Parameters.empty()) {
        std::vector<std::string> values;
        for (const Parameter& parameter : m_Parameters)
            values.push_back(parameter.Text());
        text = FormatList(text, std::vector<FormatArg>(values.begin(), values.end()));
    }
    SetText(Object().Get<Label>(), text);
}
