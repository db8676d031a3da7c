/*
 * Supplies the stored label that menu actions share, and a helper that builds an action in place
 * and appends it, so that a section can write one line per button.
 */
#pragma once

#include "core/ActionBase.h"
#include "core/ModelsSystem.h"
#include "debug/menu/DebugSections.h"
#include "engine/text/Format.h"

namespace DebugActions
{
class NamedAction : public ActionsCollections::ActionBase
{
public:
    explicit NamedAction(std::string name) : _operationName(std::move(name)) {}
    std::string OperationName() const override { return _operationName; }

private:
    std::string _operationName;
};

template <class Action, class... Args>
void Add(ActionsList& list, Args&&... args)
{
    list.push_back(std::make_shared<Action>(std::forward<Args>(args)...));
}
} // namespace DebugActions
