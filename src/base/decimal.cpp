#include "base/decimal.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <iterator>

namespace {

// The shortest round-trip form, as in -1.25e+05.
template <class Real> std::string ScientificText(Real value)
{
    char buffer[32];
    return {buffer, std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr};
}

} // namespace

Decimal::Decimal(std::int64_t value) : Decimal(value < 0 ? -static_cast<std::uint64_t>(value) : std::uint64_t(value))
{
    m_Negative = value < 0;
}

Decimal::Decimal(std::uint64_t value) : m_Digits(std::to_string(value)), m_Point(static_cast<int>(m_Digits.size()))
{
    DropTrailingZeros();
}

Decimal::Decimal(float value) : Decimal(ScientificText(value)) {}

Decimal::Decimal(double value) : Decimal(ScientificText(value)) {}

Decimal::Decimal(const std::string& scientific) : m_Negative(scientific[0] == '-')
{
    const std::size_t mark = scientific.find('e');
    m_Digits = scientific.substr(m_Negative, mark - m_Negative);
    std::erase(m_Digits, '.');
    m_Point = std::stoi(scientific.substr(mark + 1)) + 1;
    DropTrailingZeros();
}

char Decimal::DigitAt(int power) const
{
    const int index = m_Point - 1 - power;
    return index >= 0 && index < static_cast<int>(m_Digits.size()) ? m_Digits[index] : '0';
}

void Decimal::MultiplyBy10ToThe(int power)
{
    if (!IsZero())
        m_Point += power;
}

void Decimal::RoundToDigits(int count)
{
    if (count >= static_cast<int>(m_Digits.size()))
        return;
    const bool up = count >= 0 && m_Digits[count] >= '5';
    m_Digits.resize(std::max(count, 0));
    if (up) {
        while (!m_Digits.empty() && m_Digits.back() == '9')
            m_Digits.pop_back();
        if (m_Digits.empty()) {
            m_Digits = "1";
            ++m_Point;
        } else {
            ++m_Digits.back();
        }
    }
    DropTrailingZeros();
}

std::string Decimal::Text(int maxWholeDigits) const
{
    std::string text = m_Negative ? "-" : "";
    const int exponent = m_Point - 1;
    if (!IsZero() && (exponent < -4 || m_Point > maxWholeDigits)) {
        text += m_Digits[0];
        if (m_Digits.size() > 1)
            text.append(".").append(m_Digits, 1);
        text += exponent < 0 ? "E-" : "E+";
        if (std::abs(exponent) < 10)
            text += '0';
        return text + std::to_string(std::abs(exponent));
    }
    for (int power = std::max(exponent, 0); power >= std::min(-DecimalDigits(), 0); --power) {
        if (power == -1)
            text += '.';
        text += DigitAt(power);
    }
    return text;
}

void Decimal::DropTrailingZeros()
{
    m_Digits.erase(m_Digits.find_last_not_of('0') + 1);
    if (IsZero()) {
        m_Negative = false;
        m_Point = 0;
    }
}
