/*
 * Turns a landing into damage. The time in the air grows on each update without ground contact,
 * until the ground movement reports a landing through OnPlayerLand. That raises OnLand, and the
 * controller weighs the speed, the air time and the water, clears the air time, announces the
 * landing and perhaps hurts the player.
 */
#include "control/movement/PlayerLandModel.h"

#include "control/combat/IDamageable.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/physics/CharacterController.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/environment/CoreEnvironmentModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerLandModel, Order::Model)

void PlayerLandModel::OnPlayerLand(const Vector3& velocity)
{
    // Stored before the event, because the handler takes the speed from here.
    Velocity = velocity;
    OnLand();
}

void PlayerLandModel::UpdateNotGroundedTime()
{
    if (Time::DeltaTime() > 0) // the time in the air doesn't grow while the game is paused
        NotGroundedTime += Time::UnscaledDeltaTime();
}

void PlayerLandModel::Describe(Fields& fields)
{
    fields("_landingDamageMultiplier", _landingDamageMultiplier);
    fields("_damageCurve", _damageCurve);
    fields("_fallTimeWithoutDamage", _fallTimeWithoutDamage);
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Hurts the player who lands hard after a long fall.
class PlayerLandController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // Both are needed by the handlers below, so they are fetched before listening.
        _characterController = _player->GetComponent<CharacterController>();
        _damageReceiver = _player->GetComponent<IDamageable>();
        Listen(_playerLandModel->OnLand, &PlayerLandController::OnLandHandler);
        Listen(_gameUpdateModel->OnUpdate, &PlayerLandController::CountAirTime);
    }

private:
    void CountAirTime()
    {
        if (!_characterController->IsGrounded())
            _playerLandModel->UpdateNotGroundedTime();
    }
    void OnLandHandler()
    {
        // The length of the whole velocity, so speed along the ground counts as well as the fall.
        const float speed = glm::length(_playerLandModel->Velocity);
        // The curve gives a share, not points: 0.3 with a maximum health of 100 makes 30 damage.
        const float damage = _playerLandModel->DamageCurve().Evaluate(speed) * _playerHealthModel->HealthCurrentMax();
        // Must come before SetLanded, which zeroes the air time that CanTakeLandedDamage compares.
        // With the default limit, exactly 0.5 s in the air is still harmless.
        const bool isHurt = damage > 0 && _playerLandModel->CanTakeLandedDamage() && !IsInWater();
        // Done for harmless landings too, otherwise short hops would add up to a long fall.
        _playerLandModel->SetLanded();
        _player->Land.Send(speed);
        if (!isHurt)
            return;
        _audioSystem->PlayOnce(AudioID::PlayerTakeHit01);
        _damageReceiver->Damage(damage, {});
    }

    // Shallow water breaks a fall too, though the feet touch its ground before the player swims.
    bool IsInWater() const
    {
        constexpr float knees = 0.4f;
        // With the water at 10, feet at 9.5 are 0.5 deep and the fall is broken; at 9.7 they are
        // only 0.3 deep and it is not.
        return _environmentModel->WaterActive &&
               _movementModel->WaterOffset() - _player->GetTransform().Position().y > knees;
    }

    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerMovementModel> _movementModel;
    Injected<CoreEnvironmentModel> _environmentModel;
    Injected<PlayerLandModel> _playerLandModel;
    Injected<AudioSystem> _audioSystem;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Ref<CharacterController> _characterController;
    Ref<IDamageable> _damageReceiver;
};
REGISTER_TYPE(PlayerLandController)
} // namespace Game::Controllers
