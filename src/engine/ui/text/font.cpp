#include "engine/ui/text/font.h"

#include "base/log.h"

const FontFace* Font::Face(bool bold) const
{
    const FontFace* face = bold && !m_Bold.empty() ? FontFace::Open(m_Bold, m_Face) : nullptr;
    return face ? face : FontFace::Open(m_Regular, m_Face);
}

TextDefaults& TextDefaults::Get()
{
    static TextDefaults defaults;
    if (!defaults.Font) // Not read yet: the content may have been mounted since the last call.
        if (const auto yaml = Content::Read("fonts/common.yaml")) {
            try {
                ReadValue(defaults, DataNode::FromYaml(*yaml, "fonts/common.yaml"));
            } catch (const DataError& error) {
                Log::Error(error.what());
            }
        }
    return defaults;
}
