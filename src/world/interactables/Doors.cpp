#include "world/interactables/Doors.h"

#include "core/ids/AudioID.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
// A door that opens by itself for the player, away from the side they come from, and shuts behind them.
class DoorController : public Component
{
public:
    void OnEnable() override
    {
        CloseAngleQuaternion = _door->LocalRotation();
        OpenAngleQuaternion = CloseAngleQuaternion * Math::FromEuler({0, _openAngle, 0});
        OpenAngleInverseQuaternion = CloseAngleQuaternion * Math::FromEuler({0, -_openAngle, 0});
        IsClose = true;
    }
    // An open door is shut when the player gets so far away that it is switched off.
    void OnDisable() override
    {
        StopRoutine(_rotateDoorProcess);
        _door->SetLocalRotation(CloseAngleQuaternion);
    }
    void OnTriggerEnter(Collider& other) override
    {
        if (other.GetGameObject().Name() != "Player" || !IsClose)
            return;
        const Vector3 way = other.GetTransform().Position() - GetTransform().Position();
        const float ahead = glm::dot(way, GetTransform().Forward());
        if (ahead != 0)
            Swing(ahead > 0 ? OpenAngleQuaternion : OpenAngleInverseQuaternion, AudioID::DoorOpen);
    }
    void OnTriggerExit(Collider& other) override
    {
        if (other.GetGameObject().Name() == "Player")
            Swing(CloseAngleQuaternion, AudioID::DoorClose);
    }
    void Describe(Fields& fields) override
    {
        fields("_openAngle", _openAngle);
        fields("_moveDuration", _moveDuration);
        fields("_door", _door);
    }

private:
    void Swing(const Quaternion& target, AudioID sound)
    {
        AudioSystem::Instance()->PlayOnce(sound, GetTransform().Position());
        StopRoutine(_rotateDoorProcess);
        IsClose = target == CloseAngleQuaternion; // so a player who turns back while it shuts opens it again
        _rotateDoorProcess = StartRoutine(RotateDoor(target));
    }
    Routine RotateDoor(Quaternion target)
    {
        for (float rest = _moveDuration; rest > 0; rest -= Time::DeltaTime())
        {
            _door->SetLocalRotation(Math::Slerp(target, _door->LocalRotation(), rest / _moveDuration));
            co_await NextFrame();
        }
        _door->SetLocalRotation(target);
    }

    float _openAngle = 90;
    float _moveDuration = 0.575f;
    Ref<Transform> _door; // the leaf, which turns
    bool IsClose = true;
    Quaternion OpenAngleQuaternion, CloseAngleQuaternion, OpenAngleInverseQuaternion;
    RoutineId _rotateDoorProcess{};
};
REGISTER_TYPE(DoorController)

REGISTER_TYPE(ManualDoorOpener)

void ManualDoorOpener::Awake()
{
    initRotation = _doorRoot->LocalRotation();
    forwardRotation = initRotation * Math::FromEuler({0, _openAngle, 0});
    backardRotation = initRotation * Math::FromEuler({0, -_openAngle, 0});
}

bool ManualDoorOpener::IsInFront(const Transform& transform) const
{
    return _defenceRoot->InverseTransformPoint(transform.Position()).z > 0;
}

void ManualDoorOpener::InteractDoor(const Transform& opener)
{
    AudioSystem::Instance()->PlayOnce(isOpened ? AudioID::DoorClose : AudioID::DoorOpen, GetTransform().Position());
    if (isOpened)
        Close();
    else if (IsInFront(opener))
        OpenBackward();
    else
        OpenForward();
    isOpened = !isOpened;
}

void ManualDoorOpener::TurnTo(const Quaternion& target)
{
    // A leaf that begins to shut already holds up whoever is in front of it.
    if (const auto obstacle = GetGameObject().GetComponentInParent<NavMeshObstacle>())
        obstacle->isOpen = target != initRotation;
    StopAllRoutines();
    StartRoutine(Turn(target));
}

Routine ManualDoorOpener::Turn(Quaternion target)
{
    for (Quaternion rotation = _doorRoot->LocalRotation(); rotation != target; co_await NextFrame())
    {
        rotation = Math::RotateTowards(rotation, target, _openSpeed * Time::DeltaTime());
        _doorRoot->SetLocalRotation(rotation);
    }
}

void ManualDoorOpener::Describe(Fields& fields)
{
    fields("_doorRoot", _doorRoot);
    fields("_defenceRoot", _defenceRoot);
    fields("_openAngle", _openAngle);
    fields("_openSpeed", _openSpeed);
}
} // namespace Game
