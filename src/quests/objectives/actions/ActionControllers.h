#pragma once

#include "core/providers/Provider.h"
#include "story/objectives/ObjectiveData.h"

namespace Game::Objectives
{
// Carries out the actions of one kind.
class IActionController
{
public:
    virtual ~IActionController() = default;
    virtual void Action(const ActionBaseData& action) = 0;
};

class ActionControllersMapper : public Core::Providers::MapperBase<ActionID, const TypeInfo*>
{
public:
    ActionControllersMapper();
};
} // namespace Game::Objectives
