/*
 * Gives the chests on the shore one common filling, which a model holds and loads. Each chest asks
 * that model for the filling and the respawn time whenever they are needed and keeps no copy, so a
 * change reaches all chests at once.
 */
#include "world/treasure/CoastChests.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"

namespace Game
{
using Models::CoastLootChestModel;

namespace Models
{
REGISTER_TYPE(CoastLootChestModel, Order::Model)
REGISTER_TYPE_AS("CoastLootChestModel.Data", CoastLootChestModel::Data)

void CoastLootChestModel::OnEnable()
{
    // The record has to be loaded first, so that OnLoad meets the saved filling and not the
    // defaults.
    Core::Storage::LoadRecord(_data);
    _data->OnLoad(_durationRespawnSec);
}

void CoastLootChestModel::Describe(Fields& fields)
{
    fields("_durationRespawnSec", _durationRespawnSec);
    fields("_data", _data);
}
} // namespace Models

REGISTER_TYPE(CoastLootObject)

std::shared_ptr<TreasureFilling> CoastLootObject::Filling() const
{
    return Core::Model<CoastLootChestModel>()->Filling();
}

float CoastLootObject::RespawnSec() const
{
    return Core::Model<CoastLootChestModel>()->DurationRespawnSec();
}

// Another part of a chest on the shore, which gets an outline together with it.
class CoastChestInteractable : public InteractableObject, public IOutlineTarget
{
public:
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }
    void Describe(Fields& fields) override { fields("_renderers", _renderers); }

private:
    std::vector<Ref<Renderer>> _renderers;
};
REGISTER_TYPE(CoastChestInteractable)
} // namespace Game
