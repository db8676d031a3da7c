#pragma once

#include "control/combat/IDamageable.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/SceneEvent.h"

namespace Game::AI::Behaviours::Kraken
{
// Passes the hits on a leg on to the kraken.
class DamageTransmitter : public Component, public IDamageable
{
public:
    void Damage(float value, Ref<GameObject> from) override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _reciverObject;
    SceneEvent _onRecivedDamage;
    Ref<IDamageable> _reciver;
};
} // namespace Game::AI::Behaviours::Kraken
