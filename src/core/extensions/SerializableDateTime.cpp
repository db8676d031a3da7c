/*
 * Converts between DateTime and six plain integers, which Describe lists by name. DateTime()
 * corrects the stored fields themselves, so they stay changed after the call.
 */
#include "core/extensions/SerializableDateTime.h"

SerializableDateTime::SerializableDateTime(struct DateTime date)
    : hour(date.Hour()),
      minute(date.Minute()),
      second(date.Second()),
      day(date.Day()),
      month(date.Month()),
      year(date.Year())
{
}

DateTime SerializableDateTime::DateTime()
{
    hour = std::clamp(hour, 0, 23);
    minute = std::clamp(minute, 0, 59);
    second = std::clamp(second, 0, 59);
    day = std::clamp(day, 1, 31);
    month = std::clamp(month, 1, 12);
    year = std::clamp(year, 1, 2100);
    // Steps back from a day that the month lacks: 31 February 2023 tries 31, 30 and 29, then
    // returns the 28th. The clamps above make sure that the loop ends.
    while (true)
    {
        if (const auto date = ::DateTime::From(year, month, day, hour, minute, second))
            return *date;
        --day;
    }
}

void SerializableDateTime::Describe(Fields& fields)
{
    fields("hour", hour);
    fields("minute", minute);
    fields("second", second);
    fields("day", day);
    fields("month", month);
    fields("year", year);
}
