/*
 * Keeps the saved progress of encounters and the settings that steer them. The models change their
 * data only inside WriteData, one write for each setter, and Describe names the fields under which
 * the values are stored. The configs also use Describe to force their values into range, so the
 * rest of the code can rely on times and weights that aren't negative and on chances from 0 to 1.
 */
#include "activities/encounters/EncounterStorage.h"

#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/text/DateTime.h"

namespace Game::Encounters
{
REGISTER_TYPE(EncounterBaseModel, Order::Model)
REGISTER_TYPE_AS("EncounterBaseModel.Data", EncounterBaseModel::Data)
REGISTER_TYPE(SpecialEncounterModel, Order::Model)
REGISTER_TYPE_AS("SpecialEncounterModel.Data", SpecialEncounterModel::Data)
REGISTER_TYPE(EncounterConfig)
REGISTER_TYPE(LocationEncountersConfig)
REGISTER_TYPE(TimeEncounterConfig)

namespace
{
void Print(std::string_view name, float seconds)
{
    Log::Info(std::string(name) + ": " + TimeSpan::FromSeconds(seconds).ToString());
}
} // namespace

void EncounterBaseModel::Data::Describe(Fields& fields)
{
    // The base describes its own fields; without this call they would be missing from the stored
    // data.
    DataBase::Describe(fields);
    fields("lastSpawnTimeTicks", lastSpawnTimeTicks);
    fields("counter", counter);
}

void EncounterBaseModel::SetLastSpawnTimeTicks(std::int64_t ticks)
{
    _data->WriteData([&] { _data->lastSpawnTimeTicks = ticks; });
}

void EncounterBaseModel::SetCompletionCounter(int count)
{
    _data->WriteData([&] { _data->counter = count; });
}

// With the counter at 0, a progressive list of enemies starts again from its first entry.
void EncounterBaseModel::Reset()
{
    SetLastSpawnTimeTicks(0);
    SetCompletionCounter(0);
}

void SpecialEncounterModel::Data::Describe(Fields& fields)
{
    EncounterBaseModel::Data::Describe(fields);
    fields("isActivated", isActivated);
    fields("spawnPointIndex", spawnPointIndex);
    fields("isNews", isNews);
}

void SpecialEncounterModel::SetIsActivated(bool isActivated)
{
    // The news flag follows the activation: switching on creates news, and switching off withdraws
    // news that nobody has taken yet.
    _special->WriteData([&] { _special->isActivated = _special->isNews = isActivated; });
}

// Gives true once for each activation: after SetIsActivated(true) the first call returns true and
// the next false. Nothing is written if there is no news.
bool SpecialEncounterModel::TakeNews()
{
    const bool isNews = _special->isNews;
    if (isNews)
        _special->WriteData([&] { _special->isNews = false; });
    return isNews;
}

void SpecialEncounterModel::SetSpawnPointIndex(int index)
{
    _special->WriteData([&] { _special->spawnPointIndex = index; });
}

void SpecialEncounterModel::Reset()
{
    EncounterBaseModel::Reset();
    // Clears the news flag too, so it needs no step of its own.
    SetIsActivated(false);
    SetSpawnPointIndex(0);
}

void EncounterConfig::Describe(Fields& fields)
{
    fields("_resetTime", _resetTime);
    fields("_chanceWeight", _chanceWeight);
    fields("_requiaredStoryChapter", _requiaredStoryChapter);
    // The limits come after the fields, because reading may just have replaced the values. A reset
    // time of -5 becomes 0. The story chapter isn't limited.
    _resetTime = std::max(_resetTime, 0.0f);
    _chanceWeight = std::max(_chanceWeight, 0.0f);
}

void EncounterConfig::PrintTimeToConsole() const
{
    Print("reset time", _resetTime);
}

void LocationEncountersConfig::Describe(Fields& fields)
{
    fields("_baseChance", _baseChance);
    fields("_chanceStep", _chanceStep);
    // Chances are fractions, not percentages: 0.25 stays as it is, while 25 is cut to 1.
    _baseChance = Math::Clamp01(_baseChance);
    _chanceStep = Math::Clamp01(_chanceStep);
}

void TimeEncounterConfig::Describe(Fields& fields)
{
    fields("_firstDiceRollTime", _firstDiceRollTime);
    fields("_diceRerollTime", _diceRerollTime);
    fields("_baseChance", _baseChance);
    fields("_chanceStep", _chanceStep);
    // Only the lower end is limited for times; the chances below are limited at both ends.
    _firstDiceRollTime = std::max(_firstDiceRollTime, 0.0f);
    _diceRerollTime = std::max(_diceRerollTime, 0.0f);
    _baseChance = Math::Clamp01(_baseChance);
    _chanceStep = Math::Clamp01(_chanceStep);
}

void TimeEncounterConfig::PrintTimeToConsole() const
{
    Print("_firstDiceRollTime", _firstDiceRollTime);
    Print("_diceRerollTime", _diceRerollTime);
}
} // namespace Game::Encounters
