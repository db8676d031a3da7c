#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

// Small components for building scenes.
namespace Game
{
// Prevents the screen from turning off while it is enabled.
class BlockScreenSleep : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
};

// Loads another scene in place of its own, either when it is enabled or on a call. Until that has gone, as on a slow
// machine, more calls do nothing: two games at once would block each other.
class SceneLoader : public Component
{
public:
    void OnEnable() override;
    void Load();
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    int _sceneIndex = 0;
    bool _loadOnEnable = false;
    std::shared_ptr<AsyncOperation> _load; // none before the first call
};

// Calls its event some seconds of game time after it was enabled.
class DelayedStarter : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Routine Wait();

    float _delay = 0;
    SceneEvent _onStart;
};

// Calls its event each time it is enabled.
class Starter : public Component
{
public:
    void OnEnable() override { _onEnableEvent(); }
    void Describe(Fields& fields) override { fields("onEnableEvent", _onEnableEvent); }

private:
    SceneEvent _onEnableEvent;
};
} // namespace Game
