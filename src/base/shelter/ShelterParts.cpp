/*
 * Connects objects on and around the shelter with the dock, the story, the player's items and the
 * attack. The controllers of the table and the tokens work out their whole state anew in Refresh,
 * so it doesn't matter which event came first. ShelterDeath turns the end of a health into
 * ShelterModel::Death, after which ShelterController builds the object again. The two droppers
 * load a LootObject's content before they move it into the world.
 */
#include "base/building/BuildingHealthModel.h"
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterPrice.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterViews.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/info/Sources.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "story/quests/QuestsModel.h"
#include "world/markers/TokenTarget.h"

// Components of objects on a shelter and around it.
namespace Game
{
using namespace Models;
using namespace Views;

REGISTER_TYPE(ShelterView)
REGISTER_TYPE(ShelterLevelView)
REGISTER_TYPE(TableUpgradeShelterView)
REGISTER_TYPE(ShelterUpgradeTableView)

void TableUpgradeShelterView::SetNewRenderersList(std::vector<Ref<Renderer>> renderers)
{
    // The list is stored before the event, so a listener that asks the view gets the new
    // renderers.
    _renderers = std::move(renderers);
    OnUpdateRendererList(this);
}
void TableUpgradeShelterView::Describe(Fields& fields)
{
    fields("ShelterModelID", _shelterModelID);
    fields("_renderers", _renderers);
}
void ShelterUpgradeTableView::SetIsVisible(bool isVisible)
{
    GetGameObject().SetActive(isVisible);
}

// Shows the upgrade table from the dock's completion until no upgrade is left.
class ShelterUpgradeTableController : public Component
{
public:
    void OnEnable() override
    {
        using Self = ShelterUpgradeTableController;
        const auto dock = Core::Model<ConstructionDockModel>();
        Listen(dock->NeedBuildDocChanged, &Self::OnNeedChanged);
        Listen(dock->OnDockBuilded, &Self::Refresh);
        // NoUpgradesLeft has no listener of its own here; a new stage is one of the moments at
        // which Refresh notices it.
        Listen(Core::Model<QuestsModel>()->OnActivateStage, &Self::Refresh);
    }
    void Start() override { Refresh(); }
    void Describe(Fields& fields) override { fields("_shelterUpgradeTableView", _shelterUpgradeTableView); }

private:
    // The passed value isn't needed, since Refresh asks the dock itself.
    void OnNeedChanged(bool) { Refresh(); }
    void Refresh()
    {
        _shelterUpgradeTableView->SetIsVisible(
            Core::Model<ConstructionDockModel>()->DockBuilded() &&
            !Core::Model<QuestsLifecycleModel>()->EventOccured(QuestsLifecycleModel::QuestEvent::NoUpgradesLeft));
    }

    Ref<ShelterUpgradeTableView> _shelterUpgradeTableView;
};
REGISTER_TYPE(ShelterUpgradeTableController)

// Marks the ship. While the story wants it built or upgraded, another token marks the table for that, once the player
// has everything: until then nothing can be done there, and the story's task tells what is missing.
class ShipTokenController : public Component
{
public:
    void OnEnable() override
    {
        using Self = ShipTokenController;
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &Self::Refresh);
        Listen(Core::Model<ConstructionDockModel>()->OnDockBuilded, &Self::Refresh);
        Listen(Core::Model<SheltersModel>()->OnBuy, &Self::OnChangeShip);
        Listen(Core::Model<SheltersModel>()->OnUpgrade, &Self::OnChangeShip);
        Listen(Core::Model<QuestsModel>()->OnActivateStage, &Self::Refresh);
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeActiveChanged, &Self::Refresh);
        // Materials may lie in either container, and a change in one can complete or break the
        // price. The list holds addresses because an initializer list of the containers themselves
        // would copy them.
        for (ItemsContainer* const container :
             {&Core::Model<InventoryModel>()->ItemsContainer(), &Core::Model<HotBarModel>()->ItemsContainer()})
            Listen(container->OnChangeCell, &Self::OnChangeCell);
    }
    void Describe(Fields& fields) override
    {
        fields("normalToken", normalToken);
        fields("upgradeToken", upgradeToken);
    }

