#include "control/movement/CharacterAiming.h"

#include "control/combat/AttackStarter.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/input/PlayerInput.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"

REGISTER_TYPE(CharacterAiming, Order::CharacterAiming)

void CharacterAiming::Awake()
{
    _attack = GetComponent<AttackStarter>();
    _blow = GetComponent<ThirdPersonMeleeDamager>();
}

void CharacterAiming::Update()
{
    // While the player is held, the camera doesn't look yet where the player looked when the game was saved.
    if (!Camera::Main() || Core::Model<Game::Models::PlayerScenesModel>()->IsPlayerHeld())
        return;
    const Quaternion heading = Math::LookRotation(Ahead());
    GetTransform().SetRotation(Math::Slerp(GetTransform().Rotation(), heading, turnSpeed * Time::DeltaTime()));
}

Ref<Collider> CharacterAiming::Goal() const
{
    const bool isStriking = _attack && _blow && _attack->IsStriking();
    return isStriking ? _blow->Aimed() : nullptr;
}

Vector3 CharacterAiming::Ahead() const
{
    constexpr float widest = 35; // degrees to which a blow bends the figure by itself
    const Vector3 ahead = Math::FromEuler(0, Camera::Main()->GetTransform().EulerAngles().y, 0) * Math::Forward;
    const Ref<Collider> goal = PlayerInput::Instance()->MoveInput() == Vector2() ? Goal() : nullptr;
    const Vector3 place = GetTransform().Position();
    const Vector3 way = goal ? goal->SpineNear(place) - place : ahead; // a kraken's arm is long
    const Vector3 level(way.x, 0, way.z);
    return Math::Angle(ahead, level) > widest ? level : ahead;
}
