#pragma once

#include "engine/scene/Component.h"
#include "world/mineables/MinebleElementsModel.h"

namespace Game
{
// A marker that leads the player to one target after another, and follows a target that moves.
class GuideToken
{
public:
    GuideToken(std::string tockenID, int tokenConfigId, float height)
        : _tockenID(std::move(tockenID)),
          _tokenConfigId(tokenConfigId),
          _height(height)
    {
    }
    void Show(const Ref<Component>& target); // none hides the marker

private:
    std::string _tockenID;
    int _tokenConfigId;
    float _height; // metres above the target
    Ref<Component> _currentTokenTarget;
};

// The thing that is nearest to a place, or none. Of equally near things it returns the first. Empty references are
// skipped.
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
// The nearest resource of one kind that doesn't stand in the sea, where nobody can strike it.
Ref<MinebleElement> FindNearest(
    const Models::MinebleElementsModel& elements, OutLineMinableObjectID id, const Vector3& place, bool skipsDepleted);
} // namespace Game
