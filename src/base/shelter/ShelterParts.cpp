#include "base/building/BuildingHealthModel.h"
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterPrice.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterViews.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/markers/GuideToken.h"
#include "world/markers/SideTask.h"
#include "world/markers/TokensModel.h"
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
        Listen(Core::Model<QuestsModel>()->OnActivateStage, &Self::Refresh);
    }
    void Start() override { Refresh(); }
    void Describe(Fields& fields) override { fields("_shelterUpgradeTableView", _shelterUpgradeTableView); }

private:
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

// Lies above the sign that shows the way home. The sign looks like the story's only while the ship is attacked.
class WayHome : public Component, public ISideTask
{
public:
    bool IsAside() const override { return !Core::Model<ShelterAttackModeModel>()->AttackModeActive(); }
    std::string Words() const override
    {
        return Core::Model<LocalizationModel>()->GetString(LocalizationKeyID::Sign_Ship);
    }
};
REGISTER_TYPE(WayHome)

// Marks the ship, with another token while it is to be upgraded. As long as something for that is still to be crafted,
// the tool shop has the mark, with the name of the thing; while wood or stone is missing, a tree or a rock has it.
// Another one does the same for the wreck until it is bought.
class ShipTokenController : public Component
{
public:
    void OnEnable() override
    {
        using Self = ShipTokenController;
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &Self::Refresh);
        Listen(Core::Model<SheltersModel>()->OnBuy, &Self::OnChangeShip);
        Listen(Core::Model<SheltersModel>()->OnUpgrade, &Self::OnChangeShip);
        Listen(Core::Model<QuestsModel>()->OnActivateStage, &Self::Refresh);
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeActiveChanged, &Self::Refresh);
        Listen(Core::Model<LocalizationModel>()->OnChangeLanguage, &Self::Refresh);
        Listen(Core::Model<TutorialModel>()->OnComplete, &Self::Refresh);
        for (ItemsContainer* const container :
             {&Core::Model<InventoryModel>()->ItemsContainer(), &Core::Model<HotBarModel>()->ItemsContainer()})
            Listen(container->OnChangeCell, &Self::OnChangeCell);
    }
    void Start() override { Refresh(); }
    void OnDisable() override
    {
        _lacks = nullptr;
        if (!Core::Model<TokensModel>()) // there is none when the game closes
            return;
        _shopToken.Show({});
        for (Source& source : _sources)
            source.token.Show({});
    }
    void Update() override
    {
        constexpr float near = 25; // metres; the mark doesn't jump from tree to tree as he walks
        if (!_lacks)
            return;
        const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
        const bool isNear = _source && Math::Distance(_source->GetTransform().Position(), player) < near;
        _source = FindNearest(
            *Core::Model<MinebleElementsModel>(), _lacks->kind, isNear ? _source->GetTransform().Position() : player,
            true);
        _lacks->token.Show(_source);
        _lacks->token.SetWords(NameOf(Core::Model<ItemsDB>()->GetItem(_lacks->item)));
    }
    void Describe(Fields& fields) override
    {
        fields("normalToken", normalToken);
        fields("upgradeToken", upgradeToken);
        fields("isForWreck", _isForWreck);
    }

private:
    struct Source
    {
        const char* item;
        OutLineMinableObjectID kind;
        GuideToken token;
    };
    void OnChangeShip(Ref<ShelterModel>) { Refresh(); }
    void OnChangeCell(CellModel&) { Refresh(); }
    void Refresh()
    {
        const bool isBuyed = Core::Model<SheltersModel>()->IsBuyed(ShelterModelID::Ship);
        const bool isUpgrade = isBuyed != _isForWreck && Core::Model<QuestsModel>()->UpgradeStage() &&
                               !Core::Model<ShelterAttackModeModel>()->AttackModeActive();
        const ItemData* const item = isUpgrade ? ShelterPrice::FindThingToCraft() : nullptr;
        const Ref<HouseBuilding> shop = item ? FindToolShop() : nullptr;
        _shopToken.Show(shop ? shop->GetTransform().Find("Marker") : nullptr);
        if (shop)
            _shopToken.SetWords(NameOf(*item));
        Source* const lacks = isUpgrade && !shop ? FindLack() : nullptr;
        if (Source* const before = std::exchange(_lacks, lacks); before && before != lacks)
        {
            _source = nullptr;
            before->token.Show({});
        }
        const bool isAtShip = isUpgrade && !shop && !lacks;
        upgradeToken->SetEnabled(isAtShip);
        if (normalToken)
            normalToken->SetEnabled(isBuyed && !isAtShip);
    }
    static std::string NewKey()
    {
        static int count = 0;
        return "Source " + std::to_string(++count);
    }
    static std::string NameOf(const ItemData& item)
    {
        return Core::Model<LocalizationModel>()->GetString(item.DisplayNameKeyID);
    }
    Source* FindLack()
    {
        for (const ShelterCost& cost : ShelterPrice::Items())
            for (Source& source : _sources)
                if (cost.Name == source.item &&
                    Core::Model<InventoryOperationsModel>()->GetItemCount(cost.Name) < cost.Count)
                    return &source;
        return nullptr;
    }
    // The nearest one, or the place for it if none is built.
    Ref<HouseBuilding> FindToolShop() const
    {
        const auto& houses = Core::Model<VillageBuildingModel>()->ActiveBuildings();
        const auto find = [&](int leastLevel)
        {
            return FindNearest(
                houses, GetTransform().Position(),
                [&](const HouseBuilding& house)
                { return house.Type() != HouseBuildingType::Tools || house.Level() < leastLevel; });
        };
        const auto built = find(1);
        return built ? built : find(0);
    }

    Ref<TokenTarget> normalToken;
    Ref<TokenTarget> upgradeToken;
    bool _isForWreck = false;
    GuideToken _shopToken{"ThingToCraft", 3, 0};
    Source _sources[2] = {
        {"Wood", OutLineMinableObjectID::Tree, {NewKey(), 26, 2}},
        {"Stone", OutLineMinableObjectID::Stone, {NewKey(), 27, 1}}};
    Source* _lacks = nullptr; // what the player is to get first, or none
    Ref<MinebleElement> _source;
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
        if (!_health)
            _health = GetGameObject().GetComponentInParent<IHealth>();
        Listen(_health->OnDeath, &ShelterDeath::OnDeath);
    }

protected:
    virtual void OnDeath()
    {
        StopListening(); // it dies only once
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
        lootObject->LoadData();
        std::vector<std::shared_ptr<SavableItem>> items;
        for (const auto& cell : lootObject->ItemsContainer().Cells())
            if (cell->IsHasItem())
                items.push_back(cell->Item());
        if (items.empty())
            return;
        Core::Model<DropContainerModel>()->DropContainer(GetTransform().Position(), 0.1f, items, false);
        lootObject->ItemsContainer().RemoveAllItems();
    }

    Ref<LootObject> lootObject;
};
REGISTER_TYPE(OldShelterItemsDroper)
} // namespace Game
