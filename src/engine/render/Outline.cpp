/*
 * Keeps the outline registered with Drawing while it is enabled.
 */
#include "engine/render/Outline.h"

#include "engine/render/Drawing.h"

REGISTER_TYPE(Outline)

void Outline::OnEnable()
{
    Drawing::Current().Add(*this);
}

void Outline::OnDisable()
{
    Drawing::Current().Remove(*this);
}
