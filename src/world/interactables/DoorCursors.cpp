/*
 * Defines the cursors for doors, with and without health, and lets both work the door through one
 * shared controller template.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "world/interactables/Doors.h"

namespace Game::Views
{
class OpenDoorCursorView : public CursorViewExtended
{
};
REGISTER_TYPE(OpenDoorCursorView)
class OpenDoorHealthCursorView : public HealthCursorView
{
};
REGISTER_TYPE(OpenDoorHealthCursorView)

namespace
{
template <class V>
class DoorCursorController : public UseCursorController<V>
{
    void Use() override
    {
        // Does nothing if no opener is found. The player's transform is passed on because a shut
        // door picks its side by where he stands.
        if (const auto door = this->template Find<ManualDoorOpener>())
            door->InteractDoor(this->_playerEventHandler->GetTransform());
    }
};
using OpenDoorCursorViewController = DoorCursorController<OpenDoorCursorView>;
using OpenDoorHealthCursorViewController = WithHealth<DoorCursorController<OpenDoorHealthCursorView>>;
REGISTER_TYPE(OpenDoorCursorViewController)
REGISTER_TYPE(OpenDoorHealthCursorViewController)
} // namespace
} // namespace Game::Views
