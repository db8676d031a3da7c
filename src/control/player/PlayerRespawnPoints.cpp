/*
 * Finds the point of a scene at which the player comes back: the nearest among the first point and
 * the active gates, or a random one from a list.
 */
#include "control/player/PlayerRespawnPoints.h"

#include "engine/Application.h"
#include "engine/math/Math.h"

namespace Game
{
REGISTER_TYPE(IReturnGate)
}

namespace Game::Models
{
REGISTER_TYPE(PlayerRespawnPoints)

Ref<Transform> PlayerRespawnPoints::GetClosestRespawnPoint(const Vector3& player) const
{
    // The first point must be set, as it is the one to beat.
    Ref<Transform> closest = _initPlayerPoint;
    float least = Math::Distance(player, closest->Position());
    for (const Ref<IReturnGate>& teleport : _teleports)
    {
        if (!teleport || !teleport->Active())
            continue;
        const Ref<Transform> point = teleport->PlayerSpawnPosition();
        const float distance = Math::Distance(player, point->Position());
        // On a tie the earlier one stays: with the first point at 50 and two gates at 30, the
        // first of the gates wins.
        if (distance >= least)
            continue;
        closest = point;
        least = distance;
    }
    return closest;
}

Ref<Transform> PlayerRespawnPoints::GetRandomRespawnPoint() const
{
    return Application::Current().GetRandom().Element(_points);
}

void PlayerRespawnPoints::Describe(Fields& fields)
{
    fields("_initPlayerPoint", _initPlayerPoint);
    fields("_pointShelter", _pointShelter);
    fields("_points", _points);
    fields("_teleports", _teleports);
}
} // namespace Game::Models
