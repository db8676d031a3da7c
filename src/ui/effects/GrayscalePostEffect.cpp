#include "ui/effects/GrayscalePostEffect.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"

namespace Game
{
REGISTER_TYPE(GrayscalePostEffect)

void GrayscalePostEffect::SetBlend(float blend)
{
    _blend = Math::Clamp01(blend);
    if (IsActiveAndEnabled())
        Apply(_blend);
}

void GrayscalePostEffect::Apply(float blend)
{
    if (const Ref<Camera> camera = GetComponent<Camera>())
        camera->grayscale = blend;
}

void GrayscalePostEffect::Describe(Fields& fields)
{
    fields("_blend", _blend);
}
} // namespace Game
