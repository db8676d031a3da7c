#pragma once

#include "control/look/RaycastData.h"

namespace Game
{
// A door that the player opens and shuts. It swings away from the player and stops him only while it is shut; while he
// stands where it would come to rest, it waits. Creatures only get through while it is open or waits, if it has a
// NavMeshObstacle above it that is a gate.
class ManualDoorOpener : public InteractableObject
{
public:
    void InteractDoor(const Transform& opener);
    bool IsInFront(const Transform& transform) const;
    bool IsOpened() const { return isOpened; }

    void Close() { TurnTo(initRotation); }
    void OpenForward() { TurnTo(forwardRotation); }
    void OpenBackward() { TurnTo(backardRotation); }

    const Ref<Transform>& DoorRoot() const { return _doorRoot; }
    const Ref<Transform>& DefenceRoot() const { return _defenceRoot; }
    float OpenAngle() const { return _openAngle; }
    float OpenSpeed() const { return _openSpeed; }

    void Awake() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void TurnTo(const Quaternion& target);
    Routine Turn();
    bool WouldRestInPlayer() const;
    void SetSolidForPlayer(bool isSolid) const;

    Ref<Transform> _doorRoot;    // the leaf, which turns
    Ref<Transform> _defenceRoot; // tells front from back
    float _openAngle = 90;
    float _openSpeed = 300; // degrees a second
    Quaternion forwardRotation, backardRotation, initRotation;
    Quaternion _target; // where the leaf rests or turns to
    bool isOpened = false;
};
} // namespace Game
