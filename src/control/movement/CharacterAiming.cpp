#include "control/movement/CharacterAiming.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"

REGISTER_TYPE(CharacterAiming, Order::CharacterAiming)

void CharacterAiming::Update()
{
    const Ref<Camera> camera = Camera::Main();
    // While the player is held, the camera doesn't look yet where the player looked when the game was saved.
    if (!camera || Core::Model<Game::Models::PlayerScenesModel>()->IsPlayerHeld())
        return;
    const Quaternion heading = Math::FromEuler(0, camera->GetTransform().EulerAngles().y, 0);
    GetTransform().SetRotation(Math::Slerp(GetTransform().Rotation(), heading, turnSpeed * Time::DeltaTime()));
}
