/*
 * Does the arithmetic, calendar, text and saved form of dates and time spans, all held as one
 * 64-bit count of ticks. Calendar parts are worked out from the count at each call by std::chrono,
 * and From goes the opposite way. Both ToString methods hand their format to Write, which splits
 * it and calls back for each run of letters; Parse takes text apart with a Reader. Sums stop at
 * the limits instead of overflowing, and dates stay within 0..MaxTicks.
 */
#include "engine/text/DateTime.h"

#include "engine/math/Math.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace
{
constexpr std::uint64_t LocalFlag = 1ull << 63;
// The lower 62 bits; the two above them don't belong to the count.
constexpr std::uint64_t TickBits = (1ull << 62) - 1;

constexpr const char* MonthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                      "July",    "August",   "September", "October", "November", "December"};
// In the order of weekday::c_encoding, where Sunday is 0.
constexpr const char* DayNames[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

std::chrono::sys_days DayOf(DateTime date)
{
    // Counts in whole days from year 1, so that dates before 1970 aren't a special case.
    std::int64_t days = std::clamp<std::int64_t>(date.ticks, 0, DateTime::MaxTicks) / TimeSpan::TicksPerDay;
    // 1970 begins at day 719162. The last tick before it falls in day 719161, which gives -1 and
    // so December 31, 1969; dividing a negative count from 1970 would round towards zero and give
    // January 1.
    return std::chrono::sys_days(std::chrono::days(days - DateTime::UnixEpochTicks / TimeSpan::TicksPerDay));
}

std::chrono::year_month_day CalendarOf(DateTime date)
{
    return DayOf(date);
}

std::int64_t AddSaturated(std::int64_t a, std::int64_t b)
{
    std::int64_t sum;
    // A sum can overflow only if both numbers have the same sign, so the sign of a tells which
    // limit was passed.
    if (__builtin_add_overflow(a, b, &sum))
        return a < 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
    return sum;
}

std::int64_t Negate(std::int64_t ticks)
{
    // The smallest value has no positive counterpart, so it becomes the largest, one tick less.
    return ticks == std::numeric_limits<std::int64_t>::min() ? std::numeric_limits<std::int64_t>::max() : -ticks;
}

void AppendPadded(std::string& text, std::int64_t value, std::size_t digits)
{
    std::string number = std::to_string(value);
    // Longer numbers aren't cut: 123 with two digits stays 123.
    text.append(digits > number.size() ? digits - number.size() : 0, '0').append(number);
}

void AppendFraction(std::string& text, std::int64_t ticks, std::size_t digits)
{
    std::string fraction;
    // All seven digits are written first, so that leading zeros count: 1230000 ticks give
    // "1230000", and three digits of that are "123". The rest is cut off, not rounded, and more
    // than seven digits are never written.
    AppendPadded(fraction, ticks % TimeSpan::TicksPerSecond, 7);
    text += fraction.substr(0, digits);
}

// Walks a format: runs of one letter go to writePart, which returns whether it knows them; other characters are copied.
template <class WritePart>
std::string Write(std::string_view format, WritePart writePart)
{
    std::string text;
    for (std::size_t i = 0; i < format.size();)
    {
        char c = format[i];
        // The character after a backslash is copied even if it is a format letter. A backslash at
        // the very end is copied itself.
        if (c == '\\' && i + 1 < format.size())
        {
            text += format[i + 1];
            i += 2;
        }
        else if (c == '\'' || c == '"')
        {
            // Without a closing quote the rest of the format is taken as plain text.
            std::size_t end = std::min(format.find(c, i + 1), format.size());
            text += format.substr(i + 1, end - i - 1);
            i = end + 1;
        }
        else
        {
            std::size_t end = std::min(format.find_first_not_of(c, i), format.size());
            // A '%' is dropped, which lets "%d" stand for a lone "d". Separators such as ':' are
            // unknown to writePart and get copied here.
            if (!writePart(text, c, end - i) && c != '%')
                text += format.substr(i, end - i);
            i = end;
        }
    }
    return text;
}

// Takes characters off the front of a text.
struct Reader
{
    std::string_view rest;

    bool Take(char c)
    {
        bool found = !rest.empty() && rest.front() == c;
        // Removes one character or none, so a failed Take leaves the text as it was.
        rest.remove_prefix(found);
        return found;
    }

    // Needs exactly this many digits, without a sign. On failure nothing is taken from the text,
    // but number may already be changed.
    bool TakeNumber(std::size_t digits, int& number)
    {
        if (rest.size() < digits)
            return false;
        number = 0;
        for (char c : rest.substr(0, digits))
        {
            if (c < '0' || c > '9')
                return false;
            number = number * 10 + (c - '0');
        }
        rest.remove_prefix(digits);
        return true;
    }
};

// "Z", "+02:00", "-0330", "+02" or nothing.
bool TakeZone(Reader& reader, TimeSpan& offset)
{
    if (reader.Take('Z') || reader.Take('z') || reader.rest.empty())
        return true;
    int sign = reader.Take('+') ? 1 : reader.Take('-') ? -1 : 0;
    int hours = 0, minutes = 0;
    if (sign == 0 || !reader.TakeNumber(2, hours))
        return false;
    // In "+02" nothing is left after the hours, so the minutes stay 0. In "-0330" there is no
    // colon but more text, so 30 is read and the offset is minus 3.5 hours. A colon without two
    // digits after it fails.
    if ((reader.Take(':') || !reader.rest.empty()) && !reader.TakeNumber(2, minutes))
        return false;
    offset.ticks = sign * (hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute);
    return hours <= 14 && minutes < 60;
}
} // namespace

