/*
 * Fills the window of a house with a snapshot of its state and carries out the presses of its four
 * buttons. Enable puts the callbacks into one shared data object and subscribes to the view model,
 * both item containers, the village and the language. A change there leads to UpdateData, which
 * rebuilds the snapshot from the models instead of patching it. The snapshot can be older than the
 * models, so Build, Skip and Restore test their conditions again and return false when they
 * refuse. _target holds the house being shown, and its completion listener has to move along with
 * it.
 */
#include "base/attacks/VillageAttackModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingView.h"
#include "base/village/HouseBuildingViewModel.h"
#include "base/village/HouseViews.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Controllers
{
using namespace Models;
using namespace Views;

// Opens the window of a house, works out what it shows, and does what the player presses there.
class ActivateHouseBuildingViewController : public ViewEnableController<HouseBuildingView>
{
public:
    using Self = ActivateHouseBuildingViewController;

    // _data has to exist before the first listener or UpdateViewVisible can run, because
    // UpdateData writes through it without a check.
    void Enable() override
    {
        _data = Share<HouseBuildingViewControllerData>();
        // The callbacks are matched by position. All four take nothing and return bool, so the
        // compiler is unlikely to notice a swapped pair.
        _data->userInput = {
            [this] { return Close(); }, [this] { return Build(); }, [this] { return Skip(); },
            [this] { return Restore(); }};
        // The remaining time is handed over as a callback and not as a value, so the countdown can
        // move on without a new snapshot.
        _data->buildingUpgradeTimerRequets = [this] { return RemainingTime(); };
        Listen(_viewModel->OnShowChanged, &Self::UpdateViewVisible);
        Listen(_viewModel->OnTargetChanged, &Self::ChangeTarget);
        Listen(_inventoryModel->ItemsContainer().OnChangeCell, &Self::OnChangeCell);
        Listen(_hotBarModel->ItemsContainer().OnChangeCell, &Self::OnChangeCell);
        Listen(_villageBuildingModel->OnHouseStateChanged, &Self::Refresh);
        Listen(_localizationModel->OnChangeLanguage, &Self::Refresh);
        // Comes before UpdateViewVisible, because UpdateData does nothing while _target is null.
        HearTarget();
        UpdateViewVisible();
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::HouseBuildingConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow() && _viewModel->Target(); }
    std::shared_ptr<IDataViewController> Data() const override { return _data; }
    void OnShowView() override { UpdateData(); } // materials may have come while it opened

private:
    void HearTarget()
    {
        _target = _viewModel->Target();
        if (_target)
            Listen(_target->OnCompleteBuildingProcess, &Self::OnComplete);
    }
    void ChangeTarget()
    {
        // The old house must be let go while _target still points to it, since HearTarget
        // overwrites the pointer. Otherwise a house that is no longer shown would close the window
        // of another one when it is completed.
        _target.Remove(&HouseBuilding::OnCompleteBuildingProcess, this, &Self::OnComplete);
        HearTarget();
        UpdateData();
        UpdateViewVisible();
    }
    // Closes the window when the level is finished, be it by the timer or by a skip. The argument
    // isn't needed, because only the present target is listened to.
    void OnComplete(Ref<HouseBuilding>) { Hide(); }
    void OnChangeCell(CellModel&) { Refresh(); }
    // The events also come while the window is closed. Nothing is worked out then, and OnShowView
    // makes up for it.
    void Refresh()
    {
        if (View())
            UpdateData();
    }

    void UpdateData()
    {
        if (_target)
            _data->SetDada(GetViewData(*_target));
    }
    // A damaged house shows its health and the price of the repair; an undamaged one shows what
    // its next level needs. Without a next level, `next` is null and an undamaged house gets no
    // price and no required buildings.
    HouseViewData GetViewData(const HouseBuilding& house) const
    {
        const VillageBuildingModel& village = *_villageBuildingModel;
        const Ref<HouseBuildingInfo>& info = village.GetHouseBuildingInfo(house.Type());
        const HouseLevelInfo* const next = info->GetLevelInfo(house.Level() + 1);
        const Ref<DestroyableBuilding> building = GetCurrentLevelDestroyableBuilding(house);
        // Without a destroyable building both values are 0, and 0 < 0 makes the house count as
        // undamaged. That is why `building` can be used without a check wherever isDamaged is
        // true.
        const float health = building ? building->BuildingHealthModel()->Health() : 0;
        const float healthMax = building ? building->BuildingHealthModel()->HealthMax() : 0;
        const bool isDamaged = health < healthMax;
        // An upgrade of the town hall that starts an attack gets neither a countdown nor a skip
        // button.
        const bool showsProgress = house.IsBuildingProcess() && !StartsAttack(house);
        const int freeCitizens = village.FreeCitizensCount();

        HouseViewData data;
        data.icon = info->icon;
        data.headerText = _localizationModel->GetString(info->DisplayNameKeyID);
        data.descriptionText = _localizationModel->GetString(info->DescriptionKeyID);
        data.level = house.Level();
        data.showSkipButton = data.showTimer = showsProgress;
        // Asks about _target and not about `house`; they are the same here, because UpdateData
        // passes *_target.
        data.showBuildButton = village.CanUpgradeBuilding(_target);
        // The hint appears only if nothing else explains the absent build button: a damaged house
        // already shows its repair, and one under construction is simply busy.
        if (next && !data.showBuildButton && !isDamaged && !house.IsBuildingProcess())
            data.firstText = WhatComesFirst(house, *next);
        data.showHealthBar = data.showRestoreButton = isDamaged;
        // std::clamp requires that the upper bound isn't below the lower one, hence the inner max.
        // Of 100, a health of 120 gives 100 and one of -5 gives 0.
        data.health = std::clamp(health, 0.0f, std::max(healthMax, 0.0f));
        data.healthMax = healthMax;
        data.citizensCountText = Text::Format("{0}/{1}", freeCitizens, village.AllCitizensCount());
        if (const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(skipPurchase))
            data.coinsCostPriceText = std::to_string(price->CoinCost());

        // The repair takes over the main price list. The price of the next level then moves to the
        // second list, and only if that level could be built now.
        if (isDamaged)
            data.requiaredItemsViewDatas = PriceCells(building->GetRestoreItems());
        else if (next)
            data.requiaredItemsViewDatas = PriceCells(next->requiredItems);
        if (isDamaged && data.showBuildButton)
            data.nextItemsViewDatas = PriceCells(next->requiredItems);

        // With 2 free citizens and 3 needed, the cell is inactive; with none needed, it is hidden.
        const int needed = next ? next->requiredCitizens : 0;
        data.showCitizensResources = !isDamaged && needed > 0;
        ResourceCellData& citizens = data.citizensViewData.resourceCellData;
        citizens.Icon = _viewModel->CitizensIconSprite();
        citizens.Message = NeedText(freeCitizens, needed);
        citizens.IsActive = freeCitizens >= needed;

        data.showRequiredBuildings = !isDamaged;
        if (const HouseLevelInfo* const level = isDamaged ? info->GetLevelInfo(house.Level()) : next)
            for (const RequiredBuilding& required : level->requiredBuildings)
            {
                // Having 1 of 2 required buildings gives the text "1/2" and an inactive cell.
                const int count = village.GetBuildingsCount(required.type, required.level);
                const Ref<HouseBuildingInfo>& kind = village.GetHouseBuildingInfo(required.type);
                data.requiredBuildingsViewDatas.push_back(
                    {{.Icon = kind ? kind->icon : std::string(),
                      .levelText =
                          Text::Format(_localizationModel->GetString(LocalizationKeyID::House_Level), required.level),
                      .countText = Text::Format("{0}/{1}", count, required.count),
                      .IsActive = count >= required.count}});
            }
        return data;
    }
    // Why the next level can't be built yet: one line about the first thing that is missing.
    std::string WhatComesFirst(const HouseBuilding& house, const HouseLevelInfo& next) const
    {
        using enum LocalizationKeyID;
        const auto text = [this](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        if (!_tutorialModel->IsComplete() &&
            !_villageBuildingModel->BuildingsAvailableInTutorial.contains(house.Type()))
            return text(Why_Lesson) + ": " + _taskViewModel->Message();
        for (const auto& [type, level, count] : next.requiredBuildings)
            if (_villageBuildingModel->GetBuildingsCount(type, level) < count)
                return text(Why_House) + ": " +
                       text(_villageBuildingModel->GetHouseBuildingInfo(type)->DisplayNameKeyID) + ", " +
                       Text::Format(text(LoseMenu_ShelterLvl), level);
        // Reached only when the lesson and the buildings don't stand in the way, so people are
        // named before materials.
        if (_villageBuildingModel->FreeCitizensCount() < next.requiredCitizens)
            return text(Why_People) + ". " + text(Why_People_Help);
        const Ref<const ItemData> item = FirstMissing(next.requiredItems);
        return item ? text(item->DisplayNameKeyID) + ": " + SourceOf(*item) : "";
    }
    // Counts what lies in the inventory and the hot bar together: 3 and 2 pieces against a price
    // of 4 give 5 and an active cell.
    std::vector<RequiaredItemsViewData> PriceCells(const std::vector<RequiredItem>& price) const
    {
        std::vector<RequiaredItemsViewData> cells;
        for (const auto& [name, amount] : price)
        {
            const ItemData& item = _itemsDB->GetItem(name);
            const int count = _inventoryModel->ItemsContainer().GetItemsCount(item.Id) +
                              _hotBarModel->ItemsContainer().GetItemsCount(item.Id);
            cells.push_back(
                {count,
                 {.ItemId = 0,
                  .CellId = 0,
                  .Icon = item.Icon,
                  .Message = NeedText(count, amount),
                  .IsActive = count >= amount,
                  .ItemRarity = item.ItemRarity,
                  .IsComponent = item.Category == "Components"}});
        }
        return cells;
    }
    bool StartsAttack(const HouseBuilding& house) const
    {
        return house.Type() == HouseBuildingType::TownHall &&
               _villageAttackModel->HasEnemiesAttackConfigForLevel(house.Level());
    }

    // Time that is overdue counts as 0, so no negative time is shown before the house completes
    // itself. For example, 37'250'000'000 ticks are 3725 seconds, which gives "01:02:05".
    BuildingUpgradeTimerRequest RemainingTime() const
    {
        if (!_target || !_target->IsBuildingProcess())
            return {};
        const std::int64_t seconds = std::max<std::int64_t>(_target->BuildingTimeRemaining(), 0) / 10'000'000;
        return {true, Text::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60)};
    }

    bool Close()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        Hide();
        return true;
    }
    bool Build()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        if (!_target || !_villageBuildingModel->CanUpgradeBuilding(_target))
            return false;
        // Must be worked out before the upgrade begins, since the answer depends on the present
        // level.
        const bool startsAttack = StartsAttack(*_target);
        const HouseLevelInfo* const next = _villageBuildingModel->GetLevelInfo(_target->Type(), _target->Level() + 1);
        // The whole price is taken at the start. CanUpgradeBuilding above is the only test before
        // it, so that has to cover the price and the existence of a next level.
        _inventoryOperationsModel->RemoveItemsFromPlayer(InventoryOperationsModel::InfosOf(next->requiredItems));
        // The town hall is upgraded through the attack model; the other houses start their own
        // timer, and `true` lets them finish by themselves.
        if (_target->Type() == HouseBuildingType::TownHall)
            _villageAttackModel->StartTownHallUpgrade();
        else
            _target->StartBuildingProcess(true);
        if (startsAttack)
            Hide();
        else
            UpdateData();
        return true;
    }
    bool Skip()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        if (!_target || !_target->IsBuildingProcess())
            return false;
        // The result may come when the window already shows another house, so the callback keeps
        // the house of the press and doesn't read _target. If the timer was faster,
        // CompleteBuildingProcess does nothing.
        _purchasesModel->Purchase(
            skipPurchase,
            [self = Ref(this), house = _target](PurchaseResult result)
            {
                if (result != PurchaseResult::Successfully)
                    self->_viewsSystem->Show(ViewConfigID::Purchases);
                else if (house)
                    house->CompleteBuildingProcess();
            });
        // Tells that the purchase was requested, not that it succeeded.
        return true;
    }
    bool Restore()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        const Ref<DestroyableBuilding> building = _target ? GetCurrentLevelDestroyableBuilding(*_target) : nullptr;
        if (!building)
            return false;
        const auto price = InventoryOperationsModel::InfosOf(building->GetRestoreItems());
        // Tested before anything is removed, so a player who lacks a part of the price loses
        // nothing.
        if (!_inventoryOperationsModel->PlayerHasItems(price, false))
            return false;
        _inventoryOperationsModel->RemoveItemsFromPlayer(price);
        building->RestoreBuilding();
        Hide();
        return true;
    }

    // Used for the price on show as well as for the purchase, so both refer to the same product.
    static constexpr PurchaseID skipPurchase = PurchaseID::SkipBuildingProcessGold;

    Injected<HouseBuildingViewModel> _viewModel;
    Injected<VillageBuildingModel> _villageBuildingModel;
    Injected<VillageAttackModel> _villageAttackModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Injected<AudioSystem> _audioSystem;
    Injected<LocalizationModel> _localizationModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<TaskViewModel> _taskViewModel;
    Injected<TutorialModel> _tutorialModel;
    std::shared_ptr<HouseBuildingViewControllerData> _data;
    // Kept beside _viewModel->Target(), because ChangeTarget still needs the old house when the
    // model already names the new one.
    Ref<HouseBuilding> _target;
};
REGISTER_TYPE(ActivateHouseBuildingViewController)
} // namespace Game::Controllers
