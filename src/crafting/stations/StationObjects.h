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

// What a station looks like. Cursors know it by this.
class StationObjectView : public InteractableObject, public IOutlineTarget
{
public:
    virtual void IsActive(bool isActive) = 0; // it works, or rests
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
    void IsActiveLigthFire(bool isActive); // its light alone
    void Describe(Fields& fields) override;

protected:
    Ref<ParticleSystem> _fire;
    Ref<Firelight> _light;
    Ref<GameObject> _warmth; // there while it burns, or none
};

class CampFireObjectView : public FurnaceObjectView
{
public:
    void IsActiveFire(bool isActive) override;
    void IsActiveHalo(bool isActive); // else it stays as the template has it
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _halo;       // or none
    Ref<ParticleSystem> _embers; // they glow on when the fire is out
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

// The sound of something that works, which comes from its place.
class WorkingSound
{
public:
    void Play(AudioID audioID, const Ref<Transform>& place);
    void Stop();

private:
    std::shared_ptr<AudioObject> _audio; // kept for as long as the object is there
};

// Gives a station the time while it stands in the world, lets it be seen and heard, and puts before it what has no room
// in it.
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

// When a station is destroyed, what was in it lies on the ground. It must hear of that before the object goes: put it
// before WorldObjectDeath.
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