TimeSpan TimeSpan::FromSeconds(double seconds)
{
    if (seconds != seconds)
        throw std::invalid_argument("a time span can't be made of NaN");
    // The most whole milliseconds whose ticks still fit, so that the multiplication below can't
    // overflow.
    constexpr std::int64_t most = std::numeric_limits<std::int64_t>::max() / TicksPerMillisecond;
    // Spans made from seconds are whole milliseconds: 2.0625 s is 2062.5 ms and becomes 2063.
    double milliseconds = Math::RoundHalfAwayFromZero(seconds * 1000);
    return {std::clamp(Math::Truncate<std::int64_t>(milliseconds), -most, most) * TicksPerMillisecond};
}

std::string TimeSpan::ToString(std::string_view format) const
{
    // The parts are taken from the size without its sign. Only the default format writes a minus;
    // with a format of the caller's own, negative and positive spans look alike.
    TimeSpan size{ticks < 0 ? Negate(ticks) : ticks};
    if (format.empty())
    {
        std::string text = ticks < 0 ? "-" : "";
        if (size.Days() != 0)
            text += std::to_string(size.Days()) + '.';
        // Calls itself with a format that isn't empty, so it goes no deeper. Minus 1 day, 2 hours,
        // 3 minutes and 4 seconds gives "-1.02:03:04".
        return text + size.ToString(size.ticks % TicksPerSecond != 0 ? "hh:mm:ss.fffffff" : "hh:mm:ss");
    }
    return Write(
        format,
        [size](std::string& text, char part, std::size_t digits)
        {
            switch (part)
            {
            case 'd':
                AppendPadded(text, size.Days(), digits);
                return true;
            case 'h':
                AppendPadded(text, size.Hours(), digits);
                return true;
            case 'm':
                AppendPadded(text, size.Minutes(), digits);
                return true;
            case 's':
                AppendPadded(text, size.Seconds(), digits);
                return true;
            case 'f':
                AppendFraction(text, size.ticks, digits);
                return true;
            default:
                return false;
            }
        });
}

std::optional<DateTime> DateTime::From(int year, int month, int day, int hour, int minute, int second, int millisecond)
{
    auto within = [](int value, int min, int max) { return value >= min && value <= max; };
    if (!within(year, 1, 9999) || !within(month, 1, 12) || !within(day, 1, 31) || !within(hour, 0, 23) ||
        !within(minute, 0, 59) || !within(second, 0, 59) || !within(millisecond, 0, 999))
        return std::nullopt;
    std::chrono::year_month_day date{
        std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
        std::chrono::day(static_cast<unsigned>(day))};
    // The ranges above let through days that a month doesn't have, such as February 30.
    if (!date.ok())
        return std::nullopt;
    // Negative before 1970; adding UnixEpochTicks makes the sum count from year 1.
    std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
    return DateTime{
        UnixEpochTicks + days * TimeSpan::TicksPerDay + hour * TimeSpan::TicksPerHour +
        minute * TimeSpan::TicksPerMinute + second * TimeSpan::TicksPerSecond +
        millisecond * TimeSpan::TicksPerMillisecond};
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    Reader reader{text};
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    if (!reader.TakeNumber(4, year) || !reader.Take('-') || !reader.TakeNumber(2, month) || !reader.Take('-') ||
        !reader.TakeNumber(2, day))
        return std::nullopt;
    std::int64_t fraction = 0;
    TimeSpan offset;
    // A date alone is valid and means midnight. With a time, hours and minutes are required, while
    // seconds, fraction and zone may be left out.
    if (reader.Take('T') || reader.Take('t') || reader.Take(' '))
    {
        if (!reader.TakeNumber(2, hour) || !reader.Take(':') || !reader.TakeNumber(2, minute))
            return std::nullopt;
        if (reader.Take(':') && !reader.TakeNumber(2, second))
            return std::nullopt;
        if (reader.Take('.'))
        {
            int digit = 0;
            // ".25" gives 2 * 1000000 + 5 * 100000 = 2500000 ticks. After the seventh digit unit
            // is 0, so further digits are read but add nothing.
            for (std::int64_t unit = TimeSpan::TicksPerSecond / 10; reader.TakeNumber(1, digit); unit /= 10)
                fraction += digit * unit;
        }
        if (!TakeZone(reader, offset))
            return std::nullopt;
    }
    std::optional<DateTime> date = From(year, month, day, hour, minute, second);
    if (!date || !reader.rest.empty())
        return std::nullopt;
    // Leads to UTC: 12:00 at +02:00 becomes 10:00. Without a zone the time is taken as written.
    return *date + TimeSpan{fraction} - offset;
}

