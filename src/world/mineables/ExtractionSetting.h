#pragma once

#include "engine/object/Fields.h"

namespace Sundrift
{
// The work a tool is made for, and the work a resource needs.
NAMED_ENUM(ToolPurpose, CutWood, BreakRocks, Dig)

// How much one blow of a tool takes off resources that need a certain kind of work.
struct ExtractionSetting
{
    ToolPurpose ToolID{};
    float ExtractionRate = 0;

    void Describe(Fields& fields)
    {
        fields("_toolID", ToolID);
        fields("_extractionRate", ExtractionRate);
    }
};
} // namespace Sundrift
