/*
 * Keeps one owner for each name of a kind in the database. Names are case-folded before they are
 * stored or looked up, so "Wolf" and "WOLF" share one row, and the original spelling can't be read
 * back from it.
 */
#include "server/store/unique_names.h"

#include "base/strings.h"
#include "server/store/database.h"

#include <locale>

namespace {

std::locale LocaleOfAllScripts()
{
    try {
        return std::locale("C.UTF-8");
    } catch (const std::runtime_error&) { // Then only ASCII letters have a case.
        return std::locale::classic();
    }
}

std::string FoldCase(std::string_view name)
{
    static const std::locale locale = LocaleOfAllScripts();
    std::u32string letters = Strings::ToCodePoints(name);
    // Letter by letter, so the number of letters stays the same: "ß" and "ss" remain two different
    // names.
    for (char32_t& letter : letters)
        letter = static_cast<char32_t>(std::tolower(static_cast<wchar_t>(letter), locale));
    return Strings::FromCodePoints(letters);
}

} // namespace

bool UniqueNames::Claim(std::string_view kind, std::string_view name, std::int64_t owner)
{
    // Claiming a name again that the owner already has succeeds without a write.
    if (const std::optional<std::int64_t> holder = Find(kind, name))
        return holder == owner;
    m_Database.Write("INSERT INTO names VALUES (?, ?, ?)", {std::string(kind), FoldCase(name), owner});
    return true;
}

void UniqueNames::Free(std::string_view kind, std::string_view name)
{
    m_Database.Write("DELETE FROM names WHERE kind = ? AND name = ?", {std::string(kind), FoldCase(name)});
}

std::optional<std::int64_t> UniqueNames::Find(std::string_view kind, std::string_view name) const
{
    std::optional<std::int64_t> owner;
    m_Database.Query("SELECT owner FROM names WHERE kind = ? AND name = ?", {std::string(kind), FoldCase(name)},
                     [&](Database::Row row) { owner = std::get<std::int64_t>(row[0]); });
    return owner;
}

std::vector<std::int64_t> UniqueNames::Search(std::string_view kind, std::string_view text, std::size_t count) const
{
    std::vector<std::int64_t> owners;
    // instr is case-sensitive, so the text is folded like the stored names. An owner with several
    // matching names is listed once for each.
    m_Database.Query("SELECT owner FROM names WHERE kind = ? AND instr(name, ?) ORDER BY name LIMIT ?",
                     {std::string(kind), FoldCase(text), static_cast<std::int64_t>(count)},
                     [&](Database::Row row) { owners.push_back(std::get<std::int64_t>(row[0])); });
    return owners;
}
