/*
 * Builds the offer of daily tasks and changes it from turn to turn. Reset restores tiers, stacks
 * and offer from the save and has to run before the first NextTurn. NextTurn takes the offer from
 * the selected tier while tiers remain, and afterwards draws stacks at random. The offer lives in
 * selectedObjectives, which may contain null pointers, so code reads it through SelectedObjectives
 * or checks for null. A reroll exchanges a single entry of that offer.
 */
#include "story/objectives/ObjectivesWindow.h"

#include "core/ids/ObjectiveID.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "story/objectives/ObjectivesProgressModel.h"

namespace Game::Objectives::Stacks
{
using Models::ObjectivesProgressModel;

REGISTER_TYPE_AS("Tier", Predefined::Tier)
REGISTER_TYPE(ObjectivesWindow)

namespace
{
// Removes a random element and returns it.
template <class List>
auto DrawFrom(List& list)
{
    // This reference points into the list, so the value is copied before erase shifts the
    // elements. The distance from data() is the index, for example 2 for the third element. The
    // list has to be contiguous, and callers make sure that it isn't empty.
    auto& drawn = Application::Current().GetRandom().Element(list);
    const auto value = drawn;
    list.erase(list.begin() + (&drawn - list.data()));
    return value;
}
} // namespace

namespace Predefined
{
void Tier::ExtenedObjectivesStack::Describe(Fields& fields)
{
    fields("stack", stack);
    fields("canReroll", canReroll);
}

bool Tier::CanReroll(int index) const
{
    // An index outside the range is logged and counts as exchangeable.
    if (index >= 0 && index < static_cast<int>(extendedStacks.size()))
        return extendedStacks[static_cast<std::size_t>(index)].canReroll;
    Log::Error("Index out of range here");
    return true;
}

// ObjectivesWindow::Reset regenerates just its own two lists, so the stacks of a tier get their
// entries here.
void Tier::Reset(bool state)
{
    compleated = state;
    for (const ExtenedObjectivesStack& extended : extendedStacks)
        extended.stack->GenerateData();
}

std::vector<bool> PredefinedStacks::RequiredTiersStates() const
{
    std::vector<bool> states;
    for (const Ref<Tier>& tier : predefinedTiers)
        states.push_back(tier->Completed());
    return states;
}

bool PredefinedStacks::FirstInit() const
{
    // The saved flag has the opposite sense, hence the negation here and in SetFirstInit.
    return !Core::Model<ObjectivesProgressModel>()->InitedRequiredTiers();
}

void PredefinedStacks::SetFirstInit(bool value)
{
    Core::Model<ObjectivesProgressModel>()->SetInitedRequiredTiers(!value);
}

void PredefinedStacks::Reset()
{
    // A tier's position is its key in the save, so reordering the tiers would give them each
    // other's states. The selected tier is then derived from the restored states.
    for (int i = 0; i < TiersCount(); ++i)
        predefinedTiers[static_cast<std::size_t>(i)]->Reset(Core::Model<ObjectivesProgressModel>()->GetTiersState(i));
    SetNextSelectedTier();
}

void PredefinedStacks::SetNextSelectedTier()
{
    // States of true, false, false select the second tier. If all are true, or there are no tiers,
    // none is selected and _compleated becomes true.
    const auto open = std::ranges::find_if(predefinedTiers, [](const auto& tier) { return !tier->Completed(); });
    _compleated = open == predefinedTiers.end();
    _selectedTier = _compleated ? nullptr : *open;
}

void PredefinedStacks::CompleateSelectedTierAndSetNext()
{
    if (_selectedTier)
        _selectedTier->Comleate();
    SetNextSelectedTier();
}

bool PredefinedStacks::TrtGetCanRerollObjective(int index, bool& canReroll) const
{
    canReroll = !_selectedTier || _selectedTier->CanReroll(index);
    return static_cast<bool>(_selectedTier);
}
} // namespace Predefined

void ObjectivesWindow::Describe(Fields& fields)
{
    fields("requiredObjectives", requiredObjectives);
    fields("highPriorityStacks", highPriorityStacks);
    fields("staks", staks);
    fields("highPriorityObjectives", highPriorityObjectives);
    fields("objectivesToDisplay", objectivesToDisplay);
}

ObjectivesWindow::Entries ObjectivesWindow::SelectedObjectives() const
{
    Entries entries;
    std::ranges::copy_if(
        selectedObjectives, std::back_inserter(entries), [](const Entry& entry) { return entry != nullptr; });
    return entries;
}

void ObjectivesWindow::Reset()
{
    LoadFromSaveSelectedObjectives();
    SetAllStacksAsNotSelected();
    SetSelectedObjectivesStaksAsSelected(); // GenerateData needs these marks
    requiredObjectives.Reset();
    for (const Stacks* stacks : {&staks, &highPriorityStacks})
        for (const Ref<ObjectivesStack>& stack : *stacks)
            stack->GenerateData();
    // GenerateData has created new entries, so the offer is loaded again to hold those instead of
    // entries that the stacks have dropped.
    LoadFromSaveSelectedObjectives();
    ResetObjectiveDataConditions();
}

void ObjectivesWindow::LoadFromSaveSelectedObjectives()
{
    selectedObjectives.clear();
    for (const auto& saved : Core::Model<ObjectivesProgressModel>()->GetStackDatas())
        if (const auto* const stack = Core::Model<StacksProvider>()->Find(saved.id))
        {
            // A saved objective that its stack can't find is left out, so the restored offer may
            // be shorter than the saved one.
            if (Entry entry = (*stack)->GetSavedElement(saved.selectedObjective))
                selectedObjectives.push_back(std::move(entry));
        }
        else
            Log::Warning("The task " + saved.selectedObjective + " is gone with its stack");
}

void ObjectivesWindow::ResetObjectiveDataConditions()
{
    const auto saved = Core::Model<ObjectivesProgressModel>();
    // Completion is kept on the objective as well as on its entry; Offer and RerollObjective look
    // at both.
    for (const Ref<ObjectiveData>& objective : Core::Model<ObjectivesProvider>()->All())
        objective->Done = saved->GetObjestiveState(objective);
}

void ObjectivesWindow::SetAllStacksAsNotSelected()
{
    for (const Stacks* stacks : {&staks, &highPriorityStacks})
        for (const Ref<ObjectivesStack>& stack : *stacks)
            stack->IsSelected = false;
}

void ObjectivesWindow::SetSelectedObjectivesStaksAsSelected()
{
    for (const Entry& entry : SelectedObjectives())
        entry->MarkStackAsSelected();
}

void ObjectivesWindow::UpdateConditions()
{
    for (const Stacks* stacks : {&staks, &highPriorityStacks})
        for (const Ref<ObjectivesStack>& stack : *stacks)
            stack->UpdateConditions();
}

void ObjectivesWindow::NextTurn()
{
    // Before the new offer is drawn, entries of the old one get a chance to refresh. With 4 slots
    // that makes 4 tries, the first on the current target and the others on random picks, which
    // may repeat.
    for (int i = 0; i < objectivesToDisplay; ++i)
    {
        if (targetObjective)
            targetObjective->TryRefresh();
        SetNextTargetObjective();
    }
    SetNextTurn();
}

void ObjectivesWindow::SetNextTargetObjective()
{
    // This is a copy, so erasing invalid entries from it leaves the offer as it was.
    Entries valid = SelectedObjectives();
    std::erase_if(valid, [](const Entry& entry) { return !entry->ElementIsValid(); });
    if (!valid.empty())
        targetObjective = Application::Current().GetRandom().Element(valid);
    // The offer may have changed since the marks were set. Without clearing them first, stacks
    // that have left it would stay selected.
    SetAllStacksAsNotSelected();
    SetSelectedObjectivesStaksAsSelected();
}

void ObjectivesWindow::SetNextTurn()
{
    if (!requiredObjectives.Compleated())
    {
        // Reset has already selected the first open tier, so the first turn just clears the flag
        // and uses that tier. Later turns complete the current one and move on: with two open
        // tiers, turns 1 and 2 offer them and turn 3 finds none left.
        if (requiredObjectives.FirstInit())
            requiredObjectives.SetFirstInit(false);
        else
            requiredObjectives.CompleateSelectedTierAndSetNext();
    }
    // Compleated is asked again because the step above may have used up the last tier, and then
    // there is no selected tier to read.
    Offer(
        requiredObjectives.Compleated() ? GetNextObjectivesFromDiffrentStacks(false)
                                        : GetObjectivesFromPredefinedStacks());
    SetNextTargetObjective();
}

// An objective that was completed before starts again.
void ObjectivesWindow::Offer(Entries entries)
{
    // The new offer has to be stored first, because the loop reads it back through
    // SelectedObjectives, which skips null entries.
    selectedObjectives = std::move(entries);
    for (const Entry& entry : SelectedObjectives())
        if (entry->Done() || entry->Objective()->Done)
            entry->ForceRefresh();
}

ObjectivesWindow::Entries ObjectivesWindow::GetObjectivesFromPredefinedStacks() const
{
    Entries entries;
    // Needs a selected tier. A null result of GetElement is kept, so entry i belongs to stack i of
    // the tier.
    for (const auto& extended : requiredObjectives.SelectedTier()->Stacks())
        entries.push_back(extended.stack->GetElement());
    return entries;
}

ObjectivesWindow::Entries ObjectivesWindow::GetNextObjectivesFromDiffrentStacks(bool doNotUseSelectedObjectives) const
{
    Entries answer;
    // HandleStacks removes the stacks it uses, so it works on copies. With highPriorityObjectives
    // 1 and objectivesToDisplay 4, slot 0 tries the high priority list and falls back to the
    // regular one if nothing qualifies there; slots 1 to 3 go straight to the regular list.
    Stacks regular = staks;
    Stacks highPriority = highPriorityStacks;
    for (int slot = 0; slot < objectivesToDisplay; ++slot)
        if (slot >= highPriorityObjectives || !HandleStacks(highPriority, doNotUseSelectedObjectives, answer))
            HandleStacks(regular, doNotUseSelectedObjectives, answer);
    HandleEmptySlots(regular, answer);
    return answer;
}

// Adds an entry from one random stack that has something left to do and an entry whose conditions
// hold. If no stack qualifies, it returns false with both lists unchanged, and the caller can try
// another list.
bool ObjectivesWindow::HandleStacks(Stacks& stacks, bool doNotUseSelectedObjectives, Entries& answer) const
{
    Stacks candidates = doNotUseSelectedObjectives ? RemoveAlreadySelectedStacks(stacks) : stacks;
    std::erase_if(
        candidates,
        [](const auto& stack)
        {
            return !stack->NotCompleated() ||
                   std::ranges::none_of(stack->Datas(), [](const Entry& entry) { return entry->ConditionsOk(); });
        });
    if (candidates.empty())
        return false;
    const Ref<ObjectivesStack> stack = DrawFrom(candidates);
    // The stack leaves the caller's list, not just the candidates, so that a later slot can't draw
    // it from there again.
    std::erase(stacks, stack);
    answer.push_back(stack->GetElement());
    return true;
}

// Fills empty slots with tasks that were completed before.
void ObjectivesWindow::HandleEmptySlots(const Stacks& stacks, Entries& answer) const
{
    // While a new turn is drawn, selectedObjectives still holds the former offer, so stacks with
    // its objectives are passed over. A stack leaves this list when drawn, even if it yields no
    // entry, and so the loop ends.
    Stacks free = RemoveAlreadySelectedStacks(stacks);
    while (static_cast<int>(answer.size()) < objectivesToDisplay && !free.empty())
        if (Entry entry = DrawFrom(free)->GetElement_LateGame())
            answer.push_back(std::move(entry));
}

ObjectivesWindow::Stacks ObjectivesWindow::RemoveAlreadySelectedStacks(const Stacks& stacks) const
{
    Stacks others = stacks;
    // Objectives are compared, not stacks: a stack is dropped if one of its objectives is on
    // offer, even if another stack supplied it.
    std::erase_if(
        others,
        [this](const auto& stack) {
            return std::ranges::any_of(
                stack->Datas(), [this](const Entry& entry) { return IsOnOffer(entry->Objective()); });
        });
    return others;
}

bool ObjectivesWindow::IsOnOffer(const Ref<ObjectiveData>& objective) const
{
    return std::ranges::any_of(
        selectedObjectives, [&](const Entry& entry) { return entry && entry->Objective() == objective; });
}

namespace
{
// None if it isn't on offer, or is completed.
ObjectivesStack::Entry* FindOpen(ObjectivesStack::Entries& offer, const Ref<ObjectiveData>& objective)
{
    const auto found = std::ranges::find_if(
        offer, [&](const auto& entry) { return entry && !entry->Done() && entry->Objective() == objective; });
    return found == offer.end() ? nullptr : &*found;
}
} // namespace

// Leaves the offer unchanged. The choice is random, so a second call may return a different entry.
ObjectivesWindow::Entry ObjectivesWindow::FindReplacement(const Ref<ObjectiveData>& objective) const
{
    Entries offer = selectedObjectives;
    const Entry* const entry = FindOpen(offer, objective);
    if (!entry)
        return nullptr;
    Entries others;
    // A compozite stack can keep the exchange to itself: a member stack then contributes at most
    // its first open entry whose conditions hold and whose objective isn't on offer. Otherwise a
    // whole new set is drawn without the stacks of the current offer, and one of its entries is
    // picked.
    if ((*entry)->UseSameStackOnReroll())
        for (const Ref<ObjectivesStack>& member : (*entry)->CompoziteStack()->SubStacks())
        {
            const auto other = std::ranges::find_if(
                member->Datas(), [this](const Entry& each)
                { return !each->Done() && each->ConditionsOk() && !IsOnOffer(each->Objective()); });
            if (other != member->Datas().end())
                others.push_back(*other);
        }
    else
        others = GetNextObjectivesFromDiffrentStacks(true);
    // Null entries go before the draw, so that none is picked while a real one exists.
    std::erase(others, nullptr);
    return others.empty() ? nullptr : Application::Current().GetRandom().Element(others);
}

void ObjectivesWindow::RerollObjective(const Ref<ObjectiveData>& objective)
{
    // FindOpen returns a pointer into this copy. The copy replaces the offer at the end, with the
    // new entry in the old one's position; without a replacement the offer stays as it was.
    Entries offer = SelectedObjectives();
    Entry* const entry = FindOpen(offer, objective);
    if (!entry)
        return Log::Error("Cant find match here");
    if (Entry replacement = FindReplacement(objective))
    {
        *entry = std::move(replacement);
        // The replacement may come from HandleEmptySlots and have been completed before, so it
        // starts again as in Offer.
        if ((*entry)->Done() || (*entry)->Objective()->Done)
            (*entry)->ForceRefresh();
        selectedObjectives = std::move(offer);
    }
}

// An objective can be refused just while tiers remain; one that isn't on offer gets true.
bool ObjectivesWindow::CanRerollObjective(const Ref<ObjectiveData>& objective) const
{
    const Entries offer = SelectedObjectives();
    const auto found = std::ranges::find(offer, objective, [](const Entry& entry) { return entry->Objective(); });
    bool canReroll = true;
    if (!RequiredObjectivesCompleated() && found != offer.end())
        requiredObjectives.TrtGetCanRerollObjective(static_cast<int>(found - offer.begin()), canReroll);
    return canReroll;
}
} // namespace Game::Objectives::Stacks
