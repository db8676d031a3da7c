#pragma once

#include "engine/scene/GameObject.h"
#include "world/mineables/MinebleElementsModel.h"

// What leads the player to things of the world.
namespace Game::Tutorial
{
// A marker on the screen that follows the object. One that has a marker keeps it.
void GiveMarker(GameObject& object, int tokenConfigId);
void RemoveMarker(GameObject& object);

// The resource of a kind that is nearest to a place, or none. Of equally near ones it is the first.
Ref<MinebleElement> FindNearest(
    const Models::MinebleElementsModel& elements, OutLineMinableObjectID id, const Vector3& place, bool skipsDepleted);

// The same for anything with a place in the world. Empty references are skipped.
template <class T, class Skip>
Ref<T> FindNearest(const std::vector<Ref<T>>& things, const Vector3& place, Skip skip)
{
    Ref<T> nearest;
    float closestSqrDistance = std::numeric_limits<float>::max();
    for (const Ref<T>& thing : things)
    {
        if (!thing || skip(*thing))
            continue;
        const Vector3 way = thing->GetTransform().Position() - place;
        if (const float sqrDistance = glm::dot(way, way); sqrDistance < closestSqrDistance)
        {
            closestSqrDistance = sqrDistance;
            nearest = thing;
        }
    }
    return nearest;
}
} // namespace Game::Tutorial
