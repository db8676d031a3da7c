#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/AudioID.h"

class Animator;
class Firelight;
class IHealth;
class ParticleSystem;

namespace Game
{
struct AudioObject;
class SavableItem;
class StationModel;

// The look of a station, by which cursors recognise stations.
class StationObjectView : public InteractableObject, public IOutlineTarget
{
public:
    virtual void IsActive(bool isActive) = 0; // whether the station is working
    const Ref<Transform>& ContainerAudio() const { return _containerAudio; }
    const Ref<Transform>& DropItemSpawnPoint() const { return _dropItemSpawnPoint; }

    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }
    void Describe(Fields& fields) override;

private:
    Ref<Transform> _containerAudio;
    Ref<Transform> _dropItemSpawnPoint;
    std::vector<Ref<Renderer>> _renderers;
};

class FurnaceObjectView : public StationObjectView
{
public:
    void IsActive(bool isActive) override { IsActiveFire(isActive); }
    virtual void IsActiveFire(bool isActive);
    void PlayFireEffect();
    void StopFireEffect();
    void IsActiveLigthFire(bool isActive); // only its light
    void Describe(Fields& fields) override;

protected:
    Ref<ParticleSystem> _fire;
    Ref<Firelight> _light;
    Ref<GameObject> _warmth; // active while the fire burns; may be none
};

class CampFireObjectView : public FurnaceObjectView
{
public:
    void IsActiveFire(bool isActive) override;
    void IsActiveHalo(bool isActive); // otherwise the halo stays as it is in the template
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _halo;       // or none
    Ref<ParticleSystem> _embers; // still glow when the fire is out
};

class LoomObjectView : public StationObjectView
{
public:
    void IsActive(bool isActive) override;
    void Describe(Fields& fields) override;

private:
    Ref<Animator> _animator;
    std::string _weavingParameter;
};

// The sound of an object that is working, which comes from its place.
class WorkingSound
{
public:
    void Play(AudioID audioID, const Ref<Transform>& place);
    void Stop();

private:
    std::shared_ptr<AudioObject> _audio; // kept as long as the object exists
};

// Runs a station in the world, shows and plays its state, and drops results that have no room in it on the ground
// before it.
class StationObjectController : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void Start() override { ShowState(); }
    void Update() override;
    void OnDisable() override { _sound.Stop(); }

protected:
    const Ref<StationModel>& Model() const { return _model; }
    virtual float DeltaTime() const;
    virtual AudioID Sound() const { return AudioID::Burning; }

private:
    void ShowState();
    void DropItem(const std::shared_ptr<SavableItem>& item);

    Ref<StationModel> _model;
    Ref<StationObjectView> _view;
    WorkingSound _sound;
};

// Drops the contents of a station on the ground when it is destroyed. It must be told of that before the object is
// deleted, so it comes before WorldObjectDeath.
class StationDeathBoxDroper : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnDeath();

    AudioID _destroySound{};
    Ref<IHealth> _health;
};
} // namespace Game
