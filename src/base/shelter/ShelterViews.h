#pragma once

#include "base/shelter/ShelterModel.h"
#include "control/look/RaycastData.h"

// The parts of a shelter in the world.
namespace Game::Views
{
// Where the look of the present level is put.
class ShelterView : public Component
{
public:
    const Ref<Transform>& Container() const { return _container; }
    void Describe(Fields& fields) override { fields("Container", _container); }

private:
    Ref<Transform> _container;
};

// The look of one level.
class ShelterLevelView : public Component
{
public:
    const Ref<Transform>& ContainerTarget() const { return _containerCore; } // what enemies want to reach
    void Describe(Fields& fields) override { fields("_containerCore", _containerCore); }

private:
    Ref<Transform> _containerCore;
};

// The table at which a shelter is upgraded. Looking at it offers the upgrade.
class TableUpgradeShelterView : public Component, public IOutlineTarget
{
public:
    enum ShelterModelID ShelterModelID() const { return _shelterModelID; }
    void SetNewRenderersList(std::vector<Ref<Renderer>> renderers);

    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return true; }
    void Describe(Fields& fields) override;

private:
    enum ShelterModelID _shelterModelID = ShelterModelID::None;
    std::vector<Ref<Renderer>> _renderers;
};

class ShelterUpgradeTableView : public Component
{
public:
    void SetIsVisible(bool isVisible);
};
} // namespace Game::Views
