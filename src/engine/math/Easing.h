#pragma once

// How a movement spreads over its time.
enum class Ease
{
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuint,
    OutQuint,
    OutBack,    // shoots a little past its end and comes back
    OutElastic, // swings about its end
    Default = OutQuad
};

// The share of the way covered after a share of the time. Exactly 0 at time 0 and before, exactly 1 at 1 and after.
float Evaluate(Ease ease, float time);
