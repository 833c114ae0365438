// Writes a text of the game into the label on the same object, in the player's language:
//
//   Label: {}
//   LocalizedText: { StringID: 1091080 }
//
// What stands for {0}, {1}… in the text comes from Parameters; without any, the text stays as it stands.
#pragma once

#include "engine/core/component.h"

class UILocalizationText final : public Component
{
public:
    enum class ParameterType
    {
        GameConfig, // The field of the game's rules that the key names.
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
    void StringID(int id); // Shows the new text at once.

    void OnCreate() override { Show(); }
    void OnFieldChanged() override { Show(); }

private:
    void Show();

    int m_StringID = 0;
    std::vector<Parameter> m_Parameters;
};
