/*
 * Reads numbered cells of a row as typed values. The strict readers pass the lenient parsers'
 * results through Strict(), which records a fault and substitutes a default value. Parsing
 * therefore goes on after an error, and one run can collect several faults in the list shared with
 * the caller.
 */
#include "simulation/units/skills/columns.h"

#include "base/format.h"
#include "base/numbers.h"

std::string Columns::Text(int column) const { return m_Row.getAttribute(m_Name + std::to_string(column)).ToString(); }

template <class T> T Columns::Strict(int column, std::optional<T> value, std::string_view expected)
{
    if (!value)
        Fault(Format("{0}{1} \"{2}\" is not {3}", m_Name, column, Text(column), expected));
    return value.value_or(T());
}

int Columns::Int(int column) { return Strict(column, TryInt(column), "a whole number"); }

int Columns::Byte(int column)
{
    const std::optional<int> value = TryInt(column);
    // Comparing an empty optional with >= 0 gives false, so text that is no number takes the same
    // path as 300: a fault, and a result of 0.
    return Strict(column, value >= 0 && value <= 255 ? value : std::nullopt, "a number from 0 to 255");
}

std::int64_t Columns::Serial(int column) { return Strict(column, Numbers::ParseInt64(Text(column)), "a serial"); }

FInt32 Columns::Real(int column) { return Strict(column, TryReal(column), "a number"); }

std::optional<int> Columns::TryInt(int column) const { return Numbers::ParseInt32(Text(column)); }

std::optional<FInt32> Columns::TryReal(int column) const
{
    const std::optional<double> value = Numbers::ParseReal(Text(column));
    if (!value)
        return {};
    return FInt32(static_cast<float>(*value));
}

bool Columns::Require(int first, int last, std::string_view message)
{
    // Stops at the first empty column, so a call reports at most one fault.
    for (int column = first; column <= last; ++column) {
        if (Text(column).empty()) {
            Fault(Format(message, column));
            return false;
        }
    }
    return true;
}

const KSScopeExcluded* Columns::Excluded(const std::string& text)
{
    // Empty text counts as serial 0, which may lack a filter without a fault. Text that is no
    // number stays nullopt, which differs from 0, and is reported.
    const std::optional<std::int32_t> serial = text.empty() ? 0 : Numbers::ParseInt32(text);
    const KSScopeExcluded* const filter = m_Book.FindExcluded(serial.value_or(0));
    if (!filter && serial != 0)
        Fault(Format("[KSScopeExcludedDataCenter] CreateSkillScopeExcluded[{0}] Miss...", text));
    return filter;
}

void Columns::Fault(std::string_view message)
{
    m_Faults.push_back(Format("{0}: {1}", m_Row.ID().CombinedID(), message));
}
