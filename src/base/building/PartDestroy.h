#pragma once

#include "engine/scene/Component.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
}

namespace Game
{
class BuildingHealthModel;
class WorldObjectModel;

// Deletes the world object of a part that has fallen. Code that destroys a part in another way calls Delete first.
class PartDestroy : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnDestroyedPart(Framewright::Runtimes::PartBehaviour& part);

    Ref<WorldObjectModel> _worldObjectModel;
};

// On every part's template, but with nothing to do: a preview has only its renderers.
class DisableBuildigsPreview : public Component
{
};

// Gives the player back the price of a part that the player destroys, which the hub's PlayerAttackBuilding tells.
class ResourceReturner : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void ReturnResources();
    bool IsTutorialConstuction() const;

    Ref<Framewright::Runtimes::PartBehaviour> _partBehaviour;
    Ref<BuildingHealthModel> _buildingHealthModel;
};
} // namespace Game
