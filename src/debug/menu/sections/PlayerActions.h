#pragma once

#include "core/ids/EnvironmentSceneID.h"
#include "debug/menu/sections/NamedAction.h"
#include "engine/scene/Asset.h"

class Routine;

namespace DebugActions
{
struct DebugPlace
{
    std::string name;
    EnvironmentSceneID scene = EnvironmentSceneID::MainIsland;
    Vector3 position;
    Vector3 rotation; // degrees
    void Describe(Fields& fields);
};

// The places to which the menu can take the player.
class DebugPlaces : public Asset
{
public:
    std::vector<DebugPlace> places;
    void Describe(Fields& fields) override { fields("places", places); }
};

// If the place is in another scene, the player travels to that scene first.
class TeleportActionToPlace : public Object,
                              public ActionsCollections::ActionBase,
                              public std::enable_shared_from_this<TeleportActionToPlace>
{
public:
    explicit TeleportActionToPlace(DebugPlace place) : _place(std::move(place)) {}
    void DoAction() override;
    std::string OperationName() const override { return _place.name; }

private:
    Routine GoOnThere(std::shared_ptr<TeleportActionToPlace>);
    DebugPlace _place;
};

// These aren't in the menu. They only write their destination to the log.
class TeleportActionToCity : public ActionsCollections::ActionBase
{
public:
    std::string OperationName() const override { return "ToIsland"; }
    void DoAction() override;
};
class TeleportActionToWaterfall : public ActionsCollections::ActionBase
{
public:
    std::string OperationName() const override { return "ToFolder"; }
    void DoAction() override;
};
} // namespace DebugActions
