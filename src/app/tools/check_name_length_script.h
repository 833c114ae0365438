// Keeps the name in an input field within a width, and free of white space. Wide characters count twice.
#pragma once

#include "engine/ui/controls/input_field.h"

class CheckNameLengthScript final : public Component
{
public:
    // Which characters are wide.
    enum class SplitType
    {
        ASCII,   // all beyond ASCII, and "?"
        GB,      // all beyond ASCII
        Unicode, // all above 255
        UTF8     // all beyond ASCII
    };
    friend EnumNames Names(SplitType) { return {"ASCII", "GB", "Unicode", "UTF8"}; }

    static void Describe(auto& type)
    {
        type.Field("Input", &CheckNameLengthScript::m_Input);
        type.Field("CharacterLimit", &CheckNameLengthScript::m_CharacterLimit);
        type.Field("SplitType", &CheckNameLengthScript::m_SplitType);
        type.Method("Check", &CheckNameLengthScript::Check);
    }

    int CharacterLimit() const { return m_CharacterLimit; }
    void CharacterLimit(int limit) { m_CharacterLimit = limit; }

    void Check(); // To be bound to the field's OnChanged.
    std::string GetSplitName(SplitType type) const;

private:
    Ref<InputFieldEx> m_Input;
    int m_CharacterLimit = 5;
    SplitType m_SplitType = SplitType::ASCII;
};
