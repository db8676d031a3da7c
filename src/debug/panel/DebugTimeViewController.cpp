/*
 * Carries out the cheats of the debug panel. Show() ties the view's events to handlers, and each
 * handler passes the request to the injected models, so the view needs no knowledge of health,
 * shelters or currencies. God mode and the currency cheat do nothing outside a development build.
 * The shelter handlers first check whether a shelter is active, and the remaining ones act at
 * once.
 */
#include "base/shelter/SheltersModel.h"
#include "debug/panel/DebugTimeModel.h"
#include "debug/panel/DebugTimeView.h"
#include "engine/device/Device.h"
#include "engine/object/Injected.h"
#include "items/service/Currencies.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
class DebugTimeViewController : public ViewControllerBase<DebugTimeView>
{
protected:
    void Show() override
    {
        using Self = DebugTimeViewController;
        // An event that carries a value, like this one with its bool, needs a handler with a
        // matching parameter.
        Listen(View()->OnChangeGodMode, &Self::ChangeGodMode);
        Listen(View()->OnAdjustHealth, &Self::RefillHealth);
        Listen(View()->OnAdjustHunger, &Self::RefillFood);
        Listen(View()->OnAdjustWater, &Self::RefillWater);
        Listen(View()->OnKillPlayer, &Self::KillPlayer);
        Listen(View()->OnAddCoins, &Self::AddCoins);
        Listen(View()->OnBuildShelter, &Self::BuildShelter);
        Listen(View()->OnKillShelter, &Self::KillShelter);
        Listen(View()->OnSkipTutorial, &Self::SkipTutorial);
        Listen(View()->OnNextTier, &Self::NextTier);
        Listen(View()->OnTimeNormal, &Self::TimeNormal);
        Listen(View()->OnTimeFaster, &Self::TimeFaster);
    }

private:
    // Given to coins and to blueprints alike, so one press adds 750 of each.
    static constexpr int currencyToAdd = 750;

    void ChangeGodMode(bool isGod)
    {
        if (!Device::Current().isDevelopmentBuild)
            return;
        // The same value goes to all four vitals, so switching god mode off lifts every protection
        // again. The debug model comes last: its change event fires inside SetIsGodMode(), and
        // listeners then find the protections already in place.
        _playerHealthModel->CantRecieveDamage(isGod);
        _playerWaterModel->CantThirst(isGod);
        _playerFoodModel->CantHunger(isGod);
        _playerStaminaModel->CantLoseStamina(isGod);
        _debugTimeModel->SetIsGodMode(isGod);
    }
    void RefillHealth() { _playerHealthModel->RefillHealth(); }
    void RefillFood() { _playerFoodModel->RefillFood(); }
    void RefillWater() { _playerWaterModel->RefillWater(); }
    void KillPlayer() { _playerHealthModel->KillPlayer(); }
    void AddCoins()
    {
        if (!Device::Current().isDevelopmentBuild)
            return;
        _coinsModel->Adjust(currencyToAdd);
        _bluePrintsModel->Adjust(currencyToAdd);
    }
    void NextTier() { _playerObjectivesModel->NextTier(); }
    void BuildShelter()
    {
        // With a shelter already active the press is ignored, so the current one is not replaced.
        if (_sheltersModel->ShelterActive() != ShelterModelID::None)
            return;
        // The ship has to be set first, because the purchase and the activation both go through
        // ShelterModel(). The purchase is stamped with the current game time.
        _sheltersModel->SetShelter((*_shelterModelsProvider)[ShelterModelID::Ship]);
        _sheltersModel->ShelterModel()->Buy(_gameTimeModel->Ticks());
        _sheltersModel->ShelterModel()->Activate();
    }
    void KillShelter()
    {
        // The reverse of the check in BuildShelter(): without an active shelter there is nothing
        // to destroy, and ShelterModel() is not asked.
        if (_sheltersModel->ShelterActive() != ShelterModelID::None)
            _sheltersModel->ShelterModel()->Death();
    }
    void SkipTutorial() { _tutorialModel->SkipTutorial(); }
    // Goes straight back to the normal scale, however many times TimeFaster() was pressed.
    void TimeNormal() { _gameTimeModel->SetScale(Models::GameTimeModel::SCALE_NORMAL); }
    // Each press adds 1 to the current scale and sets no upper limit here, so three presses from a
    // scale of 1 give 4.
    void TimeFaster() { _gameTimeModel->SetScale(_gameTimeModel->Scale() + 1); }

    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::PlayerStaminaModel> _playerStaminaModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerWaterModel> _playerWaterModel;
    Injected<Models::PlayerFoodModel> _playerFoodModel;
    Injected<Models::ShelterModelsProvider> _shelterModelsProvider;
    Injected<Models::SheltersModel> _sheltersModel;
    Injected<Models::DebugTimeModel> _debugTimeModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::CoinsModel> _coinsModel;
    Injected<Models::BluePrintsModel> _bluePrintsModel;
    Injected<Models::TutorialModel> _tutorialModel;
};
REGISTER_TYPE(DebugTimeViewController)
} // namespace Game::Views
