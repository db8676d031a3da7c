/*
 * Passes requests about daily tasks on to the window asset, translating ids and models into the
 * objective data it works with.
 */
#include "story/objectives/ObjectivesWindowModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "story/objectives/ObjectiveModel.h"

namespace Game::Models
{
REGISTER_TYPE(ObjectivesWindowModel, Order::Model)

namespace
{
Ref<Objectives::ObjectivesProvider> Provider()
{
    return Core::Model<Objectives::ObjectivesProvider>();
}
} // namespace

ObjectiveID ObjectivesWindowModel::GetObjectiveID(const Ref<Objectives::ObjectiveData>& objective)
{
    // Created on first use, because it needs the objectives provider from the models system, and
    // then kept for later calls.
    if (!_objectiveIDProvider)
        _objectiveIDProvider = std::make_unique<Objectives::ObjectiveIDProvider>(Provider());
    return _objectiveIDProvider->GetID(objective);
}

bool ObjectivesWindowModel::CanRerollObjective(ObjectiveID id) const
{
    return objectivesWindow->CanRerollObjective((*Provider())[id]);
}

bool ObjectivesWindowModel::HasReplacement(const ObjectiveModel& model) const
{
    // Runs a real search and discards the entry, so a later reroll may choose a different one.
    return objectivesWindow->FindReplacement(model.ObjectiveData()) != nullptr;
}

void ObjectivesWindowModel::RerollObjectiveInWindow(const ObjectiveModel& model)
{
    objectivesWindow->RerollObjective(model.ObjectiveData());
}

void ObjectivesWindowModel::Complete(ObjectiveModel& model)
{
    const auto offer = SelectedObjectivesData();
    const auto found =
        std::ranges::find(offer, model.ObjectiveData(), [](const Entry& entry) { return entry->Objective(); });
    if (found == offer.end())
        return Log::Error("Error here. Cant find match");
    (*found)->Complete();
    // Raised after the entry is marked as done, so listeners see the new state. An objective that
    // isn't on offer is logged and raises nothing.
    OnCompleatedObjective(model);
}
} // namespace Game::Models
