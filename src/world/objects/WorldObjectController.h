#pragma once

#include "world/objects/WorldObjectModel.h"

class IHealth;

namespace Game
{
// Saves and restores the place of a numbered world object, and clears its saved records when it is deleted.
class WorldObjectController : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("_worldObjectModel", _worldObjectModel); }

private:
    void OnDataInitialize();
    void OnDelete();
    void WritePlace();

    Ref<WorldObjectModel> _worldObjectModel;
    Uniques _records;       // kept from the start: a component may be destroyed before the object is deleted
    bool _isPlaced = false; // the object stands where its record says
};

// Removes a world object whose health has run out.
class WorldObjectDeath : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnDeath();

    Ref<WorldObjectModel> _worldObjectModel;
    Ref<GameObject> _effect; // a template that is left in the object's place, or none
    Ref<IHealth> _health;    // on the same object
};
} // namespace Game
