/*
 * Supplies the single menu collection and its default list of sections.
 */
#include "debug/menu/DebugActionCollection.h"

#include "debug/menu/DebugSections.h"

namespace DebugActions
{
DebugActionCollection& DebugActionCollection::Instance()
{
    // Created at the first call and not at program start, so the default sections are gathered
    // only then.
    static DebugActionCollection instance;
    return instance;
}

ActionsCollections::SectionsList DebugActionCollection::GetDefaultSections()
{
    using Sections = DebugSections;
    // The menu adds its buttons in this order, so moving an entry here moves its button.
    return {Sections::WorldObjects, Sections::Dock,       Sections::DebugConfig, Sections::QuestSection,
            Sections::Teleport,     Sections::Scenes,     Sections::Items,       Sections::AI,
            Sections::DebugOptions, Sections::Encounters, Sections::Perfomance,  Sections::Waterfall,
            Sections::Toggle,       Sections::View(),     Sections::FrameRate,   Sections::Addressables};
}
} // namespace DebugActions
