#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

// Small parts of which scene files are put together.
namespace Game
{
// Keeps the screen lit while it is enabled.
class BlockScreenSleep : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
};

// Goes to another scene, when it is enabled or when it is told to.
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
};

// Calls what the scene has bound, some seconds of game time after it was enabled.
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

// Calls what the scene has bound each time it is enabled.
class Starter : public Component
{
public:
    void OnEnable() override { _onEnableEvent(); }
    void Describe(Fields& fields) override { fields("onEnableEvent", _onEnableEvent); }

private:
    SceneEvent _onEnableEvent;
};
} // namespace Game
