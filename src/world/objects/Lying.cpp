#include "world/objects/Lying.h"

#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "world/objects/RestingThings.h"

namespace Game
{
REGISTER_TYPE(Lying)

void Lying::LieDown()
{
    StopAllRoutines();
    StartRoutine(Lean(true));
}

void Lying::GetUp()
{
    StopAllRoutines();
    StartRoutine(Lean(false));
}

void Lying::OnDisable()
{
    if (_figure)
        _figure->SetLocalRotation(glm::identity<Quaternion>());
}

Routine Lying::Lean(bool isDown)
{
    constexpr float duration = 0.8f; // seconds, in which a figure falls or gets up
    if (!isDown)
        co_await NextFrame(); // it may be put elsewhere in this one
    const Quaternion slope = Slope(), upright = glm::identity<Quaternion>();
    for (float time = 0; time < duration; co_await NextFrame())
    {
        time += _isUnscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime();
        const float share = std::min(time / duration, 1.0f);
        _figure->SetLocalRotation(Math::Slerp(upright, slope, isDown ? share * share : 1 - share));
    }
}

Quaternion Lying::Slope() const
{
    constexpr float reach = 0.7f; // metres from the figure's feet to where its body lies
    constexpr float steepest = 0.8f;
    const Transform& place = GetTransform();
    const auto rise = [&](const Vector3& way) // for each metre of the way; 0 beside a wall or an edge
    {
        float heights[2] = {};
        for (const int side : {0, 1})
        {
            const Vector3 start = place.Position() + way * (side == 0 ? -reach : reach) + Math::Up * reach;
            const auto ground = GroundBelow(start, Layers::Visible);
            heights[side] = ground.value_or(-Physics::Endless) - place.Position().y;
            if (std::abs(heights[side]) > reach * steepest)
                return 0.0f;
        }
        return (heights[1] - heights[0]) / (2 * reach);
    };
    return Math::FromToRotation(Math::Up, {-rise(place.Right()), 1, -rise(place.Forward())});
}

void Lying::Describe(Fields& fields)
{
    fields("_figure", _figure);
    fields("_isUnscaled", _isUnscaled);
}
} // namespace Game
