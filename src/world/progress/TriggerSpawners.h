#pragma once

#include "world/activators/ColliderTriggerModel.h"
#include "world/progress/ProgressData.h"

namespace Game
{
// Prepares a hidden object in a dungeon that appears when the player walks into one zone, and hides again when the
// player walks into another. Once it is taken or killed, it stays away until the next run.
class ObjectsTriggerSpawner : public Component, public IProgressable
{
public:
    class Data : public ProgressData
    {
    };

    const Ref<ColliderTriggerModel>& ActivateCollider() const { return _activateCollider; }
    const Ref<ColliderTriggerModel>& DeactivateCollider() const { return _deactivateCollider; }
    const Ref<Transform>& Container() const { return _container; }
    bool SpawnOnlyOnce() const { return _spawnOnlyOnce; }
    const Ref<GameObject>& ObjectInstance() const { return _objectInstance; }

    enum ProgressStatus ProgressStatus() const override { return _data->ProgressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _data->SetProgressStatus(status); }
    void OnEnable() override;
    void OnDisable() override;
    void Start() override { StartRoutine(Spawn()); }
    void Describe(Fields& fields) override;

protected:
    virtual GameObject& CreateObject() = 0;
    virtual void OnCreate() = 0; // subclasses listen for the object's end here, and then call OnDelete
    void SetObjectActive(bool isActive) const;
    void OnDelete();

private:
    Routine Spawn();
    void OnActivateTrigger(Collider& collider) { OnTrigger(collider, true); }
    void OnDeactivateTrigger(Collider& collider) { OnTrigger(collider, false); }
    void OnTrigger(const Collider& collider, bool isActive);
    void StopListening(bool toActivation);

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<ColliderTriggerModel> _activateCollider;
    Ref<ColliderTriggerModel> _deactivateCollider; // may be none
    Ref<Transform> _container;
    bool _spawnOnlyOnce = false; // each zone works once
    bool _ignoreTriggers = false;
    Ref<GameObject> _objectInstance;
};
} // namespace Game
