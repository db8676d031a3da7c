/*
 * Tracks two things for each part of the tutorial's house: whether it is wanted now, which is kept
 * in memory only, and whether it is built, which is in the saved data. Both are looked up by the
 * part's enum value, and both setters raise their event even if nothing has changed.
 */
#include "story/tutorial/TutorialHouseModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialHouseModel, Order::Model)
REGISTER_TYPE_AS("TutorialHouseModel.Data", TutorialHouseModel::Data)

namespace
{
using Data = TutorialHouseModel::Data;
// Must keep the order of TutorialHousePart: Roof is 3 and finds RoofBuilded. None has no flag, so
// it never counts as built.
constexpr bool Data::*built[] = {
    nullptr, &Data::FoundationBuilded, &Data::WallsBuilded, &Data::RoofBuilded, &Data::DoorBuilded};
} // namespace

void TutorialHouseModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("FoundationBuilded", FoundationBuilded);
    fields("WallsBuilded", WallsBuilded);
    fields("RoofBuilded", RoofBuilded);
    fields("DoorBuilded", DoorBuilded);
}

void TutorialHouseModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("sellectedCellFoundation", _sellectedCellFoundation);
}

bool TutorialHouseModel::GetNeedBuildPart(TutorialHousePart part) const
{
    return _needBuild[static_cast<std::size_t>(part)];
}

void TutorialHouseModel::SetNeedBuildPart(TutorialHousePart part, bool value)
{
    // The slot of None stays false, but listeners still get the event with None.
    if (part != TutorialHousePart::None)
        _needBuild[static_cast<std::size_t>(part)] = value;
    NeedBuildPartChanged(part, value);
}

bool TutorialHouseModel::IsBuilded(TutorialHousePart part) const
{
    const auto flag = built[static_cast<std::size_t>(part)];
    return flag && (*_data).*flag;
}

void TutorialHouseModel::BuildPart(TutorialHousePart part)
{
    // Written before the event, so a listener that asks IsBuilded already gets true.
    if (const auto flag = built[static_cast<std::size_t>(part)])
        _data->WriteData([&] { (*_data).*flag = true; });
    OnPartBuilded(part);
}
} // namespace Game::Models
