/*
 * Holds whether an attack on the shelter is available and running, and counts its waves. Starting,
 * finishing, cancelling and failing all set the active flag first and raise their own event after
 * it, so listeners to that event find the new state.
 */
#include "base/shelter/ShelterAttackModeModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/scene/GameEvent.h"
#include "story/quests/data/EnemiesAttackConfig.h"
#include "story/quests/QuestsModel.h"

namespace Game::Models
{
REGISTER_TYPE(ShelterAttackModeModel, Order::Model)

void ShelterAttackModeModel::SetAttackModeAvaliable(bool isAvailable)
{
    _isAvailable = isAvailable;
    OnAttackModeAvaliableChanged(isAvailable);
}
void ShelterAttackModeModel::SetAttackModeActive(bool isActive)
{
    _isActive = isActive;
    // Raised even if the value is the same as before.
    OnAttackModeActiveChanged();
}
void ShelterAttackModeModel::StartAttackMode()
{
    SetAttackModeActive(true);
    OnAttackModeStart();
}
void ShelterAttackModeModel::FinishAttackMode()
{
    SetAttackModeActive(false);
    OnAttackModeFinish();
    // Finishing alone also raises this game event, if one is assigned; cancelling and failing
    // don't.
    if (_gameEventAttackFinished)
        _gameEventAttackFinished->Raise();
}
void ShelterAttackModeModel::CancelAttackMode()
{
    SetAttackModeActive(false);
    OnAttackModeCancel();
}
void ShelterAttackModeModel::AttackModeFailed()
{
    SetAttackModeActive(false);
    OnAttackModeFailed();
}
void ShelterAttackModeModel::SetWaveCompleated()
{
    // Goes up before the event, so the index is already past the completed wave when listeners
    // run.
    ++_waveIndex;
    OnWaveComplete();
}
Ref<EnemiesAttack::EnemiesAttackConfig> ShelterAttackModeModel::EnemiesAttackConfig() const
{
    return Core::Model<QuestsModel>()->EnemiesAttackConfig();
}
void ShelterAttackModeModel::Describe(Fields& fields)
{
    fields("_gameEventAttackFinished", _gameEventAttackFinished);
    fields("_attackFailedIcon", _attackFailedIcon);
}
} // namespace Game::Models
