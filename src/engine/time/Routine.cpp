/*
 * Runs coroutines that stretch over many frames. Start makes a record for a routine and steps it
 * to its first wait; afterwards RunFrame, RunPhysicsStep and RunEndOfFrame resume it when the wait
 * in its record is due. Routines that await each other share one record, whose `current` moves
 * inwards with each await and back outwards when an inner routine ends. Ending only sets flags:
 * Sweep destroys the coroutine frames once `_depth` is back at 0, so no step loses the frame it
 * runs in.
 */
#include "engine/time/Routine.h"

#include "engine/log/Log.h"
#include "engine/object/Types.h"
#include "engine/scene/GameObject.h"
#include "engine/time/AsyncOperation.h"
#include "engine/time/Time.h"

// The promises keep raw pointers to this record, so it has its own allocation and stays in place
// while `_running` grows.
struct RunningRoutine
{
    RoutineId id = 0;
    Routine routine;
    Routine::Handle current; // the innermost routine of those that await each other
    Ref<Component> host;
    Ref<GameObject> hostObject;
    RoutineWait wait;
    bool isStepping = false;
    bool hasEnded = false;
};

Routine::~Routine()
{
    if (_handle)
        _handle.destroy();
}

// Returning the inner handle resumes that routine at once, without a return to the scheduler. Both
// share one record, so a wait inside the inner routine suspends the whole chain.
Routine::Handle Routine::await_suspend(Handle outer) noexcept
{
    promise_type& inner = _handle.promise();
    inner.outer = &outer.promise();
    inner.running = outer.promise().running;
    inner.running->current = _handle;
    return _handle;
}

void Routine::await_resume() const
{
    if (_handle.promise().error)
        std::rethrow_exception(_handle.promise().error);
}

std::coroutine_handle<> Routine::promise_type::Ending::await_suspend(Handle ended) const noexcept
{
    const promise_type& inner = ended.promise();
    // The outermost routine has nobody to continue, so control returns to the `resume()` call in
    // Step.
    if (!inner.outer)
        return std::noop_coroutine();
    inner.running->current = Handle::from_promise(*inner.outer);
    if (!inner.outer->owner || inner.running->hasEnded)
        return std::noop_coroutine(); // the scheduler ends it
    return inner.running->current;
}

void WaitBase::Wait(
    Routine::Handle routine, RoutineWait::Kind kind, double seconds, const std::function<bool()>* condition)
{
    const double now = kind == RoutineWait::Kind::RealTime ? Time::UnscaledNow() : Time::Now();
    // Seconds(0.5f) at time 10 in frame 100 is due at 10.5 and first checked in frame 101. The
    // condition isn't copied: it lives in the awaiter, which the suspended coroutine keeps.
    routine.promise().running->wait = {kind, Time::FrameCount(), now + seconds, condition};
}

Until::Until(std::shared_ptr<AsyncOperation> operation) : condition([operation] { return operation->IsDone(); }) {}

RoutineScheduler::RoutineScheduler() = default;
RoutineScheduler::~RoutineScheduler() = default;

RoutineId RoutineScheduler::Start(Routine routine, Component* host)
{
    const Routine::Handle handle = routine._handle;
    auto& running = *_running.emplace_back(new RunningRoutine{++_lastId, std::move(routine), handle, host, {}, {}});
    if (host)
    {
        running.hostObject = host->GetGameObject();
        running.hostObject->_hostsRoutines = true;
    }
    handle.promise().running = &running;
    // Copied because Sweep frees the record if the routine has already ended in its first step.
    const RoutineId id = running.id;
    ++_depth;
    Step(running);
    --_depth;
    Sweep();
    return id;
}

void RoutineScheduler::End(RunningRoutine& running)
{
    running.hasEnded = true;
    _hasEnded = true;
}

void RoutineScheduler::Stop(RoutineId id)
{
    for (const auto& running : _running)
        if (running->id == id)
            End(*running);
    Sweep();
}

