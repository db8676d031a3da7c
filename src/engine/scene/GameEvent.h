#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/SceneEvent.h"

class GameEventListener;

// An event that is an asset: code raises it at a moment of the game, and the listeners in the scenes react. The newest
// goes first, and one that unregisters itself or others meanwhile makes nobody miss it.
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

// Runs a response that designers bind whenever its asset is raised, while it is enabled.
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
