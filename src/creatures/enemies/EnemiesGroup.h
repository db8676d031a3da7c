#pragma once

#include "core/events/RuntimeSet.h"
#include "creatures/enemies/EnemyContext.h"

namespace Signalwork
{
using Game::AI::Arborix::EnemyContext;

class EnemiesContextRuntimeSet : public RuntimeSet<EnemyContext>
{
};

// Keeps an enemy in a set for as long as it is active. Its context is on the same object or a child.
class EnemiesGroup : public Component
{
public:
    void SetRuntimeSet(const Ref<EnemiesContextRuntimeSet>& newSet);
    void AddToSet();
    void RemoveFromSet();

    void Awake() override;
    void OnEnable() override { AddToSet(); }
    void OnDisable() override { RemoveFromSet(); }
    void Describe(Fields& fields) override { fields("set", set); }

private:
    Ref<EnemiesContextRuntimeSet> set;
    Ref<EnemyContext> context;
};
} // namespace Signalwork
