#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class GameEvent;

namespace EnemiesAttack
{
class EnemiesAttackConfig;
}

namespace Game::Models
{
// The attack on the shelter that raising it to a quest's level would set off. It has no waves, so it ends as soon as it
// begins; else the player couldn't travel while it lasts. It isn't saved.
class ShelterAttackModeModel : public Component
{
public:
    Event<bool> OnAttackModeAvaliableChanged;
    Event<> OnAttackModeActiveChanged; // at each write
    Event<> OnAttackModeStart;
    Event<> OnAttackModeFinish;
    Event<> OnAttackModeCancel;
    Event<> OnAttackModeFailed;
    Event<> OnWaveStart;
    Event<> OnWaveComplete;

    bool AttackModeAvaliable() const { return _isAvailable; } // the next upgrade may start it
    void SetAttackModeAvaliable(bool isAvailable);
    bool AttackModeActive() const { return _isActive; }
    void SetAttackModeActive(bool isActive);
    int WaveIndex() const { return _waveIndex; }
    Ref<EnemiesAttack::EnemiesAttackConfig> EnemiesAttackConfig() const; // as the quest says, or none
    const std::string& AttackFailedIcon() const { return _attackFailedIcon; }
    int EnemiesLeft = 0;
    int EnemiesTotal = 0;

    void StartAttackMode();
    void FinishAttackMode();
    void CancelAttackMode();
    void AttackModeFailed();
    void WaveStart() { OnWaveStart(); }
    void SetWaveCompleated();

    void Describe(Fields& fields) override;

private:
    Ref<GameEvent> _gameEventAttackFinished;
    std::string _attackFailedIcon;
    bool _isAvailable = false;
    bool _isActive = false;
    int _waveIndex = 0;
};
} // namespace Game::Models
