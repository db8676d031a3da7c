/*
 * Draws the line from the rod to the float as a list of points. The model's events choose a bend,
 * tanglePower, which the Bend routine changes over time: above 0 the line sags, below 0 it arches
 * up, at 0 it is taut. LateUpdate calls Rebuild when an end or the bend has changed. Rebuild asks
 * FindCorners where the line rests on something such as a dock, and FreeBow for the curve up to
 * each corner. These helpers read wasRodPos, so Rebuild sets it before it calls them.
 */
#include "activities/fishing/FishingLine.h"

#include "activities/fishing/FishingModel.h"
#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/render/LineRenderer.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(FishingLine, Order::GameUpdate + 1) // after the float

namespace
{
// Evaluates the curve by repeated interpolation.
Vector3 Bezier(std::array<Vector3, 4> points, float t)
{
    // Each round leaves one point fewer in the copied array: 4, 3, 2, then 1, which is the point
    // on the curve.
    for (std::size_t count = points.size() - 1; count > 0; --count)
        for (std::size_t i = 0; i < count; ++i)
            points[i] = Math::Lerp(points[i], points[i + 1], t);
    return points[0];
}
} // namespace

void FishingLine::Awake()
{
    Hide();
}

void FishingLine::OnDisable()
{
    Hide();
}

void FishingLine::Subscribe()
{
    Listen(Model()->OnThrowLineShow, &FishingLine::OnThrowLineShow);
    Listen(Model()->OnStartFishing, &FishingLine::OnStartFishing);
    Listen(Model()->OnHookResult, &FishingLine::OnHookResult);
    Listen(Model()->OnPull, &FishingLine::OnPull);
    Listen(Model()->OnFisingSuccessful, &FishingLine::Hide);
    Listen(Model()->OnFishingFailTorn, &FishingLine::Hide);
    Listen(Model()->OnFishingFailEscape, &FishingLine::Hide);
}

void FishingLine::Show()
{
    // While the line is disabled, LateUpdate doesn't touch the points, so the old ones must be
    // replaced before it is seen.
    Rebuild();
    line->SetEnabled(true);
}

void FishingLine::Hide()
{
    StopAllRoutines();
    line->SetEnabled(false);
}

void FishingLine::OnThrowLineShow(const Vector3&)
{
    BendFrom(-2 * dropPower, 0, Model()->throwTime);
    Show();
}

void FishingLine::OnStartFishing(bool isOk)
{
    if (!isOk)
        return Hide();
    BendFrom(0, dropPower, dropTime);
    Show();
}

void FishingLine::OnHookResult(bool isOk)
{
    isOk ? Tauten() : Hide();
}

void FishingLine::Tauten()
{
    // A running Bend would set tanglePower again in a later frame.
    StopAllRoutines();
    tanglePower = 0;
}

void FishingLine::BendFrom(float from, float to, float seconds)
{
    StopAllRoutines();
    StartRoutine(Bend(from, to, seconds));
}

Routine FishingLine::Bend(float from, float to, float seconds)
{
    for (float time = 0;; time += Time::DeltaTime())
    {
        tanglePower = Math::Lerp(from, to, dropCurve.Evaluate(Math::Clamp01(time / seconds)));
        if (time >= seconds)
            break;
        co_await NextFrame();
    }
}

void FishingLine::LateUpdate()
{
    constexpr float still = 1e-10f;
    if (!line->IsEnabled())
        return;
    // Compared with the last rebuild, not the last frame, so slow movement adds up: at 0.000004 a
    // frame, the third frame passes the limit of 0.00001. Without this check, a resting line would
    // repeat its many raycasts each frame.
    if (Math::SqrMagnitude(rodPoint->Position() - wasRodPos) < still &&
        Math::SqrMagnitude(fishingFloatPoint->Position() - wasFloatPos) < still && tanglePower == wasTension)
        return;
    Rebuild();
}

// Where the line lies on something that is above the point, such as a dock; empty if it hangs free there.
std::optional<Vector3> FishingLine::FindTop(const Vector3& point) const
{
    constexpr float clearance = 0.02f;
    // The ray starts at the rod's height, so what is higher isn't found, and a point level with
    // the rod or above it counts as free.
    const float height = wasRodPos.y - point.y;
    RaycastHit hit;
    if (height <= 0 ||
        !Physics::Raycast(
            {point + Math::Up * height, -Math::Up}, hit, height, Model()->FishingBottomMask, Triggers::Ignore))
        return {};
    return hit.point + Math::Up * clearance;
}

