#pragma once

#include "debug/menu/SectionBase.h"

namespace DebugActions
{
// The contents of the developers' menu. There is one collection for the whole program.
class DebugActionCollection : public ActionsCollections::IActionCollection
{
public:
    static DebugActionCollection& Instance();
    static ActionsCollections::SectionsList GetDefaultSections(); // in the order of the menu

    const ActionsCollections::SectionsList& Sections() const override { return _sections; }
    void Reset() { _sections = GetDefaultSections(); }
    void InsertSection(std::shared_ptr<ActionsCollections::SectionBase> section) // as the first one
    {
        _sections.insert(_sections.begin(), std::move(section));
    }

private:
    ActionsCollections::SectionsList _sections = GetDefaultSections();
};
} // namespace DebugActions
