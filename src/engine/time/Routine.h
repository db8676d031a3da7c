#pragma once

#include "engine/object/Object.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <string_view>

class AsyncOperation;
class Component;
class GameObject;

using RoutineId = int; // from 1, never reused; 0 = none

// What a running routine waits for, for the scheduler.
struct RoutineWait
{
    enum class Kind : char
    {
        Frame,
        EndOfFrame,
        PhysicsStep,
        Time,
        RealTime,
        Condition,
    };
    Kind kind = Kind::Frame;
    std::int64_t since = -1; // the frame in which the wait began
    double until = 0;
    const std::function<bool()>* condition = nullptr;
};

struct RunningRoutine;

// A function that runs over many frames: a member function of an Object that returns Routine and uses co_await with
// NextFrame(), EndOfFrame(), PhysicsStep(), Seconds(2), RealSeconds(2), Until(condition), or another routine.
//     Routine Door::Open() { co_await Seconds(0.5f); SetOpen(true); }
// Start it by StartRoutine(Open()). It never resumes once its object is gone. Take arguments by value.
class Routine
{
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : _handle(handle) {}
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine();

    // For use in another routine: runs this one to its end, within the same frame if possible.
    bool await_ready() const noexcept { return false; }
    Handle await_suspend(Handle outer) noexcept;
    void await_resume() const;

private:
    friend class RoutineScheduler;
    Handle _handle;
};

struct Routine::promise_type
{
    template <class Owner, class... Args>
    promise_type(const Owner& self, const Args&...) : owner(self.GetLife()->object, self.GetLife())
    {
    }

    struct Ending
    {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) const noexcept;
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    Ending final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { error = std::current_exception(); }

    Ref<Object> owner;
    RunningRoutine* running = nullptr;
    promise_type* outer = nullptr;
    std::exception_ptr error;
};

template <class Owner, class... Args>
struct std::coroutine_traits<Routine, Owner, Args...>
{
    static_assert(
        std::is_base_of_v<Object, std::remove_cvref_t<Owner>>, "a routine is a member of an Object, not a lambda");
    static_assert((!std::is_reference_v<Args> && ...), "a routine outlives its call: take arguments by value");
    using promise_type = Routine::promise_type;
};

struct WaitBase
{
    bool await_ready() const noexcept { return false; }
    void await_resume() const noexcept {}

protected:
    static void Wait(
        Routine::Handle routine, RoutineWait::Kind kind, double seconds = 0,
        const std::function<bool()>* condition = nullptr);
};

struct NextFrame : WaitBase
{
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::Frame); }
};
struct EndOfFrame : WaitBase // after the frame was drawn
{
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::EndOfFrame); }
};
struct PhysicsStep : WaitBase
{
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::PhysicsStep); }
};
struct Seconds : WaitBase // of game time; with 0 or less it ends in the next frame
{
    explicit Seconds(float value) : seconds(value) {}
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::Time, seconds); }
    float seconds;
};
struct RealSeconds : WaitBase // whatever the time scale
{
    explicit RealSeconds(float value) : seconds(value) {}
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::RealTime, seconds); }
    float seconds;
};
struct Until : WaitBase // checked once a frame, from the next one on
{
    explicit Until(std::function<bool()> value) : condition(std::move(value)) {}
    explicit Until(std::shared_ptr<AsyncOperation> operation);
    void await_suspend(Routine::Handle routine) const { Wait(routine, RoutineWait::Kind::Condition, 0, &condition); }
    std::function<bool()> condition;
};

// Runs all routines of the application, in the order they were started.
class RoutineScheduler
{
public:
    RoutineScheduler();
    ~RoutineScheduler();

    // The routine ends when its host is deactivated. Without a host, it ends by itself, by Stop, or with its object.
    RoutineId Start(Routine routine, Component* host = nullptr);
    void Stop(RoutineId id);
    void StopAll(const Component& host);
    void StopAll(GameObject& object);
    bool IsRunning(RoutineId id) const;
    int Count() const { return static_cast<int>(_running.size()); }

    void RunFrame();
    void RunPhysicsStep();
    void RunEndOfFrame();

private:
    template <class Condition>
    void Run(Condition isDue);
    void Step(RunningRoutine& running);
    void End(RunningRoutine& running);
    void Sweep();

    std::vector<std::unique_ptr<RunningRoutine>> _running;
    int _depth = 0;
    bool _hasEnded = false;
    RoutineId _lastId = 0;
};
