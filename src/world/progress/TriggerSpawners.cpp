/*
 * Keeps one object per spawner and switches it on or off as the player walks through two trigger
 * zones. Spawn, begun in Start, checks the saved progress, starts to listen, makes the object a
 * frame later and calls OnCreate, where a subclass ties the object's end to OnDelete. The progress
 * status links these steps: InProgress means shown, NotInProgress hidden and WaitForResetProgress
 * gone. Spawn and OnCreate read it to rebuild the object on a later visit, so OnEnable has to load
 * the record before Spawn gets to it.
 */
#include "world/progress/TriggerSpawners.h"

#include "core/ids/EnemyID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/Target.h"
#include "engine/log/Log.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game
{
using Core::Storage::StorageModel;

REGISTER_TYPE_AS("ObjectsTriggerSpawnerData", ObjectsTriggerSpawner::Data)

void ObjectsTriggerSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_activateCollider", _activateCollider);
    fields("_deactivateCollider", _deactivateCollider);
    fields("_container", _container);
    fields("_spawnOnlyOnce", _spawnOnlyOnce);
    fields("_ignoreTriggers", _ignoreTriggers);
}

void ObjectsTriggerSpawner::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void ObjectsTriggerSpawner::OnDisable()
{
    Core::Model<StorageModel>()->Release(*_data);
}

Routine ObjectsTriggerSpawner::Spawn()
{
    co_await NextFrame(); // the ProgressResetter of the place acts first
    // The object was already taken or killed in this run, so neither the listeners nor a new
    // object are made.
    if (ProgressStatus() == ProgressStatus::WaitForResetProgress)
        co_return;
    // InProgress makes OnCreate leave the object visible, so it needs no zone and no listener.
    if (_ignoreTriggers)
        SetProgressStatus(ProgressStatus::InProgress);
    else
    {
        Listen(_activateCollider->OnEnteredTrigger, &ObjectsTriggerSpawner::OnActivateTrigger);
        if (_deactivateCollider)
            Listen(_deactivateCollider->OnEnteredTrigger, &ObjectsTriggerSpawner::OnDeactivateTrigger);
    }
    // A zone entered during this frame has no object to switch yet, but the status it stores
    // decides what OnCreate shows.
    co_await NextFrame();
    // The instance is set before OnCreate runs, because the subclasses reach the object through
    // ObjectInstance().
    _objectInstance = CreateObject();
    _objectInstance->GetTransform().SetParent(_container);
    OnCreate();
}

void ObjectsTriggerSpawner::OnTrigger(const Collider& collider, bool isActive)
{
    const auto target = collider.GetComponent<Target>();
    // Other things that enter a zone change nothing; the collider must carry a Target with the
    // player's ID.
    if (!target || target->ID() != TargetID::Player)
        return;
    SetObjectActive(isActive);
    // Stored with each switch, so that the next visit builds the object in the state in which the
    // player left it.
    SetProgressStatus(isActive ? ProgressStatus::InProgress : ProgressStatus::NotInProgress);
    // Drops only the zone just used: after the first zone has shown the object, the second can
    // still hide it once.
    if (_spawnOnlyOnce)
        StopListening(isActive);
}

void ObjectsTriggerSpawner::SetObjectActive(bool isActive) const
{
    if (_objectInstance)
        _objectInstance->SetActive(isActive);
    else
        Log::Error("Null reff here");
}

void ObjectsTriggerSpawner::StopListening(bool toActivation)
{
    if (toActivation)
        _activateCollider.Remove(
            &ColliderTriggerModel::OnEnteredTrigger, this, &ObjectsTriggerSpawner::OnActivateTrigger);
    else
        _deactivateCollider.Remove(
            &ColliderTriggerModel::OnEnteredTrigger, this, &ObjectsTriggerSpawner::OnDeactivateTrigger);
}

