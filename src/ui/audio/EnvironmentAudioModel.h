#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

NAMED_ENUM(EnvironmentTimeOfDayID, None, Morning, Day, Night)

namespace Game::Models
{
// The begin and end of a time of day, in hours from 0 to 24, and its sound.
struct EnvironmentAudioConfig
{
    enum EnvironmentTimeOfDayID EnvironmentTimeOfDayID = EnvironmentTimeOfDayID::None;
    enum AudioID AudioID = {};
    float TimeStart = 0;
    float TimeEnd = 0; // after midnight if it is smaller than the start

    void Describe(Fields& fields);
};

// Finds times of day and their sounds in a table that designers set.
class EnvironmentAudioModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        enum EnvironmentTimeOfDayID EnvironmentTimeOfDayID = EnvironmentTimeOfDayID::None;
        void Describe(Fields& fields) override;
    };

    const std::vector<EnvironmentAudioConfig>& EnvironmentAudioConfigs() const { return _environmentAudioConfigs; }
    enum EnvironmentTimeOfDayID EnvironmentTimeOfDayID() const { return _data->EnvironmentTimeOfDayID; }
    void SetEnvironmentTimeOfDayID(enum EnvironmentTimeOfDayID id);
    Event<> OnChangeEnvironmentTimeOfDayID; // raised by each write, even without a change

    // The first time of day that contains this hour; None if there is none.
    enum EnvironmentTimeOfDayID GetEnvironmentTimeOfDayID(float timeOfDay) const;
    // Throws std::out_of_range if there is none.
    enum AudioID GetAudioID(enum EnvironmentTimeOfDayID id) const;
    static bool TimeIntersect(float time, float start, float end);

    void Describe(Fields& fields) override;

private:
    std::vector<EnvironmentAudioConfig> _environmentAudioConfigs;
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
