#pragma once

#include <cstdint>

// The clocks of a running application. Each frame calls Advance once for all of them; tests call it themselves.
struct Clock
{
    void Advance(double realSeconds);

    double now = 0;         // game time: grows by delta
    double unscaledNow = 0; // real time that frames have covered
    double fixedNow = 0;    // game time at the last physics step
    float delta = 0;
    float unscaledDelta = 0;
    float smoothDelta = 0;
    float timeScale = 1;
    float fixedDelta = 0.02f;
    std::int64_t frame = 0;
    bool isInPhysicsStep = false;
};

// The current application's clocks, in seconds. Inside a physics step DeltaTime is the step's.
namespace Time
{
float DeltaTime();
float UnscaledDeltaTime();
float CappedUnscaledDeltaTime(); // at most 1 s
float SmoothDeltaTime();
double Now();
double UnscaledNow();
double FixedNow();
double RealtimeSinceStartup(); // advances within a frame, unless a test steps the clock
float FixedDeltaTime();
std::int64_t FrameCount();
float TimeScale();
// 0 or more; the change applies at once, but not to the delta time of the current frame.
void SetTimeScale(float scale);
} // namespace Time
