/*
 * Declares the pages of the developers' menu, each a class with a label and a method that builds
 * its buttons on demand. The sections hold no data, so one object of each can be shared by whoever
 * puts a menu together. DebugSections hands out those objects. A new page needs a class here, a
 * body for its Actions() in a source file and a member in DebugSections.
 */
#pragma once

#include "debug/menu/SectionBase.h"

namespace DebugActions
{
using ActionsCollections::ActionsList;
using ActionsCollections::SectionBase;

// The distance from the player at which creatures appear.
inline constexpr float SpawnDistance = 3;

class WorldObjectsSection : public SectionBase
{
public:
    std::string SectionName() const override { return "World Objects"; }
    ActionsList Actions() const override;
};
class DockSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Dock"; }
    ActionsList Actions() const override;
};
class DebugConfigSection : public SectionBase
{
public:
    std::string SectionName() const override { return "DebugConfig"; }
    ActionsList Actions() const override;
};
// Actions() reads the main quests each time it is called, so their provider must exist by then.
class QuestSection : public SectionBase
{
public:
    std::string SectionName() const override { return "QuestSection"; }
    ActionsList Actions() const override;
};
// The buttons come from the DebugPlaces asset, so a place added there needs no change in code.
class TeleportSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Teleports"; }
    ActionsList Actions() const override;
};
// Apart from the restarts and loading options, there is one button for each value of
// EnvironmentSceneID except None.
class ScenesSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Scenes"; }
    ActionsList Actions() const override;
};
// The first button makes a chest, and the others each add one of the inventory model's debug
// lists.
class ItemsSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Items"; }
    ActionsList Actions() const override;
};
class AISection : public SectionBase
{
public:
    std::string SectionName() const override { return "AI"; }
    ActionsList Actions() const override;
};
class DebugOptionsSection : public SectionBase
{
public:
    std::string SectionName() const override { return "DebugOptions"; }
    ActionsList Actions() const override;
};
class EncountersSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Encounters"; }
    ActionsList Actions() const override;
};
class PerfomanceSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Perfomance"; }
    ActionsList Actions() const override;
};
class WaterfallSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Waterfall"; }
    ActionsList Actions() const override;
};
class ToggleObjectsSection : public SectionBase
{
public:
    std::string SectionName() const override { return "ToggleObjects"; }
    ActionsList Actions() const override;
};
class ViewSection : public SectionBase
{
public:
    std::string SectionName() const override { return "View"; }
    ActionsList Actions() const override;
};
// Two groups of buttons write to the same quality settings, so the last one pressed decides the
// frame rate.
class FrameRateSection : public SectionBase
{
public:
    std::string SectionName() const override { return "FrameRate"; }
    ActionsList Actions() const override;
};
class AddressablesSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Addressables"; }
    ActionsList Actions() const override;
};
// For trying out how long a finger must rest on a cell. Not in the menu by default: insert it where it is needed.
class DragTimeSection : public SectionBase
{
public:
    std::string SectionName() const override { return "Selec Cell Time"; }
    ActionsList Actions() const override;
};
// One section of each kind.
struct DebugSections
{
    // These objects are made during static initialization, before main. The constructors must
    // therefore stay free of models and assets. Being inline, each member is a single object for
    // the whole program, however many files include this header.
    static inline const auto WorldObjects = std::make_shared<WorldObjectsSection>();
    static inline const auto Dock = std::make_shared<DockSection>();
    static inline const auto DebugConfig = std::make_shared<DebugConfigSection>();
    // The word class is needed: inside this initializer the plain name already means the member
    // being declared, which hides the type.
    static inline const auto QuestSection = std::make_shared<class QuestSection>();
    static inline const auto Teleport = std::make_shared<TeleportSection>();
    static inline const auto Scenes = std::make_shared<ScenesSection>();
    static inline const auto Items = std::make_shared<ItemsSection>();
    static inline const auto AI = std::make_shared<AISection>();
    static inline const auto DebugOptions = std::make_shared<DebugOptionsSection>();
    static inline const auto Encounters = std::make_shared<EncountersSection>();
    static inline const auto Perfomance = std::make_shared<PerfomanceSection>();
    static inline const auto Waterfall = std::make_shared<WaterfallSection>();
    static inline const auto Toggle = std::make_shared<ToggleObjectsSection>();
    static inline const auto FrameRate = std::make_shared<FrameRateSection>();
    static inline const auto Addressables = std::make_shared<AddressablesSection>();
    static inline const auto DragTime = std::make_shared<DragTimeSection>();
    // Unlike the members above, this gives a new section at each call, so two results never
    // compare equal as pointers.
    static std::shared_ptr<ViewSection> View() { return std::make_shared<ViewSection>(); }
};
} // namespace DebugActions
