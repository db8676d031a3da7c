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
// The look of the water at one level of graphics.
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
// Lets water mirror the world above it, as one camera sees it. Sits on the water's surface, beside its renderer.
class WaterReflectionController : public Component
{
public:
    static constexpr int LayerAllNotWater = ~(1 << 3);

    void SetTargetCamera(Ref<Camera> camera) { CameraTarget = std::move(camera); }
    void SetRenderTextureSize(int size) { _size = std::max(size, 0); } // pixels; 0: no reflection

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
    bool _isCulling = false;       // read from scenes, but not needed: the renderer always culls
    Ref<Camera> _cameraBackground; // its layers are mirrored, too; may be none
    LayerMask _renderLayerMasks = Layers::All;
    std::vector<Ref<Renderer>> _renderers; // the surfaces that show the reflection
};

// Gives the sea the look of the chosen graphics level.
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
        Ref<Providers::WaterQualityProvider> QualityProvider; // has its materials
        void Describe(Fields& fields);
    };
    void UpdateWaterActive();
    void SetTargetCamera(Ref<Camera> camera, bool isDepth);

    std::vector<WaterConfig> _waterConfigs;
    Ref<Providers::WaterQualityProvider> _waterQualityProvider;
    Ref<WaterReflectionController> _mirrorReflection;
    Ref<Transform> _sunObject;
    bool _glitters = false;
    Ref<Camera> TargetCamera; // the camera that provides depths for the water
    enum Camera::DepthMode DepthTextureModeLast{};
};
} // namespace Controllers
} // namespace Game