// The points at which a taut line from the rod bends; the last one is its end.
std::vector<Vector3> FishingLine::FindCorners(const Vector3& end) const
{
    constexpr int steps = 32;
    const auto topAt = [&](float share) { return FindTop(Math::Lerp(wasRodPos, end, share)); };
    std::vector<Vector3> tops;
    std::optional<Vector3> last;
    for (int i = 1; i < steps; ++i)
    {
        const std::optional<Vector3> top = topAt(static_cast<float>(i) / steps);
        if (top.has_value() != last.has_value()) // the edge lies between the two
        {
            float free = static_cast<float>(top ? i - 1 : i) / steps;
            float covered = static_cast<float>(top ? i : i - 1) / steps;
            // One share stays free and the other covered, so the top read below exists. Five
            // halvings narrow 1/32 of the line to 1/1024, about 0.01 on a line of 10.
            for (int half = 0; half < 5; ++half)
            {
                const float middle = (free + covered) / 2;
                (topAt(middle) ? covered : free) = middle;
            }
            const Vector3 edge = Math::Lerp(wasRodPos, end, free);
            tops.emplace_back(edge.x, topAt(covered)->y, edge.z);
        }
        if (top)
            tops.push_back(*top);
        last = top;
    }
    tops.push_back(end);

    // From each corner, the line goes on to the point with the steepest way up.
    std::vector<Vector3> corners;
    const auto slopeTo = [&](const Vector3& top)
    {
        const Vector3 way = top - (corners.empty() ? wasRodPos : corners.back());
        return way.y / std::max(glm::length(Vector2(way.x, way.z)), 0.001f);
    };
    // The end is last in the list, so it is also the last corner. With the rod at height 3, tops
    // of height 2 at distances 3 and 4, and the end at height 0 and distance 6, the slopes are
    // -0.33, -0.25 and -0.5: the line goes to the second top, then to the end.
    for (auto next = tops.begin(); next != tops.end(); ++next)
    {
        next = std::ranges::max_element(next, tops.end(), {}, slopeTo);
        corners.push_back(*next);
    }
    return corners;
}

std::vector<Vector3> FishingLine::Bow(const Vector3& from, const Vector3& to, float bend) const
{
    const auto controlPoint = [&](const Vector3& begin, const Vector3& end)
    {
        const Vector3 way = end - begin;
        const Vector3 aside = bend >= 0 ? -Math::Up : Math::Up;
        return begin + Math::Normalize(Math::Lerp(way, aside, std::abs(bend))) * (glm::length(way) * tangentLenght);
    };
    const Vector3 nearFrom = controlPoint(from, to), nearTo = controlPoint(to, from);
    // Each trial moves these views too, so the curve that is drawn has to be computed last.
    tangentRodView->SetPosition(nearFrom);
    tangentFloatView->SetPosition(nearTo);
    std::vector<Vector3> curve;
    for (int i = 1; i <= anglCount; ++i)
        curve.push_back(Bezier({from, nearFrom, nearTo, to}, static_cast<float>(i) / static_cast<float>(anglCount)));
    return curve;
}

bool FishingLine::IsBlocked(Vector3 from, const std::vector<Vector3>& curve) const
{
    for (const Vector3& point : curve)
    {
        const Vector3 way = point - std::exchange(from, point);
        if (Physics::Raycast({point, -way}, glm::length(way), Model()->FishingBottomMask, Triggers::Ignore))
            return true;
    }
    return false;
}

// A bow with this bend, or with less if something below is in the way.
std::vector<Vector3> FishingLine::FreeBow(const Vector3& from, const Vector3& to, float bend) const
{
    std::vector<Vector3> curve = Bow(from, to, bend);
    if (bend <= 0 || !IsBlocked(from, curve))
        return curve;
    // A bend of 0 is taken as free without a test. If the limit is at 0.33, a bend of 0.8 tries
    // 0.4, 0.2, 0.3, 0.35 and 0.325, and keeps the last.
    float free = 0, blocked = bend;
    for (int half = 0; half < 5; ++half)
    {
        const float middle = (free + blocked) / 2;
        (IsBlocked(from, Bow(from, to, middle)) ? blocked : free) = middle;
    }
    return Bow(from, to, free);
}

void FishingLine::Rebuild()
{
    wasRodPos = rodPoint->Position();
    wasFloatPos = fishingFloatPoint->Position();
    wasTension = tanglePower;
    line->points.assign(1, wasRodPos);
    for (const Vector3& corner : FindCorners(wasFloatPos))
    {
        // FindCorners hands the end on unchanged, so the exact comparison holds. A bend of 0.3
        // applies only to the last stretch, one of -0.6 to each stretch.
        const float bend = corner == wasFloatPos ? tanglePower : std::min(tanglePower, 0.0f); // taut up to an edge
        const std::vector<Vector3> curve = FreeBow(line->points.back(), corner, bend);
        line->points.insert(line->points.end(), curve.begin(), curve.end());
    }
    line->points.push_back(wasFloatPos);
}

void FishingLine::Describe(Fields& fields)
{
    fields("line", line);
    fields("anglCount", anglCount);
    fields("rodPoint", rodPoint);
    fields("fishingFloatPoint", fishingFloatPoint);
    fields("tangentRodView", tangentRodView);
    fields("tangentFloatView", tangentFloatView);
    fields("dropCurve", dropCurve);
    fields("dropPower", dropPower);
    fields("dropTime", dropTime);
    // A share of the distance between a curve's ends: 0.3 puts each control point 3 away from its
    // end on a stretch of 10.
    fields("tangentLenght", tangentLenght);
}
} // namespace Game
