#include "debug/camera/FlyCamera.h"

#include "control/input/PlayerInput.h"
#include "engine/input/Input.h"

namespace DebugRelated
{
REGISTER_TYPE(FlyCamera)

void FlyCamera::OnEnable()
{
    _angles = GetTransform().EulerAngles();
}

void FlyCamera::Update()
{
    const Ref<PlayerInput> input = PlayerInput::Instance();
    const Vector2 look = input->CameraInput() * mouseSpeed;
    const Vector2 move = input->MoveInput() * (Input::Current().IsHeld(Key::LeftShift) ? fastSpeed : speed);
    _angles += Vector3(-look.y, look.x, 0);
    Transform& rig = GetTransform();
    rig.SetEulerAngles(_angles);
    rig.SetPosition(rig.Position() + rig.Right() * move.x + rig.Forward() * move.y);
}

void FlyCamera::Describe(Fields& fields)
{
    fields("speed", speed);
    fields("fastSpeed", fastSpeed);
    fields("mouseSpeed", mouseSpeed);
}
} // namespace DebugRelated
