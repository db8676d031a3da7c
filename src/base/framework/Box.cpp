/*
 * Lets fields handle a box's whole size, kept as half extents.
 */
#include "base/framework/Box.h"

#include "engine/object/Fields.h"

void Box::Describe(Fields& fields)
{
    Vector3 size = Size();
    fields("center", center);
    fields("size", size);
    extents = size * 0.5f;
}
