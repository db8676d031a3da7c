/*
 * Fills the table that tells AudioSystem which clip an AudioID stands for and which kind of source
 * plays it. AudioSystem turns both enumerators into asset names: Button leads to the clip
 * "Sounds/Button" and the template "AudioUI". It asks again in Vary and in Release, where the
 * source kind picks the pool that the source goes back to, so an entry has to stay the same while
 * its sound is in use. An AudioID without a row makes CreateAudio throw.
 */
#include "ui/audio/AudioConfigurationMapper.h"

#include "core/ids/AudioID.h"
#include "core/ids/AudioResourceID.h"

namespace Game
{
REGISTER_TYPE(AudioConfigurationMapper)

AudioConfigurationMapper::AudioConfigurationMapper()
{
    // Capturing this is enough, as the lambda is used only within the constructor. A new sound
    // needs a row whose source isn't None, since CreateAudio takes None for a missing entry, and a
    // clip below "Sounds/" that is named exactly like the AudioResourceID enumerator.
    const auto map = [this](AudioID audio, AudioResourceID resource, AudioSourceID source) {
        Map(audio, {resource, source});
    };
    // clang-format off
    map(AudioID::StoneHit01, AudioResourceID::StoneHit01, AudioSourceID::Surface);
    // An id has one clip, so each variant of a blow needs an id and a row of its own. The choice
    // between them is left to the caller: AudioIdentifier::PlayAny draws one from its list of ids.
    // As Surface isn't UI, Vary also multiplies the pitch by 0.94 to 1.06, so that even the same
    // variant differs when it is repeated.
    map(AudioID::StoneHit02, AudioResourceID::StoneHit02, AudioSourceID::Surface);
    map(AudioID::StoneHit03, AudioResourceID::StoneHit03, AudioSourceID::Surface);
    // PlayOnce for a clip without an id borrows this row: it plays as WoodHit01 and replaces only
    // the clip. Another source kind here would also change how those clips are heard, and without
    // the row CreateAudio would throw for them.
    map(AudioID::WoodHit01, AudioResourceID::WoodHit01, AudioSourceID::Surface);
    map(AudioID::WoodHit02, AudioResourceID::WoodHit02, AudioSourceID::Surface);
    map(AudioID::WoodHit03, AudioResourceID::WoodHit03, AudioSourceID::Surface);
    map(AudioID::Chicken, AudioResourceID::Chicken, AudioSourceID::Animal);
    map(AudioID::Boar, AudioResourceID::Boar, AudioSourceID::Surface);
    map(AudioID::LootContainerDestroy, AudioResourceID::LootContainerDestroy, AudioSourceID::Surface);
    map(AudioID::AnimalHit01, AudioResourceID::AnimalHit01, AudioSourceID::Surface);
    map(AudioID::AnimalHit02, AudioResourceID::AnimalHit02, AudioSourceID::Surface);
    map(AudioID::AnimalHit03, AudioResourceID::AnimalHit03, AudioSourceID::Surface);
    map(AudioID::ShelterRepairing, AudioResourceID::ShelterRepairing, AudioSourceID::Surface);
    map(AudioID::EnemyScream, AudioResourceID::EnemyScream, AudioSourceID::Enemy);
    map(AudioID::EnemyHit, AudioResourceID::EnemyHit, AudioSourceID::Surface);
    // Vary leaves the pitch of UI sounds alone. PlayCollected still makes them differ, as it
    // passes a random pitch of its own; for the other kinds both factors apply, from about 0.94 *
    // 0.94 = 0.88 to 1.06 * 1.06 = 1.12.
    map(AudioID::PickUp, AudioResourceID::PickUp, AudioSourceID::UI);
    map(AudioID::PickUpCoin, AudioResourceID::PickUpCoin, AudioSourceID::UI);
    map(AudioID::BoarAttack, AudioResourceID::BoarAttack, AudioSourceID::Animal);
    map(AudioID::BoarDeath, AudioResourceID::BoarDeath, AudioSourceID::Animal);
    map(AudioID::ChickenDeath, AudioResourceID::ChickenDeath, AudioSourceID::Animal);
    map(AudioID::BoarIdle, AudioResourceID::BoarIdle, AudioSourceID::Animal);
    map(AudioID::ChickenIdle, AudioResourceID::ChickenIdle, AudioSourceID::Animal);
    // AnimalBear has its own template, "AudioAnimalBear", and its own pool, so its settings can be
    // tuned without a change to the sounds that use Animal.
    map(AudioID::BearRoar, AudioResourceID::BearRoar, AudioSourceID::AnimalBear);
    map(AudioID::TurnOnFire, AudioResourceID::TurnOnFire, AudioSourceID::UI);
    map(AudioID::TurnOffFire, AudioResourceID::TurnOffFire, AudioSourceID::UI);
    map(AudioID::BearAttack, AudioResourceID::BearAttack, AudioSourceID::Animal);
    map(AudioID::BearIdle, AudioResourceID::BearIdle, AudioSourceID::AnimalBear);
    map(AudioID::BearDeath, AudioResourceID::BearDeath, AudioSourceID::AnimalBear);
    map(AudioID::EnemyDeath, AudioResourceID::EnemyDeath, AudioSourceID::Enemy);
    map(AudioID::EnemySteps, AudioResourceID::EnemySteps, AudioSourceID::Enemy);
    // The spelling of the resource enumerator is part of the asset path, here
    // "Sounds/EnemyAgressive". Renaming it means renaming the clip too.
    map(AudioID::EnemyAgressive, AudioResourceID::EnemyAgressive, AudioSourceID::Enemy);
    map(AudioID::EnemyIdle, AudioResourceID::EnemyIdle, AudioSourceID::Enemy);
    map(AudioID::DropItem, AudioResourceID::DropItem, AudioSourceID::UI);
    map(AudioID::Health, AudioResourceID::Health, AudioSourceID::UI);
    map(AudioID::Food, AudioResourceID::Food, AudioSourceID::UI);
    map(AudioID::Water, AudioResourceID::Water, AudioSourceID::UI);
    map(AudioID::TreeFall, AudioResourceID::TreeFall, AudioSourceID::Surface);
    map(AudioID::StoneDestroy, AudioResourceID::StoneDestroy, AudioSourceID::Surface);
    map(AudioID::BoarInjured01, AudioResourceID::BoarInjured01, AudioSourceID::Animal);
    map(AudioID::BoarInjured02, AudioResourceID::BoarInjured02, AudioSourceID::Animal);
    map(AudioID::ZombieAwake, AudioResourceID::ZombieAwake, AudioSourceID::Enemy);
    map(AudioID::BearRoarScream, AudioResourceID::BearRoarScream, AudioSourceID::AnimalBear);
    map(AudioID::DoorOpen, AudioResourceID::DoorOpen, AudioSourceID::Surface);
    map(AudioID::DoorClose, AudioResourceID::DoorClose, AudioSourceID::Surface);
    map(AudioID::Burning, AudioResourceID::Burning, AudioSourceID::EnvironmentLoop);
    map(AudioID::Loom, AudioResourceID::Loom, AudioSourceID::EnvironmentLoop);
    map(AudioID::TurnOnLoom, AudioResourceID::TurnOnLoom, AudioSourceID::UI);
    map(AudioID::TurnOffLoom, AudioResourceID::TurnOffLoom, AudioSourceID::UI);
    map(AudioID::EnemyPunch, AudioResourceID::EnemyPunch, AudioSourceID::Enemy);
    map(AudioID::PlayerBreathing, AudioResourceID::PlayerBreathing, AudioSourceID::Surface);
    map(AudioID::PlayerTakeHit01, AudioResourceID::PlayerTakeHit01, AudioSourceID::Surface);
    map(AudioID::PlayerTakeHit02, AudioResourceID::PlayerTakeHit02, AudioSourceID::Surface);
    map(AudioID::PlayerTakeHit03, AudioResourceID::PlayerTakeHit03, AudioSourceID::Surface);
    map(AudioID::PlayerDeath, AudioResourceID::PlayerDeath, AudioSourceID::Surface);
    map(AudioID::ChickenRun, AudioResourceID::ChickenRun, AudioSourceID::Animal);
    map(AudioID::PlayerJump, AudioResourceID::PlayerJump, AudioSourceID::Surface);
    map(AudioID::PlayerLanding, AudioResourceID::PlayerLanding, AudioSourceID::Surface);
    map(AudioID::WeaponShootShotGun, AudioResourceID::WeaponShootShotGun, AudioSourceID::Surface);
    map(AudioID::WeaponShootRifle, AudioResourceID::WeaponShootRifle, AudioSourceID::Surface);
    map(AudioID::WeaponShootRevolver, AudioResourceID::WeaponShootRevolver, AudioSourceID::Surface);
    map(AudioID::Miss, AudioResourceID::Miss, AudioSourceID::Surface);
    map(AudioID::Broken, AudioResourceID::Broken, AudioSourceID::Surface);
    map(AudioID::Draw, AudioResourceID::Draw, AudioSourceID::Surface);
    map(AudioID::DrawSword, AudioResourceID::DrawSword, AudioSourceID::Surface);
    map(AudioID::WindowOpen, AudioResourceID::WindowOpen, AudioSourceID::UI);
    map(AudioID::Button, AudioResourceID::Button, AudioSourceID::UI);
    map(AudioID::BoostButton, AudioResourceID::BoostButton, AudioSourceID::UI);
    map(AudioID::CraftEnd, AudioResourceID::CraftEnd, AudioSourceID::UI);
    map(AudioID::EnemySteps02, AudioResourceID::EnemySteps02, AudioSourceID::Enemy);
    map(AudioID::EnemySteps03, AudioResourceID::EnemySteps03, AudioSourceID::Enemy);
    map(AudioID::PlayerStepWater01, AudioResourceID::PlayerStepWater01, AudioSourceID::Surface);
    map(AudioID::PlayerStepWater02, AudioResourceID::PlayerStepWater02, AudioSourceID::Surface);
    map(AudioID::PlayerStepWater03, AudioResourceID::PlayerStepWater03, AudioSourceID::Surface);
    map(AudioID::PlayerSwim01, AudioResourceID::PlayerSwim01, AudioSourceID::Surface);
    map(AudioID::PlayerSwim02, AudioResourceID::PlayerSwim02, AudioSourceID::Surface);
    map(AudioID::PlayerSwim03, AudioResourceID::PlayerSwim03, AudioSourceID::Surface);
    map(AudioID::PlayerFootstep01, AudioResourceID::PlayerFootstep01, AudioSourceID::Surface);
    map(AudioID::PlayerFootstep02, AudioResourceID::PlayerFootstep02, AudioSourceID::Surface);
    map(AudioID::PlayerFootstep03, AudioResourceID::PlayerFootstep03, AudioSourceID::Surface);
    map(AudioID::Draw02, AudioResourceID::Draw02, AudioSourceID::Surface);
    map(AudioID::Whoosh02, AudioResourceID::Whoosh02, AudioSourceID::Surface);
    // Count is a sound like the others, not the number of ids: AudioSystem::Awake loads
    // "Sounds/Count" along with the rest.
    map(AudioID::Count, AudioResourceID::Count, AudioSourceID::UI);
    map(AudioID::CountFinal, AudioResourceID::CountFinal, AudioSourceID::UI);
    map(AudioID::DeathView, AudioResourceID::DeathView, AudioSourceID::UI);
    map(AudioID::Switch, AudioResourceID::Switch, AudioSourceID::UI);
    map(AudioID::Blueprint, AudioResourceID::Blueprint, AudioSourceID::Surface);
    map(AudioID::WolfAttack01, AudioResourceID::WolfAttack01, AudioSourceID::Animal);
    map(AudioID::WolfAttack02, AudioResourceID::WolfAttack02, AudioSourceID::Animal);
    map(AudioID::WolfIdle01, AudioResourceID::WolfIdle01, AudioSourceID::Animal);
    map(AudioID::WolfIdle02, AudioResourceID::WolfIdle02, AudioSourceID::Animal);
    map(AudioID::WolfInjured01, AudioResourceID::WolfInjured01, AudioSourceID::Animal);
    map(AudioID::WolfInjured02, AudioResourceID::WolfInjured02, AudioSourceID::Animal);
    map(AudioID::WolfAggr01, AudioResourceID::WolfAggr01, AudioSourceID::Animal);
    map(AudioID::WolfAggr02, AudioResourceID::WolfAggr02, AudioSourceID::Animal);
    map(AudioID::Explosion, AudioResourceID::Explosion, AudioSourceID::UI);
    // EnvironmentAudioModel only names an AudioID for a time of day; the clip and the source kind
    // still come from here. EnvironmentOnceAudioThread doesn't call Vary, so the sounds it plays
    // keep the pitch of the template.
    map(AudioID::EnvironmentDay, AudioResourceID::EnvironmentDay, AudioSourceID::Environment);
    map(AudioID::Ocean, AudioResourceID::Ocean, AudioSourceID::Environment);
    map(AudioID::EnvironmentNight, AudioResourceID::EnvironmentNight, AudioSourceID::Environment);
    map(AudioID::Construction, AudioResourceID::Construction, AudioSourceID::Surface);
    map(AudioID::ObjectiveCompleate, AudioResourceID::ObjectiveCompleate, AudioSourceID::UI);
    // Two ids may share a clip. This one has none of its own and plays that of ObjectiveCompleate.
    map(AudioID::WaveDefeate, AudioResourceID::ObjectiveCompleate, AudioSourceID::UI);
    // The same clip as the id EnemyScream, but from a UI source: it uses the settings of "AudioUI"
    // instead of "AudioEnemy", and Vary doesn't touch its pitch.
    map(AudioID::WaveStart, AudioResourceID::EnemyScream, AudioSourceID::UI);
    map(AudioID::Error, AudioResourceID::Error, AudioSourceID::UI);
    // clang-format on
}
} // namespace Game
