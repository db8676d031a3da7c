/*
 * Keeps the current time of day in its data and looks up times of day and their sounds in a table
 * of configs. It doesn't follow the clock itself: a caller passes the hour to
 * GetEnvironmentTimeOfDayID and writes the result back through the setter.
 */
#include "ui/audio/EnvironmentAudioModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(EnvironmentAudioModel, Order::Model)

void EnvironmentAudioModel::SetEnvironmentTimeOfDayID(enum EnvironmentTimeOfDayID id)
{
    // The value is written before the event, so that listeners read the new one.
    _data->EnvironmentTimeOfDayID = id;
    _data->ChangeData();
    OnChangeEnvironmentTimeOfDayID();
}

enum EnvironmentTimeOfDayID EnvironmentAudioModel::GetEnvironmentTimeOfDayID(float timeOfDay) const
{
    // Both ends of a range belong to it, so if one ends at 6 and the next begins at 6, the earlier
    // row gets that hour.
    for (const EnvironmentAudioConfig& config : _environmentAudioConfigs)
        if (TimeIntersect(timeOfDay, config.TimeStart, config.TimeEnd))
            return config.EnvironmentTimeOfDayID;
    return EnvironmentTimeOfDayID::None;
}

AudioID EnvironmentAudioModel::GetAudioID(enum EnvironmentTimeOfDayID id) const
{
    for (const EnvironmentAudioConfig& config : _environmentAudioConfigs)
        if (config.EnvironmentTimeOfDayID == id)
            return config.AudioID;
    throw std::out_of_range("no sound for the time of day " + std::string(NameOf(id)));
}

bool EnvironmentAudioModel::TimeIntersect(float time, float start, float end)
{
    if (start <= end)
        return start <= time && time <= end;
    // The range passes midnight: from 22 to 5 it contains 23 and 3, but not 12.
    return (start <= time && time <= 24) || (0 <= time && time <= end);
}

void EnvironmentAudioConfig::Describe(Fields& fields)
{
    fields("_environmentTimeOfDayID", EnvironmentTimeOfDayID);
    fields("_audioID", AudioID);
    fields("_timeStart", TimeStart);
    fields("_timeEnd", TimeEnd);
}
void EnvironmentAudioModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("EnvironmentTimeOfDayID", EnvironmentTimeOfDayID);
}
void EnvironmentAudioModel::Describe(Fields& fields)
{
    fields("_environmentAudioConfigs", _environmentAudioConfigs);
    fields("_data", _data);
}
} // namespace Game::Models
