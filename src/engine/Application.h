#pragma once

#include "engine/math/Random.h"
#include "engine/object/Event.h"
#include "engine/scene/Scene.h"
#include "engine/time/Routine.h"
#include "engine/time/Time.h"

#include <chrono>
#include <filesystem>

// A part of the engine that lives as long as the application: physics, input, UI … Application::Get<T>() makes it on
// first use. Each frame calls the methods that it overrides; systems with a lower T::Order go first.
class System : public Object
{
public:
    virtual void BeforeFrame() {}                  // input of the frame
    virtual void StepPhysics(float /*seconds*/) {} // after the components' FixedUpdate; physics reports contacts here
    virtual void Animate() {}                      // after updates and routines
    virtual void Draw() {}                         // after all LateUpdates
    virtual void EndFrame() {}                     // after end-of-frame routines
    virtual void Stop() {}                         // play has ended; all systems still exist
};

struct ApplicationSettings
{
    std::filesystem::path dataFolder = "data";
    std::filesystem::path saveFolder = "save";
    bool isStepped = false; // the real-time clock advances only in RunFrame, as tests need
};

// The running program: it owns the clocks, the scenes, the routines and the engine's systems. One at a time.
class Application
{
public:
    explicit Application(ApplicationSettings settings = {});
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;
    static Application& Current(); // throws when there is none
    static bool Exists();

    // Runs one frame that covers this much real time.
    void RunFrame(double realSeconds = 1.0 / 60);
    // Runs frames until this much real time has passed.
    void Run(double realSeconds, double frameSeconds = 1.0 / 60);

    template <class T>
    T& Get()
    {
        if (System* const system = Find(&TypeKey<T>))
            return static_cast<T&>(*system);
        return static_cast<T&>(Put(&TypeKey<T>, std::make_unique<T>(), OrderOf<T>()));
    }

    const ApplicationSettings& Settings() const { return _settings; }
    Clock& GetClock() { return _clock; }
    SceneManager& Scenes() { return *_scenes; }
    double RealtimeSinceStartup() const;
    RoutineScheduler& Routines() { return _routines; }
    Random& GetRandom() { return _random; } // the one shared source of chance

    Event<bool> OnPause;
    Event<bool> OnFocus;
    Event<> OnLeave; // the player asked to quit; all scenes still exist
    Event<> OnQuit;
    void SetPaused(bool isPaused);
    void SetFocus(bool hasFocus);
    // Asks the program to end: after this frame the quit listeners run and all scenes are unloaded.
    void Quit() { _isQuitRequested = true; }
    bool IsQuitRequested() const { return _isQuitRequested; }
    // True from just before the quit listeners run.
    bool IsQuitting() const { return _isQuitting; }
    // Ends play now; the destructor does so if nobody has called it.
    void Shutdown();

private:
    template <class T>
    static constexpr int OrderOf()
    {
        if constexpr (requires { T::Order; })
            return T::Order;
        else
            return 0;
    }
    System* Find(TypeId type) const;
    System& Put(TypeId type, std::unique_ptr<System> system, int order);
    template <class Call>
    void ForEachSystem(Call call);
    void RunPhysicsStep();

    struct Entry
    {
        TypeId type;
        int order;
        std::unique_ptr<System> system;
    };

    ApplicationSettings _settings;
    Clock _clock;
    Random _random;
    RoutineScheduler _routines;
    std::unique_ptr<SceneManager> _scenes;
    std::vector<Entry> _systems; // in the order they were made
    std::vector<const Entry*> _byOrder;
    std::chrono::steady_clock::time_point _startedAt;
    double _physicsTime = 0;
    bool _hasFocus = true;
    bool _isPaused = false;
    bool _isQuitRequested = false;
    bool _isQuitting = false;
    bool _isShutDown = false;
};
