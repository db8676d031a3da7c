#pragma once

#include "world/objects/WorldObjectModel.h"

class IHealth;

namespace Game
{
// Keeps a numbered world object where it was, and clears its saved records when it is deleted. Each has one.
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
    Uniques _records;       // as they were at first: a component may go before the object does
    bool _isPlaced = false; // the record tells where the object stands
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
    Ref<GameObject> _effect; // a template that is left in its place, or none
    Ref<IHealth> _health; // on the same object
};
} // namespace Game
