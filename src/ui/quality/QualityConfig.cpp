/*
 * Names the fields of the quality settings and finds entries in the list of frame rates. The
 * lookups go by VSyncCount: GetData needs an exact match, while GetNextData and GetPreviousData
 * start from the nearest entry and step on only if it matches exactly. Show copies an entry into
 * the test fields, whose VSync count is where the next test step starts.
 */
#include "ui/quality/QualityConfig.h"

#include "engine/log/Log.h"

namespace Game::Providers
{
REGISTER_TYPE(PlatformQualityConfiguration)
REGISTER_TYPE(FrameRateChainDataProvider)

void QualityConfig::Describe(Fields& fields)
{
    fields("_isHasGrass", IsHasGrass);
    fields("_isHasButterflies", IsHasButterflies);
    fields("_isHasClouds", IsHasClouds);
    fields("_isHasStars", IsHasStars);
    fields("_isHasMoon", IsHasMoon);
    fields("_sizeWaterReflectionTexture", SizeWaterReflectionTexture);
    fields("_skyboxSunKeywordID", SkyboxSunKeywordID);
    fields("_shaderLODEnvironmentID", ShaderLODEnvironmentID);
    fields("_shaderLODVegetationID", ShaderLODVegetationID);
    fields("_shaderLODToolsID", ShaderLODToolsID);
    fields("_waterQualitySettingsID", WaterQualitySettingsID);
    fields("_defaultVSync", DefaultVSync);
    fields("_targetResolution", TargetResolution);
    fields("_shadowDistance", ShadowDistance);
    fields("_detailBias", DetailBias);
}

void PlatformQualityConfiguration::Describe(Fields& fields)
{
    fields("_defaultQuaityID", _defaultQuaityID);
    fields("_qualityConfigs", _qualityConfigs);
}

void FrameRateData::Describe(Fields& fields)
{
    fields("FrameRate", FrameRate);
    fields("VSyncCount", VSyncCount);
    fields("Text", Text);
    fields("Icon", Icon);
}

void FrameRateChainDataProvider::Describe(Fields& fields)
{
    fields("data", _data);
    fields("_testVSyncCount", _testVSyncCount);
    fields("_testText", _testText);
    fields("_icon", _icon);
}

void FrameRateChainDataProvider::Show(const FrameRateData& data)
{
    _testVSyncCount = data.VSyncCount;
    _testText = data.Text;
    _icon = data.Icon;
}

const FrameRateData* FrameRateChainDataProvider::GetData(int vSyncCount) const
{
    const auto found = std::ranges::find(_data, vSyncCount, &FrameRateData::VSyncCount);
    // The pointer leads into _data, so it holds only as long as the list isn't changed.
    if (found != _data.end())
        return &*found;
    Log::Error("No data in provider");
    return nullptr;
}

int FrameRateChainDataProvider::GetIndexByCurrentValue(int vSyncCount) const
{
    // The difference is taken in 64 bits, so it can't overflow even for extreme counts.
    const auto distance = [&](const FrameRateData& data)
    { return std::abs(static_cast<std::int64_t>(data.VSyncCount) - vSyncCount); };
    // Of two equally near entries the earlier wins: with counts 4, 2, 1 and the value 3, the
    // result is 0. An empty list also gives 0, so a caller that indexes with the result needs at
    // least one entry.
    return static_cast<int>(std::ranges::min_element(_data, {}, distance) - _data.begin());
}

const FrameRateData& FrameRateChainDataProvider::GetNextData(int vSyncCount) const
{
    const auto index = static_cast<std::size_t>(GetIndexByCurrentValue(vSyncCount));
    // With counts 4, 2, 1, the value 2 leads to 1, and 1 stays at 1 because it is the last.
    return _data[index + 1 < _data.size() && _data[index].VSyncCount == vSyncCount ? index + 1 : index];
}

const FrameRateData& FrameRateChainDataProvider::GetPreviousData(int vSyncCount) const
{
    const auto index = static_cast<std::size_t>(GetIndexByCurrentValue(vSyncCount));
    return _data[index > 0 && _data[index].VSyncCount == vSyncCount ? index - 1 : index];
}
} // namespace Game::Providers
