/*
 * Answers questions about the ground and the sea by casting rays and comparing heights. Walking
 * and building over water use the same water height, taken from the player's movement model, and
 * both sea tests first ask whether this environment has water at all. The caller picks the ground
 * layers, and triggers never count as ground.
 */
#include "base/framework/Ground.h"

#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "world/environment/CoreEnvironmentModel.h"

bool IsSteep(const Vector3& normal)
{
    return normal.y < 0.6f;
}

Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround)
{
    constexpr float step = 0.25f, highestStep = 1, deepestStep = 0.75f; // onto floors, and down from them
    constexpr float eyes = 1.5f, knee = 0.5f;
    // Rounds down, so steps may be a little longer than 0.25: a way of 1.1 gives 4 steps of 0.275.
    // At least one step is made, which also avoids dividing by zero.
    const int steps = std::max(static_cast<int>(glm::length(way) / step), 1);
    Vector3 place = from, seen = from;
    hasGround = false;
    for (int i = 0; i < steps; ++i)
    {
        place += way / static_cast<float>(steps);
        RaycastHit hit;
        const bool isGround = Physics::Raycast(
            {place + Math::Up * highestStep, -Math::Up}, hit, highestStep + deepestStep, groundMask, Triggers::Ignore);
        if (isGround)
            place.y = hit.point.y;
        // A steep or hidden place is never returned, yet the walk goes on from it, so a later
        // place may still be the result.
        if (isGround && IsSteep(hit.normal))
            continue;
        const Vector3 eye = from + Math::Up * eyes, sight = place + Math::Up * knee - eye;
        if (Physics::Raycast({eye, sight}, glm::length(sight), groundMask, Triggers::Ignore))
            continue;
        seen = place;
        hasGround = isGround;
    }
    return seen;
}

float DepthUnderSea(const std::vector<Ref<Renderer>>& look)
{
    if (!Core::Model<Game::Models::CoreEnvironmentModel>()->WaterActive)
        return 0;
    // Endless marks that no mesh was found. Otherwise the highest top decides: with water at 2 and
    // tops at 1.5 and 0.5, the depth is 0.5.
    float depth = Physics::Endless;
    for (const Ref<Renderer>& part : look)
        if (dynamic_cast<const MeshRenderer*>(part.Get())) // smoke also rises from a sunken fire
        {
            const Bounds bounds = part->GetBounds();
            const float top = bounds.center.y + bounds.extents.y;
            depth = std::min(depth, Core::Model<Game::Models::PlayerMovementModel>()->WaterOffset() - top);
        }
    return depth == Physics::Endless ? 0 : std::max(depth, 0.0f);
}

bool IsOverSea(const Vector3& place, int groundMask)
{
    constexpr float above = 1, deepest = 20, shallow = 0.2f; // metres
    if (!Core::Model<Game::Models::CoreEnvironmentModel>()->WaterActive)
        return false;
    RaycastHit hit;
    const bool isGround =
        Physics::Raycast({place + Math::Up * above, -Math::Up}, hit, deepest, groundMask, Triggers::Ignore);
    // No ground within reach counts as deep sea. With water at 2, ground at 1.9 can still be built
    // on, ground at 1.7 can't.
    return !isGround || hit.point.y < Core::Model<Game::Models::PlayerMovementModel>()->WaterOffset() - shallow;
}
