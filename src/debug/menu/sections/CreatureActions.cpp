/*
 * Fills the AI page and carries out its buttons. A spawn action looks up the creature's template
 * by ID in a provider when it is pressed, and PutDown copies the template, places it and then
 * initializes it. The set variant leaves out the placing and keeps the template's own position.
 */
#include "debug/menu/sections/CreatureActions.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/EnemyID.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/spawning/AnimalsProvider.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"

namespace DebugActions
{
namespace
{
void PutDown(const Ref<Game::Initable>& source, float distanceFromPlayer)
{
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    // The offset follows a fixed world axis and not the way the player faces, and the quaternion
    // (w first) means no rotation.
    GameObject& creature =
        Instantiate(source->GetGameObject(), player + distanceFromPlayer * Math::Forward, Quaternion(1, 0, 0, 0));
    // Init comes after the creature has been placed, so code that reads the position there finds
    // the final one.
    creature.GetComponent<Game::Initable>()->Init(true);
}

class AIActionResetKrakenHealth : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Core::Model<Game::Models::FirstKrakenModel>()->SetKrakenActive(); }
};
} // namespace

void AIActionSpawnEnemy::DoAction()
{
    PutDown((*Core::Model<Game::EnemiesProvider>())[_enemy], _distanceFromPlayer);
}

void AIActionSpawnAnimal::DoAction()
{
    PutDown((*Core::Model<Game::AnimalsProvider>())[_animal], _distanceFromPlayer);
}

void AIActionSpawnEnemiesSet::DoAction()
{
    Instantiate((*Core::Model<Game::EnemiesProvider>())[_enemy]).Init(true);
}

ActionsList AISection::Actions() const
{
    ActionsList list;
    Add<AIActionResetKrakenHealth>(list, "Reset Kraken");
    using enum EnemyID;
    // Only the IDs listed here get a button, so a new enemy must be added by hand.
    for (const EnemyID enemy :
         {skeleton_super_lite, skeleton_lite, skeleton_warrior, zombie_base, skeleton_archer, skeleton_kamikadze,
          crab_boss, crab_normal})
        Add<AIActionSpawnEnemy>(list, "Spawn: " + std::string(NameOf(enemy)), enemy, SpawnDistance);
    for (const AnimalID animal : {AnimalID::Bear, AnimalID::Boar, AnimalID::Chicken, AnimalID::Wolf})
        Add<AIActionSpawnAnimal>(list, "Spawn: " + std::string(NameOf(animal)) + "(old)", animal, SpawnDistance);
    return list;
}
} // namespace DebugActions
