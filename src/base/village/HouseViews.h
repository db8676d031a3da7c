#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "items/definitions/ItemData.h"

class Tween;

namespace Game
{
class BuildingHealthModel;
class HouseBuilding;
class Target;

// The look of a house at one level. It can be destroyed, stays as a ruin, and is restored for a part of its price.
class DestroyableBuilding : public Component
{
public:
    const Ref<Game::BuildingHealthModel>& BuildingHealthModel() const { return _buildingHealthModel; }
    const Ref<Game::Target>& Target() const { return _target; } // what creatures aim at
    const Ref<GameObject>& NormalView() const { return _normalBuildingView; }

    void RestoreBuilding();
    std::vector<RequiredItem> GetRestoreItems() const;
    void UpdateBuildingView();

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnChangeHealth();

    Ref<GameObject> _normalBuildingView;
    Ref<GameObject> _destroyedBuildingView;
    Ref<GameObject> _effect; // a template that is shown when the building falls, or none
    Ref<GameObject> _yard;   // the yard and its villager; hidden when the building is destroyed; may be none
    Ref<Game::BuildingHealthModel> _buildingHealthModel;
    Ref<HouseBuilding> _houseBuilding;
    Ref<Game::Target> _target;
};

// The building of the house's present level, or none.
Ref<DestroyableBuilding> GetCurrentLevelDestroyableBuilding(const HouseBuilding& house);

// Each level has its own maximum health: this sets the house's maximum when the level appears.
class BuildingHealthModifier : public Component
{
public:
    void SetHealthMax();
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Ref<BuildingHealthModel> _buildingHealthModel;
    float _healthMax = 100;
    bool _setHealthMaxOnEnable = true;
};

// Runs a response at each change of health, be it damage, a repair or a new maximum. It hears all health models on its
// object and above.
class BuildingDamageListener : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override { fields("onDamagedEffect", _onDamagedEffect); }

private:
    void OnChangeHealth() { _onDamagedEffect(); }

    SceneEvent _onDamagedEffect;
};

// Shakes a house, with a sound, when its health changes.
class DamagedEffectAnimation : public Component
{
public:
    void PlayAnimation();
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Transform> _animatedTransform;
    float _showAniamtionDuration = 1;
    float _shakeStrength = 1;
    int _vibrato = 10;
    float _randomness = 90;
    bool _fadeOut = true;
    AudioID _damageSound = {};
    Ref<Tween> _tween;
};
} // namespace Game
