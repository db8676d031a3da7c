/*
 * Runs the building mode between the hot bar, the preview of the part and the player's inventory.
 * Choosing a part or entering the mode starts a preview, and the place button leads to
 * TryPlacePart, which checks the price and the spot. The price is taken only later, in
 * OnPartPlacedStable, so a part that doesn't come to stand costs nothing. The same price, lowered
 * in the tutorial, is used for the check and for the payment.
 */
#include "base/building/BuildingHealthModel.h"
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "base/building/BuildingProcessModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/BuilderBehaviour.h"
#include "base/framework/ConstructionModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialBuildingModel.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using namespace Models;

// Building mode: shows the part that is chosen in the building hot bar, puts it there if the player can pay, and takes
// the price when the part stands.
class BuildingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Core::Storage::LoadRecord(_buildingHotBarModel->GetData());
        Listen(_buildingHotBarModel->PartSelectedChanged, &BuildingController::ShowCurrentPart);
        Listen(_buildingModeModel->BuildingEnabled, &BuildingController::ShowCurrentPart);
        Listen(_buildingModeModel->BuildingDisabled, &BuildingController::CancelBuild);
        Listen(_buildingModeModel->OnPlacePartButtonPressed, &BuildingController::TryPlacePart);
        Listen(_buildingProcessModel->OnPartPlacedStable, &BuildingController::OnPartPlacedStable);
        Listen(_buildingModeModel->OnGetConstructionPrice, &BuildingController::GetConstructionPrice);
        Listen(_constructionModel->OnCanPay, &BuildingController::CanPay);
        Listen(_playerHealthModel->OnDeath, &BuildingController::OnPlayerDeath);
        FillCategories();
    }
    void Disable() override
    {
        _buildingModeModel->SetBuildingActive(false);
        CancelBuild(); // this controller no longer hears BuildingDisabled
    }

