#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game::Models
{
// Where an environment scene puts the player.
class PlayerRespawnPoints : public Component
{
public:
    Ref<Transform> InitPlayerPoint() const { return _initPlayerPoint; }
    void SetInitPlayerPoint(Ref<Transform> point) { _initPlayerPoint = std::move(point); }
    void Describe(Fields& fields) override { fields("_initPlayerPoint", _initPlayerPoint); }

private:
    Ref<Transform> _initPlayerPoint;
};
} // namespace Game::Models
