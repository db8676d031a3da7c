#pragma once

#include "engine/text/DateTime.h"

#include <string>

namespace CustomeEditorTools
{
// Messages of the scene editor. The running game has nobody to show them to.
class EditorOutputUtil
{
public:
    static void PresentMessage(const std::string&) {}
};

// A date as plain ticks, as editor tools keep it.
struct DateTimeWraper
{
    std::int64_t ticks = 0;
    DateTimeWraper() = default;
    explicit DateTimeWraper(DateTime date) : ticks(date.ticks) {}
    DateTime Value() const { return {ticks}; }
};
} // namespace CustomeEditorTools
