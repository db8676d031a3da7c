#include "base/shelter/ShelterAttackModeModel.h"

#include "core/Order.h"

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
    ++_waveIndex;
    OnWaveComplete();
}
} // namespace Game::Models
