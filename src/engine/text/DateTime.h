#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in ticks of 100 ns. Its parts (`Hours`, `Minutes`…) are those that a clock would show, cut off
// towards zero; the totals are the whole length in one unit.
struct TimeSpan
{
    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

    std::int64_t ticks = 0;

    // Rounded to milliseconds, halves away from zero. Values out of range give the longest span; NaN throws
    // std::invalid_argument.
    static TimeSpan FromSeconds(double seconds);

    constexpr std::int64_t Days() const { return ticks / TicksPerDay; }
    constexpr int Hours() const { return static_cast<int>(ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }

    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return double(ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }

    // Written by a format like "mm\:ss": d days, h hours, m minutes, s seconds, f fractions; repeat a letter for more
    // digits. Parts without a letter are dropped, and so is the sign. Without a format: "1.02:03:04.5000000".
    std::string ToString(std::string_view format = {}) const;

    friend constexpr auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
};

// A date and time of day in ticks of 100 ns since the start of year 1. The code that uses it decides whether it is UTC
// or local time; add or subtract the zone's offset to convert.
struct DateTime
{
    static constexpr std::int64_t MaxTicks = 3'155'378'975'999'999'999; // the last one of year 9999
    static constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;

    std::int64_t ticks = 0;

    // None if the calendar has no such date.
    static std::optional<DateTime> From(
        int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);
    // Reads "2024-05-06", "2024-05-06T07:08:09.123Z", "2024-05-06 07:08+02:00" and the like. A time with "Z" or an
    // offset is returned in UTC, one without is returned unchanged.
    static std::optional<DateTime> Parse(std::string_view text);

    int Year() const;
    int Month() const;     // 1..12
    int Day() const;       // 1..31
    int DayOfWeek() const; // 0 is Sunday
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    TimeSpan TimeOfDay() const { return {ticks % TimeSpan::TicksPerDay}; }
    DateTime Date() const { return {ticks - ticks % TimeSpan::TicksPerDay}; }

    // Written by a format like "dd.MM.yy" or "h:mm:ss": d day, M month, y year, H hour of 24, h hour of 12, m minute, s
    // second, f fraction, tt AM or PM; ddd, dddd, MMM, MMMM give English names. Other characters are copied, and so are
    // those in quotes or after a backslash. Without a format: "05/06/2024 07:08:09".
    std::string ToString(std::string_view format = {}) const;

    // The form in which saves store a local date: UTC ticks in 62 bits, top bit set. Both functions work on UTC;
    // reading returns none for -1, which means unset, and for invalid values.
    std::int64_t ToSaved() const;
    static std::optional<DateTime> FromSaved(std::int64_t saved);

    friend constexpr auto operator<=>(const DateTime&, const DateTime&) = default;
};

// Results out of range stop at its end.
TimeSpan operator+(TimeSpan a, TimeSpan b);
TimeSpan operator-(TimeSpan a, TimeSpan b);
DateTime operator+(DateTime date, TimeSpan span);
DateTime operator-(DateTime date, TimeSpan span);
TimeSpan operator-(DateTime a, DateTime b);
