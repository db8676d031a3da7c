#include "control/movement/PlayerMovementControllerGround.h"

#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/GameObject.h"

namespace Game::Controllers
{
REGISTER_TYPE(PlayerMovementControllerGround)

bool PlayerMovementControllerGround::IsGrounded() const
{
    return _characterController->IsGrounded();
}

void PlayerMovementControllerGround::OnEnable()
{
    Listen(_characterController->OnControllerHit, &PlayerMovementControllerGround::Push);
}

void PlayerMovementControllerGround::Push(const ControllerHit& hit)
{
    const Ref<Rigidbody> body = hit.collider->GetGameObject().GetComponentInParent<Rigidbody>();
    if (!body || hit.moveDirection.y < -0.3f) // who stands on a thing doesn't push it
        return;
    const float speed = glm::length(_characterController->Velocity());
    body->AddForceAtPosition((hit.moveDirection + Math::Up * 0.35f) * (_pushForce * speed), hit.point);
}

void PlayerMovementControllerGround::Describe(Fields& fields)
{
    fields("_characterController", _characterController);
    fields("_forwardSpeed", _forwardSpeed);
    fields("_sidewaysSpeed", _sidewaysSpeed);
    fields("_backwardSpeed", _backwardSpeed);
    fields("_pushForce", _pushForce);
}
} // namespace Game::Controllers
