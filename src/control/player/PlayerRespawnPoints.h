#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game
{
// A gate of the world through which the player may come back.
class IReturnGate
{
public:
    virtual ~IReturnGate() = default;
    virtual bool Active() const = 0;
    virtual Ref<Transform> PlayerSpawnPosition() const = 0;
};
} // namespace Game

namespace Game::Models
{
// Where an environment scene puts the player.
class PlayerRespawnPoints : public Component
{
public:
    Ref<Transform> InitPlayerPoint() const { return _initPlayerPoint; } // travellers arrive here unless told otherwise
    void SetInitPlayerPoint(Ref<Transform> point) { _initPlayerPoint = std::move(point); }
    Ref<Transform> PointShelter() const { return _pointShelter; }
    const std::vector<Ref<Transform>>& Points() const { return _points; }

    // The first point, or that of an active gate if one is nearer to the player.
    Ref<Transform> GetClosestRespawnPoint(const Vector3& player) const;
    // One of the further points.
    Ref<Transform> GetRandomRespawnPoint() const;

    void Describe(Fields& fields) override;

private:
    Ref<Transform> _initPlayerPoint;
    Ref<Transform> _pointShelter;
    std::vector<Ref<Transform>> _points;
    std::vector<Ref<IReturnGate>> _teleports;
};
} // namespace Game::Models
