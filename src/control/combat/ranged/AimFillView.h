#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

class Image;

// The crosshair's ring, which closes while the weapon is drawn.
class AimFillView : public Component
{
public:
    void SetFill(float fill); // from 1 on the weapon is ready
    void Describe(Fields& fields) override;

private:
    Ref<Image> fillImage;
    Color fillingColor{1, 235 / 255.0f, 4 / 255.0f, 1};
    Color filledColor{0, 1, 0, 1};
};
