#pragma once

#include "engine/scene/GameObject.h"

class Renderer;

namespace Game
{
// Switches objects and renderers on only while the player is near.
class ObjectsLODGroup : public Component
{
public:
    // Keeps an object switched on without the player nearby, until it is disabled. Does nothing to an object without
    // this component.
    static void KeepAwake(GameObject& object);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();

    float _maxDistance = 50;
    std::vector<Ref<GameObject>> _objects;
    std::vector<Ref<Renderer>> _renderers;
    bool _objectsEnabled = true;
    bool _isKeptAwake = false;
};
} // namespace Game
