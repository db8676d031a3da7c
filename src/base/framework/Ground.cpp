#include "base/framework/Ground.h"

#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "world/environment/CoreEnvironmentModel.h"

Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround)
{
    constexpr float step = 0.25f, highestStep = 0.8f, deepestStep = 0.75f; // onto floors, and down from them
    const int steps = std::max(static_cast<int>(glm::length(way) / step), 1);
    Vector3 place = from;
    for (int i = 0; i < steps; ++i)
    {
        place += way / static_cast<float>(steps);
        RaycastHit hit;
        hasGround = Physics::Raycast(
            {place + Math::Up * highestStep, -Math::Up}, hit, highestStep + deepestStep, groundMask, Triggers::Ignore);
        if (hasGround)
            place.y = hit.point.y;
    }
    return place;
}

bool IsUnderSea(const std::vector<Ref<Renderer>>& look)
{
    if (!Core::Model<Game::Models::CoreEnvironmentModel>()->WaterActive)
        return false;
    const float surface = Core::Model<Game::Models::PlayerMovementModel>()->WaterOffset();
    return std::ranges::none_of(
        look,
        [&](const Ref<Renderer>& part)
        {
            const Bounds bounds = part->GetBounds();
            const bool isSolid = dynamic_cast<const MeshRenderer*>(part.Get()); // smoke also rises from a sunken fire
            return isSolid && bounds.center.y + bounds.extents.y > surface;
        });
}
