/*
 * Holds the actions that an activator can set off, from animations, sounds and cut scenes to enemy
 * spawns and swaps of injected objects. Each class does its work in OnActivate and describes the
 * fields it works on. Some pass the call on to other activators or activatables, so one activation
 * can run through a whole tree before it returns. The incremental kind is the one that remembers
 * how often it was set off.
 */
#include "control/player/PlayerRespawnPoints.h"
#include "core/injection/InjectionSystem.h"
#include "core/ModelsSystem.h"
#include "creatures/spawning/EnemyActivatableSpawner.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TimelineDirector.h"
#include "ui/audio/AudioSystem.h"
#include "ui/cinematic/CinematicModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/environment/ChunkLoaders.h"

namespace Game
{

// Chains to other activators. Since they run at once and have no guard against running again, a
// chain must not lead back to this one, or the calls would never end.
class ActivatorsActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // False marks a normal activation, so each activator uses its main list and not the one
        // for a reload.
        for (const Ref<ObjectsActivator>& activator : activators)
            activator->Activate(false);
    }
    void Describe(Fields& fields) override { fields("activators", activators); }

private:
    std::vector<Ref<ObjectsActivator>> activators;
};
REGISTER_TYPE(ActivatorsActivatable)

class AnimationActivatable : public Activatable
{
public:
    void OnActivate() override { _animator->SetTrigger(_triggerName); }
    void Describe(Fields& fields) override
    {
        fields("_animator", _animator);
        fields("_triggerName", _triggerName);
    }

private:
    Ref<Animator> _animator;
    std::string _triggerName;
};
REGISTER_TYPE(AnimationActivatable)

class ComplexActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // Runs in list order within the one call, so an entry can rely on what the entries before
        // it have done. The list must not contain this object, directly or through another.
        for (const Ref<Activatable>& activatable : _activatables)
            activatable->OnActivate();
    }
    void Describe(Fields& fields) override { fields("_activatables", _activatables); }

private:
    std::vector<Ref<Activatable>> _activatables;
};
REGISTER_TYPE(ComplexActivatable)

class GameObjectActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // Sets the same state on every activation; it doesn't toggle, so a second activation asks
        // for nothing new.
        for (const Ref<GameObject>& object : _activatableObjects)
            object->SetActive(_setActive);
    }
    void Describe(Fields& fields) override
    {
        fields("_activatableObjects", _activatableObjects);
        fields("_setActive", _setActive);
    }

private:
    std::vector<Ref<GameObject>> _activatableObjects;
    // Off by default: unless this is set, the listed objects are switched off.
    bool _setActive = false;
};
REGISTER_TYPE(GameObjectActivatable)

// Each activation sets off the next activatable of the list; after the last one nothing happens.
class IncrementalActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // The index moves on before the entry is called, so an activation that comes back here
        // during the call gets the next entry, not the same one. With three entries, the fourth
        // activation finds 3 < 3 false and does nothing.
        if (ActivateIndex < _activatables.size())
            _activatables[ActivateIndex++]->OnActivate();
    }
    void Describe(Fields& fields) override { fields("_activatables", _activatables); }

    // Index of the next entry, equal to the size of the list once all are used up. It isn't among
    // the described fields and starts at 0 in each new component.
    std::size_t ActivateIndex = 0;

private:
    std::vector<Ref<Activatable>> _activatables;
};
REGISTER_TYPE(IncrementalActivatable)

// Plays a cut scene. Signals in the cut scene take the controls from the player and give them back.
class PlayableActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // The flag goes first so that it is already set when the director is enabled. The Play
        // below also covers a director that was enabled before.
        playableDirector->SetPlaysOnEnable(true);
        playableDirector->SetEnabled(true);
        playableDirector->Play();
    }
    // Activation alone doesn't block the player. A cut scene that signals this must also signal
    // UnBlockPlayer, as nothing else in this class ends the cinematic.
    void BlockPlayer() { Core::Model<Models::CinematicModel>()->StartCinematic(); }
    void UnBlockPlayer() { Core::Model<Models::CinematicModel>()->EndCinematic(); }
    void Describe(Fields& fields) override { fields("playableDirector", playableDirector); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        // Registered by name so that the signals of a cut scene can call them.
        list("BlockPlayer", &PlayableActivatable::BlockPlayer);
        list("UnBlockPlayer", &PlayableActivatable::UnBlockPlayer);
    }

private:
    Ref<TimelineDirector> playableDirector;
};
REGISTER_TYPE(PlayableActivatable)

// Changes the points where the player comes back to life.
class PlayerRespawnPointsActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        // The points are handed over through the injection system, as a set of links with this one
        // entry; there is no direct call to whoever uses them.
        Core::InjectionLinks links;
        links.Add(_playerRespawnPoints);
        Core::Model<Core::InjectionSystem>()->UpdateLinks(links);
    }
    void Describe(Fields& fields) override { fields("_playerRespawnPoints", _playerRespawnPoints); }

private:
    Ref<Models::PlayerRespawnPoints> _playerRespawnPoints;
};
REGISTER_TYPE(PlayerRespawnPointsActivatable)

// Changes how much of the surroundings is loaded.
class SetChunkLoaderConfigActivatable : public Activatable
{
public:
    void OnActivate() override
    {
        Core::InjectionLinks links;
        links.Add(_configProvider);
        Core::Model<Core::InjectionSystem>()->UpdateLinks(links);
        // Comes after the links are updated, so that the new provider is in place when the loaders
        // are told to change.
        Core::Model<Models::ChunksLoadersModel>()->ChangeChunkLoaderConfig();
    }
    void Describe(Fields& fields) override { fields("_configProvider", _configProvider); }

private:
    Ref<Providers::ChunkLoadersConfigProvider> _configProvider;
};
REGISTER_TYPE(SetChunkLoaderConfigActivatable)

class SoundActivatable : public Activatable
{
public:
    // Plays at the position this object has at the moment of activation, so the object belongs
    // where the sound should be heard.
    void OnActivate() override { AudioSystem::Instance()->PlayOnce(_audio, GetTransform().Position()); }
    void Describe(Fields& fields) override { fields("_audio", _audio); }

private:
    AudioID _audio{};
};
REGISTER_TYPE(SoundActivatable)

class SpawnEnemiesActivatable : public Activatable
{
public:
    // Only starts the spawner; what appears and where is left to it.
    void OnActivate() override { _enemyActivatableSpawner->StartSpawn(); }
    void Describe(Fields& fields) override { fields("_enemyActivatableSpawner", _enemyActivatableSpawner); }

private:
    Ref<EnemyActivatableSpawner> _enemyActivatableSpawner;
};
REGISTER_TYPE(SpawnEnemiesActivatable)
} // namespace Game
