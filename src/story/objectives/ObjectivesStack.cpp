/*
 * Picks objectives from stacks, which choose in order, at random, by conditions, or from other
 * stacks. GenerateData builds the entries from the assets and the saved progress, and has to run
 * before anything is picked. Update then sorts them into done and not done, and the GetElement
 * methods choose from these lists. A composite stack has no entries of its own: it shares those of
 * its members, so a change to an entry shows in both.
 */
#include "story/objectives/ObjectivesStack.h"

#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "story/objectives/ObjectivesProgressModel.h"

namespace Game::Objectives::Stacks
{
REGISTER_TYPE_AS("StackObjectiveCondition", Conditions::StackObjectiveCondition)
REGISTER_TYPE_AS("StackObjectiveConditions", Conditions::StackObjectiveConditions)
REGISTER_TYPE(ObjectivesStack)
REGISTER_TYPE(StacksProvider)

bool Conditions::StackObjectiveConditions::ConditionsOK() const
{
    // An empty list of conditions holds.
    return std::ranges::all_of(conditions, [](const auto& condition) { return condition->CheckCondition(); });
}

ObjectivesStack::OjbectiveStackData::OjbectiveStackData(
    Ref<ObjectiveData> objective, bool done, Ref<ObjectivesStack> stack, bool conditionsOk)
    : objective(std::move(objective)),
      conditionsOk(conditionsOk),
      done(done),
      stack(std::move(stack))
{
}

void ObjectivesStack::OjbectiveStackData::SetDone(bool value)
{
    done = value;
    // Also marked on the objective asset itself, which other users of the same asset see. The
    // saved progress isn't written here.
    objective->Done = value;
    // The entry is in the lists of its own stack and of the composite one, so both must be sorted
    // again.
    stack->Update();
    if (compoziteStack)
        compoziteStack->Update();
}

void ObjectivesStack::OjbectiveStackData::TryRefresh()
{
    if (stack->StackIsConditional())
        ForceRefresh();
}

void ObjectivesStack::Describe(Fields& fields)
{
    fields("stackType", stackType);
    fields("objectivesType", objectivesType);
    fields("objectives", objectives);
    fields("subStacks", subStacks);
    fields("useItselfForReroll", useItselfForReroll);
    fields("conditionsPerObjective", conditionsPerObjective);
}

bool ObjectivesStack::ConditionsHold(std::size_t index) const
{
    // Only conditional stacks have conditions, and the list may be shorter than that of the
    // objectives: with 3 objectives and 2 conditions, index 2 holds. The size check must come
    // before the access.
    return !StackIsConditional() || index >= conditionsPerObjective.size() ||
           conditionsPerObjective[index]->ConditionsOK();
}

void ObjectivesStack::GenerateData()
{
    for (const Ref<ObjectivesStack>& member : subStacks)
    {
        // Members come first, because Update below collects their finished entries.
        member->GenerateData();
        for (const Entry& entry : member->datas)
            entry->SetCompoziteStack(this);
    }
    if (!StackIsCompozite())
    {
        const auto saved = Core::Model<Models::ObjectivesProgressModel>();
        datas.clear();
        for (std::size_t i = 0; i < objectives.size(); ++i)
        {
            // A conditional stack takes over saved completion only while it is selected; otherwise
            // its entries start as not done.
            const bool isDone = (!StackIsConditional() || IsSelected) && saved->GetObjestiveState(objectives[i]);
            datas.push_back(Share<OjbectiveStackData>(objectives[i], isDone, this, ConditionsHold(i)));
        }
    }
    Update();
}

void ObjectivesStack::Update()
{
    if (StackIsCompozite())
    {
        // Collected anew each time, since members replace their entries when they are generated
        // again. Only pointers are copied.
        datas.clear();
        for (const Ref<ObjectivesStack>& member : subStacks)
            datas.insert(datas.end(), member->datas.begin(), member->datas.end());
    }
    notCompleatedData.clear();
    completedData.clear();
    // Keeps the order of datas, so the front of notCompleatedData is the first unfinished
    // objective, which linear stacks rely on.
    for (const Entry& entry : datas)
        (entry->Done() ? completedData : notCompleatedData).push_back(entry);
    // The share of finished entries, such as 0.25 for 1 of 4.
    progress = static_cast<float>(completedData.size()) / static_cast<float>(datas.size());
}

void ObjectivesStack::UpdateConditions()
{
    // An index matches conditionsPerObjective only in a stack with its own entries. A composite
    // stack gets the new values through the entries it shares with its members.
    if (!StackIsCompozite())
        for (std::size_t i = 0; i < datas.size(); ++i)
            datas[i]->SetConditionsOk(ConditionsHold(i));
    for (const Ref<ObjectivesStack>& member : subStacks)
        member->UpdateConditions();
}

namespace
{
template <class List>
auto Any(const List& list)
{
    using Element = typename List::value_type;
    if (list.empty())
        return Element();
    // Relies on Range leaving out its upper bound: for 3 elements the index is 0 to 2. An empty
    // list was handled above and gives a null element.
    return list[static_cast<std::size_t>(Application::Current().GetRandom().Range(0, static_cast<int>(list.size())))];
}
ObjectivesStack::Entry FirstPossible(const ObjectivesStack::Entries& entries)
{
    const auto found = std::ranges::find_if(entries, [](const auto& entry) { return entry->ConditionsOk(); });
    return found == entries.end() ? nullptr : *found;
}
} // namespace

ObjectivesStack::Entry ObjectivesStack::GetElement() const
{
    // Only linear stacks skip finished entries here. Random ones draw from all, and conditional
    // ones take the first whose conditions hold, finished or not.
    switch (stackType)
    {
    case ObjectivesStackType::Linear:
        return notCompleatedData.empty() ? nullptr : notCompleatedData.front();
    case ObjectivesStackType::Random:
        return Any(datas);
    case ObjectivesStackType::Conditional:
        return FirstPossible(datas);
    case ObjectivesStackType::Compozite:
        break;
    }
    // A composite stack first draws a member, so each open member is equally likely, however many
    // entries it has. The result can still be null, for instance if no condition holds in a
    // conditional member.
    std::vector<Ref<ObjectivesStack>> open;
    std::ranges::copy_if(
        subStacks, std::back_inserter(open), [](const auto& member) { return member->NotCompleated(); });
    const Ref<ObjectivesStack> member = Any(open);
    return member ? member->GetElement() : nullptr;
}

ObjectivesStack::Entry ObjectivesStack::GetElement_LateGame() const
{
    switch (stackType)
    {
    case ObjectivesStackType::Random:
        return Any(datas);
    case ObjectivesStackType::Conditional:
        return FirstPossible(datas);
    case ObjectivesStackType::Linear:
        // Gives the last objective again even when the whole stack is finished, where GetElement
        // would return null.
        return datas.empty() ? nullptr : datas.back();
    case ObjectivesStackType::Compozite:
        break;
    }
    // Draws from all members, finished ones too, and takes the last entry without regard to the
    // member's type or conditions.
    const Ref<ObjectivesStack> member = Any(subStacks);
    return member && !member->datas.empty() ? member->datas.back() : nullptr;
}

ObjectivesStack::Entry ObjectivesStack::GetSavedElement(std::string_view name) const
{
    const auto found = std::ranges::find(datas, name, [](const Entry& entry) { return entry->ObjectiveName(); });
    return found == datas.end() ? nullptr : *found;
}

bool ObjectivesStack::ElementIsValid(const OjbectiveStackData& entry) const
{
    // Random and conditional stacks may offer finished entries again, so being done rules an entry
    // out only in the other kinds.
    return stackType == ObjectivesStackType::Random || StackIsConditional() || !entry.Done();
}

int StacksProvider::GetID(const Ref<ObjectivesStack>& stack) const
{
    // Searches the map backwards, from stack to key. 0 means not found, so a key of 0 couldn't be
    // told apart from that.
    const auto found = std::ranges::find(_map, stack, [](const auto& entry) { return entry.second; });
    return found == _map.end() ? 0 : found->first;
}
} // namespace Game::Objectives::Stacks
