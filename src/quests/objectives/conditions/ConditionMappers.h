#pragma once

#include "core/providers/Provider.h"
#include "story/objectives/ObjectiveModel.h"

namespace Game::Objectives
{
// Makes the conditions of one kind progress, for as long as they are registered here.
class IConditionController
{
public:
    virtual ~IConditionController() = default;
    virtual void Register(std::shared_ptr<ConditionModel> condition) = 0;
    virtual void Unregister(const std::shared_ptr<ConditionModel>& condition) = 0;
};

// Whether a kind of condition counts or is done at once.
class ConditionDataMapper : public Core::Providers::MapperBase<ConditionID, ConditionDataTypeID>
{
public:
    ConditionDataMapper();
};

// The class that drives a kind of condition. Some have none: nothing in the game can meet them.
class ConditionControllersMapper : public Core::Providers::MapperBase<ConditionID, const TypeInfo*>
{
public:
    ConditionControllersMapper();
};

// The state of a new condition.
std::shared_ptr<IConditionDataModel> MakeConditionDataModel(ConditionDataTypeID type, int value = 0);
} // namespace Game::Objectives
