#include "datacenters/word_filters.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "coreobjects/records/small_tables.h"
#include "datacenters/data_center.h"

#include <algorithm>
#include <clocale>
#include <cwctype>
#include <list>
#include <regex.h>

namespace KSFilterWordDataCenter {

static SheetIndex s_Keywords([] {
    std::vector<std::u32string> keywords;
    for (const auto* const row : SheetRows<CoreObjects::RegexFilter>()) {
        if (!row->Keyword().empty())
            keywords.push_back(Strings::ToCodePoints(row->Keyword()));
    }
    return keywords;
});

// Unicode-aware and locale-independent.
static std::u32string LowerCase(std::u32string text)
{
    static const locale_t s_Unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    for (char32_t& character : text)
        character = s_Unicode ? towlower_l(character, s_Unicode) : std::towlower(character);
    return text;
}

bool IsMatch(std::string_view text)
{
    const std::u32string lower = LowerCase(Strings::ToCodePoints(text));
    return std::ranges::any_of(*s_Keywords, [&](const std::u32string& word) { return lower.find(word) != lower.npos; });
}

std::string Replace(std::string_view text, std::string_view mask)
{
    const std::u32string written = Strings::ToCodePoints(text);
    const std::u32string lower = LowerCase(written);
    std::vector<bool> isMasked(written.size());
    for (const std::u32string& word : *s_Keywords) {
        for (std::size_t at = lower.find(word); at != lower.npos; at = lower.find(word, at + 1))
            std::fill_n(isMasked.begin() + static_cast<std::ptrdiff_t>(at), word.size(), true);
    }
    std::string result;
    for (std::size_t i = 0; i < written.size(); ++i)
        result += isMasked[i] ? std::string(mask) : Strings::FromCodePoints({&written[i], 1});
    return result;
}

} // namespace KSFilterWordDataCenter

namespace KSRegexFilterDataCenter {

namespace {

class Pattern
{
public:
    explicit Pattern(const std::string& source)
        : m_IsValid(regcomp(&m_Regex, source.c_str(), REG_EXTENDED | REG_ICASE) == 0)
    {
        if (!m_IsValid)
            Log::Error(Format("the word filter {0} is no regular expression", source));
    }
    ~Pattern()
    {
        if (m_IsValid)
            regfree(&m_Regex);
    }
    Pattern(const Pattern&) = delete;
    Pattern& operator=(const Pattern&) = delete;

    // The first match from a position on, as a view into the text; empty: none.
    std::string_view Find(const std::string& text, std::size_t from = 0) const
    {
        regmatch_t match;
        if (!m_IsValid || regexec(&m_Regex, text.c_str() + from, 1, &match, from > 0 ? REG_NOTBOL : 0) != 0)
            return {};
        return std::string_view(text).substr(from + match.rm_so, match.rm_eo - match.rm_so);
    }

    std::string Mask(const std::string& text) const
    {
        std::string masked;
        std::size_t done = 0;
        for (std::string_view match = Find(text); !match.empty(); match = Find(text, done)) {
            const auto at = static_cast<std::size_t>(match.data() - text.data());
            masked += text.substr(done, at - done) + "*";
            done = at + match.size();
        }
        return masked + text.substr(done);
    }

private:
    regex_t m_Regex;
    bool m_IsValid;
};

SheetIndex s_Patterns([] {
    std::map<std::string, std::list<Pattern>, std::less<>> columns;
    for (const auto* const row : SheetRows<CoreObjects::RegexFilter>()) {
        for (const auto& column : row->Schema().Elements()) {
            if (const std::string source = row->getAttribute(column.Name).ToString(); !source.empty())
                columns[column.Name].emplace_back(source);
        }
    }
    return columns;
});

const std::list<Pattern>& PatternsOf(std::string_view column)
{
    static const std::list<Pattern> none;
    const auto patterns = s_Patterns->find(column);
    return patterns == s_Patterns->end() || !s_Patterns->contains(GLOBAL) ? none : patterns->second;
}

} // namespace

bool IsRegexMatch(const std::string& text, std::string_view locale)
{
    const auto matches = [&text](const Pattern& pattern) { return !pattern.Find(text).empty(); };
    return std::ranges::any_of(PatternsOf(GLOBAL), matches) || std::ranges::any_of(PatternsOf(locale), matches);
}

std::string RegexReplace(std::string text, std::string_view locale)
{
    for (const std::string_view column : {GLOBAL, locale})
        for (const Pattern& pattern : PatternsOf(column))
            text = pattern.Mask(text);
    return text;
}

} // namespace KSRegexFilterDataCenter
