/*
 * Restores the player's place from the save, writes it back before all data is saved, and passes
 * health changes both ways between the player's Health and the health model. OnEnable or Init runs
 * StartUp, which loads the record, picks a place, subscribes and then raises OnInited. While scene
 * dependencies are still being injected, the move to the scene's first point waits for their
 * event. Two flags keep a health change that came from one side from being sent back to it.
 * Unsubscribe undoes both the subscriptions and that waiting move.
 */
#include "control/player/PlayerEventHandler.h"

#include "control/player/ImpactReceiver.h"
#include "control/player/PlayerRespawnPoints.h"
#include "core/injection/InjectionMapper.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/object/Flag.h"
#include "persistence/StorageModel.h"
#include "vitals/health/PlayerHealthModel.h"

using Core::InjectionModel;
using Core::Storage::StorageModel;
using Game::Models::PlayerHealthModel;
using Game::Models::PlayerRespawnPoints;

namespace Sundrift
{
REGISTER_TYPE(PlayerEventHandler, Order::Model + 1) // the health it mirrors is loaded by then
REGISTER_TYPE_AS("PlayerEventHandler.Data", PlayerEventHandler::Data)

void PlayerEventHandler::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("MovementSpeedFactor", MovementSpeedFactor);
    fields("SpawnPosition", SpawnPosition);
    fields("Position", Position);
    fields("SpawnRotation", SpawnRotation);
    fields("Rotation", Rotation);
    fields("IsPositionSaved", IsPositionSaved);
}

void PlayerEventHandler::Data::SetPosition(const Vector3& position)
{
    Position = position;
    // From now on HasSavedPlace checks just the range, so a place close to an axis, such as x =
    // 0.5, counts as well.
    IsPositionSaved = true;
    ChangeData();
}

void PlayerEventHandler::Data::SetRotation(const Quaternion& rotation)
{
    Rotation = rotation;
    ChangeData();
}

void PlayerEventHandler::SetSpawnPosition(const Vector3& position)
{
    _data->SpawnPosition = position;
    _data->ChangeData();
}

void PlayerEventHandler::SetSpawnRotation(const Quaternion& rotation)
{
    _data->SpawnRotation = rotation;
    _data->ChangeData();
}

namespace
{
// The save file may hold anything.
bool IsTurn(const Quaternion& q)
{
    // A quaternion is a pure rotation when its length is 1. One of all zeros is off by 1 and
    // fails, and so does one with NaN, as comparing NaN gives false.
    return std::abs(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w - 1) < 0.01f;
}

bool IsInWorld(const Vector3& position)
{
    constexpr float end = 2000; // metres, far beyond all coasts
    return std::abs(position.x) < end && std::abs(position.y) < end && std::abs(position.z) < end;
}
} // namespace

void PlayerEventHandler::SaveCurrentPlayerPosition()
{
    _data->SetPosition(GetTransform().Position());
    _data->SetRotation(GetTransform().Rotation());
}

bool PlayerEventHandler::HangsAboveSavedPlace() const
{
    // StartUp adds the same offset when it restores the place, so a restored player who hasn't
    // moved matches within a centimetre.
    return glm::distance(GetTransform().Position(), Position() + heightOffset) < 0.01f;
}

bool PlayerEventHandler::CheckPositionCorrectness(const Vector3& position)
{
    const auto isFilled = [](float value) { return std::abs(value) >= 1; };
    return isFilled(position.x) && isFilled(position.y) && isFilled(position.z) && IsInWorld(position);
}

bool PlayerEventHandler::HasSavedPlace() const
{
    return _data->IsPositionSaved ? IsInWorld(Position()) : CheckPositionCorrectness(Position());
}

void PlayerEventHandler::OnEnable()
{
    _storageModel = Core::Model<StorageModel>();
    _injectionModel = Core::Model<InjectionModel>();
    _playerHealthModel = Core::Model<PlayerHealthModel>();
    // Only Init sets this flag. After a start from here, the first Init still runs StartUp again,
    // with its own choice of place.
    if (_dataInited)
        Subscribe(); // the player stays where Init put it
    else
        StartUp(false);
}

void PlayerEventHandler::OnDisable()
{
    Unsubscribe();
}

void PlayerEventHandler::Init(bool defaultPosition)
{
    // The flag is set before StartUp runs, so a listener of OnInited that calls Init again changes
    // nothing.
    if (!std::exchange(_dataInited, true))
        StartUp(defaultPosition);
}

