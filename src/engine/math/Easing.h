#pragma once

#include "engine/object/Enumeration.h"

// How a movement spreads over its time.
NAMED_ENUM(
    Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuint, OutQuint,
    OutBack,    // shoots a little past its end and comes back
    OutElastic, // swings about its end
    Default = 2)

// The share of the way covered after a share of the time. Exactly 0 at time 0 and before, exactly 1 at 1 and after.
float Evaluate(Ease ease, float time);
