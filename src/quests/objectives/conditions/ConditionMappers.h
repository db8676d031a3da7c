#pragma once

#include "core/providers/Provider.h"
#include "story/objectives/ObjectiveModel.h"

namespace Game::Objectives
{
// Advances the conditions of one kind while they are registered with it.
class IConditionController
{
public:
    virtual ~IConditionController() = default;
    virtual void Register(std::shared_ptr<ConditionModel> condition) = 0;
    virtual void Unregister(const std::shared_ptr<ConditionModel>& condition) = 0;
};

// Whether a kind of condition is counted or done at once.
class ConditionDataMapper : public Core::Providers::MapperBase<ConditionID, ConditionDataTypeID>
{
public:
    ConditionDataMapper();
};

// Finds the class that advances a kind of condition. Some kinds have none: nothing in the game can meet them.
class ConditionControllersMapper : public Core::Providers::MapperBase<ConditionID, const TypeInfo*>
{
public:
    ConditionControllersMapper();
};

// Creates the state of a new condition.
std::shared_ptr<IConditionDataModel> MakeConditionDataModel(ConditionDataTypeID type, int value = 0);
} // namespace Game::Objectives
