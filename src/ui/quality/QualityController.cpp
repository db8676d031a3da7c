/*
 * Carries the choices held by QualityModel over to the engine's drawing and audio settings. On
 * enabling, it initializes the model, fills in a quality and a frame rate that were never chosen,
 * applies everything once and only then starts to listen. From then on the model's events lead to
 * the Apply methods, which read the current values from the model.
 */
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/audio/Audio.h"
#include "engine/render/Drawing.h"
#include "ui/quality/QualityModel.h"

namespace Game::Controllers
{
using Models::QualityModel;

// Applies the settings of QualityModel to the engine.
class QualityController : public Component
{
public:
    void OnEnable() override
    {
        _qualityModel = Core::Model<QualityModel>();
        _qualityModel->Init();
        // The quality has to be settled before the frame rate, because the default VSync count
        // comes from the config of the selected level.
        if (_qualityModel->QualityID() == QualityID::None)
            _qualityModel->SetQuality(_qualityModel->PlatformQualityConfiguration()->DefaultQuaityID());
        if (_qualityModel->VSyncNeverSeted())
            _qualityModel->SetVSyncCount(_qualityModel->GetDefaultVSyncForSelectedQualityConfig());
        ApplyQuality();
        ApplyAudioLevel();

        // Listening starts after the defaults are stored, so filling them in doesn't run
        // OnChangeQuality.
        Listen(_qualityModel->OnChangeQuality, &QualityController::OnChangeQuality);
        Listen(_qualityModel->OnChangeFrameRate, &QualityController::ApplyFrameRate);
        Listen(_qualityModel->OnChangeAudioLevel, &QualityController::ApplyAudioLevel);
    }
    void Describe(Fields& fields) override
    {
        fields("_shaderVegetation", _shaderVegetation);
        fields("_shaderEnvironment", _shaderEnvironment);
        fields("_shaderTools", _shaderTools);
    }

private:
    void ApplyQuality()
    {
        const Providers::QualityConfig& config = _qualityModel->QualityConfig();
        Quality& quality = Drawing::Current().quality;
        quality.detailOfShaders[_shaderVegetation] = static_cast<int>(config.ShaderLODVegetationID);
        quality.detailOfShaders[_shaderEnvironment] = static_cast<int>(config.ShaderLODEnvironmentID);
        quality.detailOfShaders[_shaderTools] = static_cast<int>(config.ShaderLODToolsID);
        // NativeResolution, which is -1, becomes 0 here, while positive sizes pass unchanged.
        quality.resolution = std::max(config.TargetResolution, 0);
        quality.shadowDistance = config.ShadowDistance;
        quality.detailBias = config.DetailBias;
        ApplyFrameRate();
    }
    // Low also reduces the frame rate, until the player leaves this level or chooses a rate himself.
    void OnChangeQuality()
    {
        // With a count of 1 and a default of 2 for Low, the model stores 2 and remembers 1, and a
        // later change to Medium brings 1 back.
        if (_qualityModel->QualityID() == QualityID::Low)
            _qualityModel->LowerFrameRate(_qualityModel->GetDefaultVSyncForSelectedQualityConfig());
        else
            _qualityModel->RestoreFrameRate();
        ApplyQuality();
    }
    void ApplyFrameRate()
    {
        Quality& quality = Drawing::Current().quality;
        quality.waitsForScreen = _qualityModel->VSyncCount() > 0;
        const Providers::FrameRateData* const data = _qualityModel->TargetFrameRateData();
        // A count that isn't in the list of choices yields no entry, and 120 serves as the target
        // instead.
        quality.targetFrameRate = data ? data->FrameRate : 120;
    }
    void ApplyAudioLevel() { Audio::Current().volume = _qualityModel->AudioLevel(); }

    Ref<QualityModel> _qualityModel;
    std::string _shaderVegetation, _shaderEnvironment, _shaderTools;
};
REGISTER_TYPE(QualityController, Order::System)
} // namespace Game::Controllers
