#pragma once

#include "engine/scene/GameObject.h"

class Renderer;

namespace Game
{
// What is there, or awake, only while the player is near.
class ObjectsLODGroup : public Component
{
public:
    // For an object that has to go on without him, until it is switched off. Does nothing to one without this
    // component.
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
