#pragma once

#include "engine/object/Enumeration.h"
#include "engine/object/Table.h"
#include "engine/scene/Asset.h"

// The three levels of graphics; None is what a player has who never chose.
NAMED_ENUM(QualityID, None, Low, Medium, High)
NAMED_ENUM(SkyboxSunKeywordID, _SUNDISK_NONE, _SUNDISK_SIMPLE, _SUNDISK_HIGH_QUALITY)
NAMED_ENUM(ShaderLODEnvironmentID, None, Low, High)
NAMED_ENUM(ShaderLODVegetationID, None, Default, Animated)
NAMED_ENUM(ShaderLODToolsID, None, Low, High, VeryHigh)
NAMED_ENUM(WaterQualitySettingsID, None, Low, Medium, High)

namespace Game::Providers
{
// What the game looks like on one level.
struct QualityConfig
{
    static constexpr int NativeResolution = -1;

    bool IsHasGrass = true;
    bool IsHasButterflies = true;
    bool IsHasClouds = true;
    bool IsHasStars = true;
    bool IsHasMoon = true;
    int SizeWaterReflectionTexture = 256;
    enum SkyboxSunKeywordID SkyboxSunKeywordID = {};
    enum ShaderLODEnvironmentID ShaderLODEnvironmentID = {};
    enum ShaderLODVegetationID ShaderLODVegetationID = {};
    enum ShaderLODToolsID ShaderLODToolsID = {};
    enum WaterQualitySettingsID WaterQualitySettingsID = {};
    int DefaultVSync = 1;                    // see FrameRateData
    int TargetResolution = NativeResolution; // pixels of the screen's short side
    float ShadowDistance = 40;               // metres; 0: no shadows
    float DetailBias = 1;                    // how far away things keep their detail

    void Describe(Fields& fields);
};

class PlatformQualityConfiguration : public Asset
{
public:
    QualityID DefaultQuaityID() const { return _defaultQuaityID; } // of a first run
    const QualityConfig& GetConfig(QualityID id) const { return _qualityConfigs[id]; }
    void Describe(Fields& fields) override;

private:
    QualityID _defaultQuaityID = QualityID::Medium;
    Table<QualityID, QualityConfig> _qualityConfigs;
};

// How often the picture changes: once in VSyncCount refreshes of the screen, 0 being as often as possible.
struct FrameRateData
{
    int FrameRate = 60;
    int VSyncCount = 1;
    std::string Text;
    std::string Icon;

    void Describe(Fields& fields);
};

// The choices of frame rate, from the slowest to the fastest.
class FrameRateChainDataProvider : public Asset
{
public:
    // Exactly this one; none, and an error in the log, if there isn't one.
    const FrameRateData* GetData(int vSyncCount) const;
    // The neighbours of the nearest choice. What lies between two choices first goes to the nearest itself.
    const FrameRateData& GetNextData(int vSyncCount) const;
    const FrameRateData& GetPreviousData(int vSyncCount) const;
    int GetIndexByCurrentValue(int vSyncCount) const;
    const FrameRateData& MinFrameRateData() const { return _data.front(); }
    const FrameRateData& MaxFrameRateData() const { return _data.back(); }
    void Describe(Fields& fields) override;

    // Designers try the list out by these: from the value to its neighbour, whose data is then shown in the asset.
    void SetNextValue() { Show(GetNextData(_testVSyncCount)); }
    void SetPreviousValue() { Show(GetPreviousData(_testVSyncCount)); }

private:
    void Show(const FrameRateData& data);

    std::vector<FrameRateData> _data;
    int _testVSyncCount = 0;
    std::string _testText, _icon;
};
} // namespace Game::Providers
