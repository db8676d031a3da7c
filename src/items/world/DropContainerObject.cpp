/*
 * Throws a container out to a random place, lets it float there, and removes it once it was closed
 * empty. It shares the animator and the choice of a destination with the coins, but needs no
 * callback, as nothing waits for its landing.
 */
#include "items/world/DropContainerObject.h"

#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "items/world/LootObject.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectModel.h"

namespace Sundrift
{
REGISTER_TYPE(DropContainerObject)

void DropContainerObject::Place(const Vector3& animateFromPosition, float randomizePosition)
{
    const Vector3 landing =
        Game::RandomDestination(animateFromPosition, randomizePosition, SampleLayerMask, objectRadius);
    // Raised by one unit above the place found for it.
    boxPosition = Game::RoomToLie(landing, objectRadius, &GetGameObject()) + Math::Up;
    GetTransform().SetPosition(boxPosition);
    // The world object keeps its own position, which has to match the transform.
    worldObjectModel->SetPosition(boxPosition);
    Animator.Initialize(boxPosition);
    Animator.AnimateSpawn(animateFromPosition);
    // Shows the body at the start of the flight in this very frame.
    Update();
}

void DropContainerObject::OnEnable()
{
    Listen(lootObject->OnClose, &DropContainerObject::OnClose);
    if (const auto resting = GetComponent<Game::Resting>())
        Listen(resting->OnMoved, &DropContainerObject::OnMoved);
}

void DropContainerObject::OnMoved()
{
    boxPosition = GetTransform().Position();
    // During the flight this moves its end; afterwards it has no visible effect, since floating
    // uses the transform.
    Animator.SetAttachedPosition(boxPosition);
}

void DropContainerObject::Update()
{
    Animator.Update(Time::SmoothDeltaTime());
}

void DropContainerObject::OnClose()
{
    // A container that still holds something stays and can be opened again.
    if (!lootObject->IsEmpty())
        return;
    worldObjectModel->Delete();
    Destroy(worldObjectModel->GetGameObject());
}

void DropContainerObject::Describe(Fields& fields)
{
    fields("SampleLayerMask", SampleLayerMask);
    fields("Animator", Animator);
    fields("worldObjectModel", worldObjectModel);
    fields("lootObject", lootObject);
    fields("objectRadius", objectRadius);
}
} // namespace Sundrift
