#pragma once

#include "engine/scene/GameObject.h"

namespace Game
{
class BuildingHealthModel;

// Shows how badly a building is damaged: each level of health has its own look.
class HealthChangerViewController : public Component
{
public:
    void UpdateView();

    void OnEnable() override;
    void Start() override { UpdateView(); }
    void Describe(Fields& fields) override;

private:
    struct Level
    {
        float _percent = 0;    // share of the health, 0..1, from which this look is shown
        Ref<GameObject> _view; // a template
        void Describe(Fields& fields);
    };

    std::vector<Level> _levels;
    Ref<BuildingHealthModel> _buildingHealthModel;
    Ref<Transform> _container;
    Ref<GameObject> ViewCurrent;
    Ref<GameObject> ViewRefCurrent; // the template of ViewCurrent
};
} // namespace Game
