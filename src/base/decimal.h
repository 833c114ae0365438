// A number as its decimal digits: the intermediate form for rounding and formatting.
#pragma once

#include <cstdint>
#include <string>

class Decimal
{
public:
    explicit Decimal(std::int64_t value);
    explicit Decimal(std::uint64_t value);
    // The shortest round-trip digits, so that 2.675 rounds as people expect. Finite numbers only.
    explicit Decimal(float value);
    explicit Decimal(double value);

    bool IsZero() const { return m_Digits.empty(); }
    bool IsNegative() const { return m_Negative; }

    // The digit counts before and after the decimal point. Negative when zeros follow the point, or precede it.
    int WholeDigits() const { return m_Point; }
    int DecimalDigits() const { return static_cast<int>(m_Digits.size()) - m_Point; }

    // The digit with the place value 10^power.
    char DigitAt(int power) const;

    void MultiplyBy10ToThe(int power);

    // Both round halves away from zero.
    void RoundToDecimals(int count) { RoundToDigits(m_Point + count); }
    void RoundToDigits(int count);

    // Plain digits, or an exponent when the number is tiny or has more digits before the point than given.
    std::string Text(int maxWholeDigits) const;

private:
    explicit Decimal(const std::string& scientific);
    void DropTrailingZeros();

    bool m_Negative = false;
    std::string m_Digits; // neither starts nor ends with a 0; empty for zero
    int m_Point = 0;      // the decimal point follows this many digits
};
