/*
 * Registers the two models and the saved data, and describes and changes the two tutorial flags in
 * it.
 */
#include "core/Order.h"
#include "world/mineables/MineableObjectsModel.h"
#include "world/mineables/ResourcesExtractionModel.h"

namespace Game::Models
{
REGISTER_TYPE(ResourcesExtractionModel, Order::Model)
REGISTER_TYPE(MineableObjectsModel, Order::Model)
REGISTER_TYPE_AS("MineableObjectsModel.Data", MineableObjectsModel::Data)

void MineableObjectsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_hasWoodTutorialShown", _hasWoodTutorialShown);
    fields("_hasStoneTutorialShown", _hasStoneTutorialShown);
}

void MineableObjectsModel::Data::SetHasWoodTutorialShown(bool value)
{
    // The change is handed to WriteData of the base class instead of being made directly; a setter
    // for a new field should do the same.
    WriteData([&] { _hasWoodTutorialShown = value; });
}

void MineableObjectsModel::Data::SetHasStoneTutorialShown(bool value)
{
    WriteData([&] { _hasStoneTutorialShown = value; });
}
} // namespace Game::Models