void PlayerEventHandler::StartUp(bool defaultPosition)
{
    // Also drops a move to the first point that an earlier call left waiting, which would
    // otherwise override the place chosen now.
    Unsubscribe(); // this may be the second call
    const bool isSaved = Core::Storage::LoadRecord(_data);
    if (isSaved && !IsInWorld(Position()))
        _storageModel->KeepCopy(*_data, "a place that makes no sense");
    // Without a record the player stays where the scene has it, and that becomes the spawn place.
    // A loaded place is used if it is in range, its rotation is valid and the default wasn't asked
    // for; otherwise the player goes to the first point.
    if (!isSaved)
    {
        SetSpawnPosition(GetTransform().Position());
        SetSpawnRotation(GetTransform().Rotation());
    }
    else if (!defaultPosition && HasSavedPlace() && IsTurn(Rotation()))
        GetTransform().SetPositionAndRotation(Position() + heightOffset, Rotation());
    else if (_injectionModel->SceneDependenciesInjected())
        SetPlayerPosition();
    else
        _injectionModel->OnSceneDependenciesInjected.Add(this, &PlayerEventHandler::SetPlayerPosition);
    Subscribe();
    OnInited();
}

void PlayerEventHandler::Subscribe()
{
    // Set before PushHealth is attached, so the first value isn't sent back to the model.
    Health.SetForce(_playerHealthModel->HealthCurrent());
    Health.OnChange.Add(this, &PlayerEventHandler::PushHealth);
    _playerHealthModel->OnChangeHealth.Add(this, &PlayerEventHandler::PullHealth);
    _storageModel->OnPreSaveAll.Add(this, &PlayerEventHandler::SaveCurrentPlayerPosition);
}

void PlayerEventHandler::Unsubscribe()
{
    Health.OnChange.Remove(this, &PlayerEventHandler::PushHealth);
    _playerHealthModel.Remove(&PlayerHealthModel::OnChangeHealth, this, &PlayerEventHandler::PullHealth);
    _storageModel.Remove(&StorageModel::OnPreSaveAll, this, &PlayerEventHandler::SaveCurrentPlayerPosition);
    _injectionModel.Remove(&InjectionModel::OnSceneDependenciesInjected, this, &PlayerEventHandler::SetPlayerPosition);
}

float PlayerEventHandler::HealthLost() const
{
    return _playerHealthModel->IsChangedByEquipment() ? 0 : EntityEventHandler::HealthLost();
}

void PlayerEventHandler::PullHealth()
{
    if (_isPushingHealth)
        return;
    const Flag pulling(_isPullingHealth);
    Health.SetForce(_playerHealthModel->HealthCurrent());
}

void PlayerEventHandler::PushHealth()
{
    if (_isPullingHealth)
        return;
    // While damage is blocked, a change made here is undone, gains included, and the model isn't
    // told of it.
    if (_playerHealthModel->IsCantRecieveDamage)
    {
        Health.SetSilence(Health.LastValue());
        return;
    }
    // Makes PullHealth ignore the model's own notice of this change.
    const Flag pushing(_isPushingHealth);
    _playerHealthModel->SetHealth(Health.Value());
}

void PlayerEventHandler::SetPosition(const Vector3& position)
{
    // Moved first, so that listeners of OnPlaced read the new place.
    GetTransform().SetPosition(position);
    ResetImpact();
    OnPlaced();
}

void PlayerEventHandler::SetRotation(const Quaternion& rotation)
{
    GetTransform().SetRotation(rotation);
}

void PlayerEventHandler::SetPlayerPosition()
{
    const auto points = SceneManager::Current().FindObjectOfType<PlayerRespawnPoints>();
    const Ref<Transform> point = points ? points->InitPlayerPoint() : nullptr;
    if (point)
    {
        SetPosition(point->Position());
        SetRotation(point->Rotation());
    }
    else
        Log::Error("The scene has no first point for the player, who stays where it is");
}

void PlayerEventHandler::AddImpact(const Vector3& direction, float force)
{
    _impactReceiver->AddImpact(direction, force);
}

void PlayerEventHandler::ResetImpact()
{
    _impactReceiver->Reset();
}

void PlayerEventHandler::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_impactReceiver", _impactReceiver);
    fields("heightOffset", heightOffset);
}

Ref<PlayerEventHandler> PlayerBehaviour::Player()
{
    // A found player is kept; if none is found, the next call searches again.
    if (!m_Player)
        m_Player = GetGameObject().GetComponentInParent<PlayerEventHandler>();
    if (!m_Player)
        m_Player = SceneManager::Current().FindObjectOfType<PlayerEventHandler>();
    return m_Player;
}
} // namespace Sundrift
