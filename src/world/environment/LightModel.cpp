/*
 * Passes the light of the current time of day to the renderer. On each game update the share of
 * the day places the animation clip, then UpdateLight copies the fields to the surroundings, the
 * global shader values and the materials of sky, moon, stars and clouds. A few values come from
 * elsewhere: the light's direction and colour from the light itself, the shadow distance and the
 * kind of sun disk from the quality settings.
 */
#include "world/environment/LightModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/animation/Animation.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "ui/quality/QualityModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(LightModel, Order::Model)

namespace
{
// Returns a reference, so the setters change the current surroundings in place. It is fetched anew
// on each call and not kept.
Surroundings& Air()
{
    return Drawing::Current().surroundings;
}
ShaderValues& Global()
{
    return Drawing::Current().globalValues;
}
} // namespace

void LightModel::OnEnable()
{
    // The clip must not run by itself: the game clock alone decides its position.
    _animation->SetSpeed(0);
    Air().skybox = _skyboxMaterial;
    // Without an update model nothing is listened to, and the light changes only when somebody
    // calls UpdateLight.
    if (const auto update = Core::Model<GameUpdateModel>())
        Listen(update->OnUpdate, &LightModel::OnUpdate);
}

void LightModel::OnUpdate()
{
    _normalizedTime = Core::Model<GameTimeModel>()->EnviroShareOfDay();
    // A share of 0.25 places the clip a quarter of the way through, whatever its length in
    // seconds.
    _animation->SetNormalizedTime(_normalizedTime);
    UpdateLight();
}

// Each setter writes targets of its own, so their order is free.
void LightModel::UpdateLight()
{
    SetAmbientSkyColor();
    SetAmbientEquatorColor();
    SetAmbientGroundColor();
    SetFogColor();
    SetFogStart();
    SetCloudsColor();
    SetFogEnd();
    SetOceanBaseColor();
    SetOceanReflectionColor();
    SetTerrainMultiplierColor();
    SetTerrainAdditionColor();
    SetTerrainEdgeColor();
    SetTerrainShadowColor();
    SetTerrainEnvironmentColor();
    SetTerrainShadowDistance();
    SetLightDirection();
    SetLightColor();
    SetSkyboxAdditiveSkyboxColor();
    SetSkyboxSunKeywordID();
    SetMoonAlpha();
    SetStarsAlpha();
    SetSkyboxAtmosphereThickness();
    SetSkyboxExposure();
    SetSkyboxSkyTint();
}

void LightModel::SetAmbientSkyColor()
{
    Air().ambientSky = _skyColor;
}
void LightModel::SetAmbientEquatorColor()
{
    // Unlike the sky and ground colours, this one goes to the horizon of the sky and not to an
    // ambient value.
    Air().sky.horizon = _equatorColor;
}
void LightModel::SetAmbientGroundColor()
{
    Air().ambientGround = _groundColor;
}
void LightModel::SetFogColor()
{
    Air().fog.color = _fogColor;
}
void LightModel::SetFogStart()
{
    // The fog distances are whole numbers in the clip's fields, so they change in steps of one.
    Air().fog.start = static_cast<float>(_fogStart);
}
void LightModel::SetFogEnd()
{
    Air().fog.end = static_cast<float>(_fogEnd);
}

void LightModel::SetOceanBaseColor()
{
    Global().SetColor("Ocean_ColorBase", _baseOceanColor);
}
void LightModel::SetOceanReflectionColor()
{
    Global().SetColor("Ocean_ColorReflection", _reflectionOceanColor);
}
void LightModel::SetTerrainMultiplierColor()
{
    Global().SetColor("Terrain_ColorMultiplier", _multiplierTerrainInfluence);
}
void LightModel::SetTerrainAdditionColor()
{
    Global().SetColor("Terrain_ColorAddition", _additionTerrainInfluence);
}
void LightModel::SetTerrainEdgeColor()
{
    Global().SetColor("Terrain_ColorEdge", _edgeTerrainInfluence);
}
void LightModel::SetTerrainShadowColor()
{
    Global().SetColor("Terrain_ColorShadow", _shadowTerrainColor);
}
void LightModel::SetTerrainEnvironmentColor()
{
    Global().SetColor("Environment_Color", _environmentTerrainColor);
}
void LightModel::SetTerrainShadowDistance()
{
    // Read again on each update, so a change of the quality settings takes effect without a call
    // from there.
    Global().SetFloat("Terrain_ShadowDistance", Drawing::Current().quality.shadowDistance);
}
void LightModel::SetLightDirection()
{
    // A light shines along its own z axis, so the turned negative axis points back towards its
    // source. Without rotation the result is (0, 0, -1). The fourth component is 0, as for a
    // direction and not a position.
    const Vector3 towardsLight = _light->GetTransform().Rotation() * Vector3(0, 0, -1);
    Global().SetVector("Light_Direction", Vector4(towardsLight, 0));
}
void LightModel::SetLightColor()
{
    const Color& color = _light->color;
    // The intensity scales all four components, alpha too: (1, 0.5, 0, 1) at intensity 2 becomes
    // (2, 1, 0, 2).
    Global().SetVector("Light_Color", Vector4(color.r, color.g, color.b, color.a) * _light->intensity);
}

