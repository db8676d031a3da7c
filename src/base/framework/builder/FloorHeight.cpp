/*
 * Works out how far a foundation's preview is lifted, by trying heights and asking
 * CheckTerrainClipping whether the ground is in the way. For a free one, LeastLift gives the lower
 * limit and BestLift weighs the heights above it by the level floors that would fit around. For
 * one that joins others, StepOverGround chooses among fixed steps and the neighbours' heights. The
 * preview's transform serves as working state, so whatever moves it has to put it back.
 */
#include "base/framework/builder/FloorHeight.h"

#include "base/framework/BuildManager.h"
#include "base/framework/Ground.h"
#include "base/framework/SocketBehaviour.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"

namespace Framewright::Runtimes
{
namespace
{
// The lift up to which the player climbs every side of a foundation that he could climb without it. The lowest of them
// may be a little higher, as the others and some steps lead up, too.
float HighestLift(const Transform& preview, float least, int ground)
{
    constexpr float climb = 0.95f, extra = 0.25f; // metres; a little less than he can
    constexpr float beside = 1.8f, top = 0.3f, above = 2, deepest = 4;
    // Two entries from the start mean that highest[1] exists even if no side counts, and that the
    // result never exceeds climb.
    std::vector<float> highest{climb, climb}; // for each side
    for (const Vector3& side : {Math::Forward, -Math::Forward, Math::Right, -Math::Right})
    {
        RaycastHit hit;
        const Vector3 place = preview.Position() + preview.Rotation() * side * beside;
        if (!Physics::Raycast({place + Math::Up * above, -Math::Up}, hit, deepest, ground, Triggers::Ignore))
            continue;
        // A side that is too steep even at the least lift is left out, or it would hold down the
        // others. On level ground at the preview's height a side gives 0.95 - 0.3 = 0.65.
        if (const float lift = climb - (preview.Position().y + top - hit.point.y); lift >= least)
            highest.push_back(lift);
    }
    std::ranges::sort(highest);
    // With sides at 0.2, 0.65, 0.65 and 0.65 this gives 0.45: the lowest side may be exceeded by
    // extra, the second lowest not at all.
    return std::min(highest[0] + extra, highest[1]);
}

// The heights of the floors that the preview would join, however high they are.
std::vector<float> FloorsBeside(const PartBehaviour& preview)
{
    const Transform& place = preview.GetTransform();
    const Box& size = preview.MeshBounds;
    const auto joins = [&](const Ref<SocketBehaviour>& socket)
    {
        // Only the horizontal distance is tested below, so a floor counts at whatever height its
        // socket is.
        const Vector3 away = place.InverseTransformPoint(socket->GetTransform().Position()) - size.center;
        const PartOffset* const offset = socket->GetOffsetPart(preview.Id);
        return offset && !offset->Steps.empty() && std::abs(away.x) < size.extents.x &&
               std::abs(away.z) < size.extents.z;
    };
    std::vector<float> heights;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({place.Position(), Vector3(2, 3, 2)}))
        if (part->Type == PartType::Foundation && std::ranges::any_of(part->Sockets(), joins))
            heights.push_back(part->GetTransform().Position().y);
    return heights;
}
} // namespace

float LeastLift(PartBehaviour& preview)
{
    constexpr float least = 0.15f, poles = 1, freeboard = 0.1f; // metres
    const float depth = DepthUnderSea(preview.Renderers());
    // At a depth of 0.5 the lift is 0.6. From about 0.9 on the poles are too short, and the ground
    // alone decides.
    if (depth > 0 && depth + freeboard < poles)
        return depth + freeboard;
    return preview.CheckTerrainClipping() ? least : 0;
}

