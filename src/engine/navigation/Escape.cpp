#include "engine/navigation/Escape.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"

std::optional<Vector3> FindEscape(const Vector3& here, const Vector3& danger, float reach, float lowest)
{
    constexpr float tooShort = 2, freedom = 4; // metres; a free way is worth so many more
    constexpr float room = 1;                  // to a wall, beside which it would find no way on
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
        const Vector3 end = isFree ? hit.position : Math::MoveTowards(hit.position, here, room);
        const float worth = Math::Distance(end, danger) + (isFree ? freedom : 0);
        if (worth <= most)
            continue;
        most = worth;
        best = end;
    }
    return best;
}
