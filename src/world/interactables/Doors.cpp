#include "world/interactables/Doors.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/CharacterController.h"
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
    initRotation = _target = _doorRoot->LocalRotation();
    forwardRotation = initRotation * Math::FromEuler({0, _openAngle, 0});
    backardRotation = initRotation * Math::FromEuler({0, -_openAngle, 0});
}

// A turn ends when the player gets so far away that the door is switched off. It goes on when he comes back.
void ManualDoorOpener::OnEnable()
{
    if (_doorRoot->LocalRotation() != _target)
        TurnTo(_target);
}

bool ManualDoorOpener::IsInFront(const Transform& transform) const
{
    return _defenceRoot->InverseTransformPoint(transform.Position()).z > 0;
}

void ManualDoorOpener::InteractDoor(const Transform& opener)
{
    const Quaternion leaf = _doorRoot->LocalRotation();
    // A leaf that hasn't shut yet opens again to the side on which it is.
    const bool isBackward = leaf == initRotation ? IsInFront(opener) : Math::Angle(leaf, backardRotation) < _openAngle;
    if (isOpened)
        Close();
    else if (isBackward)
        OpenBackward();
    else
        OpenForward();
    isOpened = !isOpened;
}

void ManualDoorOpener::TurnTo(const Quaternion& target)
{
    _target = target;
    StopAllRoutines();
    StartRoutine(Turn());
}

Routine ManualDoorOpener::Turn()
{
    const auto gate = GetGameObject().GetComponentInParent<NavMeshObstacle>();
    const bool isShutting = _target == initRotation;
    SetSolidForPlayer(false);
    for (bool isStill = true;; co_await NextFrame())
    {
        const bool waits = WouldRestInPlayer();
        if (gate)
            gate->isOpen = waits || !isShutting; // a leaf that begins to shut already holds up whoever is before it
        if (!waits && isStill)
            AudioSystem::Instance()->PlayOnce(
                isShutting ? AudioID::DoorClose : AudioID::DoorOpen, GetTransform().Position());
        isStill = waits;
        if (waits)
            continue;
        const Quaternion rotation =
            Math::RotateTowards(_doorRoot->LocalRotation(), _target, _openSpeed * Time::DeltaTime());
        _doorRoot->SetLocalRotation(rotation);
        if (rotation == _target)
            break;
    }
    SetSolidForPlayer(isShutting); // an open leaf would hold him in the corner behind it
}

bool ManualDoorOpener::WouldRestInPlayer() const
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>()->GetComponent<CharacterController>();
    // The leaf stays where it is; instead, the player's place is turned round the hinge, the other way.
    const Vector3 hinge = _doorRoot->Position();
    const Vector3 foot = hinge + _doorRoot->LocalRotation() * glm::inverse(_target) * (player->Position() - hinge);
    const Vector3 end = Math::Up * player->Radius();
    const auto touched = Physics::OverlapCapsule(
        foot + end, foot + Math::Up * player->Height() - end, player->Radius(), Layers::All, Triggers::Ignore);
    return std::ranges::find(touched, _doorRoot->GetComponent<Collider>()) != touched.end();
}

void ManualDoorOpener::SetSolidForPlayer(bool isSolid) const
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>()->GetComponent<CharacterController>();
    Physics::IgnoreCollision(*_doorRoot->GetComponent<Collider>(), *player, !isSolid);
}

void ManualDoorOpener::Describe(Fields& fields)
{
    fields("_doorRoot", _doorRoot);
    fields("_defenceRoot", _defenceRoot);
    fields("_openAngle", _openAngle);
    fields("_openSpeed", _openSpeed);
}
} // namespace Game
