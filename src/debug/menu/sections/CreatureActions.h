#pragma once

#include "creatures/AnimalsModel.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "debug/menu/sections/NamedAction.h"

namespace DebugActions
{
// Makes a creature appear to the north of the player.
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

// The actions below aren't in any section. They are for sections that developers insert.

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

// Makes an enemy appear at the position set in its template.
class AIActionSpawnEnemiesSet : public NamedAction
{
public:
    AIActionSpawnEnemiesSet(std::string name, EnemyID enemy) : NamedAction(std::move(name)), _enemy(enemy) {}
    void DoAction() override;

private:
    EnemyID _enemy;
};
} // namespace DebugActions
