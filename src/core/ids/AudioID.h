#pragma once

#include "core/ids/Ids.h"

// Every sound of the game.
ID_VALUES(
    AudioID, None, StoneHit01, StoneHit02, StoneHit03, WoodHit01, WoodHit02, WoodHit03, Chicken, Boar,
    LootContainerDestroy, AnimalHit01, AnimalHit02, AnimalHit03, ShelterRepairing, EnemyScream, EnemyHit, PickUp,
    PickUpCoin, BoarAttack, BoarDeath, ChickenDeath, BoarIdle, ChickenIdle, BearRoar, TurnOnFire, TurnOffFire,
    BearAttack, BearIdle, BearDeath, EnemyDeath, EnemySteps, EnemyAgressive, EnemyIdle, DropItem, Health, Food, Water,
    TreeFall, StoneDestroy, BoarInjured01, BoarInjured02, ZombieAwake, BearRoarScream, DoorOpen, DoorClose, Burning,
    Loom, TurnOnLoom, TurnOffLoom, EnemyPunch, PlayerBreathing, PlayerTakeHit01, PlayerTakeHit02, PlayerTakeHit03,
    PlayerDeath, ChickenRun, PlayerJump, PlayerLanding, WeaponShootShotGun, WeaponShootRifle, WeaponShootRevolver, Miss,
    Broken, Draw, DrawSword, WindowOpen, Button, BoostButton, CraftEnd, EnemySteps02, EnemySteps03, PlayerStepWater01,
    PlayerStepWater02, PlayerStepWater03, PlayerSwim01, PlayerSwim02, PlayerSwim03, PlayerFootstep01, PlayerFootstep02,
    PlayerFootstep03, Draw02, Whoosh02, Count, CountFinal, DeathView, Switch, Blueprint, WolfAttack01, WolfAttack02,
    WolfIdle01, WolfIdle02, WolfInjured01, WolfInjured02, WolfAggr01, WolfAggr02, Explosion, EnvironmentDay, Ocean,
    EnvironmentNight, Construction, ObjectiveCompleate, WaveDefeate, WaveStart, Error)
