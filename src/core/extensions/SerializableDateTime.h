#pragma once

#include "engine/object/Fields.h"
#include "engine/text/DateTime.h"

// A date and time as saved records hold it.
struct SerializableDateTime
{
    int hour = 0;
    int minute = 0;
    int second = 0;
    int day = 0;
    int month = 0;
    int year = 0;

    SerializableDateTime() = default;
    explicit SerializableDateTime(struct DateTime date);
    // Brings the parts into their ranges first. A day beyond the end of its month is the month's last.
    struct DateTime DateTime();
    void Describe(Fields& fields);
};
