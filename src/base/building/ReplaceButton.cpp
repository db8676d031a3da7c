/*
 * Sells the move of the thing in view, from showing the button to starting the move. The
 * activating controller at the end decides when the view may be seen, from the look, the building
 * mode and the held item. The view turns a press that lasts long enough into one click. Its own
 * controller feeds it the key, and on a click finds the target, buys the move and, only if the
 * purchase succeeds, hands the target to ReplaceBuildingModel.
 */
#include "base/building/ReplaceButton.h"

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/PartBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "base/placement/PlacementModel.h"
#include "base/village/HouseBuilding.h"
#include "control/input/PlayerInput.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"
#include "world/objects/WorldObjectModel.h"

using namespace Game::Models;
using Framewright::Runtimes::PartBehaviour;
using Sundrift::Building::BuildingPiece;

namespace
{
// What a spawner makes would be back at its place in the next game.
bool IsOwnPiece(const GameObject& thing)
{
    const auto object = thing.GetComponentInParent<Game::WorldObjectModel>();
    // A piece without a world object model passes too; only the creation type Spawner rules one
    // out.
    return thing.GetComponentInParent<BuildingPiece>() &&
           !(object && object->WorldObjectCreationType() == Game::WorldObjectCreationType::Spawner);
}
} // namespace

namespace Game::Views
{
REGISTER_TYPE(ReplaceButtonView)

void ReplaceButtonView::SetPriceText(std::string_view text)
{
    _priceText->SetText(text);
}

void ReplaceButtonView::Press()
{
    // Only the first call of a hold sets the start time, so calling it again while pressed doesn't
    // restart the filling.
    if (!std::exchange(_isPressed, true))
        _startFillTime = Time::Now();
}

void ReplaceButtonView::Release()
{
    _isPressed = false;
    _fillImage->SetFillAmount(0);
}

void ReplaceButtonView::Update()
{
    if (!_isPressed)
        return;
    // With the default of 0.5 seconds, 0.2 seconds after the press give 0.4; the click comes in
    // the first update at 0.5 seconds or later.
    const auto fill = static_cast<float>(Time::Now() - _startFillTime) / _fillTime;
    _fillImage->SetFillAmount(fill);
    if (fill < 1)
        return;
    // Must come before the click: it clears the pressed flag, so the next update returns early
    // instead of clicking, and paying, again.
    Release();
    OnClick();
}

void ReplaceButtonView::Describe(Fields& fields)
{
    fields("fillImage", _fillImage);
    fields("priceText", _priceText);
    fields("fillTime", _fillTime);
}

void ReplaceButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Press", &ReplaceButtonView::Press);
    list("Release", &ReplaceButtonView::Release);
}

class ReplaceButtonViewController : public ViewControllerBase<ReplaceButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &ReplaceButtonViewController::Replace);
        Listen(_gameUpdateModel->OnUpdate, &ReplaceButtonViewController::ReadKeys);
        const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(purchase);
        View()->SetPriceText(std::to_string(price->CoinCost()));
    }

private:
    static constexpr PurchaseID purchase = PurchaseID::ReplaceBuildingGold;

    void ReadKeys()
    {
        // Acts only when the key changes. After a click has released the view, a key that is still
        // down therefore doesn't press it again; the player must let go first.
        if (const bool isHeld = PlayerInput::Instance()->RotateHeld(); isHeld != std::exchange(_isKeyHeld, isHeld))
            isHeld ? View()->Press() : View()->Release();
    }

    void Replace()
    {
        // The target is read when the hold ends, not when it begins, so the player pays for what
        // is in view at the click.
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        const Ref<GameObject> target = look ? look->HitObject() : nullptr;
        if (!target)
            return;
        // The piece is tried before the part. A piece whose item is unknown ends here and is not
        // tried as a part.
        if (const auto piece = target->GetComponentInParent<BuildingPiece>())
        {
            if (_itemsDB->TryGetItem(piece->ItemId())) // else there is no preview, and the price is lost
                Buy([=, this] { _replaceBuildingModel->ReplaceBuilding(piece); });
        }
        else if (const auto part = target->GetComponentInParent<PartBehaviour>())
            Buy([=, this] { _replaceBuildingModel->ReplaceConstruction(part); });
    }
    // Keeps its own copy of the callback, which holds the target found at the click; looking
    // elsewhere before the answer comes doesn't change what is moved.
    void Buy(const std::function<void()>& replace)
    {
        _purchasesModel->Purchase(
            purchase,
            [self = Ref(this), replace](PurchaseResult result)
            {
                // The callback reaches the model through a plain pointer to this controller, so it
                // may run only while the controller still exists.
                if (!self)
                    return;
                // Any other result moves nothing and opens the purchases view.
                if (result == PurchaseResult::Successfully)
                    replace();
                else
                    self->_viewsSystem->Show(ViewConfigID::Purchases);
            });
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<ItemsDB> _itemsDB;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<ViewsSystem> _viewsSystem;
    bool _isKeyHeld = false;
};
REGISTER_TYPE(ReplaceButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Offers the button while the player looks at a piece that was put down, and holds nothing that can be put down. In
// building mode the player must look at a village house that was placed.
class ActivateReplaceButtonViewController
    : public AliveHudController<Views::ReplaceButtonView, ViewConfigID::ReplaceButtonConfig>
{
public:
    void Enable() override
    {
        Listen(_playerEventHandler->RaycastData.OnChange, &ActivateReplaceButtonViewController::OnLook);
        // These change the answer of IsCanShow while the player goes on looking at the same
        // object, so OnLook wouldn't notice them.
        for (Event<>* const event :
             {&_buildingModeModel->BuildingEnabled, &_buildingModeModel->BuildingDisabled,
              &_hotBarModel->OnChangeEquipItem, &_replaceBuildingModel->OnReplaceBuildingActiveChanged})
            Listen(*event, &ActivateReplaceButtonViewController::UpdateViewVisible);
        // Set before the base class is enabled, so that a check made during that call already sees
        // the present target.
        _raycastObject = LookedAt();
        AliveHudController::Enable();
    }

private:
    Ref<GameObject> LookedAt() const
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        return look ? look->HitObject() : nullptr;
    }
    void OnLook()
    {
        const Ref<GameObject> target = LookedAt();
        // The ray's data can change while it still hits the same object, and then there is nothing
        // to decide anew. The new target is stored either way.
        if (target.Identity() == std::exchange(_raycastObject, target).Identity())
            return;
        UpdateViewVisible();
    }
    bool IsCanShow() const override
    {
        // The target is tested here because everything below dereferences it.
        if (!AliveHudController::IsCanShow() || !_raycastObject)
            return false;
        // Building mode has its own rule: the tutorial, the origin of the piece, a running move
        // and the held item don't count there.
        if (_buildingModeModel->BuildingActive())
            return _raycastObject->GetComponentInParent<HouseBuilding>() &&
                   _raycastObject->GetComponentInParent<PartBehaviour>(); // houses of the scene can't be moved
        return _tutorialModel->IsComplete() && IsOwnPiece(*_raycastObject) && !_replaceBuildingModel->IsMoving() &&
               !HeldPlaceable(*_hotBarModel);
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ReplaceBuildingModel> _replaceBuildingModel;
    Injected<TutorialModel> _tutorialModel;
    Ref<GameObject> _raycastObject;
};
REGISTER_TYPE(ActivateReplaceButtonViewController)
} // namespace Game::Controllers
