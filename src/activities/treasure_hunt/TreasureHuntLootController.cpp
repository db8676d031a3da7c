/*
 * Takes a hunt from fishing for the bottle to opening its map. While the model is in reciveBottle,
 * the bottle is registered as custom loot; catching it moves the model to waitActivate, and the
 * button is offered in that state. A press on the button starts dig mode, which in turn hides it.
 * The view controller dims the button and ignores presses while the model is inactive.
 */
#include "activities/ShownView.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "control/buttons/ActionButtons.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "engine/ui/Image.h"
#include "story/EventLootModel.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Controllers
{
using namespace Models;

// Adds the bottle with the map to the fishing catches, and offers to follow the map once the bottle is caught.
class TreasureHuntLootController : public Core::Controllers::ComponentController
{
public:
    void Enable() override
    {
        using Self = TreasureHuntLootController;
        Listen(_treasureHuntModel->OnBeginRecive, &Self::Register);
        Listen(_treasureHuntModel->OnWaitActivate, &Self::OnCaught);
        Listen(_treasureHuntModel->OnBeginDigMode, &Self::HideButton);
        Listen(_eventLootModel->onCustomLootRecived, &Self::OnReceived);
        Listen(_playerDeathModel->OnRevival, &Self::OfferButton);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::OfferButton);
    }
    // Takes up a state that was reached before the listeners were there, as its signal will not
    // come again.
    void StartController() override
    {
        if (_treasureHuntModel->State() == TreasureHuntState::reciveBottle)
            Register();
        OfferButton();
    }
    void Disable() override
    {
        // Only in this state is the bottle still registered; once it is caught, OnCaught has
        // removed it.
        if (_treasureHuntModel->State() == TreasureHuntState::reciveBottle)
            _eventLootModel->UnregisterCustomLoot(TreasureHuntModel::kLootBottle);
        HideButton();
    }

private:
    void Register()
    {
        constexpr int weight = 100;
        _eventLootModel->RegisterCustomLoot(TreasureHuntModel::kLootBottle, weight);
    }
    void OnReceived(const std::string& item)
    {
        // The signal comes for other custom loot too, and the state check keeps a second bottle
        // from restarting the step.
        if (_treasureHuntModel->State() == TreasureHuntState::reciveBottle && item == TreasureHuntModel::kLootBottle)
            _treasureHuntModel->StartWaitActivateMode();
    }
    void OnCaught()
    {
        // Taken out of the catches at once, so that no further bottle is caught during this hunt.
        _eventLootModel->UnregisterCustomLoot(TreasureHuntModel::kLootBottle);
        OfferButton();
    }
    // Checks the state itself, so revival and start can call it at any stage of the hunt.
    void OfferButton()
    {
        if (_treasureHuntModel->State() == TreasureHuntState::waitActivate)
            _button.Show(*_viewsSystem);
    }
    void HideButton() { _button.Hide(*_viewsSystem); }

    Injected<TreasureHuntModel> _treasureHuntModel;
    Injected<EventLootModel> _eventLootModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _button{ViewConfigID::TreasureHuntInit};
};
REGISTER_TYPE(TreasureHuntLootController)
} // namespace Game::Controllers

namespace Game::Views
{
using Models::TreasureHuntModel;

class TrasureHuntInitView : public AimButtonView
{
};
REGISTER_TYPE(TrasureHuntInitView)

// Shows the bottle. It can be opened only in scenes with places to dig.
class TrasureHuntInitViewController : public ViewControllerBase<TrasureHuntInitView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &TrasureHuntInitViewController::Open);
        Listen(_treasureHuntModel->OnActiveChanged, &TrasureHuntInitViewController::ShowActive);
        // The listener reports later changes only, so the first look is set here.
        ShowActive();
    }

private:
    // Half transparent where the map can't be opened; TreasureHuntDigController sets the flag by
    // whether the scene has places.
    void ShowActive() { View()->Image()->SetAlpha(_treasureHuntModel->IsActive() ? 1 : 0.5f); }
    void Open()
    {
        // The dimmed button still receives presses, so the flag is checked here as well.
        if (_treasureHuntModel->IsActive())
            _treasureHuntModel->StartDigMode();
    }

    Injected<TreasureHuntModel> _treasureHuntModel;
};
REGISTER_TYPE(TrasureHuntInitViewController)
} // namespace Game::Views
