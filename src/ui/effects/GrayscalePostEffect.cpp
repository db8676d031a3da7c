/*
 * Clamps the blend and copies it to the current drawing; disabling clears only the drawing's
 * value, so enabling brings the blend back.
 */
#include "ui/effects/GrayscalePostEffect.h"

#include "engine/render/Drawing.h"

REGISTER_TYPE(GrayscalePostEffect)

void GrayscalePostEffect::SetBlend(float blend)
{
    _blend = std::clamp(blend, 0.0f, 1.0f);
    Drawing::Current().grayscale = _blend;
}

void GrayscalePostEffect::OnDisable()
{
    Drawing::Current().grayscale = 0;
}
