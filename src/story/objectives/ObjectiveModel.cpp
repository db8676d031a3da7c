/*
 * Computes the progress of conditions and objectives and passes changes on through events. A
 * change of a condition's data raises OnProgress there, then in its ConditionModel, then in its
 * ObjectiveModel. Completion takes a separate path: someone calls ConditionModel::Complete, and
 * the objective then checks all its conditions before it reports its own completion. Progress
 * alone never raises OnComplete.
 */
#include "story/objectives/ObjectiveModel.h"

namespace Game::Objectives
{
void CountConditionDataModel::SetCount(int count)
{
    _value = count;
    // Raised even if the count is unchanged, so listeners must tolerate repeated reports.
    OnProgress();
}

void DoneConditionDataModel::Progress(bool value)
{
    _value = value;
    OnProgress();
}

ConditionModel::ConditionModel(
    enum ConditionID conditionID, std::shared_ptr<IConditionDataModel> conditionDataModel,
    Ref<class ConditionBaseData> conditionBaseData)
    : _conditionID(conditionID),
      _conditionDataModel(std::move(conditionDataModel)),
      _conditionBaseData(std::move(conditionBaseData))
{
    _conditionDataModel->OnProgress.Add(this, &ConditionModel::ChangeProgress);
}

float ConditionModel::Progress() const
{
    // Data that is done or not has no target to divide by, so it is handled first. Anything else
    // must count, both in the running data and in the condition's definition; otherwise the casts
    // below throw std::bad_cast.
    if (const auto* const done = dynamic_cast<const IProgress<bool>*>(_conditionDataModel.get()))
        return done->Value() ? 1.0f : 0.0f;
    const auto& count = dynamic_cast<const IProgress<int>&>(*_conditionDataModel);
    const auto& target = dynamic_cast<const IProgress<int>&>(*_conditionBaseData);
    // Converted before dividing, since 3 / 4 in integers would be 0 instead of 0.75. The target
    // must not be 0.
    return static_cast<float>(count.Value()) / static_cast<float>(target.Value());
}

ObjectiveModel::ObjectiveModel(
    enum ObjectiveID objectiveID, Ref<class ObjectiveData> objectiveData, ConditionModels conditions, bool canReroll)
    : _objectiveID(objectiveID),
      _objectiveData(std::move(objectiveData)),
      _conditions(std::move(conditions)),
      _canReroll(canReroll)
{
    SubscribeConditions();
}

void ObjectiveModel::SubscribeConditions()
{
    for (const auto& condition : _conditions)
    {
        condition->OnComplete.Add(this, &ObjectiveModel::OnCompleteCondition);
        condition->OnProgress.Add(this, &ObjectiveModel::OnProgressCondition);
    }
}

void ObjectiveModel::UnSubscribeConditions()
{
    for (const auto& condition : _conditions)
    {
        condition->OnComplete.Remove(this, &ObjectiveModel::OnCompleteCondition);
        condition->OnProgress.Remove(this, &ObjectiveModel::OnProgressCondition);
    }
}

void ObjectiveModel::ResetConditions(ConditionModels conditions)
{
    // The old conditions are shared and may outlive this call. Unless they are unsubscribed before
    // the list is replaced, they would go on reporting to this objective.
    UnSubscribeConditions();
    _conditions = std::move(conditions);
    SubscribeConditions();
}

void ObjectiveModel::OnCompleteCondition()
{
    // Each condition reports separately, so the first of two to be met ends here without an event.
    // A repeated report after all are met raises OnComplete again.
    if (IsComplete())
        OnComplete(*this);
}

bool ObjectiveModel::IsComplete() const
{
    return std::ranges::all_of(_conditions, &ConditionModel::IsComplete);
}

float ObjectiveModel::Progress() const
{
    // Avoids 0 / 0, and agrees with IsComplete, which is true for an empty list.
    if (_conditions.empty())
        return 1;
    float sum = 0;
    for (const auto& condition : _conditions)
        sum += condition->Progress();
    // A plain average without a cap: conditions at 2.0 and 0.0 give 1.0 although IsComplete is
    // false. Use IsComplete to decide whether the objective is done.
    return sum / static_cast<float>(_conditions.size());
}

int ObjectiveModel::GetAllInt() const
{
    int sum = 0;
    // Conditions without a number are skipped: targets of 5 and 3 beside a done-or-not condition
    // give 8.
    for (const auto& condition : _conditions)
        if (const auto* const target = dynamic_cast<const IProgress<int>*>(condition->ConditionBaseData().Get()))
            sum += target->Value();
    return sum;
}

int ObjectiveModel::GetCurrentInt() const
{
    int sum = 0;
    for (const auto& condition : _conditions)
        if (const auto* const count = dynamic_cast<const IProgress<int>*>(&condition->ConditionDataModel()))
            sum += count->Value();
    return sum;
}
} // namespace Game::Objectives
