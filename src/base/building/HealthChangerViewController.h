#pragma once

#include "engine/scene/GameObject.h"

namespace Game
{
class BuildingHealthModel;

// Shows how much a building has suffered: each level of health has a look.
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
        float _percent = 0;    // of the health, 0..1, from which on it shows
        Ref<GameObject> _view; // a template
        void Describe(Fields& fields);
    };

    std::vector<Level> _levels;
    Ref<BuildingHealthModel> _buildingHealthModel;
    Ref<Transform> _container;
    Ref<GameObject> ViewCurrent;
    Ref<GameObject> ViewRefCurrent; // its template
};
} // namespace Game
