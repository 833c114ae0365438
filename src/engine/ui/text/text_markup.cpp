/*
 * Reads a tagged string in one pass into characters, a table of styles and a style index for each
 * character. Read adds text in the current style; a tag changes that by appending a style to the
 * table, so characters added earlier keep theirs. A stack of open tags remembers the style outside
 * each one for its closing tag. A tag that isn't accepted is shown as text, and StyledText::Add
 * filters what ends up in the result.
 */
#include "engine/ui/text/text_markup.h"

#include "base/numbers.h"
#include "base/plain_text.h"
#include "base/strings.h"
#include "engine/core/assets/templates.h"
#include "engine/core/reflection/codec.h"
#include "engine/ui/text/font.h"

#include <limits>

namespace {

constexpr char32_t PictureCharacter = U'\ufffc';
constexpr float MaxFontSize = 1000;
constexpr std::size_t MaxTagLength = 1000; // A link holds a URL.
constexpr std::size_t MaxNesting = 100;

// The theme is asked before the fixed list, so it can redefine a name such as "red". Without a
// result the tag is shown as text.
std::optional<Color> FindColor(std::string_view name)
{
    if (name.starts_with('#')) {
        // A malformed color value throws; that must not abort the reading of the whole text.
        try {
            Color color;
            ReadValue(color, DataNode::MakeText(std::string(name)));
            return color;
        } catch (const DataError&) {
            return std::nullopt;
        }
    }
    if (const auto color = Theme::Current()->FindColor(name))
        return color;
    constexpr std::pair<std::string_view, Color> plain[] = {
        {"white", {1, 1, 1, 1}},        {"black", {0, 0, 0, 1}},         {"red", {1, 0.25f, 0.25f, 1}},
        {"green", {0.3f, 1, 0.3f, 1}},  {"blue", {0.35f, 0.55f, 1, 1}},  {"yellow", {1, 0.9f, 0.2f, 1}},
        {"orange", {1, 0.6f, 0.1f, 1}}, {"grey", {0.5f, 0.5f, 0.5f, 1}},
    };
    for (const auto& [known, color] : plain)
        if (known == name)
            return color;
    return std::nullopt;
}

class MarkupReader
{
public:
    explicit MarkupReader(std::string_view text) : m_Rest(text) {}

    StyledText Read()
    {
        // Style 0 has no settings and must exist before the first character, since m_Style starts
        // at 0.
        m_Text.Styles.emplace_back();
        while (!m_Rest.empty()) {
            const std::size_t open = m_Rest.find('<');
            AddText(m_Rest.substr(0, open));
            if (open == std::string_view::npos)
                break;
            m_Rest.remove_prefix(open);
            // The bounded search keeps a lone '<' from pairing with a '>' far behind it.
            const std::size_t close = m_Rest.substr(0, MaxTagLength).find('>');
            if (close != std::string_view::npos && TakeTag(m_Rest.substr(1, close - 1))) {
                m_Rest.remove_prefix(close + 1);
            } else {
                // Only the '<' becomes text, and reading resumes right after it. In "1 < <b>2</b>"
                // the first '<' finds the '>' of the b tag and is rejected, but the b tag itself
                // is still recognized.
                AddText("<");
                m_Rest.remove_prefix(1);
            }
        }
        return std::move(m_Text);
    }

private:
    void AddText(std::string_view text)
    {
        for (const char32_t character : Strings::ToCodePoints(text))
            m_Text.Add(character, m_Style);
    }

    // False for an unknown tag.
    bool TakeTag(std::string_view tag)
    {
        if (tag.starts_with('/'))
            return Close(tag.substr(1));
        if (tag == "b")
            return Open("b", [](TextStyle& style) { style.Bold = true; });
        const std::size_t equals = tag.find('=');
        if (equals == std::string_view::npos)
            return false;
        const std::string_view name = Strings::Trim(tag.substr(0, equals));
        std::string_view value = Strings::Trim(tag.substr(equals + 1));
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);
        if (name == "color") {
            const auto color = FindColor(value);
            return color && Open(name, [&](TextStyle& style) { style.Tint = color; });
        }
        if (name == "size") {
            const auto size = Numbers::ParseReal(value);
            // Zero is refused because it means the label's own size in TextStyle.
            return size && *size > 0 && *size <= MaxFontSize &&
                   Open(name, [&](TextStyle& style) { style.Size = static_cast<float>(*size); });
        }
        if (name == "link")
            return Open(name, [&](TextStyle& style) { style.Link = value; });
        // The tag is split at '=', so the name includes the word before it.
        if (name == "sprite name")
            return AddPicture(value);
        if (name == "sprite") {
            const auto& pictures = TextDefaults::Get().Pictures;
            const auto index = Numbers::ParseUInt32(value);
            return index && *index < pictures.size() && AddPicture(pictures[*index]);
        }
        return false;
    }

