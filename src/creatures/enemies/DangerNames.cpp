/*
 * Finds the localization key under which the player knows a creature. The exported function asks
 * the table for EnemyID first and the one for AnimalID second; the overloads are told apart by the
 * type of their argument.
 */
#include "creatures/enemies/DangerNames.h"

#include "core/ids/EnemyID.h"
#include "core/ids/LocalizationKeyID.h"
#include "creatures/damage/CreatureDamageReceiver.h"

namespace Game
{
// Variants of one kind share a name, as the three skeletons without a special weapon do. An id
// without a case here quietly gets None, so a new enemy has no name until it is added.
static LocalizationKeyID NameOfDanger(EnemyID enemy)
{
    using enum LocalizationKeyID;
    switch (enemy)
    {
    case EnemyID::zombie_base:
        return Death_Zombie;
    case EnemyID::skeleton_super_lite:
    case EnemyID::skeleton_lite:
    case EnemyID::skeleton_warrior:
        return Death_Skeleton;
    case EnemyID::skeleton_archer:
        return Death_SkeletonArcher;
    case EnemyID::skeleton_kamikadze:
        return Death_SkeletonPowder;
    case EnemyID::zuzado_warrior:
    case EnemyID::zuzado_boss:
        return Death_Masked;
    case EnemyID::zuzado_archer:
        return Death_MaskedArcher;
    case EnemyID::crab_boss:
    case EnemyID::crab_normal:
    case EnemyID::crab_normal_chestbody:
        return Death_Crab;
    case EnemyID::boar:
        return Death_Boar;
    case EnemyID::wolf:
        return Death_Wolf;
    case EnemyID::bear:
        return Death_Bear;
    case EnemyID::tiger:
        return Death_Tiger;
    case EnemyID::stone_giant:
    case EnemyID::stone_giant_appear:
        return Death_Giant;
    case EnemyID::troll:
        return Death_Troll;
    // These three take their keys from the Thing_ group instead of Death_.
    case EnemyID::deer:
        return Thing_Deer;
    case EnemyID::fox:
        return Thing_Fox;
    case EnemyID::rabbit:
        return Thing_Rabbit;
    // None also sends the caller on to the table of animals.
    default:
        return None;
    }
}

static LocalizationKeyID NameOfDanger(AnimalID animal)
{
    using enum LocalizationKeyID;
    switch (animal)
    {
    case AnimalID::Boar:
        return Death_Boar;
    case AnimalID::Bear:
        return Death_Bear;
    case AnimalID::Wolf:
        return Death_Wolf;
    // Has a key from yet another group, that of the loot box menu.
    case AnimalID::Chicken:
        return LootBoxMenu_Name_Chicken;
    case AnimalID::Kraken:
        return Death_Kraken;
    default:
        return None;
    }
}

LocalizationKeyID NameOfDanger(const AI::Behaviours::CreatureDamageReceiver& creature)
{
    const LocalizationKeyID name = NameOfDanger(creature.EnemyID());
    // The enemy's name wins if both ids have one: wolf with AnimalID::Bear gives Death_Wolf. If
    // the enemy id has no case and the animal is Kraken, the result is Death_Kraken. None comes
    // out only if both tables give it.
    return name == LocalizationKeyID::None ? NameOfDanger(creature.AnimalID()) : name;
}
} // namespace Game