int DateTime::Year() const
{
    return static_cast<int>(CalendarOf(*this).year());
}

int DateTime::Month() const
{
    return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).month()));
}

int DateTime::Day() const
{
    return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).day()));
}

int DateTime::DayOfWeek() const
{
    return static_cast<int>(std::chrono::weekday(DayOf(*this)).c_encoding());
}

std::string DateTime::ToString(std::string_view format) const
{
    // Letters count by case: M is the month and m the minute, H runs from 0 to 23 and h from 1 to
    // 12. Plain words in a format need quotes, or their known letters are replaced.
    return Write(
        format.empty() ? "MM/dd/yyyy HH:mm:ss" : format,
        [this](std::string& text, char part, std::size_t digits)
        {
            // Three letters ask for the short name, such as "Mon", and four or more for the full
            // one.
            auto name = [&](const char* full) { text += digits == 3 ? std::string(full, 3) : full; };
            switch (part)
            {
            case 'd':
                digits < 3 ? AppendPadded(text, Day(), digits) : name(DayNames[DayOfWeek()]);
                return true;
            case 'M':
                digits < 3 ? AppendPadded(text, Month(), digits) : name(MonthNames[Month() - 1]);
                return true;
            case 'y':
                // 2005 gives "5" for y, "05" for yy and "2005" for yyyy.
                AppendPadded(text, digits < 3 ? Year() % 100 : Year(), digits);
                return true;
            case 'H':
                AppendPadded(text, Hour(), digits);
                return true;
            case 'h':
                // Hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 % 12 + 1 = 12, and hour 13 gives
                // 24 % 12 + 1 = 1.
                AppendPadded(text, (Hour() + 11) % 12 + 1, digits);
                return true;
            case 'm':
                AppendPadded(text, Minute(), digits);
                return true;
            case 's':
                AppendPadded(text, Second(), digits);
                return true;
            case 'f':
                AppendFraction(text, ticks, digits);
                return true;
            case 't':
                text += std::string(Hour() < 12 ? "AM" : "PM").substr(0, digits);
                return true;
            default:
                return false;
            }
        });
}

std::int64_t DateTime::ToSaved() const
{
    // The flag is the sign bit, so saved values are negative and can't be compared or used as
    // ticks before FromSaved.
    return static_cast<std::int64_t>((static_cast<std::uint64_t>(ticks) & TickBits) | LocalFlag);
}

std::optional<DateTime> DateTime::FromSaved(std::int64_t saved)
{
    // Drops the two upper bits without looking at them, so a count saved without the flag is read
    // as well.
    auto ticks = static_cast<std::int64_t>(static_cast<std::uint64_t>(saved) & TickBits);
    return ticks <= MaxTicks ? std::optional(DateTime{ticks}) : std::nullopt; // -1 is far beyond
}

TimeSpan operator+(TimeSpan a, TimeSpan b)
{
    return {AddSaturated(a.ticks, b.ticks)};
}

TimeSpan operator-(TimeSpan a, TimeSpan b)
{
    return {AddSaturated(a.ticks, Negate(b.ticks))};
}

DateTime operator+(DateTime date, TimeSpan span)
{
    // The sum is limited twice: first to 64 bits, then to the range of dates. Going past either
    // end gives the first or last date, not an error.
    return {std::clamp<std::int64_t>(AddSaturated(date.ticks, span.ticks), 0, DateTime::MaxTicks)};
}

DateTime operator-(DateTime date, TimeSpan span)
{
    return date + TimeSpan{Negate(span.ticks)};
}

TimeSpan operator-(DateTime a, DateTime b)
{
    return {AddSaturated(a.ticks, Negate(b.ticks))};
}
