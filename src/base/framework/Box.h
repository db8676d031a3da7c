#pragma once

#include "engine/math/Shapes.h"

class Fields;

// A box that designers set: by its centre and its whole size.
struct Box : Bounds
{
    void Describe(Fields& fields);
};
