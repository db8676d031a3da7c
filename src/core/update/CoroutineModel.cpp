/*
 * Maps ids of its own to the engine's routine ids, so that a routine can be found or stopped by a
 * plain number. Delayed actions run as such routines too, and remove their own entry.
 */
#include "core/update/CoroutineModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CoroutineModel, Order::Model)

int CoroutineModel::InitCoroutine(Routine routine)
{
    const int id = ++_baseCoroutineId; // the first step of the routine may start others
    const RoutineId running = StartRoutine(std::move(routine));
    _coroutines.emplace(id, running);
    return id;
}

void CoroutineModel::BreakeCoroutine(int id)
{
    if (const auto found = _coroutines.extract(id))
        StopRoutine(found.mapped());
}

RoutineId CoroutineModel::GetCoroutine(int id) const
{
    const auto found = _coroutines.find(id);
    return found == _coroutines.end() ? 0 : found->second;
}

void CoroutineModel::DoActionAfterFrame(std::function<void()> action)
{
    InitCoroutine(RunAfterFrame(std::move(action)));
}

Routine CoroutineModel::RunAfterFrame(std::function<void()> action)
{
    // Still this routine's id, as InitCoroutine raised the counter just before the first step. It
    // must be read before the wait, since later starts raise the counter further.
    const int id = _baseCoroutineId;
    co_await EndOfFrame();
    _coroutines.erase(id); // no caller knows this id
    if (action)
        action();
}
} // namespace Game::Models
