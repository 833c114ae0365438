// Shows a localized string in the label on the same object:
//
//   Label: {}
//   LocalizedText: { StringID: 1091080 }
//
// The placeholders {0}, {1}… are filled from Parameters; without any, the text is shown verbatim.
#pragma once

#include "engine/core/component.h"

class UILocalizationText final : public Component
{
public:
    enum class ParameterType
    {
        GameConfig, // The GameConfig field that the key names.
        Const       // The key itself.
    };
    friend EnumNames Names(ParameterType) { return {"GameConfig", "Const"}; }

    struct Parameter
    {
        static void Describe(auto& type)
        {
            type.Field("Type", &Parameter::Type);
            type.Field("Key", &Parameter::Key);
        }
        std::string Text() const;

        ParameterType Type = ParameterType::GameConfig;
        std::string Key;
    };

    static void Describe(auto& type)
    {
        type.Field("StringID", &UILocalizationText::m_StringID);
        type.Field("Parameters", &UILocalizationText::m_Parameters);
    }

    int StringID() const { return m_StringID; }
    void StringID(int id); // Shows the new text immediately.

    void OnCreate() override { Show(); }
    void OnEnable() override; // The player may have changed the language.
    void OnFieldChanged() override { Show(); }

private:
    void Show();

    int m_StringID = 0;
    std::string m_Locale; // Of the text that is shown.
    std::vector<Parameter> m_Parameters;
};
