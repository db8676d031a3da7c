/*
 * Decides how the progress of a condition is held: as a done flag for the listed kinds, as a
 * number for the others. The mapper gives the type for a kind, and MakeConditionDataModel turns a
 * type and a starting value into the state.
 */
#include "quests/objectives/conditions/ConditionMappers.h"

#include "core/Order.h"

namespace Game::Objectives
{
REGISTER_TYPE(ConditionDataMapper, Order::Model)

namespace
{
using enum ConditionID;
// All other kinds are counted.
constexpr ConditionID doneAtOnce[] = {LoginLeaderboard,    SubscribeDiscord, UpgradeShelter, RaiseHealth,
                                      RaiseFood,           RaiseWater,       BuyShelter,     TombInteract,
                                      BuildDock,           BuildHouseWalls,  BuildHouseRoof, BuildHouseDoor,
                                      BuildHouseFoundation};
} // namespace

ConditionDataMapper::ConditionDataMapper()
{
    // A new kind is counted unless it is added to doneAtOnce. None gets no entry.
    for (const auto& [number, name] : NamesOf(ConditionID()))
        if (const auto id = static_cast<ConditionID>(number); id != None)
            Map(id, std::ranges::count(doneAtOnce, id) > 0 ? ConditionDataTypeID::Bool : ConditionDataTypeID::Int);
}

std::shared_ptr<IConditionDataModel> MakeConditionDataModel(ConditionDataTypeID type, int value)
{
    // A value of 3 becomes plain "done" here, but stays 3 for a counted kind.
    if (type == ConditionDataTypeID::Bool)
        return Share<DoneConditionDataModel>(value != 0);
    return Share<CountConditionDataModel>(value);
}
} // namespace Game::Objectives
