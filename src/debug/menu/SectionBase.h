#pragma once

#include "core/ActionBase.h"

#include <memory>
#include <vector>

namespace ActionsCollections
{
using ActionsList = std::vector<std::shared_ptr<ActionBase>>;

// A page of the developers' menu.
class SectionBase
{
public:
    virtual ~SectionBase() = default;
    virtual std::string SectionName() const = 0; // the button's label
    virtual ActionsList Actions() const = 0;     // new objects at each call
};

using SectionsList = std::vector<std::shared_ptr<SectionBase>>;

class IActionCollection
{
public:
    virtual ~IActionCollection() = default;
    virtual const SectionsList& Sections() const = 0;
};
} // namespace ActionsCollections
