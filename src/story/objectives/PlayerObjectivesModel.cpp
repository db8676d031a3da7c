/*
 * Keeps the pool of task slots and chooses the tier and configuration that supply their
 * objectives. Init loads the saved state once. ProcessingTime counts down the remaining time, and
 * when it runs out NextTier chooses the next configuration and ends the running tasks. Create and
 * End change single slots and raise events for listeners.
 */
#include "story/objectives/PlayerObjectivesModel.h"

#include "core/Order.h"
#include "engine/Application.h"
#include "engine/math/Random.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerObjectivesModel, Order::Model)
REGISTER_TYPE_AS("PlayerObjectivesModel.Data", PlayerObjectivesModel::Data)

void PlayerObjectivesModel::ObjectiveDataInfo::Describe(Fields& fields)
{
    fields("Id", Id);
    fields("IsHasValue", IsHasValue);
    fields("Value", Value);
}
void PlayerObjectivesModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Pool", Pool);
    fields("TierId", TierId);
    fields("ConfigurationId", ConfigurationId);
    fields("NextTierTime", NextTierTime);
    fields("ObjectivesInitedFirstTime", ObjectivesInitedFirstTime);
    fields("IsFree", IsFree);
    fields("_bonusTimeAvaliable", _bonusTimeAvaliable);
}
void PlayerObjectivesModel::ConfigurationData::Describe(Fields& fields)
{
    fields("_objectiveIDs", ObjectiveIDs);
}
void PlayerObjectivesModel::TierData::Describe(Fields& fields)
{
    fields("_configuration", Configurations);
}
void PlayerObjectivesModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_tiers", _tiers);
    fields("_firstTimeDelay", _firstTimeDelay);
    fields("_resetTime", _resetTime);
    fields("_bonusTime", _bonusTime);
    fields("_debugTimeReset", _debugTimeReset);
    fields("_debugBonusTime", _debugBonusTime);
}

void PlayerObjectivesModel::Init()
{
    // Later calls do nothing, so they can't load the record over the current state.
    if (std::exchange(_inited, true))
        return;
    // The size is read before loading, because the record may bring a pool of another length.
    const std::size_t slots = Pool().size();
    _isFirst = !Core::Storage::LoadRecord(_data);
    _data->Pool.resize(slots); // an older save may have fewer
}

bool PlayerObjectivesModel::HasTasks() const
{
    return std::ranges::any_of(Pool(), &ObjectiveDataInfo::IsHasValue);
}

int PlayerObjectivesModel::CountObjectives() const
{
    // Both ids are indexes into the configured tiers; at() throws if a saved id no longer fits
    // them.
    return static_cast<int>(_tiers.at(TierId()).Configurations.at(ConfigurationId()).ObjectiveIDs.size());
}

void PlayerObjectivesModel::SetToPool(std::uint8_t slot, std::optional<std::uint16_t> objectiveId)
{
    // An empty slot is stored with value 0, so IsHasValue has to be checked to tell it from
    // objective 0.
    const ObjectiveDataInfo info{slot, objectiveId.has_value(), objectiveId.value_or(0)};
    ObjectiveDataInfo& stored = _data->Pool.at(slot);
    if (stored.Value != info.Value || stored.IsHasValue != info.IsHasValue)
        _data->WriteData([&] { stored = info; });
    if (stored == info)
        OnChange(slot);
}

void PlayerObjectivesModel::Create(std::uint8_t slot, std::uint16_t objectiveId)
{
    SetToPool(slot, objectiveId);
    OnCreate(slot);
}

void PlayerObjectivesModel::End(std::uint8_t slot)
{
    // Listeners of the first event can still read the task in its slot; those of the second find
    // the slot cleared.
    OnPreEndTask(slot);
    Clear(slot);
    OnPostEndTask(slot);
}

std::vector<std::uint8_t> PlayerObjectivesModel::TakenSlots() const
{
    std::vector<std::uint8_t> slots;
    for (std::size_t i = 0; i < Pool().size(); ++i)
        if (Pool()[i].IsHasValue)
            slots.push_back(static_cast<std::uint8_t>(i));
    return slots;
}

void PlayerObjectivesModel::EndAll()
{
    // The slots are listed before the first one ends, so a task that a listener creates in a free
    // slot meanwhile isn't ended too.
    for (const std::uint8_t slot : TakenSlots())
        End(slot);
}

void PlayerObjectivesModel::ClearPool()
{
    // Bypasses End, so its two events aren't raised by this loop.
    for (const std::uint8_t slot : TakenSlots())
        Clear(slot);
}

void PlayerObjectivesModel::SetNextTierTime(std::int64_t ticks)
{
    _data->WriteData([&] { _data->NextTierTime = ticks; });
}

void PlayerObjectivesModel::SetBonusTimeAvaliable(bool value)
{
    _data->WriteData([&] { _data->_bonusTimeAvaliable = value; });
}

void PlayerObjectivesModel::ProcessingTime(float deltaTime)
{
    _reminingTime -= deltaTime;
    if (NoTimeLeft())
        NextTier();
}

void PlayerObjectivesModel::NextTier()
{
    OnPreEndTime();
    // The new tier and configuration are set before the old tasks end, so listeners to the ending
    // of tasks already see the new ids.
    GenerateNextObjectives();
    EndAll();
    OnEndTime();
}

void PlayerObjectivesModel::GenerateNextObjectives()
{
    // Without a loaded record, the first call keeps the current tier and just draws a
    // configuration. Later calls advance the tier first.
    if (!std::exchange(_isFirst, false))
        NextTierId();
    GenerationConfigurationId();
}

void PlayerObjectivesModel::NextTierId()
{
    const int count = static_cast<int>(_tiers.size());
    // With 3 tiers the order is 0, 1, 2 and then a random one. If that is 1, the next is 2 again,
    // as tiers before the last always step forward.
    const int next = TierId() < count - 1 ? TierId() + 1 : Application::Current().GetRandom().Range(0, count);
    SetTierId(static_cast<std::uint8_t>(next));
}

void PlayerObjectivesModel::GenerationConfigurationId()
{
    // The count depends on the current tier, so this has to run after NextTierId.
    const int count = static_cast<int>(_tiers.at(TierId()).Configurations.size());
    SetConfigurationId(static_cast<std::uint8_t>(Application::Current().GetRandom().Range(0, count)));
}
} // namespace Game::Models
