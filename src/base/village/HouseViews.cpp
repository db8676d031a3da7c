/*
 * Lets a house react to its health: it switches between the whole building and the ruin, prices
 * the repair and shakes the house. Changes of health arrive as events of the health model.
 * DestroyableBuilding compares the look before and after such an event, so falling and being
 * restored are handled once, at the moment of the switch. The listener for damage sits on its own
 * object and passes changes on to a scene event.
 */
#include "base/village/HouseViews.h"

#include "base/building/BuildingHealthModel.h"
#include "base/building/DemolitionProcess.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseViewAnimation.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
REGISTER_TYPE(DestroyableBuilding)
REGISTER_TYPE(BuildingHealthModifier)
REGISTER_TYPE(BuildingDamageListener)
REGISTER_TYPE(DamagedEffectAnimation)

Ref<DestroyableBuilding> GetCurrentLevelDestroyableBuilding(const HouseBuilding& house)
{
    // A house at level 0 has no building yet, and the level's view may be missing as well; both
    // give null.
    const Ref<HouseViewAnimation> view = house.Level() > 0 ? house.GetLevelView() : nullptr;
    return view ? view->GetComponent<DestroyableBuilding>() : nullptr;
}

void DestroyableBuilding::OnEnable()
{
    Listen(_buildingHealthModel->OnChangeHealth, &DestroyableBuilding::OnChangeHealth);
    // Goes past OnChangeHealth, so a ruin that appears when the data is set up brings no falling
    // effect and clears no plot.
    Listen(_buildingHealthModel->OnDataInitialize, &DestroyableBuilding::UpdateBuildingView);
    // Health may have changed while this was disabled and heard nothing.
    UpdateBuildingView();
}

void DestroyableBuilding::OnChangeHealth()
{
    // The look itself remembers the last state, so it must be read before the update. With a
    // maximum of 100, going from 30 to 20 changes nothing here, while reaching death switches the
    // views.
    const bool wasWhole = _normalBuildingView->IsActiveSelf();
    UpdateBuildingView();
    if (_normalBuildingView->IsActiveSelf() == wasWhole)
        return;
    // The views have switched, so a ruin before means that the building is whole again. What
    // follows is for a building that has just fallen.
    if (!wasWhole)
        return _houseBuilding->ClearPlot();
    DemolitionProcessController::OnHouseGone();
    if (_effect)
        Instantiate(_effect, GetTransform().Position(), GetTransform().Rotation());
}

void DestroyableBuilding::UpdateBuildingView()
{
    const bool isDead = _buildingHealthModel->IsDead();
    _normalBuildingView->SetActive(!isDead);
    _destroyedBuildingView->SetActive(isDead);
    if (_yard)
        _yard->SetActive(!isDead);
}

void DestroyableBuilding::RestoreBuilding()
{
    _buildingHealthModel->SetHealth(_buildingHealthModel->HealthMax());
}

std::vector<RequiredItem> DestroyableBuilding::GetRestoreItems() const
{
    const float maximum = _buildingHealthModel->HealthMax();
    // Health 30 of 100 gives 70 missing. Health above the maximum gives 0, and health below zero
    // gives no more than the maximum. The inner max keeps the upper bound from falling below the
    // lower one, which std::clamp requires.
    const float missing = std::clamp(maximum - _buildingHealthModel->Health(), 0.0f, std::max(maximum, 0.0f));
    return Core::Model<Models::VillageBuildingModel>()->GetRestoreItems(
        _houseBuilding->Type(), _houseBuilding->Level(), missing, maximum);
}

void DestroyableBuilding::Describe(Fields& fields)
{
    fields("normalBuildingView", _normalBuildingView);
    fields("destroyedBuildingView", _destroyedBuildingView);
    fields("_effect", _effect);
    fields("yard", _yard);
    fields("buildingHealthModel", _buildingHealthModel);
    fields("houseBuilding", _houseBuilding);
    fields("target", _target);
}

void BuildingHealthModifier::SetHealthMax()
{
    _buildingHealthModel->SetHealthMax(_healthMax);
}

void BuildingHealthModifier::OnEnable()
{
    // With the flag off, the maximum is set only when SetHealthMax is called.
    if (_setHealthMaxOnEnable)
        SetHealthMax();
}

void BuildingHealthModifier::Describe(Fields& fields)
{
    fields("buildingHealthModel", _buildingHealthModel);
    fields("healthMax", _healthMax);
    fields("setHealthMaxOnEnable", _setHealthMaxOnEnable);
}

void BuildingDamageListener::OnEnable()
{
    // Climbs from this object to the root, where the parent is null. With several models on the
    // way, each one triggers the response by itself.
    for (const Transform* place = &GetTransform(); place; place = place->Parent().Get())
        for (const Ref<BuildingHealthModel>& model : place->GetGameObject().GetComponents<BuildingHealthModel>())
            Listen(model->OnChangeHealth, &BuildingDamageListener::OnChangeHealth);
}

void DamagedEffectAnimation::PlayAnimation()
{
    if (_tween)
        _tween->Complete(); // ends at the true size, from which the next shake starts
    _tween = Tween::ShakeScale(
        *_animatedTransform, _showAniamtionDuration,
        {.strength = Vector3(_shakeStrength), .vibrato = _vibrato, .randomness = _randomness, .fadesOut = _fadeOut});
    // None means that the shake is silent; otherwise the sound comes from the place of this
    // object.
    if (_damageSound != AudioID::None)
        AudioSystem::Instance()->PlayOnce(_damageSound, GetTransform().Position());
}

void DamagedEffectAnimation::Describe(Fields& fields)
{
    fields("animatedTransform", _animatedTransform);
    fields("showAniamtionDuration", _showAniamtionDuration);
    fields("shakeStrength", _shakeStrength);
    fields("vibrato", _vibrato);
    fields("randomness", _randomness);
    fields("fadeOut", _fadeOut);
    fields("damageSound", _damageSound);
}

void DamagedEffectAnimation::Methods(MethodList& list)
{
    Component::Methods(list);
    list("PlayAnimation", &DamagedEffectAnimation::PlayAnimation);
}
} // namespace Game
