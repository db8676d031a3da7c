/*
 * Casts rays across the navigation mesh, first straight away from the danger and then ever farther
 * to both sides, and takes the first that is good enough.
 */
#include "engine/navigation/Escape.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"

std::optional<Vector3> FindEscape(const Vector3& here, const Vector3& danger, float reach, float enough, float lowest)
{
    constexpr float tooShort = 2, room = 1; // metres; right beside a wall there may be no way on
    constexpr float past = 110;             // degrees; such a way leads past the danger
    // Flattened, so that a difference in height doesn't shorten the ways.
    const Vector3 away = Math::Normalize((here - danger) * Vector3(1, 0, 1));
    std::optional<Vector3> best;
    float most = 0;
    for (const float aside : {0.0f, 40.0f, -40.0f, 80.0f, -80.0f, 105.0f, -105.0f, 130.0f, -130.0f})
    {
        NavMeshHit hit;
        const Vector3 goal = here + Math::AngleAxis(aside, Math::Up) * away * reach;
        const bool isFree = !Navigation::Current().Raycast(here, goal, hit);
        if (hit.distance < tooShort || hit.position.y < lowest)
            continue;
        // The angles grow, so the first match is the least aside; ways at 130 degrees can only
        // become `best`.
        if ((isFree || hit.distance >= enough) && std::abs(aside) < past)
            return hit.position;
        // Keeps a metre away from the wall.
        const Vector3 end = isFree ? hit.position : Math::MoveTowards(hit.position, here, room);
        if (const float distance = Math::Distance(end, danger); distance > most)
        {
            most = distance;
            best = end;
        }
    }
    return best;
}
