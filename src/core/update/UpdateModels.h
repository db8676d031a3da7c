#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// The engine's callbacks as events, for objects that aren't components and subscribe while they run. If a listener of a
// frame fails, the error is logged and the others still run.
namespace Game::Models
{
class GameUpdateModel : public Component
{
public:
    void Update() override { OnUpdate.RaiseGuarded("A listener of the frame failed: "); }
    Event<> OnUpdate; // once a frame
};

class GameLateUpdateModel : public Component
{
public:
    void LateUpdate() override { OnLaterUpdate.RaiseGuarded("A listener of the frame's end failed: "); }
    Event<> OnLaterUpdate; // once a frame, after all updates
};

class ApplicationCallbacksModel : public Component
{
public:
    void OnApplicationQuit() override;
    void OnApplicationFocus(bool hasFocus) override { ApplicationFocus(hasFocus); }
    void OnApplicationPause(bool isPause) override { ApplicationPause(isPause); }

    // Already true when ApplicationQuit is raised.
    bool IsApplicationQuitting() const { return _isApplicationQuitting; }
    Event<> ApplicationQuit;
    Event<bool> ApplicationFocus;
    Event<bool> ApplicationPause;

private:
    bool _isApplicationQuitting = false;
};
} // namespace Game::Models

namespace Core
{
class IUpdater
{
public:
    virtual ~IUpdater() = default;
    virtual void Tick() = 0;
};

// Calls an action at a fixed rate of game time; Tick must be called in each frame. After a long pause it calls once.
class DelayedUpdater : public Object, public IUpdater
{
public:
    // Without a delay, the first tick calls the action.
    DelayedUpdater(float updateRate, std::function<void()> onUpdate, float initialDelay = 0);
    void Tick() override;
    void SetNextTime(float wait);
    float UpdateRate;

private:
    std::function<void()> _onUpdate;
    double _timeToGo = 0;
};
} // namespace Core
