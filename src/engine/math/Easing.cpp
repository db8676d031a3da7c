/*
 * Settles both ends first, then applies one formula for each curve to times strictly between 0 and
 * 1.
 */
#include "engine/math/Easing.h"

#include "engine/math/Math.h"

float Evaluate(Ease ease, float time)
{
    // Negated so that NaN gives 0 as well.
    if (!(time > 0))
        return 0;
    if (time >= 1)
        return 1;
    float rest = 1 - time;
    switch (ease)
    {
    case Ease::Linear:
        return time;
    case Ease::InQuad:
        return time * time;
    case Ease::OutQuad:
        return 1 - rest * rest;
    case Ease::InOutQuad:
        // The halves meet at 0.5, where both give 0.5.
        return time < 0.5f ? 2 * time * time : 1 - 2 * rest * rest;
    case Ease::InCubic:
        return time * time * time;
    case Ease::OutCubic:
        return 1 - rest * rest * rest;
    case Ease::InOutCubic:
        return time < 0.5f ? 4 * time * time * time : 1 - 4 * rest * rest * rest;
    case Ease::InQuint:
        return time * time * time * time * time;
    case Ease::OutQuint:
        return 1 - rest * rest * rest * rest * rest;
    case Ease::OutBack:
        // Halfway, rest is 0.5 and the bracket about -0.35, which gives about 1.09.
        return 1 - rest * rest * (2.70158f * rest - 1.70158f);
    case Ease::OutElastic:
        // The shift 0.075 is a quarter of the period 0.3, so the sine starts at -1 and the curve
        // at 0.
        return 1 + std::exp2(-10 * time) * std::sin((time - 0.075f) * 2 * Math::Pi / 0.3f);
    }
    return time;
}