void RoutineScheduler::StopAll(const Component& host)
{
    for (const auto& running : _running)
        if (running->host.Identity() == host.GetLife())
            End(*running);
    Sweep();
}

void RoutineScheduler::StopAll(GameObject& object)
{
    // Start sets this flag, which spares objects that never hosted a routine the search.
    if (!std::exchange(object._hostsRoutines, false))
        return;
    for (const auto& running : _running)
        if (running->hostObject.Identity() == object.GetLife())
            End(*running);
    Sweep();
}

bool RoutineScheduler::IsRunning(RoutineId id) const
{
    return std::any_of(
        _running.begin(), _running.end(),
        [id](const auto& running) { return running->id == id && !running->hasEnded; });
}

void RoutineScheduler::Step(RunningRoutine& running)
{
    // One lost owner ends the whole chain, as an outer routine would otherwise continue later on a
    // destroyed object.
    for (const Routine::promise_type* routine = &running.current.promise(); routine; routine = routine->outer)
        if (!routine->owner)
            return End(running);

    // A step may itself lead to another Run, which must not resume a coroutine that isn't
    // suspended.
    running.isStepping = true;
    running.current.resume();
    running.isStepping = false;

    const Routine::Handle outermost = running.routine._handle;
    if (!outermost.done())
    {
        if (!running.current.promise().owner)
            End(running);
        return;
    }
    End(running);
    if (outermost.promise().error)
    {
        try
        {
            std::rethrow_exception(outermost.promise().error);
        }
        catch (...)
        {
            const Ref<Object>& owner = outermost.promise().owner;
            Log::Exception("A routine of " + (owner ? Types::NameOf(*owner) : "a destroyed object") + " failed: ");
        }
    }
}

template <class Condition>
void RoutineScheduler::Run(Condition isDue)
{
    ++_depth;
    const std::size_t count = _running.size(); // routines started meanwhile have made their first step
    // Goes by index, since a step may start routines and so move the vector's storage. Nothing is
    // erased meanwhile, as `_depth` is above 0.
    for (std::size_t i = 0; i < count; ++i)
    {
        RunningRoutine& running = *_running[i];
        try
        {
            if (!running.hasEnded && !running.isStepping && isDue(running.wait))
                Step(running);
        }
        catch (...)
        {
            End(running);
            Log::Exception("The condition a routine waits for failed: ");
        }
    }
    --_depth;
    Sweep();
}

void RoutineScheduler::RunFrame()
{
    const std::int64_t frame = Time::FrameCount();
    Run(
        [frame](const RoutineWait& wait)
        {
            // A wait begun in this frame is never due in it, so even Seconds(0) takes until the
            // next frame.
            if (wait.since >= frame)
                return false;
            switch (wait.kind)
            {
            case RoutineWait::Kind::Frame:
                return true;
            case RoutineWait::Kind::Time:
                return Time::Now() >= wait.until;
            case RoutineWait::Kind::RealTime:
                return Time::UnscaledNow() >= wait.until;
            case RoutineWait::Kind::Condition:
                return (*wait.condition)();
            default:
                return false;
            }
        });
}

void RoutineScheduler::RunPhysicsStep()
{
    // No frame check here: a routine that waits again is due in the next physics step, even within
    // the same frame.
    Run([](const RoutineWait& wait) { return wait.kind == RoutineWait::Kind::PhysicsStep; });
}

void RoutineScheduler::RunEndOfFrame()
{
    Run([](const RoutineWait& wait) { return wait.kind == RoutineWait::Kind::EndOfFrame; });
}

// Frees the routines that have ended, but only while none is running a step.
void RoutineScheduler::Sweep()
{
    while (_depth == 0 && _hasEnded)
    {
        _hasEnded = false;
        std::vector<std::unique_ptr<RunningRoutine>> ended; // freeing one may stop others
        for (auto& running : _running)
            if (running->hasEnded)
                ended.push_back(std::move(running));
        // The list is free of empty entries before `ended` goes out of scope, because destructors
        // run then and may call Stop.
        std::erase(_running, nullptr);
    }
}
