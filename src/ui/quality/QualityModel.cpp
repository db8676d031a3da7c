/*
 * Keeps the player's quality, frame rate and volume in the saved data and tells listeners about
 * changes. The setters write first and raise the event afterwards, so a listener that reads the
 * model sees the new value. Changes of frame rate pass through ChangeFrameRate, which stores the
 * count together with the one to return to after a temporary slowdown.
 */
#include "ui/quality/QualityModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(QualityModel, Order::Model)
REGISTER_TYPE_AS("QualityModel.Data", QualityModel::Data)

void QualityModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("QualityID", QualityID);
    fields("VSyncCount", VSyncCount);
    fields("VSyncCountBeforeLow", VSyncCountBeforeLow);
    fields("AudioLevel", AudioLevel);
}

void QualityModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_qualityConfiguration", _configuration);
    fields("_iosQualityConfiguration", _iosQualityConfiguration);
    fields("_frameRateProvider", _frameRateProvider);
}

// The save file may hold anything.
void QualityModel::OnInited()
{
    // A value without a name isn't a member of the enum. As None it makes QualityController choose
    // the platform's default.
    if (NameOf(_data->QualityID).empty())
        _data->QualityID = QualityID::None;
    // Counts below -1 become -1, the mark for a count that isn't set.
    for (int* const count : {&_data->VSyncCount, &_data->VSyncCountBeforeLow})
        *count = std::max(*count, VSyncMustBeSetup);
    _data->AudioLevel = std::clamp(_data->AudioLevel, 0.0f, 1.0f);
}

void QualityModel::SetQuality(enum QualityID id)
{
    const enum QualityID before = QualityID();
    _data->WriteData([&] { _data->QualityID = id; });
    if (id != before)
        OnChangeQuality();
}

void QualityModel::IncreaseQuality()
{
    // None lies below Low, so a step up from None gives Low.
    if (QualityID() < QualityID::High)
        SetQuality(static_cast<enum QualityID>(static_cast<int>(QualityID()) + 1));
}

void QualityModel::DecreaseQuality()
{
    if (QualityID() > QualityID::Low)
        SetQuality(static_cast<enum QualityID>(static_cast<int>(QualityID()) - 1));
}

void QualityModel::SetVSyncCount(int count)
{
    // A direct choice forgets the remembered count, so a later RestoreFrameRate can't undo it.
    ChangeFrameRate(count, VSyncMustBeSetup);
}

void QualityModel::LowerFrameRate(int vSyncCount)
{
    // A larger count means a slower rate, so this never speeds the game up: at 4, a request for 2
    // changes nothing.
    if (VSyncCount() < vSyncCount)
        ChangeFrameRate(vSyncCount, VSyncCount());
}

void QualityModel::RestoreFrameRate()
{
    if (_data->VSyncCountBeforeLow != VSyncMustBeSetup)
        SetVSyncCount(_data->VSyncCountBeforeLow);
}

void QualityModel::ChangeFrameRate(int vSyncCount, int beforeLow)
{
    const int before = VSyncCount();
    _data->WriteData(
        [&]
        {
            _data->VSyncCount = vSyncCount;
            _data->VSyncCountBeforeLow = beforeLow;
        });
    if (vSyncCount != before)
        OnChangeFrameRate();
}

void QualityModel::IncreaseFrameRate()
{
    SetVSyncCount(_frameRateProvider->GetNextData(VSyncCount()).VSyncCount);
}

void QualityModel::DecreaseFrameRate()
{
    SetVSyncCount(_frameRateProvider->GetPreviousData(VSyncCount()).VSyncCount);
}

void QualityModel::SetAudioLevel(float level)
{
    _data->WriteData([&] { _data->AudioLevel = level; });
    OnChangeAudioLevel();
}
} // namespace Game::Models
