/*
 * Answers the questions that ShelterUpgradeModel asks and carries out the steps it announces. Most
 * answers come from comparing the next level of the ship with the target level of the main quest.
 * StartUpgrade takes the price and reports that the work can go on; the level itself changes only
 * in CompleteUpgrade, which arrives as a separate event. The controller keeps no state of its own,
 * so each answer reflects the models at that moment.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Buys the ship and raises its level. The main quest decides when that is allowed, and up to which level.
class ShelterUpgradeController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ShelterUpgradeController;
        // The first five handlers return an answer to the model; the last three do work and return
        // nothing.
        Listen(_upgradeModel->OnGetCanBeUpgraded, &Self::CanBeUpgraded);
        Listen(_upgradeModel->OnGetEnemiesAttackWillStartOnUpgrade, &Self::EnemiesAttackWillStart);
        Listen(_upgradeModel->OnGetNeedQuestItem, &Self::NeedQuestItem);
        Listen(_upgradeModel->OnGetUpgradedInThisChapter, &Self::UpgradedInThisChapter);
        Listen(_upgradeModel->OnGetIsConstructed, &Self::ShelterExist);
        Listen(_upgradeModel->OnInteractWithShelterUpgradeTable, &Self::OpenWindow);
        Listen(_upgradeModel->OnStartUpgrade, &Self::StartUpgrade);
        Listen(_upgradeModel->OnCompleteUpgrade, &Self::CompleteUpgrade);
    }

private:
    // Both tests are needed: SheltersModel can hold a shelter that isn't bought yet, and then no
    // shelter is active.
    bool ShelterExist() { return _sheltersModel->ShelterModel() && IsActive(); }
    bool IsActive() const { return _sheltersModel->ShelterActive() != ShelterModelID::None; }
    // Without a shelter the level counts as 0, so buying leads to level 1; a ship at level 2 has 3
    // as its next level.
    int NextLevel() { return (ShelterExist() ? _sheltersModel->ShelterModel()->Level() : 0) + 1; }
    int TargetLevel() const { return _questsModel->TargetShipLevel(); }

    bool CanBeUpgraded()
    {
        if (IsAtTop() || TargetLevel() < NextLevel())
            return false;
        // For a ship at level 1 the next level is 2. A target of 1 was refused above, and a target
        // of 3 allows the upgrade at once. A target of 2 allows it only in the quest's upgrade
        // stage and while no attack is on.
        return TargetLevel() > NextLevel() || (!_attackModeModel->AttackModeActive() && _questsModel->UpgradeStage());
    }
    // Only the step that reaches the target level brings an attack; the steps before it don't.
    bool EnemiesAttackWillStart() { return TargetLevel() == NextLevel() && _attackModeModel->AttackModeAvaliable(); }
    bool NeedQuestItem() { return _questsModel->QuestItemData() && TargetLevel() == NextLevel(); }
    // With a target of 2, a ship at level 2 has 3 as its next level, so the answer is yes.
    bool UpgradedInThisChapter() { return TargetLevel() < NextLevel(); }
    bool IsAtTop() { return ShelterExist() && _sheltersModel->ShelterModel()->IsMaxLevel(); }

    void OpenWindow()
    {
        // A running attack comes first and is explained to the player. Once NoUpgradesLeft has
        // occurred, the table does nothing.
        if (_attackModeModel->AttackModeActive())
            _messagesModel->Refuse("sword", LocalizationKeyID::Why_Attack, LocalizationKeyID::Why_Attack_Help);
        else if (!_questsLifecycleModel->EventOccured(QuestsLifecycleModel::QuestEvent::NoUpgradesLeft))
            _viewsSystem->Show(ViewConfigID::ShelterPopup);
    }

    void StartUpgrade()
    {
        if (IsAtTop())
            return;
        const Ref<ShelterModel> ship = (*_shelterModelsProvider)[ShelterModelID::Ship];
        // The upgrade cost depends on the present level, so it has to be read and paid before
        // CompleteUpgrade raises that level.
        const ShelterCosts& price = IsActive() ? _sheltersModel->ShelterModel()->CostUpgradeCurrent() : ship->CostBuy();
        // The setting skips only the payment; the attack and the report below still happen.
        if (!EditorGameSettings::Instance()->IgnoreItemsPrice())
            for (const ShelterCost& cost : price.Costs)
                _inventoryOperationsModel->RemoveItemFromPlayer(cost.Name, cost.Count);
        // This works here because the level hasn't risen yet. After the upgrade the next level
        // would be past the target, and the answer would be no.
        if (EnemiesAttackWillStart())
        {
            _attackModeModel->StartAttackMode();
            _attackModeModel->CancelAttackMode(); // it has no waves, so nothing else would end it
        }
        _upgradeModel->PreCompleateUpgrade();
    }

    void CompleteUpgrade()
    {
        if (IsActive())
        {
            // Tested again because this step comes through its own event, apart from StartUpgrade;
            // at the top level it does nothing.
            if (!IsAtTop())
                _sheltersModel->ShelterModel()->Upgrade();
            return;
        }
        const Ref<ShelterModel> ship = (*_shelterModelsProvider)[ShelterModelID::Ship];
        // Set before Buy and Activate, so that code reacting to them already finds the ship
        // through ShelterModel. IsActive turns true once SheltersModel has heard the ship's
        // OnActivate and stored its id.
        _sheltersModel->SetShelter(ship);
        ship->Buy(_gameTimeModel->Ticks());
        ship->Activate();
    }

    Injected<ShelterUpgradeModel> _upgradeModel;
    Injected<ShelterAttackModeModel> _attackModeModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<QuestsModel> _questsModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<ShelterModelsProvider> _shelterModelsProvider;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<QuestsLifecycleModel> _questsLifecycleModel;
};
REGISTER_TYPE(ShelterUpgradeController)
} // namespace Game::Controllers
