#include "base/dates.h"

#include "base/format.h"
#include "base/strings.h"

#include <chrono>

namespace Dates {

namespace {

// Parses a date field by field. Failed stays set after the first missing field.
struct DateParser
{
    std::string_view Left;
    bool Failed = false;

    bool Take(std::string_view oneOf)
    {
        if (Left.empty() || oneOf.find(Left.front()) == std::string_view::npos)
            return false;
        Left.remove_prefix(1);
        return true;
    }

    void Expect(std::string_view oneOf)
    {
        if (!Take(oneOf))
            Failed = true;
    }

    int Number(int minDigits, int maxDigits, int maximum)
    {
        int digits = 0;
        int number = 0;
        for (; digits < maxDigits && !Left.empty() && Left.front() >= '0' && Left.front() <= '9'; ++digits) {
            number = number * 10 + (Left.front() - '0');
            Left.remove_prefix(1);
        }
        if (digits < minDigits || number > maximum)
            Failed = true;
        return number;
    }
};

} // namespace

std::optional<std::int64_t> ParseUtc(std::string_view text)
{
    using namespace std::chrono;
    DateParser parser{Strings::Trim(text)};

    const year y(parser.Number(4, 4, 9999));
    parser.Expect("-/");
    const month m(parser.Number(1, 2, 12));
    parser.Expect("-/");
    const day d(parser.Number(1, 2, 31));
    if (parser.Failed || !year_month_day(y, m, d).ok())
        return {};
    sys_seconds time = sys_days(y / m / d);

    if (parser.Take(" T")) {
        time += hours(parser.Number(1, 2, 23));
        parser.Expect(":");
        time += minutes(parser.Number(2, 2, 59));
        if (parser.Take(":")) {
            time += seconds(parser.Number(2, 2, 59));
            if (parser.Take("."))
                parser.Number(1, 9, 999'999'999); // fractional seconds
        }
        const bool east = parser.Take("+");
        if (east || parser.Take("-")) {
            const hours zoneHours(parser.Number(2, 2, 14));
            parser.Expect(":");
            const minutes zone = zoneHours + minutes(parser.Number(2, 2, 59));
            time += east ? -zone : zone;
        } else {
            parser.Take("Z");
        }
    }
    if (parser.Failed || !parser.Left.empty())
        return {};
    return time.time_since_epoch().count();
}

static std::chrono::sys_days DayOf(std::int64_t time)
{
    return std::chrono::floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(time)));
}

std::int64_t StartOfDay(std::int64_t time) { return DayOf(time).time_since_epoch().count() * SecondsPerDay; }

int Weekday(std::int64_t time) { return static_cast<int>(std::chrono::weekday(DayOf(time)).c_encoding()); }

std::string ToText(std::int64_t time)
{
    const std::chrono::year_month_day date(DayOf(time));
    const std::int64_t seconds = time - StartOfDay(time);
    return Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), seconds / 3600,
                  seconds / 60 % 60, seconds % 60);
}

} // namespace Dates
