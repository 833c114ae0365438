// Parses a row's numbered text columns (ScopeCond1, ScopeCond2…) while the tables are compiled. Errors are reported
// with table, row and column; nothing is parsed during a battle.
#pragma once

#include "coreobjects/core_object.h"
#include "simulation/units/skills/skill_book.h"

#include <optional>
#include <string>
#include <vector>

class Columns
{
public:
    // `name` is the columns' name without the number.
    Columns(const CoreObject& row, std::string name, const SkillBook& book, std::vector<std::string>& faults)
        : m_Row(row), m_Name(std::move(name)), m_Book(book), m_Faults(faults)
    {
    }

    std::string Text(int column) const;

    // Strict: anything but a number is an error, and reads as 0.
    int Int(int column);
    int Byte(int column);
    std::int64_t Serial(int column);
    FInt32 Real(int column);

    // Lenient: nullopt where there is no number.
    std::optional<int> TryInt(int column) const;
    std::optional<FInt32> TryReal(int column) const;
    int IntOrZero(int column) const { return TryInt(column).value_or(0); }
    FInt32 RealOrZero(int column) const { return TryReal(column).value_or(FInt32()); }
    TARGET_SIDE_TYPE Side(int column) const { return static_cast<TARGET_SIDE_TYPE>(IntOrZero(column)); }

    // Whether the columns from `first` to `last` are all filled in. If not, reports `message` with the first empty
    // one's number as {0}.
    bool Require(int first, int last, std::string_view message);

    // The filter that a column's text names; null for an empty text and "0".
    const KSScopeExcluded* Excluded(const std::string& text);

    // Rows that it finds may not be compiled yet: keep their addresses, and read them in battle.
    const SkillBook& Book() const { return m_Book; }

    template <class Record> const Record& Row() const { return static_cast<const Record&>(m_Row); }

    void Fault(std::string_view message);

private:
    template <class T> T Strict(int column, std::optional<T> value, std::string_view expected);

    const CoreObject& m_Row;
    std::string m_Name;
    const SkillBook& m_Book;
    std::vector<std::string>& m_Faults;
};

// The function that a table of kinds has for a row's type column; null for a type that it lacks.
template <class Type, class Function, std::size_t Size>
Function FindKind(const std::pair<Type, Function> (&kinds)[Size], int type)
{
    for (const auto& [kind, function] : kinds)
        if (static_cast<int>(kind) == type)
            return function;
    return nullptr;
}
