#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/audio/Audio.h"
#include "ui/quality/QualityModel.h"

namespace Game::Controllers
{
using Models::QualityModel;

// Makes the engine sound as QualityModel says, and fills in what the player never chose.
class QualityController : public Component
{
public:
    void OnEnable() override
    {
        _qualityModel = Core::ModelsSystem::Instance()->Get<QualityModel>();
        _qualityModel->Init();
        if (_qualityModel->QualityID() == QualityID::None)
            _qualityModel->SetQuality(_qualityModel->PlatformQualityConfiguration()->DefaultQuaityID());
        if (_qualityModel->VSyncNeverSeted())
            _qualityModel->SetVSyncCount(_qualityModel->GetDefaultVSyncForSelectedQualityConfig());
        ApplyQuality();
        ApplyAudioLevel();

        _qualityModel->OnChangeQuality.Add(this, &QualityController::ApplyQuality);
        _qualityModel->OnChangeAudioLevel.Add(this, &QualityController::ApplyAudioLevel);
    }
    void OnDisable() override
    {
        _qualityModel.Remove(&QualityModel::OnChangeQuality, this, &QualityController::ApplyQuality);
        _qualityModel.Remove(&QualityModel::OnChangeAudioLevel, this, &QualityController::ApplyAudioLevel);
    }

private:
    void ApplyQuality()
    {
        const Providers::QualityConfig& config = _qualityModel->QualityConfig();
        if (_qualityModel->QualityID() == QualityID::Low && _qualityModel->VSyncCount() < config.DefaultVSync)
            _qualityModel->SetVSyncCount(config.DefaultVSync);
    }
    void ApplyAudioLevel() { Audio::Current().volume = _qualityModel->AudioLevel(); }

    Ref<QualityModel> _qualityModel;
};
REGISTER_TYPE(QualityController, Order::System)
} // namespace Game::Controllers