// The method has the same name as its return type and hides it within the class, so the type needs
// the word "enum" in front. The quality settings choose the disk only while the sun is visible.
enum SkyboxSunKeywordID LightModel::SkyboxSunKeywordID() const
{
    return _isVisibleSun ? Core::Model<QualityModel>()->QualityConfig().SkyboxSunKeywordID
                         : SkyboxSunKeywordID::_SUNDISK_NONE;
}

void LightModel::SetSkyboxSunKeywordID()
{
    const enum SkyboxSunKeywordID current = SkyboxSunKeywordID();
    // The last keyword is cleared before the current one is set. When both are the same, the other
    // order would leave it at 0.
    Global().SetFloat(NameOf(_skyboxSunKeywordIDLast), 0);
    Global().SetFloat(NameOf(current), 1);
    _skyboxSunKeywordIDLast = current;
    // The cast carries over the bare number, so both enums must keep their values in step.
    Air().sky.sunDisk = static_cast<Render::Sky::SunDisk>(current);
}
void LightModel::SetSkyboxAdditiveSkyboxColor()
{
    // The materials are used without a check, so all four must be assigned before the first
    // update.
    _skyboxMaterial->values.SetColor("_AdditiveColor", _skyboxAdditiveSkyboxColor);
}
void LightModel::SetSkyboxAtmosphereThickness()
{
    _skyboxMaterial->values.SetFloat("_AtmosphereThickness", _skyboxAtmosphereThickness);
}
void LightModel::SetSkyboxExposure()
{
    _skyboxMaterial->values.SetFloat("_Exposure", _skyboxExposure);
}
void LightModel::SetSkyboxSkyTint()
{
    _skyboxMaterial->values.SetColor("_SkyTint", _skyboxSkyTint);
    // The tint goes to two places, the skybox material and the top colour of the surroundings'
    // sky, which must agree.
    Air().sky.top = _skyboxSkyTint;
}
void LightModel::SetCloudsColor()
{
    _cloudsMaterial->values.SetColor("_ColorAdd", _cloudsColor);
}
void LightModel::SetMoonAlpha()
{
    _moonMaterial->values.SetFloat("_Alpha", _moonAlpha);
}
void LightModel::SetStarsAlpha()
{
    _starsMaterial->values.SetFloat("_Alpha", _starsAlpha);
}

// The normalized time and the last sun keyword are left out, as they are worked out while the game
// runs.
void LightModel::Describe(Fields& fields)
{
    fields("_skyColor", _skyColor);
    fields("_equatorColor", _equatorColor);
    fields("_groundColor", _groundColor);
    fields("_fogColor", _fogColor);
    fields("_fogStart", _fogStart);
    fields("_fogEnd", _fogEnd);
    fields("_baseOceanColor", _baseOceanColor);
    fields("_reflectionOceanColor", _reflectionOceanColor);
    fields("_multiplierTerrainInfluence", _multiplierTerrainInfluence);
    fields("_additionTerrainInfluence", _additionTerrainInfluence);
    fields("_edgeTerrainInfluence", _edgeTerrainInfluence);
    fields("_shadowTerrainColor", _shadowTerrainColor);
    fields("_environmentTerrainColor", _environmentTerrainColor);
    fields("_skyboxSkyTint", _skyboxSkyTint);
    fields("_skyboxAdditiveSkyboxColor", _skyboxAdditiveSkyboxColor);
    fields("_cloudsColor", _cloudsColor);
    fields("_isVisibleSun", _isVisibleSun);
    fields("_moonAlpha", _moonAlpha);
    fields("_starsAlpha", _starsAlpha);
    fields("_skyboxAtmosphereThickness", _skyboxAtmosphereThickness);
    fields("_skyboxExposure", _skyboxExposure);
    fields("_skyboxMaterial", _skyboxMaterial);
    fields("_moonMaterial", _moonMaterial);
    fields("_starsMaterial", _starsMaterial);
    fields("_cloudsMaterial", _cloudsMaterial);
    fields("_animation", _animation);
    fields("_light", _light);
}
} // namespace Game::Models
