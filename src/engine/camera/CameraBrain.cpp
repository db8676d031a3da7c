/*
 * Moves the object to the live virtual camera, cutting or gliding there, and passes its field of
 * view and subject to the real Camera. Cameras calls Place once per Animate, after the virtual
 * cameras have moved.
 */
#include "engine/camera/CameraBrain.h"

#include "engine/camera/Camera.h"
#include "engine/camera/Cameras.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"

REGISTER_TYPE(CameraBrain)

void CameraBrain::Place(float seconds)
{
    const Ref<VirtualCamera> live = Cameras::Current().Live();
    const Ref<Camera> camera = GetGameObject().GetComponentInChildren<Camera>(true);
    if (!live || !camera)
        return;
    Transform& own = GetTransform();
    if (!(live == _live))
    {
        constexpr float widestGlide = 10; // metres; a longer way would be a blur
        const bool isNear = Math::Distance(_position, live->GetTransform().Position()) <= widestGlide;
        // Tests the old `_live`, so it has to come before the assignment below. Right after
        // enabling there is none, and the camera cuts.
        _blend = _live && isNear && blendSeconds > 0 ? 0.0f : 1.0f;
        // `_position` leaves out the shake, so a glide doesn't start from a shaken place.
        _fromPosition = _position;
        _fromRotation = own.Rotation();
        _fromFieldOfView = camera->fieldOfView;
        _live = live;
    }
    if (_blend < 1)
        _blend = std::min(_blend + seconds / blendSeconds, 1.0f);
    // Eases in and out: a blend of 0.25 gives about 0.16, and 0.5 gives 0.5. At 1 the starting
    // values no longer count.
    const float share = _blend * _blend * (3 - 2 * _blend);
    _position = Math::Lerp(_fromPosition, live->GetTransform().Position(), share);
    own.SetPositionAndRotation(
        _position + own.Rotation() * Cameras::Current().ShakeOffset(),
        Math::Slerp(_fromRotation, live->GetTransform().Rotation(), share));
    // On the way back from a cutscene, its figures don't fade for the player yet.
    if (!live->Subject() || camera->subject || share > 0.5f)
        camera->subject = live->Subject();
    camera->fieldOfView = Math::Lerp(_fromFieldOfView, live->fieldOfView, share);
}

void CameraBrain::OnEnable()
{
    _live = nullptr;
    Cameras::Current().Add(*this);
}

void CameraBrain::OnDisable()
{
    Cameras::Current().Remove(*this);
}
