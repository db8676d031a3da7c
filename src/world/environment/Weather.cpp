#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Component.h"

// The weather of a scene: an animation sets the fields of these components, and they show it.
namespace Weather
{
class LightSettingsControl : public Component
{
public:
    void Awake() override { _activeSkybox = _skyBox; }
    void Update() override
    {
        if (!_active)
            return;
        Surroundings& air = Drawing::Current().surroundings;
        // This fog grows linearly; at its end, exponential fog of that density lets a twentieth of the light pass.
        air.fog = {.color = _fogColor, .start = 0, .end = _fogActive && _fogDensity > 0 ? 3 / _fogDensity : 0};
        if (_updateSkybox && _skyBox != _activeSkybox)
            air.skybox = _activeSkybox = _skyBox;
    }
    void Describe(Fields& fields) override
    {
        fields("active", _active);
        fields("updateSkybox", _updateSkybox);
        fields("skyBox", _skyBox);
        fields("fogActive", _fogActive);
        fields("fogColor", _fogColor);
        fields("fogDensity", _fogDensity);
    }

private:
    bool _active = false;
    bool _updateSkybox = false;
    Ref<Material> _skyBox;
    bool _fogActive = false;
    Color _fogColor;
    float _fogDensity = 0;
    Ref<Material> _activeSkybox; // the one shown last
};
REGISTER_TYPE(LightSettingsControl)

class TerrainControl : public Component
{
public:
    void Update() override
    {
        if (_terrain && _terrain->Data())
            _terrain->Data()->wavingGrassTint = _wavingGrassTint;
    }
    void Describe(Fields& fields) override
    {
        fields("terrain", _terrain);
        fields("wavingGrassTint", _wavingGrassTint);
    }

private:
    Ref<Terrain> _terrain;
    Color _wavingGrassTint;
};
REGISTER_TYPE(TerrainControl)

class SkyBoxCubemapExtendedControl : public Component
{
public:
    void Update() override
    {
        const Ref<Material> sky = Drawing::Current().surroundings.skybox;
        if (!_active || !sky)
            return;
        sky->values.SetFloat("_FogFill", _fogFill);
        sky->values.SetFloat("_CubemapPosition", _cubemapPosition);
        sky->values.SetFloat("_Exposure", _cubemapExposure);
    }
    void Describe(Fields& fields) override
    {
        fields("active", _active);
        fields("fogFill", _fogFill);
        fields("cubemapPosition", _cubemapPosition);
        fields("cubemapExposure", _cubemapExposure);
    }

private:
    bool _active = false;
    float _fogFill = 0;         // how much of the sky the fog hides
    float _cubemapPosition = 0; // for skies that are pictures
    float _cubemapExposure = 1;
};
REGISTER_TYPE(SkyBoxCubemapExtendedControl)
} // namespace Weather
