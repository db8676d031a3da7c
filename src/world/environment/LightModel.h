#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "ui/quality/QualityConfig.h"

class Animation;
class Light;
class Material;

namespace Game::Models
{
// The light of day and night: the time of day picks a moment of an animation clip, which writes the colours below. They
// are passed to the sky, the air and all materials. The clip may turn the sun as well.
class LightModel : public Component
{
public:
    void UpdateLight(); // passes all colours on

    void SetAmbientSkyColor();
    void SetAmbientEquatorColor();
    void SetAmbientGroundColor();
    void SetFogColor();
    void SetFogStart();
    void SetFogEnd();
    void SetCloudsColor();
    void SetOceanBaseColor();
    void SetOceanReflectionColor();
    void SetTerrainMultiplierColor();
    void SetTerrainAdditionColor();
    void SetTerrainEdgeColor();
    void SetTerrainShadowColor();
    void SetTerrainEnvironmentColor();
    void SetTerrainShadowDistance();
    void SetLightDirection();
    void SetLightColor();
    void SetSkyboxAdditiveSkyboxColor();
    void SetSkyboxSunKeywordID();
    void SetMoonAlpha();
    void SetStarsAlpha();
    void SetSkyboxAtmosphereThickness();
    void SetSkyboxExposure();
    void SetSkyboxSkyTint();

    float NormalizedTime() const { return _normalizedTime; } // of the day, 0..1
    enum SkyboxSunKeywordID SkyboxSunKeywordID() const;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();

    // The values that the clip writes.
    Color _skyColor, _equatorColor, _groundColor, _fogColor;
    Color _baseOceanColor, _reflectionOceanColor;
    Color _multiplierTerrainInfluence, _additionTerrainInfluence{0, 0, 0, 1}, _edgeTerrainInfluence;
    Color _shadowTerrainColor, _environmentTerrainColor;
    Color _skyboxSkyTint, _skyboxAdditiveSkyboxColor{0, 0, 0, 1}, _cloudsColor;
    int _fogStart = 0;
    int _fogEnd = 0;
    bool _isVisibleSun = true;
    float _moonAlpha = 0;
    float _starsAlpha = 0;
    float _skyboxAtmosphereThickness = 1;
    float _skyboxExposure = 1;

    Ref<Material> _skyboxMaterial, _moonMaterial, _starsMaterial, _cloudsMaterial;
    Ref<Animation> _animation;
    Ref<Light> _light;
    float _normalizedTime = 0;
    enum SkyboxSunKeywordID _skyboxSunKeywordIDLast = SkyboxSunKeywordID::_SUNDISK_NONE;
};
} // namespace Game::Models
