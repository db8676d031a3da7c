#pragma once

#include "engine/object/Event.h"
#include "story/objectives/ObjectiveData.h"

// The running objectives and their progress. Changes of progress are reported upwards: from the data of a condition to
// the condition, and from there to its objective.
namespace Game::Objectives
{
class IConditionDataModel
{
public:
    virtual ~IConditionDataModel() = default;
    virtual enum ConditionDataTypeID ConditionDataTypeID() const = 0;
    Event<> OnProgress;
};

class CountConditionDataModel : public Object, public IConditionDataModel, public IProgress<int>
{
public:
    explicit CountConditionDataModel(int value = 0) : _value(value) {}
    enum ConditionDataTypeID ConditionDataTypeID() const override { return ConditionDataTypeID::Int; }
    int Value() const override { return _value; }
    void Progress(int adjustment) { SetCount(_value + adjustment); }
    void SetCount(int count);

private:
    int _value;
};

class DoneConditionDataModel : public Object, public IConditionDataModel, public IProgress<bool>
{
public:
    explicit DoneConditionDataModel(bool isSuccess = false) : _value(isSuccess) {}
    enum ConditionDataTypeID ConditionDataTypeID() const override { return ConditionDataTypeID::Bool; }
    bool Value() const override { return _value; }
    void Progress(bool value);

private:
    bool _value;
};

// A condition of one running objective.
class ConditionModel : public Object
{
public:
    ConditionModel(
        enum ConditionID conditionID, std::shared_ptr<IConditionDataModel> conditionDataModel,
        Ref<ConditionBaseData> conditionBaseData);

    enum ConditionID ConditionID() const { return _conditionID; }
    IConditionDataModel& ConditionDataModel() const { return *_conditionDataModel; }
    const Ref<class ConditionBaseData>& ConditionBaseData() const { return _conditionBaseData; }

    float Progress() const; // above 1 if the player did more than required
    bool IsComplete() const { return Progress() >= 1; }
    void Complete() { OnComplete(); } // called by the condition's controller once it is met

    Event<> OnComplete;
    Event<> OnProgress;

private:
    void ChangeProgress() { OnProgress(); }

    const enum ConditionID _conditionID;
    const std::shared_ptr<IConditionDataModel> _conditionDataModel;
    const Ref<class ConditionBaseData> _conditionBaseData;
};

class ObjectiveModel : public Object
{
public:
    using ConditionModels = std::vector<std::shared_ptr<ConditionModel>>;
    using ObjectiveAction = Event<ObjectiveModel&>;

    ObjectiveModel(
        enum ObjectiveID objectiveID, Ref<ObjectiveData> objectiveData, ConditionModels conditions, bool canReroll);

    enum ObjectiveID ObjectiveID() const { return _objectiveID; }
    const Ref<class ObjectiveData>& ObjectiveData() const { return _objectiveData; }
    const ConditionModels& Conditions() const { return _conditions; }
    bool CanReroll() const { return _canReroll; } // it can be exchanged for another objective
    // Replaces the conditions by those of another objective, and so the progress, too.
    void ResetConditions(ConditionModels conditions);

    bool IsComplete() const;
    float Progress() const;
    // The sums of all targets and of all counts. 0 if nothing is counted.
    int GetAllInt() const;
    int GetCurrentInt() const;

    // The objective's data lists the actions that follow.
    void Begin() { OnBegin(*this); }
    void End() { OnEnd(*this); }
    void Reward() { OnReward(*this); }

    ObjectiveAction OnComplete;
    ObjectiveAction OnProgress;
    ObjectiveAction OnBegin;
    ObjectiveAction OnEnd;
    ObjectiveAction OnReward;

private:
    void SubscribeConditions();
    void UnSubscribeConditions();
    void OnCompleteCondition();
    void OnProgressCondition() { OnProgress(*this); }

    const enum ObjectiveID _objectiveID;
    const Ref<class ObjectiveData> _objectiveData;
    ConditionModels _conditions;
    const bool _canReroll;
};
} // namespace Game::Objectives
