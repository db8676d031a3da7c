/*
 * Simulates the fight over a hooked fish and settles how it ends. A successful hook makes
 * BeginPulling reset the fight and start processing; Process then moves the tension frame by frame
 * until Win, Escape or Tear. Win only decides the catch: the item, the wear of the rod and the end
 * of the minigame wait for OnEndOfFishing, which Receive handles. Escape and Tear close the fight
 * at once, with no item and no wear. The state in the model, not a flag here, tells whether the
 * fight is still on.
 */
#include "activities/fishing/FishHealthModel.h"
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "activities/ShownView.h"
#include "control/combat/FPManager.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/time/Time.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/EventLootModel.h"

namespace Game::Controllers
{
using namespace Models;
using FishingState = FishingModel::FishingState;

// The fight with a hooked fish. Pulling raises the tension and letting go lowers it, each with some inertia. The closer
// the tension is to the middle, the sooner the fish tires.
class FishingPullController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_fishingModel->OnHookResult, &FishingPullController::BeginPulling);
        Listen(_fishingModel->OnPull, &FishingPullController::PullHandler);
        Listen(_fishingModel->OnEndOfFishing, &FishingPullController::Receive);
        Listen(_miniGameStateModel->OnStateChange, &FishingPullController::MinigameHandler);
    }
    void Disable() override
    {
        SetProcessing(false);
        HideViews();
    }

private:
    void BeginPulling(bool isHooked)
    {
        if (!isHooked)
            return;
        // All that the last fight left behind is reset before the views are shown, since the
        // health view reads the fish's health as it appears.
        _fishHealthModel->ResetHealth();
        _rod = _manager->ItemCurrent();
        _isOnPull = false;
        _currentMoveSpeed = 0;
        _damageTimer = _fishHealthModel->DamageDelay();
        _currentAcceleration = _fishingModel->initAcceleration;
        _currentPosition = _fishingModel->initPosition;
        // One random draw makes the fish strong in both directions. A draw of 0.6 gives a strength
        // of 0.3, so pulling acts at 1.3 and letting go at 0.7: the tension rises faster than it
        // falls.
        const float strength = Application::Current().GetRandom().Value() * 0.5f;
        _addMultipler = 1 + strength;
        _reduceMultipler = 1 - strength;
        _pullView.Show(*_viewsSystem);
        _healthView.Show(*_viewsSystem);
        SetProcessing(true);
    }

    void PullHandler(bool isOnPull) { _isOnPull = isOnPull; }

    void Process() override
    {
        // After Win the processing still runs until End, but the state is reciveFish by then. This
        // test keeps the tension and the damage still while the catch is being shown.
        if (_fishingModel->State() != FishingState::pulling)
            return;
        const float time = Time::DeltaTime();
        _damageTimer -= time;
        if (_damageTimer <= 0)
            DoDamage();
        // Health is checked before the tension moves, so a fish that tires in this frame is caught
        // even if the same frame would have broken the line.
        if (_fishHealthModel->FishHealth() <= 0)
            return Win();
        _currentAcceleration += _fishingModel->initAccelerationAcceleration * time;
        // The input changes the speed, not the position, so the tension drifts on for a while
        // after the player changes over. From rest at 0.5, with an acceleration of 0.3, a
        // multiplier of 1.3 and a step of 0.1 s, the speed becomes 0.039 and the tension 0.5039.
        _currentMoveSpeed += _currentAcceleration * time * (_isOnPull ? _addMultipler : -_reduceMultipler);
        _currentPosition += _currentMoveSpeed * time;
        if (_currentPosition < 0)
            Escape();
        else if (_currentPosition > 1)
            Tear();
        else
            _fishingModel->SetTension(_currentPosition);
    }

    void DoDamage()
    {
        // The share is 1 at a tension of 0.5 and falls evenly to 0 at both ends. At 0.25 it is
        // 0.5, so a damage of 5 gives 2.5, which is rounded up to 3.
        const float share = 1 - std::abs(0.5f - _currentPosition) * 2;
        _fishHealthModel->DoDamage(static_cast<int>(std::ceil(_fishHealthModel->Damage() * share)));
        _damageTimer = _fishHealthModel->DamageDelay();
    }

    void Win()
    {
        constexpr int weightOfFish = 150; // against the items of running events
        HideViews();
        // The loot must be drawn before FisingSuccessful, because the rod's animation reads
        // GivenItem during that event to choose between the fish and the bottles.
        _eventLootModel->GetLootFromCustom(_fishingModel->FishKey(), weightOfFish, _fishingModel->GivenItem);
        _fishingModel->FisingSuccessful();
    }

    void Escape()
    {
        _fishingModel->FailEscape();
        End();
    }

    void Tear()
    {
        // The model is told first, here and in Escape. The state has then left pulling when End
        // switches the minigame off, so MinigameHandler doesn't tear the line a second time.
        _fishingModel->FailTorn();
        End();
    }

    void End()
    {
        HideViews();
        SetProcessing(false);
        _miniGameStateModel->SetIsMinigame(false);
    }

    void HideViews()
    {
        _pullView.Hide(*_viewsSystem);
        _healthView.Hide(*_viewsSystem);
    }

    void Receive()
    {
        // A name that the item database doesn't know gives the player nothing, but the minigame
        // still ends and the rod still wears.
        if (_itemsDB->TryGetItem(_fishingModel->GivenItem))
            _inventoryOperationsModel->AddItemToPlayer(_fishingModel->GivenItem, 1);
        End();
        WearRod();
    }

    void WearRod()
    {
        // Clearing _rod also means that one fight wears the rod once at most.
        const Ref<SavableItem> rod = std::exchange(_rod, nullptr); // the player may have changed the tool
        ItemProperty::Value* const durability = rod ? rod->GetProperty(ItemProperty::Name::Durability) : nullptr;
        if (!durability)
            return Log::Error("Property Durability not found");
        durability->Float.Current -= 1;
        rod->SetProperty(*durability);
    }

    // Leaving the minigame in the middle of the fight counts as a torn line. In other states it
    // changes nothing here.
    void MinigameHandler(bool isMinigame)
    {
        if (!isMinigame && _fishingModel->State() == FishingState::pulling)
            Tear();
    }

    Injected<FishingModel> _fishingModel;
    Injected<FishHealthModel> _fishHealthModel;
    Injected<MiniGameStateModel> _miniGameStateModel;
    Injected<EventLootModel> _eventLootModel;
    Injected<ItemsDB> _itemsDB;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<Sundrift::FPManager> _manager;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _pullView{ViewConfigID::FishingPulling};
    Views::ShownView _healthView{ViewConfigID::FishHealthConfig};

    Ref<SavableItem> _rod;
    float _currentPosition = 0; // of the tension: 0 is slack, 1 breaks the line
    float _currentMoveSpeed = 0;
    float _currentAcceleration = 0;
    float _addMultipler = 1;    // the effect of a strong fish on pulling,
    float _reduceMultipler = 1; // and on letting go
    float _damageTimer = 0;
    bool _isOnPull = false;
};
REGISTER_TYPE(FishingPullController)
} // namespace Game::Controllers
