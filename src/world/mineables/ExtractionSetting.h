#pragma once

#include "engine/object/Fields.h"

namespace Sundrift
{
// What a tool is good for, and what a resource asks for.
NAMED_ENUM(ToolPurpose, CutWood, BreakRocks, Dig)

// How much one blow of a tool takes off the resources of one purpose.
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