    template <class Change> bool Open(std::string_view name, Change change)
    {
        if (m_Open.size() >= MaxNesting)
            return false;
        // A copy rather than a reference, because Use appends to the same table and may reallocate
        // it.
        TextStyle style = m_Text.Styles[m_Style];
        change(style);
        m_Open.push_back({std::string(name), m_Style});
        return Use(std::move(style));
    }

    // Closes the innermost tag of this name; those opened since stay open.
    bool Close(std::string_view name)
    {
        if (name != "b" && name != "color" && name != "size" && name != "link")
            return false;
        for (auto open = m_Open.rbegin(); open != m_Open.rend(); ++open) {
            if (open->Name != name)
                continue;
            // Only the closed property goes back to its outer value. In "<b><size=20></b>x", the x
            // loses the bold but keeps size 20.
            const TextStyle before = m_Text.Styles[open->Before];
            TextStyle style = m_Text.Styles[m_Style];
            if (name == "b")
                style.Bold = before.Bold;
            else if (name == "color")
                style.Tint = before.Tint;
            else if (name == "link")
                style.Link = before.Link;
            else
                style.Size = before.Size;
            // A reverse iterator's base is one element further on, hence the step before
            // converting it for erase.
            m_Open.erase(std::next(open).base());
            return Use(std::move(style));
        }
        return true; // An unmatched closing tag: dropped, not shown as text.
    }

    bool AddPicture(std::string_view name)
    {
        // The name becomes part of an asset path, so one that contains ".." is refused.
        if (name.find("..") != std::string_view::npos)
            return false;
        const auto picture = LoadAsset<Picture>("inline/" + std::string(name));
        if (!picture)
            return false;
        // The picture's style applies to its one character; the text behind it continues in the
        // style around it.
        const std::size_t around = m_Style;
        TextStyle style = m_Text.Styles[around];
        style.Inline = picture;
        if (!Use(std::move(style)))
            return false;
        m_Text.Add(PictureCharacter, m_Style);
        m_Style = around;
        return true;
    }

    // False when the style table is full.
    bool Use(TextStyle style)
    {
        // StyleOf holds 16-bit indexes, so the table may grow to 65536 entries, the last with
        // index 65535.
        if (m_Text.Styles.size() > std::numeric_limits<std::uint16_t>::max())
            return false;
        m_Style = m_Text.Styles.size();
        m_Text.Styles.push_back(std::move(style));
        return true;
    }

    struct OpenTag
    {
        std::string Name;
        std::size_t Before; // The style outside it.
    };
    std::string_view m_Rest;
    StyledText m_Text;
    std::vector<OpenTag> m_Open;
    std::size_t m_Style = 0;
};

} // namespace

void StyledText::Add(char32_t character, std::size_t style)
{
    // Dropped entirely, so that "\r\n" gives a single line feed.
    if (character == U'\r')
        return;
    if (character < U' ' && character != U'\n')
        character = U' '; // Tabs and other control characters have no glyph.
    // Replaced only here, after the search for tags, so this character shows as '<' but can't open
    // a tag.
    if (character == char32_t{PlainLessThan})
        character = U'<';
    Characters.push_back(character);
    StyleOf.push_back(static_cast<std::uint16_t>(style));
}

StyledText ReadMarkup(std::string_view text) { return MarkupReader(text).Read(); }

// Doesn't look for '<' at all: tags come out as ordinary characters in the one default style.
StyledText WithoutMarkup(std::string_view text)
{
    StyledText plain;
    plain.Styles.emplace_back();
    for (const char32_t character : Strings::ToCodePoints(text))
        plain.Add(character, 0);
    return plain;
}
