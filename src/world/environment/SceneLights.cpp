#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/object/Injected.h"
#include "engine/render/Environment.h"
#include "engine/scene/Scene.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/environment/LightModel.h"
#include "world/time/GameTimeModel.h"

// The light of places that don't use that of the core scene.
namespace Game
{
using Models::CoreEnvironmentModel;
using Models::GameTimeModel;
using Models::LightModel;
using Models::PlayerScenesModel;

// Sets a timeline that holds one day to the time of day.
class ZuzadosLightModel : public Component
{
public:
    void Update() override
    {
        const float share = Core::Model<GameTimeModel>()->EnviroShareOfDay();
        _playableDirector->SetTime(_playableDirector->Duration() * share);
        _playableDirector->Evaluate();
    }
    void Describe(Fields& fields) override { fields("playableDirector", _playableDirector); }

private:
    Ref<TimelineDirector> _playableDirector;
};
REGISTER_TYPE(ZuzadosLightModel)

// Colours the ground of a scene where day and night don't change it.
class SimpleLightModel : public Component
{
public:
    void UpdateLight()
    {
        SetTerrainAdditionColor();
        SetTerrainMultiplierColor();
    }
    void SetTerrainAdditionColor()
    {
        Drawing::Current().globalValues.SetColor("Terrain_ColorAddition", _terrainAdditionColor);
    }
    void SetTerrainMultiplierColor()
    {
        Drawing::Current().globalValues.SetColor("Terrain_ColorMultiplier", _terrainMultiplierColor);
    }

    void OnEnable() override { UpdateLight(); }
    void Update() override
    {
        if (_updateColor)
            UpdateLight();
    }
    void Describe(Fields& fields) override
    {
        fields("_terrainAdditionColor", _terrainAdditionColor);
        fields("_terrainMultiplierColor", _terrainMultiplierColor);
        fields("_updateColor", _updateColor);
    }

private:
    Color _terrainAdditionColor{0, 0, 0, 1};
    Color _terrainMultiplierColor;
    bool _updateColor = false; // updates the colours each frame, for designers who are picking them
};
REGISTER_TYPE(SimpleLightModel)

namespace Controllers
{
// Switches off the sun and the sky of the core scene, and uses the surroundings that the place's own scene sets.
class DisableLightController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _lightModel->GetGameObject().SetActive(false);
        const Ref<Scene> scene = ActiveEnvironment();
        if (!scene)
            return;
        if (const auto environment = SceneManager::Current().FindObjectOfType<Environment>(false, scene))
            Drawing::Current().surroundings = environment->surroundings;
        Emulate(scene);
    }
    void Disable() override
    {
        Drawing::Current().surroundings = {};
        _lightModel->GetGameObject().SetActive(true);
        Emulate(SceneManager::Current().Find("CoreScene"));
    }

private:
    Ref<Scene> ActiveEnvironment() const
    {
        return SceneManager::Current().Find((*_sceneNamesProvider)[_playerScenesModel->ActiveEnvironmentSceneID()]);
    }
    // Editors show the light of the active scene.
    static void Emulate(const Ref<Scene>& scene)
    {
        if (EditorGameSettings::Instance()->EmulateSceneLight() && scene)
            SceneManager::Current().SetActiveScene(scene);
    }

    Injected<LightModel> _lightModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Providers::SceneNamesProvider> _sceneNamesProvider;
};
REGISTER_TYPE(DisableLightController)

// Switches off the sea.
class DisableCoreWaterController : public Core::Controllers::Controller
{
public:
    void Enable() override { _coreEnvironmentModel->SetWaterActive(false); }
    void Disable() override { _coreEnvironmentModel->SetWaterActive(true); }

private:
    Injected<CoreEnvironmentModel> _coreEnvironmentModel;
};
REGISTER_TYPE(DisableCoreWaterController)
} // namespace Controllers
} // namespace Game
