#pragma once

#include "core/providers/Provider.h"
#include "engine/camera/Camera.h"
#include "ui/quality/QualityConfig.h"

class Material;
class Renderer;

namespace Game
{
namespace Providers
{
// How the water looks on one level.
struct WaterQualitySettings
{
    bool IsHasReflctions = false;
    bool IsHasSunGlossines = false;
    bool IsHasDepth = false; // shallow water is clear, and there is surf
    int SizeWaterReflectionTexture = 0;
    Ref<class Material> Material;

    void Describe(Fields& fields);
};

class WaterQualityProvider : public Core::Providers::ProviderScriptable<WaterQualitySettingsID, WaterQualitySettings>
{
};
} // namespace Providers

namespace Controllers
{
// Lets water mirror what a camera sees of the world above it. Its object is the surface, with a renderer.
class WaterReflectionController : public Component
{
public:
    static constexpr int LayerAllNotWater = ~(1 << 3);

    void SetTargetCamera(Ref<Camera> camera) { CameraTarget = std::move(camera); }
    void SetRenderTextureSize(int size) { _size = std::max(size, 0); } // pixels; 0: it mirrors nothing

    bool IsCulling() const { return _isCulling; }
    const Ref<Camera>& CameraBackground() const { return _cameraBackground; }

    void OnEnable() override;
    void OnDisable() override { _size = 0; }
    void Describe(Fields& fields) override;

private:
    void OnWillRender(Camera& camera);

    Ref<Camera> CameraTarget;
    int _size = 0;
    bool _isNotUsePixelLight = false;
    bool _isCulling = false;       // what the mirrored view can't see is never drawn anyway
    Ref<Camera> _cameraBackground; // what it sees is mirrored, too; none: the sky alone lies behind
    LayerMask _renderLayerMasks = Layers::All;
    std::vector<Ref<Renderer>> _renderers; // of all that show it
};

// Gives the sea the look that the level of graphics wants.
class WaterController : public Component
{
public:
    void SetWaterQuality(enum WaterQualitySettingsID id);
    void UpdateWaterQuality();

    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override { SetTargetCamera({}, false); }
    void Describe(Fields& fields) override;

private:
    struct WaterConfig
    {
        Ref<class Renderer> Renderer;
        Ref<Providers::WaterQualityProvider> QualityProvider; // for its materials
        void Describe(Fields& fields);
    };
    void UpdateWaterActive();
    void SetTargetCamera(Ref<Camera> camera, bool isDepth);

    std::vector<WaterConfig> _waterConfigs;
    Ref<Providers::WaterQualityProvider> _waterQualityProvider;
    Ref<WaterReflectionController> _mirrorReflection;
    Ref<Transform> _sunObject;
    bool _glitters = false;
    Ref<Camera> TargetCamera; // which tells depths for the water
    enum Camera::DepthMode DepthTextureModeLast{};
};
} // namespace Controllers
} // namespace Game
