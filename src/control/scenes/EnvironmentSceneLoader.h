#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

class Transform;

namespace Game
{
namespace Providers
{
class EnvironmentTransition;
}

// A gate to another environment scene: a trigger that the player walks through along its forward axis. A player who may
// not leave is put back at the gate's point, which is also where players arrive from elsewhere.
class EnvironmentSceneLoader : public Component
{
public:
    Event<> OnPreLoadNextEnvironment; // just before the player leaves

    const Ref<Providers::EnvironmentTransition>& Place() const { return _place; }
    const Ref<Transform>& PlaceTransform() const { return _point; }

    void LoadEnvironmentScene(EnvironmentSceneID sceneId);
    void OnExitZone(); // for scene events: as if the player had gone back through it

    void OnTriggerExit(Collider& other) override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    bool CanGoTo(EnvironmentSceneID sceneId) const;
    void PutBack() const;

    Ref<Transform> _point;
    EnvironmentSceneID _loadedSceneId = {};   // forwards
    EnvironmentSceneID _unloadedSceneId = {}; // back
    LayerMask _activatorLayer = 0;            // layers that count as the player
    Ref<Providers::EnvironmentTransition> _place;
    Ref<Providers::EnvironmentTransition> _destinationPlace;
    bool _hasEntered = false;
};
} // namespace Game