void ObjectsTriggerSpawner::OnDelete()
{
    if (IsSceneGoing(GetGameObject()))
        return; // the player is leaving; nothing was taken or killed
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
    // Once the object is gone, a zone must not set the status back to InProgress, so both
    // listeners end here, whatever _spawnOnlyOnce says.
    StopListening(true);
    StopListening(false);
}

// Spawns chests and other world objects.
class WorldObjectTriggerSpawner : public ObjectsTriggerSpawner
{
public:
    void ClearProgress() override
    {
        // There is nothing to delete before Spawn has made the object or after it has gone.
        if (const auto model = ObjectInstance() ? ObjectInstance()->GetComponent<WorldObjectModel>() : nullptr)
            model->Delete();
    }
    void Describe(Fields& fields) override
    {
        ObjectsTriggerSpawner::Describe(fields);
        fields("_worldObjectId", _worldObjectId);
        fields("_id", _id);
    }

protected:
    GameObject& CreateObject() override
    {
        return Core::Model<WorldObjectCreator>()
            ->CreateAsSpawnable(
                _worldObjectId, Container()->Position(), Container()->Rotation(), GetTransform().LocalScale(),
                WorldObjectCreator::SpawnedBy(_id), GetTransform())
            .GetGameObject();
    }
    void OnCreate() override
    {
        SetTargetBase(*ObjectInstance(), Container());
        ObjectInstance()->GetComponent<WorldObjectModel>()->OnDelete.Add(
            this, &WorldObjectTriggerSpawner::OnInstanceDelete);
        // A saved InProgress shows the object from the start; with NotInProgress it waits, hidden,
        // for the first zone.
        SetObjectActive(ProgressStatus() == ProgressStatus::InProgress);
    }

private:
    void OnInstanceDelete()
    {
        ObjectInstance()->GetComponent<WorldObjectModel>()->OnDelete.Remove(
            this, &WorldObjectTriggerSpawner::OnInstanceDelete);
        OnDelete();
    }

    WorldObjectID _worldObjectId = WorldObjectID::None;
    std::string _id;
};
REGISTER_TYPE(WorldObjectTriggerSpawner)

// Spawns creatures.
class EnemyTriggerSpawner : public ObjectsTriggerSpawner
{
public:
    void ClearProgress() override {}
    void Describe(Fields& fields) override
    {
        ObjectsTriggerSpawner::Describe(fields);
        fields("_enemiesProvider", _enemiesProvider);
        fields("_enemyId", _enemyId);
    }

protected:
    GameObject& CreateObject() override
    {
        return Instantiate(
            (*_enemiesProvider)[_enemyId]->GetGameObject(), Container()->Position(), Container()->Rotation());
    }
    void OnCreate() override
    {
        const bool isActive = ProgressStatus() == ProgressStatus::InProgress;
        if (!isActive)
            SetObjectActive(false); // before Init
        DestroyController& end = ObjectInstance()->AddComponent<DestroyController>();
        // Either event ends the spawn, since a creature can also be destroyed without having died.
        end.OnDestroyAction.Add(this, &EnemyTriggerSpawner::OnEnemyGone);
        end.OnDeath.Add(this, &EnemyTriggerSpawner::OnEnemyGone);
        end.RemoveWhenDead(_enemyId);
        ObjectInstance()->GetComponent<Initable>()->Init(isActive);
    }

private:
    void OnEnemyGone(Ref<DestroyController> controller)
    {
        // A killed creature may be destroyed later as well. Dropping both handlers lets the first
        // event alone call OnDelete.
        controller->OnDestroyAction.Remove(this, &EnemyTriggerSpawner::OnEnemyGone);
        controller->OnDeath.Remove(this, &EnemyTriggerSpawner::OnEnemyGone);
        OnDelete();
    }

    Ref<EnemiesProvider> _enemiesProvider;
    EnemyID _enemyId = EnemyID::None;
};
REGISTER_TYPE(EnemyTriggerSpawner)
} // namespace Game
