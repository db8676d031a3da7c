/*
 * Taking it destroys the whole object of _root, not merely this component.
 */
#include "world/interactables/StuffPickup.h"

namespace Game
{
REGISTER_TYPE(StuffPickup)

void StuffPickup::PickUp()
{
    Destroy(_root->GetGameObject());
}
} // namespace Game
