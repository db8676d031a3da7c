#pragma once

#include <string>

namespace ActionsCollections
{
// An action that can be triggered at once, such as by a button of the developers' menu.
class ActionBase
{
public:
    virtual ~ActionBase() = default;
    virtual void DoAction() = 0;
    virtual std::string OperationName() const = 0; // the button's label
};
} // namespace ActionsCollections