float BestLift(PartBehaviour& preview, float least, int ground)
{
    constexpr float step = 0.05f, width = 3;                    // metres
    constexpr float perNeighbour = 0.3f, perFloorBehind = 0.1f; // metres that a level floor there is worth
    // The 24 other places together are worth at most 8 * 0.3 + 16 * 0.1 = 4, so they can't
    // outweigh this.
    constexpr float own = 100;                                  // above all, the foundation itself has to fit
    constexpr int around = 2;                                   // floors
    Transform& transform = preview.GetTransform();
    const Vector3 start = transform.Position();
    // Taking at least the least lift guarantees one height to try; the extra millimetre keeps
    // rounding from dropping the last one.
    const float highest = std::max(HighestLift(transform, least, ground), least) + 0.001f;
    std::vector<float> worth; // of each height
    // Height itself counts against a lift, so rising by 0.2 pays for one more neighbour at 0.3 but
    // not for one floor behind at 0.1.
    for (float height = least; height <= highest; height += step)
        worth.push_back(-height);
    const int count = int(worth.size());
    for (int x = -around; x <= around; ++x)
        for (int z = -around; z <= around; ++z)
        {
            const Vector3 place = start + transform.Rotation() * (Vector3(x, 0, z) * width);
            const auto isFree = [&](int i)
            {
                transform.SetPosition(place + Math::Up * (least + float(i) * step));
                return !preview.CheckTerrainClipping();
            };
            // Finds the lowest free height by halving, which relies on every height above a free
            // one being free too. Of 13 heights that are free from index 5 on, it tests 0, 12, 6,
            // 3, 4 and 5. If even the highest is blocked, count means none.
            int first = isFree(0) ? 0 : isFree(count - 1) ? count - 1 : count;
            for (int taken = 0; first < count && first - taken > 1;)
                (isFree((taken + first) / 2) ? first : taken) = (taken + first) / 2;
            const int away = std::max(std::abs(x), std::abs(z));
            for (int i = first; i < count; ++i)
                worth[std::size_t(i)] += away == 0 ? own : away == 1 ? perNeighbour : perFloorBehind;
        }
    transform.SetPosition(start);
    // Among equals max_element takes the first, which is the lowest lift. A height comes back even
    // if the foundation fits at none.
    return least + step * float(std::ranges::max_element(worth) - worth.begin());
}

FloorStep StepOverGround(PartBehaviour& preview, const std::vector<float>& steps)
{
    constexpr float same = 0.05f, differs = 1, tooHigh = 100;
    Transform& transform = preview.GetTransform();
    const Vector3 level = transform.Position();
    // The steps must not be empty and must be sorted, as the last is taken for the highest. The
    // margin lets a floor exactly that far away still count as within reach.
    const float highest = steps.back() + same;
    std::vector<float> heights{0}, floors; // above that level
    heights.insert(heights.end(), steps.begin(), steps.end());
    for (const float floor : FloorsBeside(preview))
    {
        floors.push_back(floor - level.y);
        if (std::abs(floors.back()) < highest)
            heights.push_back(floors.back());
    }
    float best = 0, least = Physics::Endless;
    for (const float height : heights)
    {
        // The effort is the distance from the socket's level, plus 1 for each floor that isn't
        // level and 100 for each beyond the highest step. With steps 0.3 and 0.6 and floors at 0
        // and 0.3, height 0.3 costs 1.3 and 0.6 costs 2.6, so 0.3 wins if the ground blocks 0.
        float effort = std::abs(height);
        for (const float floor : floors)
        {
            const float step = std::abs(floor - height);
            effort += step < same ? 0 : step < highest ? differs : tooHigh;
        }
        if (effort >= least)
            continue;
        transform.SetPosition(level + Math::Up * height);
        if (preview.CheckTerrainClipping())
            continue;
        least = effort;
        best = height;
    }
    transform.SetPosition(level);
    // If the ground blocks every height, best is still 0 and isHigher stays false.
    return {.height = best, .isHigher = best > same, .isTooHigh = least >= tooHigh};
}
} // namespace Framewright::Runtimes
