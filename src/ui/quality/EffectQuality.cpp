/*
 * Switches scene objects on and off to suit the level of graphics, in two ways. EffectQuality
 * finds a pair of object lists by the id of the level, while the components based on
 * ActivationObjectsController read flags from the config of the level. Both kinds fetch
 * QualityModel in Awake, apply the present level in Start and apply again whenever OnChangeQuality
 * is raised.
 */
#include "ui/quality/EffectQuality.h"

#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "ui/quality/QualityModel.h"

namespace Game
{
using Extensions::TrySetActive;
using Models::QualityModel;

REGISTER_TYPE(EffectQuality)

void EffectQuality::EffectSettings::Apply() const
{
    // Because the second loop has the last word, an object that is in both lists ends up off.
    for (const Ref<GameObject>& object : activate)
        TrySetActive(object, true);
    for (const Ref<GameObject>& object : deactivate)
        TrySetActive(object, false);
}

void EffectQuality::EffectSettings::Describe(Fields& fields)
{
    fields("qualityID", qualityID);
    fields("activate", activate);
    fields("deactivate", deactivate);
}

void EffectQuality::Awake()
{
    _qualityModel = Core::Model<QualityModel>();
    // This subscription is made by hand and lasts until OnDestroy, which must name the same object
    // and method to remove it.
    _qualityModel->OnChangeQuality.Add(this, &EffectQuality::UpdateView);
}

void EffectQuality::OnDestroy()
{
    _qualityModel.Remove(&QualityModel::OnChangeQuality, this, &EffectQuality::UpdateView);
}

void EffectQuality::UpdateView()
{
    // The first entry with the id of the level wins; a second one with the same id would never be
    // reached. Apply touches only the objects in the chosen entry, so whatever the former level
    // switched stays as it is unless the new entry lists it too.
    const auto own = std::ranges::find(_settings, _qualityModel->QualityID(), &EffectSettings::qualityID);
    (own == _settings.end() ? _defaultSettings : *own).Apply();
}

void EffectQuality::Describe(Fields& fields)
{
    fields("settings", _settings);
    fields("defaultSettings", _defaultSettings);
}
} // namespace Game

namespace Game::Controllers
{
void ActivationObjectsController::Awake()
{
    _qualityModel = Core::Model<QualityModel>();
}
void ActivationObjectsController::OnEnable()
{
    // This only listens for later changes; the level that is already set is applied in Start.
    Listen(_qualityModel->OnChangeQuality, &ActivationObjectsController::OnChangeQuality);
}
void ActivationObjectsController::Start()
{
    // The first pass goes through a virtual method of its own, which by default does the same as a
    // change. A derived class can override it to treat the start differently.
    InitActivationObjects(_qualityModel->QualityConfig());
}
void ActivationObjectsController::OnChangeQuality()
{
    ChangeActivationObjects(_qualityModel->QualityConfig());
}

class CoreActivationController : public ActivationObjectsController
{
public:
    void Describe(Fields& fields) override
    {
        fields("_containerClouds", _containerClouds);
        fields("_containerStars", _containerStars);
        fields("_containerMoon", _containerMoon);
    }

protected:
    // Each container follows its own flag, and false is passed on as well as true, so a change of
    // level can bring back what an earlier level hid.
    void ChangeActivationObjects(const Providers::QualityConfig& config) override
    {
        TrySetActive(_containerClouds, config.IsHasClouds);
        TrySetActive(_containerStars, config.IsHasStars);
        TrySetActive(_containerMoon, config.IsHasMoon);
    }

private:
    Ref<GameObject> _containerClouds, _containerStars, _containerMoon;
};
REGISTER_TYPE(CoreActivationController)

class MainIslandActivationController : public ActivationObjectsController
{
public:
    void Describe(Fields& fields) override { fields("_containerButterflies", _containerButterflies); }

protected:
    void ChangeActivationObjects(const Providers::QualityConfig& config) override
    {
        TrySetActive(_containerButterflies, config.IsHasButterflies);
    }

private:
    Ref<GameObject> _containerButterflies;
};
REGISTER_TYPE(MainIslandActivationController)

class MainIslandChunksActivationController : public ActivationObjectsController
{
public:
    void Describe(Fields& fields) override { fields("_containerGrass", _containerGrass); }

protected:
    void ChangeActivationObjects(const Providers::QualityConfig& config) override
    {
        TrySetActive(_containerGrass, config.IsHasGrass);
    }

private:
    Ref<GameObject> _containerGrass;
};
REGISTER_TYPE(MainIslandChunksActivationController)

// The waterfall looks the same on every level.
class WaterfallActivationController : public ActivationObjectsController
{
protected:
    // The method is pure virtual in the base, so even a component that changes nothing must define
    // it before it can be created.
    void ChangeActivationObjects(const Providers::QualityConfig&) override {}
};
REGISTER_TYPE(WaterfallActivationController)
} // namespace Game::Controllers
