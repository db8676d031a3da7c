#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// Runs routines for objects that aren't components, under ids of its own.
class CoroutineModel : public Component
{
public:
    // The first step runs before this returns. Ids count from 1.
    int InitCoroutine(Routine routine);
    // Stops the routine. An unknown id is ignored.
    void BreakeCoroutine(int id);
    // None (0) when it was never started or was broken.
    RoutineId GetCoroutine(int id) const;
    // Runs the action in this frame, after it was drawn.
    void DoActionAfterFrame(std::function<void()> action);

private:
    Routine RunAfterFrame(std::function<void()> action);

    std::unordered_map<int, RoutineId> _coroutines;
    int _baseCoroutineId = 0;
};
} // namespace Game::Models
