#pragma once

#include "control/look/RaycastData.h"

namespace Game
{
// A door that the player opens and shuts. It swings away from the player. Creatures only get through while it is open,
// if it has a NavMeshObstacle above it that is a gate.
class ManualDoorOpener : public InteractableObject
{
public:
    void InteractDoor(const Transform& opener);
    bool IsInFront(const Transform& transform) const;

    void Close() { TurnTo(initRotation); }
    void OpenForward() { TurnTo(forwardRotation); }
    void OpenBackward() { TurnTo(backardRotation); }

    const Ref<Transform>& DoorRoot() const { return _doorRoot; }
    const Ref<Transform>& DefenceRoot() const { return _defenceRoot; }
    float OpenAngle() const { return _openAngle; }
    float OpenSpeed() const { return _openSpeed; }

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    void TurnTo(const Quaternion& target);
    Routine Turn(Quaternion target);

    Ref<Transform> _doorRoot;    // the leaf, which turns
    Ref<Transform> _defenceRoot; // tells front from back
    float _openAngle = 90;
    float _openSpeed = 300; // degrees a second
    Quaternion forwardRotation, backardRotation, initRotation;
    bool isOpened = false;
};
} // namespace Game
