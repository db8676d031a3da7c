#pragma once

#include "persistence/InitableModel.h"
#include "ui/quality/QualityConfig.h"

namespace Game::Models
{
// The player's choices of graphics, frame rate and volume. QualityController applies them.
class QualityModel : public Core::Storage::InitableModel
{
public:
    static constexpr int VSyncMustBeSetup = -1;

    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        enum QualityID QualityID = QualityID::None;
        int VSyncCount = VSyncMustBeSetup;
        int VSyncCountBeforeLow = VSyncMustBeSetup; // this one if nothing is to be restored
        float AudioLevel = 1;
        void Describe(Fields& fields) override;
    };

    Event<> OnChangeQuality;
    Event<> OnChangeFrameRate;
    Event<> OnChangeAudioLevel;

    enum QualityID QualityID() const { return _data->QualityID; } // None until QualityController has begun
    void SetQuality(enum QualityID id);
    void IncreaseQuality();
    void DecreaseQuality();
    const Providers::QualityConfig& QualityConfig() const { return _configuration->GetConfig(QualityID()); }
    const Ref<Providers::PlatformQualityConfiguration>& PlatformQualityConfiguration() const { return _configuration; }

    int VSyncCount() const { return _data->VSyncCount; }
    bool VSyncNeverSeted() const { return VSyncCount() == VSyncMustBeSetup; }
    void SetVSyncCount(int count);
    // Slows down to this value, until the rate is restored or the player chooses one.
    void LowerFrameRate(int vSyncCount);
    void RestoreFrameRate();
    void IncreaseFrameRate();
    void DecreaseFrameRate();
    int GetDefaultVSyncForSelectedQualityConfig() const { return QualityConfig().DefaultVSync; }
    int VSyncRateWithHigestFPSPossible() const { return _frameRateProvider->MaxFrameRateData().VSyncCount; }
    // None if the saved value isn't one of the choices.
    const Providers::FrameRateData* TargetFrameRateData() const { return _frameRateProvider->GetData(VSyncCount()); }

    float AudioLevel() const { return _data->AudioLevel; } // 0..1
    void SetAudioLevel(float level);

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;

private:
    void ChangeFrameRate(int vSyncCount, int beforeLow);

    Ref<Providers::PlatformQualityConfiguration> _configuration;
    Ref<Providers::PlatformQualityConfiguration> _iosQualityConfiguration; // for a platform that the game isn't on yet
    Ref<Providers::FrameRateChainDataProvider> _frameRateProvider;
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
