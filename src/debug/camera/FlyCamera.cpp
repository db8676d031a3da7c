/*
 * Moves its object a step each frame along the main camera's view, by the walking input. The place
 * where it was enabled is remembered for a later return.
 */
#include "debug/camera/FlyCamera.h"

#include "control/input/PlayerInput.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"

namespace DebugRelated
{
REGISTER_TYPE(FlyCamera)

void FlyCamera::OnEnable()
{
    _start = GetTransform().Position();
}

void FlyCamera::Update()
{
    const Ref<Camera> view = Camera::Main();
    if (!view)
        return;
    const Vector2 move =
        PlayerInput::Instance()->MoveInput() * (Input::Current().IsHeld(Key::LeftShift) ? fastSpeed : speed);
    Transform& rig = GetTransform();
    // The rotation is set first, because Right and Forward below are taken from it. With full
    // forward input and Shift, the step is 1 * 2 = 2 units along the view.
    rig.SetRotation(view->GetTransform().Rotation());
    rig.SetPosition(rig.Position() + rig.Right() * move.x + rig.Forward() * move.y);
}

void FlyCamera::Describe(Fields& fields)
{
    fields("speed", speed);
    fields("fastSpeed", fastSpeed);
}
} // namespace DebugRelated
