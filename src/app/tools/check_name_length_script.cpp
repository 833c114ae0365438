/*
 * Cuts the input field's text to the longest start that fits the limit, then strips its white
 * space.
 */
#include "app/tools/check_name_length_script.h"

#include "base/strings.h"

REGISTER_COMPONENT(CheckNameLengthScript, "CheckNameLength");

void CheckNameLengthScript::Check()
{
    // White space is removed after the cut, so it uses up width too. A text that needs no change
    // isn't assigned again.
    if (const std::string name = Strings::WithoutWhiteSpace(GetSplitName(m_SplitType)); name != m_Input->text())
        m_Input->text(name);
}

std::string CheckNameLengthScript::GetSplitName(SplitType type) const
{
    std::u32string name;
    int width = 0;
    for (const char32_t character : Strings::ToCodePoints(m_Input->text())) {
        const bool isWide =
            character > (type == SplitType::Unicode ? 255 : 127) || (type == SplitType::ASCII && character == '?');
        // With a limit of 5, "ab" and two wide characters make 1 + 1 + 2 + 2 = 6, so the last one
        // is dropped.
        width += character > 0xFFFF ? 4 : isWide ? 2 : 1; // Beyond 16 bits it counts as two wide characters.
        if (width > m_CharacterLimit)
            break;
        name += character;
    }
    return Strings::FromCodePoints(name);
}