private:
    void OnChangeShip(Ref<ShelterModel>) { Refresh(); }
    void OnChangeCell(CellModel&) { Refresh(); }
    void Refresh()
    {
        // The search for a missing material comes last, so it runs only if the dock is built, the
        // stage wants an upgrade and no attack is active. One missing material is enough to make
        // this false.
        const bool isUpgrade =
            Core::Model<ConstructionDockModel>()->DockBuilded() && Core::Model<QuestsModel>()->UpgradeStage() &&
            !Core::Model<ShelterAttackModeModel>()->AttackModeActive() && !FirstMissing(ShelterPrice::Materials());
        upgradeToken->SetEnabled(isUpgrade);
        // The two tokens are never enabled together. Before the ship is bought, and while a
        // material is missing, neither is.
        normalToken->SetEnabled(!isUpgrade && Core::Model<SheltersModel>()->IsBuyed(ShelterModelID::Ship));
    }

    Ref<TokenTarget> normalToken;
    Ref<TokenTarget> upgradeToken;
};
REGISTER_TYPE(ShipTokenController)

// Restores the ship's health when the attack for its upgrade begins, and when the player has lost it.
class ResetShipHealthController : public Component
{
public:
    void OnEnable() override
    {
        const auto attack = Core::Model<ShelterAttackModeModel>();
        Listen(attack->OnAttackModeStart, &ResetShipHealthController::Reset);
        Listen(attack->OnAttackModeFailed, &ResetShipHealthController::Reset);
    }
    void Describe(Fields& fields) override { fields("buildingHealthModel", buildingHealthModel); }

private:
    // The maximum is read at the time of the reset, so a repeated event changes nothing more.
    void Reset() { buildingHealthModel->SetHealth(buildingHealthModel->HealthMax()); }

    Ref<BuildingHealthModel> buildingHealthModel;
};
REGISTER_TYPE(ResetShipHealthController)

// Ends the shelter when its health runs out.
class ShelterDeath : public Component
{
public:
    void OnEnable() override
    {
        // The health is looked up once and kept for later enabling. The hierarchy has to contain
        // one, as the listener is attached to it at once.
        if (!_health)
            _health = GetGameObject().GetComponentInParent<IHealth>();
        // The pointer names the base method, but the call is virtual, so ShelterDeathBoxDroper's
        // override runs for its objects.
        Listen(_health->OnDeath, &ShelterDeath::OnDeath);
    }

protected:
    virtual void OnDeath()
    {
        StopListening(); // it dies only once
        // If SheltersModel holds no shelter, the death has no further effect.
        if (const auto shelter = Core::Model<SheltersModel>()->ShelterModel())
            shelter->Death();
    }

private:
    Ref<IHealth> _health;
};
REGISTER_TYPE(ShelterDeath)

// Also drops the items that were stored in the shelter.
class ShelterDeathBoxDroper : public ShelterDeath
{
public:
    void Describe(Fields& fields) override { fields("_lootObject", _lootObject); }

protected:
    void OnDeath() override
    {
        _lootObject->LoadData(); // nobody may have opened it in this session
        Spill(_lootObject->ItemsContainer(), GetTransform().Position(), GetGameObject());
        // This comes last because it leads to ShelterController replacing the shelter's object,
        // and the items have to be out by then. It also stops the listening, so the items are
        // spilled only once.
        ShelterDeath::OnDeath();
    }

private:
    Ref<LootObject> _lootObject;
};
REGISTER_TYPE(ShelterDeathBoxDroper)

// Drops the items that are still stored in an old shelter.
class OldShelterItemsDroper : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &OldShelterItemsDroper::DropItems);
    }
    void Describe(Fields& fields) override { fields("lootObject", lootObject); }

private:
    void DropItems()
    {
        // The saved content has to be in the container before its cells are read, or the stored
        // items would be missed.
        lootObject->LoadData();
        // The list shares ownership of the items, so they outlive their removal from the container
        // below.
        std::vector<std::shared_ptr<SavableItem>> items;
        for (const auto& cell : lootObject->ItemsContainer().Cells())
            if (cell->IsHasItem())
                items.push_back(cell->Item());
        // Once the items have been dropped the box is empty, so later loads end here instead of
        // dropping a container with nothing in it.
        if (items.empty())
            return;
        Core::Model<DropContainerModel>()->DropContainer(GetTransform().Position(), 0.1f, items, false);
        // Emptying the box keeps the next load from dropping the same items a second time. It
        // follows the drop, which has taken the list by then.
        lootObject->ItemsContainer().RemoveAllItems();
    }

    Ref<LootObject> lootObject;
};
REGISTER_TYPE(OldShelterItemsDroper)
} // namespace Game
