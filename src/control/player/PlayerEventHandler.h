#pragma once

#include "core/player/EntityEventHandler.h"
#include "persistence/DataBase.h"

class ImpactReceiver;
namespace Core
{
class InjectionModel;
}
namespace Core::Storage
{
class StorageModel;
}
namespace Game
{
class SavableItem;
}
namespace Game::Models
{
class PlayerHealthModel;
}

namespace Sundrift
{
class RaycastData;
namespace Building
{
class BuildingPiece;
}

// The event hub for everything that the player does, on the player's object. It also keeps the player's saved place,
// and keeps its Health in step with the health model.
class PlayerEventHandler : public EntityEventHandler
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float MovementSpeedFactor = 0;
        Vector3 SpawnPosition;
        Vector3 Position;
        Quaternion SpawnRotation;
        Quaternion Rotation;
        bool IsPositionSaved = false; // older saves don't have it

        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
        void SetPosition(const Vector3& position);
        void SetRotation(const Quaternion& rotation);
    };

    // Taking off equipment that gave more health doesn't count as being hurt.
    float HealthLost() const override;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

    bool PlayerAttackBuilding = false; // during the damage call of a melee weapon on a building
    bool PlayerShootSomething = false; // during the damage call of a shot
    bool CanUseWeapon = false;
    bool IsUseKeyFree = false; // nothing that the player looks at takes the key

    ChangedValue<Vector2> MovementInput;
    ChangedValue<bool> ViewLocked;
    ChangedValue<bool> InteractContinuously;
    ChangedValue<Vector2> LookInput;
    ChangedValue<Vector3> LookDirection;
    ChangedValue<Vector3> LastSleepPosition;
    ChangedValue<Ref<Game::SavableItem>> EquippedItem;
    ChangedValue<Ref<Building::BuildingPiece>> SelectedBuildable;
    ChangedValue<Ref<Sundrift::RaycastData>> RaycastData; // set at every look, hit or miss
    Attempt<> AttackOnce;
    Attempt<> AttackContinuously;
    Attempt<> PlaceObject;
    Attempt<float> RotateObject;                              // the direction
    Attempt<Ref<Game::SavableItem>, bool> ChangeEquippedItem; // true: at once
    Activity SelectBuildable;
    Activity Walk;
    Activity Crouch;
    Activity Jump;
    Activity Aim;

    // Each write is saved at once, except for the speed factor, which is saved with the next one.
    Vector3 Position() const { return _data->Position; }
    Quaternion Rotation() const { return _data->Rotation; }
    Vector3 SpawnPosition() const { return _data->SpawnPosition; }
    Quaternion SpawnRotation() const { return _data->SpawnRotation; }
    void SetSpawnPosition(const Vector3& position);
    void SetSpawnRotation(const Quaternion& rotation);
    float MovementSpeedFactor() const { return _data->MovementSpeedFactor; }
    void SetMovementSpeedFactor(float factor) { _data->MovementSpeedFactor = factor; }
    void SaveCurrentPlayerPosition();
    // Whether the player still hangs a little above the saved place, where a load puts him, as time hasn't gone on
    // since.
    bool HangsAboveSavedPlace() const;

    // Loads the saved place and puts the player there, or at the scene's first point if asked. Only the first call
    // counts.
    void Init(bool defaultPosition);
    Event<> OnInited;
    bool HasSavedPlace() const;
    // In older saves, a position close to one of the world's axes is one that was never filled.
    static bool CheckPositionCorrectness(const Vector3& position);

    // These move the player without saving anything. A player who is put elsewhere stands still there.
    Event<> OnPlaced;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetPlayerPosition(); // to the first point of the scene

    void AddImpact(const Vector3& direction, float force);
    void ResetImpact();

private:
    void StartUp(bool defaultPosition);
    void Subscribe();
    void Unsubscribe();
    void PushHealth();
    void PullHealth();

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<ImpactReceiver> _impactReceiver;
    Vector3 heightOffset;
    bool _dataInited = false;
    bool _isPushingHealth = false; // to the health model
    bool _isPullingHealth = false; // from it

    Ref<Core::Storage::StorageModel> _storageModel;
    Ref<Core::InjectionModel> _injectionModel;
    Ref<Game::Models::PlayerHealthModel> _playerHealthModel;
};

// A part of the player.
class PlayerBehaviour : public EntityBehaviour
{
public:
    Ref<PlayerEventHandler> Player(); // on its object, above it, or anywhere; may be none

private:
    Ref<PlayerEventHandler> m_Player;
};
} // namespace Sundrift
