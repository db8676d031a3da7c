#pragma once

#include "story/objectives/ObjectiveData.h"

namespace Game::Objectives::Stacks
{
namespace Conditions
{
// Tells whether an objective makes sense at the moment.
class StackObjectiveCondition : public Asset
{
public:
    virtual bool CheckCondition() const { return false; }
};

class StackObjectiveConditions : public Asset
{
public:
    bool ConditionsOK() const; // true if all hold
    void Describe(Fields& fields) override { fields("conditions", conditions); }

private:
    std::vector<Ref<StackObjectiveCondition>> conditions;
};
} // namespace Conditions

// Objectives of one kind; the daily tasks take one of them at a time. The stack's type tells which:
//     Linear       the first that isn't done
//     Random       any
//     Compozite    an objective of one of its member stacks
//     Conditional  the first whose conditions hold
class ObjectivesStack : public Asset
{
public:
    NAMED_ENUM_IN_CLASS(ObjectivesStackType, Linear, Random, Compozite, Conditional)
    NAMED_ENUM_IN_CLASS(ObjectivesType, Collect, Craft, Kill, Build, Break, Consume, Stats, Repair)

    // One objective in its stack.
    class OjbectiveStackData : public Object
    {
    public:
        OjbectiveStackData(Ref<ObjectiveData> objective, bool done, Ref<ObjectivesStack> stack, bool conditionsOk);

        const Ref<ObjectiveData>& Objective() const { return objective; }
        const std::string& ObjectiveName() const { return objective->Name(); }
        bool Done() const { return done; }
        bool ConditionsOk() const { return conditionsOk; }
        const Ref<ObjectivesStack>& Stack() const { return stack; }
        const Ref<ObjectivesStack>& CompoziteStack() const { return compoziteStack; } // which collected it; may be none

        void Complete() { SetDone(true); }
        void ForceRefresh() { SetDone(false); }
        void TryRefresh(); // does something only in a conditional stack
        bool ElementIsValid() const { return stack->ElementIsValid(*this); }
        bool UseSameStackOnReroll() const { return (compoziteStack ? compoziteStack : stack)->UseSameStackOnReroll(); }
        void MarkStackAsSelected() { stack->IsSelected = true; }
        void SetConditionsOk(bool value) { conditionsOk = value; }
        void SetCompoziteStack(Ref<ObjectivesStack> value) { compoziteStack = std::move(value); }

    private:
        void SetDone(bool value);

        const Ref<ObjectiveData> objective;
        bool conditionsOk;
        bool done;
        const Ref<ObjectivesStack> stack;
        Ref<ObjectivesStack> compoziteStack;
    };
    using Entry = std::shared_ptr<OjbectiveStackData>;
    using Entries = std::vector<Entry>;

    ObjectivesStackType StackType() const { return stackType; }
    ObjectivesType ObjectiveType() const { return objectivesType; }
    const std::vector<Ref<ObjectiveData>>& Objectives() const { return objectives; }
    const std::vector<Ref<ObjectivesStack>>& SubStacks() const { return subStacks; }
    const Entries& Datas() const { return datas; }
    bool NotCompleated() const { return !notCompleatedData.empty(); }
    float Progress() const { return progress; }
    bool IsSelected = false; // one of its objectives is on offer

    void GenerateData(); // creates all entries from the saved state
    void Update();       // call it after an entry has changed
    void UpdateConditions();

    // None if there is nothing to offer.
    Entry GetElement() const;
    Entry GetElement_LateGame() const; // may return a completed one
    Entry GetSavedElement(std::string_view name) const;

    bool ElementIsValid(const OjbectiveStackData& entry) const;
    bool UseSameStackOnReroll() const { return StackIsCompozite() && useItselfForReroll; }
    bool StackIsConditional() const { return stackType == ObjectivesStackType::Conditional; }
    bool StackIsCompozite() const { return stackType == ObjectivesStackType::Compozite; }

    void Describe(Fields& fields) override;

private:
    bool ConditionsHold(std::size_t index) const;
    void Collect();

    ObjectivesStackType stackType = ObjectivesStackType::Linear;
    ObjectivesType objectivesType = ObjectivesType::Collect;
    std::vector<Ref<ObjectiveData>> objectives;
    std::vector<Ref<ObjectivesStack>> subStacks;
    bool useItselfForReroll = false;
    std::vector<Ref<Conditions::StackObjectiveConditions>> conditionsPerObjective;

    Entries datas;
    Entries notCompleatedData;
    Entries completedData;
    float progress = 0;
};

// The numbers of the stacks, as they appear in save files.
class StacksProvider : public Asset
{
public:
    const Ref<ObjectivesStack>& operator[](int id) const { return _map[id]; } // throws std::out_of_range
    const Ref<ObjectivesStack>* Find(int id) const { return _map.Find(id); }
    int ElementsCount() const { return static_cast<int>(_map.Count()); }
    int GetID(const Ref<ObjectivesStack>& stack) const; // 0 if it has none
    const Dictionary<int, Ref<ObjectivesStack>>& Map() const { return _map; }
    void Describe(Fields& fields) override { fields("_map", _map); }

private:
    Dictionary<int, Ref<ObjectivesStack>> _map;
};
} // namespace Game::Objectives::Stacks
