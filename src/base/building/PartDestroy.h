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

// Forgets a part that has fallen. Whoever destroys one otherwise calls its world object's Delete first.
class PartDestroy : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnDestroyedPart(Framewright::Runtimes::PartBehaviour& part);

    Ref<WorldObjectModel> _worldObjectModel;
};

// Stands on every part and does nothing: a preview never wakes with more than its look.
class DisableBuildigsPreview : public Component
{
};

// Gives the player back what a part cost that falls under the player's own blow: the hub's PlayerAttackBuilding tells.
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
