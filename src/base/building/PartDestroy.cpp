/*
 * Handles the end of a building part in two independent ways. One component deletes the world
 * object when the part reports OnGone; the other listens for the death of its health model and
 * pays the price back if the player was the one attacking.
 */
#include "base/building/PartDestroy.h"

#include "base/building/BuildingHealthModel.h"
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "base/framework/PartBehaviour.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "items/definitions/SavableItem.h"
#include "story/tutorial/TutorialBuildingModel.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using namespace Models;
using Framewright::Runtimes::PartBehaviour;

REGISTER_TYPE(PartDestroy)
REGISTER_TYPE(DisableBuildigsPreview)
REGISTER_TYPE(ResourceReturner)

void PartDestroy::OnEnable()
{
    // Without a PartBehaviour there is no event to follow, and the component stays idle.
    if (const auto part = GetComponent<PartBehaviour>())
        Listen(part->OnGone, &PartDestroy::OnDestroyedPart);
}

void PartDestroy::OnDestroyedPart(PartBehaviour&)
{
    _worldObjectModel->Delete();
}

void PartDestroy::Describe(Fields& fields)
{
    fields("_worldObjectModel", _worldObjectModel);
}

void ResourceReturner::OnEnable()
{
    Listen(_buildingHealthModel->OnDeath, &ResourceReturner::ReturnResources);
}

void ResourceReturner::ReturnResources()
{
    if (!Core::Model<Sundrift::PlayerEventHandler>()->PlayerAttackBuilding)
        return;
    // The hot bar item is found by comparing its building index with the part's Id. The first
    // match ends both loops; without a match nothing is given back.
    for (const BuildingCategory& category : Core::Model<BuildingHotBarModel>()->Categories)
        for (const std::shared_ptr<SavableItem>& item : category.Items)
            if (item->GetProperty(BuildingHotBarModel::ItemBuildingIndex)->Int.Current == _partBehaviour->Id)
                return Core::Model<InventoryOperationsModel>()->AddItemsToPlayer(
                    Core::Model<BuildingModeModel>()->GetConstructionPrice(*item, IsTutorialConstuction()), {},
                    {.belongsToPlayer = true});
}

bool ResourceReturner::IsTutorialConstuction() const
{
    // Tutorial constructions are known by their UUID prefix, and the answer selects which price is
    // returned.
    const auto& ids = Core::Model<TutorialBuildingModel>()->TutorialModeConstructionIds();
    return std::ranges::find(ids, _buildingHealthModel->Uniques().front()->UUIDPrefix()) != ids.end();
}

void ResourceReturner::Describe(Fields& fields)
{
    fields("_partBehaviour", _partBehaviour);
    fields("_buildingHealthModel", _buildingHealthModel);
}
} // namespace Game
