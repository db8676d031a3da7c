#include "base/placement/MakeRoom.h"

#include "base/building/DemolitionProcess.h"
#include "base/placement/BuildingPiece.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Routine.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using Sundrift::Building::BuildingPiece;

namespace
{
using Walls = std::vector<Ref<Collider>>;

Walls WallsOf(const GameObject& risen)
{
    Walls walls = risen.GetComponentsInChildren<Collider>();
    std::erase_if(
        walls,
        [](const Ref<Collider>& wall) {
            return wall->IsTrigger() || !Carries(*wall) ||
                   !Layers::Contains(Layers::Visible, wall->GetGameObject().Layer());
        });
    return walls;
}

// How far the walls reach from the place in this direction; 0 if none is there.
float ReachOfWalls(const Vector3& place, const Vector3& way, const Walls& walls)
{
    constexpr float outside = 15; // metres
    float nearest = outside;
    for (const Ref<Collider>& wall : walls)
        if (RaycastHit hit; wall->Raycast({place + way * outside, -way}, hit, nearest))
            nearest = hit.distance;
    return outside - nearest;
}

// Whether the walls hide the place from everybody outside. They look in level below a roof, and down over a rail.
bool IsWalledIn(const Vector3& place, const Walls& walls)
{
    constexpr float step = 15; // degrees
    for (const float steepness : {0.0f, 45.0f})
        for (float turn = 0; turn < 360; turn += step)
            if (ReachOfWalls(place, Math::FromEuler(-steepness, turn, 0) * Math::Forward, walls) == 0)
                return false;
    return true;
}

Routine ClearAway(const GameObject& risen, Vector3 front)
{
    constexpr float hands = 0.5f; // the height at which somebody reaches for a thing
    constexpr float gap = 0.5f, smallThing = 0.5f, person = 0.4f;
    const auto scenes = Core::Model<Models::PlayerScenesModel>();
    do
        co_await NextFrame(); // it may have come up while the game was closed
    while (scenes->SceneLoading());
    const Walls walls = WallsOf(risen);
    const Bounds room = Physics::BoundsOf(risen);
    for (const Ref<Collider>& body : Physics::OverlapBox(room.center, room.extents))
    {
        const Ref<Resting> bag = body->GetGameObject().GetComponentInParent<Resting>();
        const Ref<BuildingPiece> piece = body->GetGameObject().GetComponentInParent<BuildingPiece>();
        if (!bag && !piece)
            continue;
        const Vector3 foot = bag ? bag->Foot() : piece->GetTransform().Position();
        const Vector3 place = foot + Math::Up * hands;
        if (!IsWalledIn(place, walls))
            continue;
        // Somebody can still get to a chest between others.
        const float radius = bag ? smallThing : std::max(piece->Bounds().extents.x, piece->Bounds().extents.z) + person;
        const Vector3 free = RoomToLie(foot + front * (ReachOfWalls(place, front, walls) + gap + radius), radius);
        if (bag)
        {
            bag->PutAside(free);
            continue;
        }
        piece->GetComponent<WorldObjectModel>()->MoveTo(free, Math::LookRotation(front));
        if (const auto demolition = piece->GetComponent<DemolitionProcessModel>())
            demolition->PlaceAnew();
    }
}
} // namespace

void MakeRoomFor(const GameObject& risen, const Vector3& front)
{
    Application::Current().Routines().Start(ClearAway(risen, Math::Normalize(front * Vector3(1, 0, 1))));
}
} // namespace Game
