#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/SceneEvent.h"

class GameEventListener;

// An event that is an asset: code raises it at a moment of the game, and the listeners in the scenes react, the newest
// first. If a listener unregisters itself or others meanwhile, the remaining ones still hear the event.
class GameEvent : public Asset
{
public:
    void Raise();
    void RegisterListener(Ref<GameEventListener> listener);
    void UnregisterListener(Ref<GameEventListener> listener);
    static void Methods(MethodList& list) { list("Raise", &GameEvent::Raise); }

private:
    std::vector<Ref<GameEventListener>> _listeners;
};

// While it is enabled, runs a response that designers bind, each time its event is raised.
class GameEventListener : public Component
{
public:
    void OnEnable() override { Register(); }
    void OnDisable() override { UnRegister(); }
    void OnEventRaised() { Response(); }
    void Register();
    void UnRegister();
    void Describe(Fields& fields) override;

    Ref<GameEvent> Event;
    SceneEvent Response;
};
