/*
 * Loads the objective assets by the names in the ObjectiveID enum and maps them both ways.
 * ObjectivesProvider goes from id to asset, and ObjectiveIDProvider builds the reverse map from
 * it. The first must therefore be filled before the second is constructed or reset.
 */
#include "story/objectives/ObjectiveData.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ObjectiveID.h"

namespace Game::Objectives
{
REGISTER_TYPE(ConditionBaseData)
REGISTER_TYPE(ActionBaseData)
REGISTER_TYPE(ObjectiveData)
REGISTER_TYPE(ObjectivesProvider)

void ObjectiveData::Describe(Fields& fields)
{
    fields("_descriptionKeyID", _descriptionKeyID);
    fields("_descriptionCompleteKeyID", _descriptionCompleteKeyID);
    fields("_conditions", _conditions);
    fields("_beginActions", _beginActions);
    fields("_endActions", _endActions);
    fields("_rewards", _rewards);
}

void ObjectivesProvider::OnEnable()
{
    // Number 0 is the enum's empty value and has no asset, so it is skipped here and in Reset.
    for (const auto& [number, name] : NamesOf(ObjectiveID()))
        if (number != 0)
            _data.values.push_back(Assets::Current().Find<ObjectiveData>("Objectives/" + std::string(name)));
}

ObjectiveIDProvider::ObjectiveIDProvider(Ref<ObjectivesProvider> provider) : _objectivesProvider(std::move(provider))
{
    Reset();
}

void ObjectiveIDProvider::Reset()
{
    // Cleared first because emplace keeps an existing entry. For the same reason, if two ids
    // shared one asset, the first id would be kept.
    objectiveIdByData.clear();
    for (const auto& [number, name] : NamesOf(ObjectiveID()))
        if (const auto id = static_cast<ObjectiveID>(number); number != 0)
            objectiveIdByData.emplace((*_objectivesProvider)[id], id);
}

ObjectiveID ObjectiveIDProvider::GetID(const Ref<ObjectiveData>& data) const
{
    // The map compares by identity, so another object with equal contents isn't found.
    return objectiveIdByData.at(data);
}
} // namespace Game::Objectives
