/*
 * Drives the buttons that place and turn items and building parts. The controllers in the second
 * half decide when a button is shown: each listens to the events that can change its condition and
 * hands the two icons to the view. The view controllers in the first half act while the button is
 * visible, turning presses, clicks into the world or a key into calls on the placement, building
 * or moving models. For place buttons they also ask the matching builder on each update why the
 * preview is refused, and show the answer as text.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "base/building/BuildingProcessModel.h"
#include "base/building/PlaceButtons.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/BuilderBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "base/placement/PlacementModel.h"
#include "base/placement/PlayerBuilder.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/providers/ResourceProviders.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "story/tutorial/TutorialBuildingModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"

using namespace Game::Models;

namespace Game::Views
{
// The base of all these controllers: the icon follows the press, by finger, mouse or key.
template <class V>
class PressButtonController : public ViewControllerBase<V, PlaceButtonData>
{
protected:
    // Derived classes that override this must call it first or last, but not leave it out: without
    // these listeners the button would neither change its icon nor react to a press.
    void Show() override
    {
        SetDefaultIcon();
        this->Listen(this->View()->OnPointerDown, &PressButtonController::OnDown);
        this->Listen(this->View()->OnPointerUp, &PressButtonController::SetDefaultIcon);
    }
    void SetDefaultIcon() { this->View()->SetIcon(this->Data()->DefaultIcon); }
    virtual void Down() = 0;

private:
    void OnDown()
    {
        this->View()->SetIcon(this->Data()->ActiveIcon); // before Down: putting down the last item hides the button
        Down();
    }
};

// While a button of this type is shown, a click into the world counts as a press of it. As long as the preview is red,
// the view says why and what would help.
class PlaceTypeButtonController : public PressButtonController<PlaceButtonView>
{
protected:
    // The click into the world goes straight to Down and not through OnDown, so the icon doesn't
    // change for it.
    void Show() override
    {
        PressButtonController::Show();
        Listen(_pressDispatcher->OnPlace, &PlaceTypeButtonController::Down);
        View()->PlayDefault();
        Listen(_gameUpdateModel->OnUpdate, &PlaceTypeButtonController::ShowRefusal);
        // Called once by hand, so the text is right before the first update comes.
        ShowRefusal();
    }
    // The pause counts from the last success, not from the last press: after a placement at 10.0
    // s, a press at 10.2 s is dropped and one at 10.4 s goes through. A refused attempt can be
    // repeated at once. Derived classes supply Place and can't override this check.
    void Down() final
    {
        constexpr double glance = 0.35; // seconds; a double click is one press, as the next place isn't seen yet
        if (!_lastPlaced || Time::Now() - *_lastPlaced >= glance)
            Place();
    }
    virtual void Place() = 0;
    // To be called by a derived class once something has really been put down. A controller that
    // doesn't call it, such as the one for moved things, has no pause between presses.
    void OnPlaced()
    {
        View()->PlayDefault();
        _lastPlaced = Time::Now();
    }
    virtual LocalizationKeyID WhyNot() const = 0; // none while the preview is green
    virtual std::string TextOf(LocalizationKeyID why) const { return _localizationModel->GetString(why); }

private:
    void ShowRefusal()
    {
        // The help text is found by name: for Why_Missing the key Why_Missing_Help is looked up,
        // and if there is no such key the help stays empty. The lookup is made for None as well,
        // so a help text can appear without a refusal.
        const LocalizationKeyID why = WhyNot();
        LocalizationKeyID help{};
        const bool hasHelp = ParseEnum(std::string(NameOf(why)) + "_Help", help);
        View()->SetRefusal(why == LocalizationKeyID::None ? "" : TextOf(why), hasHelp ? TextOf(help) : "");
    }

    // Empty until the first success, so the first press isn't held back.
    std::optional<double> _lastPlaced;
    Injected<PressDispatcher> _pressDispatcher;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<LocalizationModel> _localizationModel;
};

class RotateTypeButtonController : public PressButtonController<RotateButtonView>
{
protected:
    void Show() override
    {
        PressButtonController::Show();
        Listen(_gameUpdateModel->OnUpdate, &RotateTypeButtonController::ReadKey);
    }

private:
    // Polled on each update while the button is shown. It calls Down directly, so the key turns
    // the preview but leaves the icon as it is.
    void ReadKey()
    {
        if (PlayerInput::Instance()->RotateTap())
            Down();
    }

    Injected<GameUpdateModel> _gameUpdateModel;
};

namespace
{
// Without a preview there is nothing to refuse, so the answer is None and the builder isn't asked
// for a reason.
LocalizationKeyID WhyNoPiece(const Sundrift::PlayerEventHandler& player)
{
    const auto builder = player.GetComponent<Sundrift::Building::PlayerBuilder>();
    return builder->IsPreviewExists() ? builder->WhyNot() : LocalizationKeyID::None;
}
// The same question for parts of constructions, which have a builder of their own, reached through
// its single instance.
LocalizationKeyID WhyNoPart()
{
    const auto builder = Framewright::Runtimes::BuilderBehaviour::Instance();
    return builder->PreviewExists() ? builder->WhyNot() : LocalizationKeyID::None;
}
} // namespace

class PlaceButtonViewController : public PlaceTypeButtonController
{
protected:
    void Show() override
    {
        PlaceTypeButtonController::Show();
        // Added by hand and not through Listen, so Hide has to remove exactly this pair of object
        // and method. Otherwise the event would still call Pay after the button is hidden.
        _playerEventHandler->PlaceObject.AddListener(this, &PlaceButtonViewController::Pay);
    }
    void Hide() override
    {
        _playerEventHandler->PlaceObject.RemoveListener(this, &PlaceButtonViewController::Pay);
        PlaceTypeButtonController::Hide();
    }
    void Place() override
    {
        // Only the refusal is handled here. On success Pay runs as a listener of PlaceObject, and
        // the item is taken there.
        if (!_playerEventHandler->PlaceObject.Try())
            _audioSystem->PlayOnce(AudioID::Error);
    }
    LocalizationKeyID WhyNot() const override { return WhyNoPiece(*_playerEventHandler); }

private:
    // Called after the player's builder has put the piece down, but not if that failed.
    void Pay()
    {
        OnPlaced();
        // The Id must be read before the next line, because taking the last item empties the cell
        // and leaves no item to ask.
        _placementModel->PlaceItem(_hotBarModel->EquipCell().Item()->Id);
        _hotBarModel->ItemsContainer().RemoveItemsFromCell(_hotBarModel->EquipCellId(), 1);
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<PlacementModel> _placementModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<AudioSystem> _audioSystem;
};
REGISTER_TYPE(PlaceButtonViewController)

class PlaceReplacedButtonViewController : public PlaceTypeButtonController
{
protected:
    void Place() override { _replaceBuildingModel->PlaceReplacedBuilding(); }
    LocalizationKeyID WhyNot() const override
    {
        // One button serves both kinds of moves, so the reason has to come from the builder whose
        // preview is on the screen: the part builder while a part is moved, otherwise the player's
        // own.
        return _replaceBuildingModel->ConstructionReplaceActive() ? WhyNoPart() : WhyNoPiece(*_playerEventHandler);
    }

private:
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
};
REGISTER_TYPE(PlaceReplacedButtonViewController)

class PlacePartButtonViewController : public PlaceTypeButtonController
{
protected:
    void Show() override
    {
        PlaceTypeButtonController::Show();
        // The pulse stops and the pause begins when the model reports a part as placed, not when
        // the button is pressed; a press that places nothing changes neither.
        Listen(_buildingProcessModel->OnPartPlaced, &PlacePartButtonViewController::OnPlaced);
        Listen(_buildingModeModel->OnHighlightPlaceButton, &PlacePartButtonViewController::Highlight);
    }
    void Place() override { _buildingModeModel->PlacePartButtonPressed(); }
    LocalizationKeyID WhyNot() const override // words would cover the variants
    {
        return _buildingHotBarModel->AreOptionsOpen ? LocalizationKeyID::None : WhyNoPart();
    }
    std::string TextOf(LocalizationKeyID why) const override
    {
        // Only the text for missing items has a gap to fill. The others, and the help texts, are
        // returned as they are.
        const std::string text = PlaceTypeButtonController::TextOf(why);
        return why == LocalizationKeyID::Why_Missing ? Text::Format(text, MissingItems()) : text;
    }

private:
    // Lists what the player still lacks for the selected part, separated by commas. If the price
    // is 10 of an item and 7 are held, the entry says 3; with 12 held the difference is -2 and the
    // item is skipped. An item must be selected, as it is dereferenced without a test.
    std::string MissingItems() const
    {
        std::string missing;
        for (const auto& item : _buildingModeModel->GetConstructionPrice(
                 *_buildingHotBarModel->SelectedItem(), _tutorialBuildingModel->TutorialStage()))
        {
            const ItemData& kind = _itemsDB->GetItem(item.name);
            if (const int count = item.count - _inventoryOperationsModel->GetItemCount(kind.Id); count > 0)
                missing += (missing.empty() ? "" : ", ") + _localizationModel->GetString(kind.DisplayNameKeyID) + " " +
                           std::to_string(count);
        }
        return missing;
    }
    void Highlight(bool isHighlighted) { isHighlighted ? View()->PlayPulse() : View()->PlayDefault(); }

    Injected<BuildingProcessModel> _buildingProcessModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<BuildingHotBarModel> _buildingHotBarModel;
    Injected<TutorialBuildingModel> _tutorialBuildingModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ItemsDB> _itemsDB;
    Injected<LocalizationModel> _localizationModel;
};
REGISTER_TYPE(PlacePartButtonViewController)

class RotatePartButtonViewController : public RotateTypeButtonController
{
protected:
    // Hands the process an angle to turn by, while the controller for items below passes on the
    // angle reached so far.
    void Down() override { _buildingProcessModel->Rotate(_rotateBuildablePreviewModel->RotateAngle()); }

private:
    Injected<BuildingProcessModel> _buildingProcessModel;
    Injected<RotateBuildablePreviewModel> _rotateBuildablePreviewModel;
};
REGISTER_TYPE(RotatePartButtonViewController)

class RotateButtonViewController : public RotateTypeButtonController
{
protected:
    void Down() override
    {
        _rotateBuildablePreviewModel->Rotate();
        // Read after Rotate, so that the listeners get the new angle and not the one before the
        // press.
        _playerEventHandler->RotateObject.Try(_rotateBuildablePreviewModel->RotationAngleCurrent);
    }

private:
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<RotateBuildablePreviewModel> _rotateBuildablePreviewModel;
};
REGISTER_TYPE(RotateButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Shows one of the buttons while the player is alive.
template <class V, ViewConfigID Config, SpriteID DefaultIcon, SpriteID ActiveIcon>
class ButtonController : public AliveHudController<V, Config>
{
protected:
    // Makes one Listen call per event, all leading to the same Update. A derived class names here
    // the events that can change its IsCanShow; if one is left out, the button may stay visible or
    // hidden until another event comes.
    template <class... Events>
    void UpdateOn(Events&... events)
    {
        (this->Listen(events, &ButtonController::Update), ...);
    }
    void Update() { this->UpdateViewVisible(); }
    std::shared_ptr<Views::IDataViewController> Data() const override
    {
        // Both arguments are strings, so a swap would compile: the constructor takes the default
        // icon first, although the class declares the active one first.
        return Share<Views::PlaceButtonData>((*_spritesProvider)[DefaultIcon], (*_spritesProvider)[ActiveIcon]);
    }

private:
    Injected<Providers::SpritesProvider> _spritesProvider;
};

// The button for items that are put down from the hot bar.
class PlaceItemController
    : public ButtonController<
          Views::PlaceButtonView, ViewConfigID::PlaceButton, SpriteID::PlaceButtonDefault, SpriteID::PlaceButtonActive>
{
public:
    void Enable() override
    {
        // The held item, the way of moving and building mode each have a part in whether an item
        // can be put down, so a change in any of them asks again.
        UpdateOn(
            _hotBarModel->OnChangeEquipItem, _playerMovementModel->OnChangeMovementID,
            _buildingModeModel->BuildingEnabled, _buildingModeModel->BuildingDisabled);
        ButtonController::Enable();
    }

private:
    bool IsCanShow() const override
    {
        // The base class is asked first, and the held item is looked at only if the base allows
        // the button.
        return ButtonController::IsCanShow() && HeldPlaceable(*_hotBarModel) && CanPutDown();
    }

    Injected<HotBarModel> _hotBarModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<BuildingModeModel> _buildingModeModel;
};
REGISTER_TYPE(PlaceItemController)

class RotateButtonController : public ButtonController<
                                   Views::RotateButtonView, ViewConfigID::RotateButton, SpriteID::RotateButtonDefault,
                                   SpriteID::RotateButtonActive>
{
public:
    void Enable() override
    {
        // Listens to the start and end of a move as well, since the moved building can be the
        // rotatable one even when the hand holds nothing of that kind.
        UpdateOn(
            _hotBarModel->OnChangeEquipCell, _hotBarModel->OnChangeEquipItem, _playerMovementModel->OnChangeMovementID,
            _buildingModeModel->BuildingEnabled, _buildingModeModel->BuildingDisabled,
            _replaceBuildingModel->OnReplaceBuildingActiveChanged);
        ButtonController::Enable();
    }

private:
    bool IsCanShow() const override { return ButtonController::IsCanShow() && IsRotatable() && CanPutDown(); }
    bool IsRotatable() const
    {
        // The held item decides first, and the cell may be empty. If it can't be turned, the
        // building being moved is tried, provided that a move is active and there is a building.
        // An item id that the database doesn't know counts as not rotatable.
        const std::shared_ptr<SavableItem> item = _hotBarModel->EquipCell().Item();
        if (item && item->ItemData->IsHasProperty(ItemProperty::Name::CanPlaceableRotation))
            return true;
        if (!_replaceBuildingModel->BuildingReplaceActive() || !_replaceBuildingModel->Building)
            return false;
        const Ref<const ItemData> moved = _itemsDB->TryGetItem(_replaceBuildingModel->Building->ItemId());
        return moved && moved->IsHasProperty(ItemProperty::Name::CanPlaceableRotation);
    }
    void OnShow() override
    {
        // Each time the button appears the angle starts afresh, and the second call tells the
        // listeners. Without it the preview could keep the angle of the item before, while the
        // model counts from its reset value.
        _rotateBuildablePreviewModel->Reset();
        _playerEventHandler->RotateObject.Try(_rotateBuildablePreviewModel->RotationAngleCurrent);
    }

    Injected<HotBarModel> _hotBarModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
    Injected<ItemsDB> _itemsDB;
    Injected<RotateBuildablePreviewModel> _rotateBuildablePreviewModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(RotateButtonController)

// The button for parts that are built in building mode. A part that is being moved has another button.
class PlacePartButtonController : public ButtonController<
                                      Views::PlaceButtonView, ViewConfigID::PlacePartButton,
                                      SpriteID::PlacePartButtonDefault, SpriteID::PlacePartButtonActive>
{
public:
    void Enable() override
    {
        UpdateOn(_buildingProcessModel->OnBuildingStarted, _buildingProcessModel->OnBuildingEnded);
        ButtonController::Enable();
    }

private:
    bool IsCanShow() const override
    {
        // Moving a part also starts the building process, so IsBuildingEnabled alone would show
        // this button beside the one for moved things. ReplaceBuildingController marks the move as
        // active before it starts the process, so the flag is already right when OnBuildingStarted
        // arrives.
        return ButtonController::IsCanShow() && _buildingProcessModel->IsBuildingEnabled() &&
               !_replaceBuildingModel->ConstructionReplaceActive();
    }

    Injected<BuildingProcessModel> _buildingProcessModel;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
};
REGISTER_TYPE(PlacePartButtonController)

class RotatePartButtonController : public ButtonController<
                                       Views::RotateButtonView, ViewConfigID::RotatePartButton,
                                       SpriteID::RotatePartButtonDefault, SpriteID::RotatePartButtonActive>
{
public:
    void Enable() override
    {
        UpdateOn(_buildingProcessModel->OnBuildingStarted, _buildingProcessModel->OnBuildingEnded);
        ButtonController::Enable();
    }

private:
    bool IsCanShow() const override
    {
        // Moving a part isn't excluded here as it is for the place button, so a part can be turned
        // while it is moved too.
        if (!ButtonController::IsCanShow() || !_buildingProcessModel->IsBuildingEnabled())
            return false;
        const auto part = _buildingProcessModel->SelectedPart();
        // There may be no selected part even though building is enabled.
        return part && part->CanRotate();
    }

    Injected<BuildingProcessModel> _buildingProcessModel;
};
REGISTER_TYPE(RotatePartButtonController)

// The button for a thing that is being moved.
class ActivatePlaceReplacedButtonViewController : public ButtonController<
                                                      Views::PlaceButtonView, ViewConfigID::PlaceReplacedButtonConfig,
                                                      SpriteID::PlaceButtonDefault, SpriteID::PlaceButtonActive>
{
public:
    void Enable() override
    {
        // Pieces and parts of constructions have separate events for their moves, and the button
        // has to follow both.
        UpdateOn(
            _replaceBuildingModel->OnReplaceBuildingActiveChanged,
            _replaceBuildingModel->OnReplaceConstructionActiveChanged);
        ButtonController::Enable();
    }

private:
    bool IsCanShow() const override { return ButtonController::IsCanShow() && _replaceBuildingModel->IsMoving(); }

    Injected<ReplaceBuildingModel> _replaceBuildingModel;
};
REGISTER_TYPE(ActivatePlaceReplacedButtonViewController)
} // namespace Game::Controllers