private:
    // Sorts the buildable items into categories, in the order in which their ids first appear.
    // Items with the ids 2, 1, 2 give category 2 with two items, then category 1 with one.
    void FillCategories()
    {
        const auto& groups = _itemsDB->ItemDatabase().Categories;
        const auto found = std::ranges::find(
            groups, BuildingHotBarModel::BuildingCategoryName, [](const auto& group) { return group->Name; });
        if (found == groups.end())
            throw std::runtime_error("The items have no category for what can be built");
        std::vector<BuildingCategory>& categories = _buildingHotBarModel->Categories;
        // Enable can run more than once, and the list would otherwise hold the items twice.
        categories.clear();
        for (const std::shared_ptr<ItemData>& item : (*found)->Items)
        {
            const auto id = item->GetProperty(BuildingHotBarModel::ItemBuildingCategory)->ConstructionCategoryID;
            auto category = std::ranges::find(categories, id, &BuildingCategory::CategoryID);
            if (category == categories.end())
                category = categories.insert(categories.end(), {.CategoryID = id});
            category->Items.push_back(Share<SavableItem>(*item, 1));
        }
    }

    void ShowCurrentPart()
    {
        // The preview of the part chosen before has to go first; then the new one is selected, and
        // only then started.
        _buildingProcessModel->CancelBuild();
        _buildingProcessModel->SelectBuildItem(
            _buildingHotBarModel->SelectedItem()->GetProperty(BuildingHotBarModel::ItemBuildingIndex)->Int.Current);
        _buildingProcessModel->StartBuild();
    }
    void CancelBuild() { _buildingProcessModel->CancelBuild(); }
    void OnPlayerDeath()
    {
        // Leaving the mode raises BuildingDisabled, which cancels the preview through CancelBuild.
        if (_buildingModeModel->BuildingActive())
            _buildingModeModel->SetBuildingActive(false);
    }

    void TryPlacePart()
    {
        // Checked before the spot, so a player who can't pay hears about the price and not the
        // error sound. Nothing is taken yet.
        if (!_inventoryOperationsModel->PlayerHasItems(CurrentPrice(), true))
            return; // which tells the player so
        if (Framewright::Runtimes::BuilderBehaviour::Instance()->AllowPlacement())
            _buildingProcessModel->Place();
        else
            _audioSystem->PlayOnce(AudioID::Error);
    }

    void OnPartPlacedStable(Ref<GameObject> part)
    {
        const Ref<BuildingHealthModel> health = part->GetComponent<BuildingHealthModel>();
        // Only parts with health are registered, and only during the tutorial; the first of the
        // part's unique ids supplies the prefix.
        if (health && _tutorialBuildingModel->TutorialStage())
            _tutorialBuildingModel->RegisterTutorialModeConstruction(health->Uniques().front()->UUIDPrefix());
        // The price is worked out again from the item that is selected now, not remembered from
        // TryPlacePart, so the selection must still be the part that was placed.
        _inventoryOperationsModel->RemoveItemsFromPlayer(CurrentPrice());
        _audioSystem->PlayOnce(AudioID::Construction);
        LiftOntoStairs(part);
    }
    // Whoever stands where they are put could be shut in below them. Below a ceiling he comes to stand farther down.
    void LiftOntoStairs(const Ref<GameObject>& part) const
    {
        constexpr float highest = 3, step = 0.2f, body = 1.9f; // metres
        // Other parts don't move the player.
        if (part->GetComponent<Framewright::Runtimes::PartBehaviour>()->Type != Framewright::Runtimes::PartType::Stair)
            return;
        const LayerMask built = Layers::MaskOf({"Scenery"});
        const std::vector<Ref<Collider>> slopes = part->GetComponentsInChildren<Collider>();
        // Starts 3 metres above the player's position and reaches down to it, so only stairs over
        // him are found, not those below.
        Ray down{_playerEventHandler->GetTransform().Position() + Math::Up * highest, -Math::Up};
        RaycastHit hit;
        // Also fills in hit, which the loop uses. The search ends at the first collider that is
        // struck, so hit belongs to that one, which need not be the highest.
        const auto isStairs = [&](const Ref<Collider>& slope)
        { return !slope->IsTrigger() && slope->Raycast(down, hit, highest); };
        // Each turn moves the ray 0.2 metres back against the part's forward direction. The loop
        // ends without moving the player once the ray meets no stairs, which is also what happens
        // at once if he doesn't stand under them.
        for (; std::ranges::any_of(slopes, isStairs); down.origin -= part->GetTransform().Forward() * step)
            if (!Physics::Raycast({hit.point + Math::Up * step, Math::Up}, body - step, built, Triggers::Ignore))
                return _playerEventHandler->SetPosition(hit.point);
    }

    bool CanPay() // moving a part costs only coins, which are paid already
    {
        // Tested first, so the price isn't looked at while a part is being moved.
        return _replaceBuildingModel->ConstructionReplaceActive() ||
               _inventoryOperationsModel->PlayerHasItems(CurrentPrice(), false);
    }
    // Asks the model for the price; Enable has tied its OnGetConstructionPrice to the method
    // below. Needs a selected item.
    InventoryOperationsModel::Items CurrentPrice() const
    {
        return _buildingModeModel->GetConstructionPrice(
            *_buildingHotBarModel->SelectedItem(), _tutorialBuildingModel->TutorialStage());
    }
    InventoryOperationsModel::Items GetConstructionPrice(const SavableItem& construction, bool isTutorial)
    {
        auto price = InventoryOperationsModel::InfosOf(construction.ItemData->Recipe.RequiredItems);
        // In the tutorial the kinds of items stay and the amounts drop to one: a recipe of 20 wood
        // and 5 stone would cost 1 wood and 1 stone.
        if (isTutorial)
            for (auto& item : price)
                item.count = 1;
        return price;
    }

    Injected<BuildingModeModel> _buildingModeModel;
    Injected<BuildingHotBarModel> _buildingHotBarModel;
    Injected<BuildingProcessModel> _buildingProcessModel;
    Injected<ItemsDB> _itemsDB;
    Injected<AudioSystem> _audioSystem;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<TutorialBuildingModel> _tutorialBuildingModel;
    Injected<ConstructionModel> _constructionModel;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(BuildingController)
} // namespace Game::Controllers
