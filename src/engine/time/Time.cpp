/*
 * Advances the clocks by one frame and answers time queries for the current application. During a
 * physics step, DeltaTime and Now read the fixed clock instead, so the same calls suit both kinds
 * of code. Game time departs from real time through the time scale and the cap in Advance.
 */
#include "engine/time/Time.h"

#include "engine/Application.h"

void Clock::Advance(double realSeconds)
{
    ++frame;
    unscaledDelta = static_cast<float>(realSeconds);
    unscaledNow += realSeconds;
    // After a long pause, game time advances by a second at most. A stepped application may take longer frames.
    const double played = Application::Current().Settings().isStepped ? realSeconds : std::min(realSeconds, 1.0);
    // At time scale 0.5, a pause of 3 s gives a delta of 0.5 when capped.
    delta = static_cast<float>(played) * timeScale;
    now += played * timeScale;
    // Moves a fifth of the way to the new delta: from 0.02, a frame of 0.12 gives 0.04.
    smoothDelta = frame == 1 ? delta : smoothDelta + (delta - smoothDelta) * 0.2f;
}

namespace
{
Clock& Current()
{
    return Application::Current().GetClock();
}
} // namespace

float Time::DeltaTime()
{
    return Current().isInPhysicsStep ? Current().fixedDelta : Current().delta;
}

float Time::UnscaledDeltaTime()
{
    return Current().unscaledDelta;
}

float Time::CappedUnscaledDeltaTime()
{
    return std::min(Current().unscaledDelta, 1.0f);
}

float Time::SmoothDeltaTime()
{
    return Current().smoothDelta;
}

double Time::Now()
{
    return Current().isInPhysicsStep ? Current().fixedNow : Current().now;
}

double Time::UnscaledNow()
{
    return Current().unscaledNow;
}

double Time::FixedNow()
{
    return Current().fixedNow;
}

double Time::RealtimeSinceStartup()
{
    return Application::Current().RealtimeSinceStartup();
}

float Time::FixedDeltaTime()
{
    return Current().fixedDelta;
}

std::int64_t Time::FrameCount()
{
    return Current().frame;
}

float Time::TimeScale()
{
    return Current().timeScale;
}

void Time::SetTimeScale(float scale)
{
    Current().timeScale = std::max(scale, 0.0f);
}
