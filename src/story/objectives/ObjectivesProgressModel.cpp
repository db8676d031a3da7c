/*
 * Reads and changes the saved progress of tiers, objectives and offered stacks. Every change goes
 * through WriteData of the data object, while the getters read it directly. Tiers and objectives
 * share the two helpers StateOf and SetState, which search a list by id. Setting a state raises no
 * event.
 */
#include "story/objectives/ObjectivesProgressModel.h"

#include "core/Order.h"
#include "story/objectives/ObjectiveData.h"

namespace Game::Models
{
REGISTER_TYPE(ObjectivesProgressModel, Order::Model)
REGISTER_TYPE_AS("ObjectivesProgressModel.Data", ObjectivesProgressModel::Data)

void ObjectivesProgressModel::TierProgress::Describe(Fields& fields)
{
    fields("id", id);
    fields("done", done);
}
void ObjectivesProgressModel::ObjectiveProgress::Describe(Fields& fields)
{
    fields("id", id);
    fields("done", done);
}
void ObjectivesProgressModel::StackProgress::Describe(Fields& fields)
{
    fields("id", id);
    fields("selectedObjective", selectedObjective);
    fields("compoziteStackId", compoziteStackId);
    fields("IsCompozite", IsCompozite);
}
void ObjectivesProgressModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("initedRequiredTiers", initedRequiredTiers);
    fields("tiersProgress", tiersProgress);
    fields("stacksProgress", stacksProgress);
    fields("objectivesProgress", objectivesProgress);
}

namespace
{
template <class T>
bool StateOf(const std::vector<T>& list, int id)
{
    // An id without an entry counts as not done, so a new save needs no entries prepared.
    const auto found = std::ranges::find(list, id, &T::id);
    return found != list.end() && found->done;
}
template <class T>
void SetState(std::vector<T>& list, int id, bool done)
{
    // Changes the existing entry or appends one, so an id appears once. Setting false keeps the
    // entry instead of removing it.
    if (const auto found = std::ranges::find(list, id, &T::id); found != list.end())
        found->done = done;
    else
        list.push_back({id, done});
}
} // namespace

void ObjectivesProgressModel::SetInitedRequiredTiers(bool value)
{
    _data->WriteData([&] { _data->initedRequiredTiers = value; });
}

bool ObjectivesProgressModel::GetTiersState(int id) const
{
    return StateOf(_data->tiersProgress, id);
}

void ObjectivesProgressModel::SetTierState(int id, bool done)
{
    _data->WriteData([&] { SetState(_data->tiersProgress, id, done); });
}

bool ObjectivesProgressModel::GetObjestiveState(int id) const
{
    return StateOf(_data->objectivesProgress, id);
}

bool ObjectivesProgressModel::GetObjestiveState(const Ref<Objectives::ObjectiveData>& objective) const
{
    // An objective is saved under the id of its first condition, so SetObjectiveState must be
    // given that same id. An objective without conditions makes at(0) throw std::out_of_range.
    return GetObjestiveState(objective->Conditions().at(0)->Id());
}

void ObjectivesProgressModel::SetObjectiveState(int id, bool done)
{
    _data->WriteData([&] { SetState(_data->objectivesProgress, id, done); });
}

void ObjectivesProgressModel::SetStackDatas(std::vector<StackProgress> list)
{
    // Replaces the whole offer; entries missing from the new list are gone.
    _data->WriteData([&] { _data->stacksProgress = std::move(list); });
}

void ObjectivesProgressModel::ClearSave()
{
    // All four parts are reset in one write. Stack entries that were generated earlier keep their
    // own done marks until ObjectivesStack::GenerateData reads the save again.
    _data->WriteData(
        [this]
        {
            _data->objectivesProgress.clear();
            _data->tiersProgress.clear();
            _data->initedRequiredTiers = false;
            _data->stacksProgress.clear();
        });
}
} // namespace Game::Models
