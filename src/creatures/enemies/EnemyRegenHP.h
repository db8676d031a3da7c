#pragma once

#include "engine/behaviour_tree/BehaviourTree.h"

namespace Game::Models
{
class EnemyHealthModel;
}

namespace Game::AI::Arborix
{
// Heals an enemy that hasn't been hit for a while.
class EnemyRegenHP : public Component
{
public:
    float share = 1; // of the maximum health, up to which it heals

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Ref<BehaviourTree> _tree;
    Ref<Models::EnemyHealthModel> enemyHealthModel;
    float startRegenTime = 5;    // seconds without a hit
    float regenStepTime = 0.5f;  // seconds
    float regenStepValue = 0.1f; // share of the maximum health
    Ref<SharedBool> attackPlayer, attackShelter, runAway;
    bool isEnemyPassive = true;
    double startPassiveTime = 0;
    double statrRegenStepTime = 0;
};
} // namespace Game::AI::Arborix
