#pragma once

#include "engine/object/Enumeration.h"
#include "engine/object/Table.h"
#include "engine/scene/Asset.h"

// The three levels of graphics. None means that the player has never chosen one.
NAMED_ENUM(QualityID, None, Low, Medium, High)
NAMED_ENUM(SkyboxSunKeywordID, _SUNDISK_NONE, _SUNDISK_SIMPLE, _SUNDISK_HIGH_QUALITY)
NAMED_ENUM(ShaderLODEnvironmentID, None, Low, High)
NAMED_ENUM(ShaderLODVegetationID, None, Default, Animated)
NAMED_ENUM(ShaderLODToolsID, None, Low, High, VeryHigh)
NAMED_ENUM(WaterQualitySettingsID, None, Low, Medium, High)

namespace Game::Providers
{
// The graphics settings of one level.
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
    QualityID DefaultQuaityID() const { return _defaultQuaityID; } // for the first run
    const QualityConfig& GetConfig(QualityID id) const { return _qualityConfigs[id]; }
    void Describe(Fields& fields) override;

private:
    QualityID _defaultQuaityID = QualityID::Medium;
    Table<QualityID, QualityConfig> _qualityConfigs;
};

// How often a frame is drawn: once in VSyncCount refreshes of the screen; 0 means as often as possible.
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
    // The choice with exactly this value; without one, none and an error in the log.
    const FrameRateData* GetData(int vSyncCount) const;
    // The neighbours of the nearest choice. For a value between two choices, they return the nearest choice itself.
    const FrameRateData& GetNextData(int vSyncCount) const;
    const FrameRateData& GetPreviousData(int vSyncCount) const;
    int GetIndexByCurrentValue(int vSyncCount) const;
    const FrameRateData& MinFrameRateData() const { return _data.front(); }
    const FrameRateData& MaxFrameRateData() const { return _data.back(); }
    void Describe(Fields& fields) override;

    // For designers who try the list out: they go from the value to its neighbour, and show its data in the asset.
    void SetNextValue() { Show(GetNextData(_testVSyncCount)); }
    void SetPreviousValue() { Show(GetPreviousData(_testVSyncCount)); }

private:
    void Show(const FrameRateData& data);

    std::vector<FrameRateData> _data;
    int _testVSyncCount = 0;
    std::string _testText, _icon;
};
} // namespace Game::Providers
