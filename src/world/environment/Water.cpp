/*
 * Gives the water surfaces the look of the chosen graphics level and describes their mirror image
 * to the renderer. WaterController listens for changes of camera, quality and water activity. A
 * new camera or quality leads to SetWaterQuality(), which sets reflection, materials, glitter and
 * depth texture together. It also hands the camera and the image size to
 * WaterReflectionController, which works out the mirrored view whenever that camera is about to
 * draw the surface.
 */
#include "world/environment/Water.h"

#include "control/cameras/PlayerCameras.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "ui/quality/QualityModel.h"
#include "world/environment/CoreEnvironmentModel.h"

namespace Game
{
using Models::CoreEnvironmentModel;
using Models::QualityModel;
using Models::WorldCameraModel;

namespace Providers
{
REGISTER_TYPE(WaterQualityProvider)

void WaterQualitySettings::Describe(Fields& fields)
{
    fields("_isHasReflections", IsHasReflctions);
    fields("_isHasSunGlossines", IsHasSunGlossines);
    fields("_isHasDepth", IsHasDepth);
    fields("_sizeWaterReflectionTexture", SizeWaterReflectionTexture);
    fields("_material", Material);
}
} // namespace Providers

namespace Controllers
{
REGISTER_TYPE(WaterReflectionController)
REGISTER_TYPE(WaterController)

namespace
{
// Moves the projection's near plane to the given plane (in camera space), so that nothing behind it is drawn.
Matrix4 CutOff(Matrix4 projection, const Vector4& plane)
{
    // The far corner of the view on the side to which the plane faces, in camera space. Its clip
    // coordinates have w = 1.
    const Vector4 corner = glm::inverse(projection) * Vector4(glm::sign(plane.x), glm::sign(plane.y), 1, 1);
    // Scaled so that the product of row and corner is 2, which puts that corner exactly on the new
    // far limit.
    const Vector4 row = plane * (2 / glm::dot(plane, corner));
    // Matrices are stored by column, so [2] is the z row and [3] the w row. A point on the plane
    // gives 0 - w, the near limit -w; the corner gives 2 - 1 = 1, the far limit.
    for (int column = 0; column < 4; ++column)
        projection[column][2] = row[column] - projection[column][3];
    return projection;
}
} // namespace

void WaterReflectionController::OnEnable()
{
    Listen(GetComponent<Renderer>()->OnWillRender, &WaterReflectionController::OnWillRender);
}

void WaterReflectionController::OnWillRender(Camera& camera)
{
    const auto shows = [](const Ref<Renderer>& renderer) { return renderer && renderer->IsEnabled(); };
    // Other cameras would need a different mirror image. An empty _renderers passes this test.
    if (_size == 0 || CameraTarget.Get() != &camera || !std::ranges::all_of(_renderers, shows))
        return;
    const float height = GetTransform().Position().y;
    // Maps y to 2 * height - y: with water at 2, a point at 5 goes to -1.
    Matrix4 mirror(1);
    mirror[1][1] = -1;
    mirror[3][1] = 2 * height;
    Render::Reflection reflection;
    reflection.size = _size;
    reflection.view = camera.WorldToCamera() * mirror;
    // Both go through the mirrored view, so the normal faces what is above the water, and CutOff()
    // drops what is below. The 0 in the normal's last place keeps the camera's position out of it.
    const Vector3 normal = Vector3(reflection.view * Vector4(0, 1, 0, 0)),
                  point = Vector3(reflection.view * Vector4(0, height, 0, 1));
    reflection.projection = CutOff(camera.Projection(), Vector4(normal, -glm::dot(point, normal)));
    // A layer is mirrored if either camera draws it, but the water's own layer never is.
    const int seen = camera.cullingMask | (_cameraBackground ? int(_cameraBackground->cullingMask) : 0);
    reflection.layers = _renderLayerMasks & seen & LayerAllNotWater;
    reflection.hasLamps = !_isNotUsePixelLight;
    Drawing::Current().SetReflection(reflection);
}

void WaterReflectionController::Describe(Fields& fields)
{
    fields("_isCulling", _isCulling);
    fields("_cameraBackground", _cameraBackground);
    fields("_isNotUsePixelLight", _isNotUsePixelLight);
    fields("_renderLayerMasks", _renderLayerMasks);
    fields("_renderers", _renderers);
}

void WaterController::OnEnable()
{
    Listen(Core::Model<WorldCameraModel>()->OnChangeCamera, &WaterController::UpdateWaterQuality);
    Listen(Core::Model<QualityModel>()->OnChangeQuality, &WaterController::UpdateWaterQuality);
    Listen(Core::Model<CoreEnvironmentModel>()->OnWaterActiveChanged, &WaterController::UpdateWaterActive);
}

void WaterController::Start()
{
    // The events tell only of later changes, so the present state is applied once here.
    UpdateWaterActive();
    UpdateWaterQuality();
}

void WaterController::UpdateWaterActive()
{
    for (const WaterConfig& water : _waterConfigs)
        water.Renderer->GetGameObject().SetActive(Core::Model<CoreEnvironmentModel>()->WaterActive);
}

void WaterController::UpdateWaterQuality()
{
    SetWaterQuality(Core::Model<QualityModel>()->QualityConfig().WaterQualitySettingsID);
}

void WaterController::SetWaterQuality(enum WaterQualitySettingsID id)
{
    const Providers::WaterQualitySettings settings = (*_waterQualityProvider)[id];
    const Ref<Camera> camera = Core::Model<WorldCameraModel>()->WorldCamera;
    _mirrorReflection->SetEnabled(settings.IsHasReflctions);
    _mirrorReflection->SetTargetCamera(settings.IsHasReflctions ? camera : Ref<Camera>());
    // Needed each time reflections come back, because OnDisable() of the reflection sets its size
    // to 0.
    if (settings.IsHasReflctions)
        _mirrorReflection->SetRenderTextureSize(settings.SizeWaterReflectionTexture);
    // The switches come from the common provider, but each surface takes its material from its
    // own, under the same id.
    for (const WaterConfig& water : _waterConfigs)
        water.Renderer->SetSharedMaterials({(*water.QualityProvider)[id].Material});
    _glitters = settings.IsHasSunGlossines;
    SetTargetCamera(camera, settings.IsHasDepth);
}

void WaterController::SetTargetCamera(Ref<Camera> camera, bool isDepth)
{
    // Must come before the mode is saved below. If the camera stays the same, our own Depth would
    // otherwise be saved as its earlier mode.
    if (TargetCamera)
        TargetCamera->depthTextureMode = DepthTextureModeLast;
    TargetCamera = isDepth ? std::move(camera) : Ref<Camera>();
    if (!TargetCamera)
        return;
    DepthTextureModeLast = TargetCamera->depthTextureMode;
    TargetCamera->depthTextureMode = Camera::DepthMode::Depth;
}

void WaterController::Update()
{
    if (!_glitters)
        return;
    // Read in every frame, so the glitter follows the sun as it turns.
    const Vector3 direction = _sunObject->Rotation() * Vector3(0, 0, -1);
    for (const WaterConfig& water : _waterConfigs)
        for (const Ref<Material>& material : water.Renderer->OwnMaterials())
            material->values.SetVector("_LightDirection", Vector4(direction, 0));
}

void WaterController::WaterConfig::Describe(Fields& fields)
{
    fields("_renderer", Renderer);
    fields("_qualityProvider", QualityProvider);
}

void WaterController::Describe(Fields& fields)
{
    fields("_waterConfigs", _waterConfigs);
    fields("_waterQualityProvider", _waterQualityProvider);
    fields("_mirrorReflection", _mirrorReflection);
    fields("_sunObject", _sunObject);
}
} // namespace Controllers
} // namespace Game
