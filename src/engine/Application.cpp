/*
 * Runs the program frame by frame and takes it down in a fixed order. RunFrame advances the clock,
 * then gives systems, scenes and routines their turns: loads and starts, zero or more physics
 * steps, updates, animation, late updates, drawing and finally destruction. Systems are made on
 * demand through Put, and ForEachSystem calls them by ascending order and logs what they throw.
 * The constructor registers the object as the current application, and the destructor clears that
 * only after Shutdown.
 */
#include "engine/Application.h"

#include "engine/log/Log.h"

namespace
{
Application* current = nullptr;
constexpr int maxPhysicsSteps = 50; // in one frame; any time beyond them is dropped
constexpr const char* listenerFailed = "A listener of the application failed: ";
} // namespace

Application::Application(ApplicationSettings settings)
    : _settings(std::move(settings)),
      _startedAt(std::chrono::steady_clock::now())
{
    if (current)
        throw std::logic_error("there is an application already");
    // Set before the scene manager is made, so that Current() already works during its
    // construction.
    current = this;
    _scenes = std::make_unique<SceneManager>();
}

Application::~Application()
{
    Shutdown();
    FreeBuried();
    current = nullptr;
}

Application& Application::Current()
{
    if (!current)
        throw std::logic_error("no application is running");
    return *current;
}

bool Application::Exists()
{
    return current != nullptr;
}

double Application::RealtimeSinceStartup() const
{
    if (_settings.isStepped)
        return _clock.unscaledNow;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - _startedAt).count();
}

System* Application::Find(TypeId type) const
{
    for (const Entry& entry : _systems)
        if (entry.type == type)
            return entry.system.get();
    return nullptr;
}

// Rebuilds _byOrder from scratch, because push_back may move the entries it points to. The stable
// sort keeps systems of equal order in the order they were made.
System& Application::Put(TypeId type, std::unique_ptr<System> system, int order)
{
    System& made = *system;
    _systems.push_back({type, order, std::move(system)});
    _byOrder.clear();
    for (const Entry& entry : _systems)
        _byOrder.push_back(&entry);
    std::stable_sort(
        _byOrder.begin(), _byOrder.end(), [](const Entry* a, const Entry* b) { return a->order < b->order; });
    return made;
}

template <class Call>
void Application::ForEachSystem(Call call)
{
    for (std::size_t i = 0; i < _byOrder.size(); ++i)
    {
        System& system = *_byOrder[i]->system;
        try
        {
            call(system);
        }
        catch (...)
        {
            Log::Exception("A part of the engine failed: ");
        }
        // Finds the current system again by its own address, which stays the same when entries
        // move. If a call at index 1 adds a system with a lower order, the current one is now at
        // 2, and i follows it there; otherwise it would be called twice.
        while (_byOrder[i]->system.get() != &system)
            ++i; // the call has made others, which come before it
    }
}

void Application::RunFrame(double realSeconds)
{
    _clock.Advance(realSeconds);
    ForEachSystem([](System& system) { system.BeforeFrame(); });
    _scenes->RunLoads();
    _scenes->RunStarts();

    _physicsTime += _clock.delta;
    // Time collects until it fills a step. With a fixedDelta of 0.02, a frame of 0.015 makes no
    // step, and a second one makes one step and leaves 0.01. The small tolerance keeps rounding
    // errors from delaying a step that is due.
    for (int steps = 0; _physicsTime >= _clock.fixedDelta - 1e-6; ++steps)
    {
        if (steps == maxPhysicsSteps)
        {
            _physicsTime = 0;
            break;
        }
        _physicsTime -= _clock.fixedDelta;
        RunPhysicsStep();
    }

    // Physics steps may have added components, which should start before their first update.
    _scenes->RunStarts();
    _scenes->RunUpdate();
    _routines.RunFrame();
    ForEachSystem([](System& system) { system.Animate(); });
    _scenes->RunLateUpdate();
    ForEachSystem([](System& system) { system.Draw(); });
    _routines.RunEndOfFrame();
    _scenes->RunDestroys();
    ForEachSystem([](System& system) { system.EndFrame(); });
    FreeBuried();
}

void Application::RunPhysicsStep()
{
    // Gives each step its own moment within the frame. If now is 1.0 and 0.045 has collected,
    // steps of 0.02 run at 0.975 and 0.995.
    _clock.fixedNow = _clock.now - _physicsTime;
    _clock.isInPhysicsStep = true;
    _scenes->RunFixedUpdate();
    ForEachSystem([this](System& system) { system.StepPhysics(_clock.fixedDelta); });
    _routines.RunPhysicsStep();
    _clock.isInPhysicsStep = false;
}

void Application::Run(double realSeconds, double frameSeconds)
{
    // Rounds, so that a quotient just under 60 still gives 60 frames.
    const auto frames = std::llround(realSeconds / frameSeconds);
    for (long long i = 0; i < frames && !_isQuitRequested; ++i)
        RunFrame(frameSeconds);
}

void Application::SetPaused(bool isPaused)
{
    // Stores the new state before anyone is told, so a repeated value, even from within a
    // callback, does nothing.
    if (std::exchange(_isPaused, isPaused) == isPaused)
        return;
    _scenes->ForEachRunning(
        "OnApplicationPause", [&](Component& component) { component.OnApplicationPause(isPaused); });
    OnPause.RaiseGuarded(listenerFailed, isPaused);
}

void Application::SetFocus(bool hasFocus)
{
    if (std::exchange(_hasFocus, hasFocus) == hasFocus)
        return;
    _scenes->ForEachRunning(
        "OnApplicationFocus", [&](Component& component) { component.OnApplicationFocus(hasFocus); });
    OnFocus.RaiseGuarded(listenerFailed, hasFocus);
}

void Application::Shutdown()
{
    // Marked first, so the destructor's call does nothing after an explicit Shutdown.
    if (std::exchange(_isShutDown, true))
        return;
    if (_isQuitRequested)
        OnLeave.RaiseGuarded(listenerFailed);
    _isQuitting = true;
    _scenes->ForEachRunning("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
    OnQuit.RaiseGuarded(listenerFailed);
    _scenes->UnloadAll();
    ForEachSystem([](System& system) { system.Stop(); });
    // All systems have been stopped before the first one goes. The newest goes first, and _byOrder
    // is emptied because it points into _systems.
    while (!_systems.empty())
    {
        _byOrder.clear();
        std::unique_ptr<System> last = std::move(_systems.back().system);
        last->Die();
        _systems.pop_back();
    }
}
