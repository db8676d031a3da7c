#pragma once

#include "creatures/AnimalsModel.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "debug/menu/sections/NamedAction.h"

namespace DebugActions
{
// Puts a creature down to the north of the player.
class AIActionSpawnEnemy : public NamedAction
{
public:
    AIActionSpawnEnemy(std::string name, EnemyID enemy, float distanceFromPlayer)
        : NamedAction(std::move(name)),
          _enemy(enemy),
          _distanceFromPlayer(distanceFromPlayer)
    {
    }
    void DoAction() override;

private:
    EnemyID _enemy;
    float _distanceFromPlayer;
};
class AIActionSpawnAnimal : public NamedAction
{
public:
    AIActionSpawnAnimal(std::string name, AnimalID animal, float distanceFromPlayer)
        : NamedAction(std::move(name)),
          _animal(animal),
          _distanceFromPlayer(distanceFromPlayer)
    {
    }
    void DoAction() override;

private:
    AnimalID _animal;
    float _distanceFromPlayer;
};

// The rest is in no section: for pages that developers insert.

class DebugOptionsActionSpawnEnemy : public AIActionSpawnEnemy
{
public:
    using AIActionSpawnEnemy::AIActionSpawnEnemy;
};
class DebugOptionsActionSpawnAnimal : public AIActionSpawnAnimal
{
public:
    using AIActionSpawnAnimal::AIActionSpawnAnimal;
};

// An enemy where its template stands.
class AIActionSpawnEnemiesSet : public NamedAction
{
public:
    AIActionSpawnEnemiesSet(std::string name, EnemyID enemy) : NamedAction(std::move(name)), _enemy(enemy) {}
    void DoAction() override;

private:
    EnemyID _enemy;
};
} // namespace DebugActions
