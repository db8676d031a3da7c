#include "base/building/ReplaceButton.h"

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/Hindrance.h"
#include "base/framework/PartBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "base/placement/PlacementModel.h"
#include "base/village/HouseBuilding.h"
#include "control/cursors/KeySign.h"
#include "control/input/PlayerInput.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/Dangers.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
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

void ReplaceButtonView::SetName(std::string_view name)
{
    _nameText->SetText(name);
    _nameText->GetGameObject().SetActive(!name.empty());
}

void ReplaceButtonView::Press()
{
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
    const auto fill = static_cast<float>(Time::Now() - _startFillTime) / _fillTime;
    _fillImage->SetFillAmount(fill);
    if (fill < 1)
        return;
    Release();
    OnClick();
}

void ReplaceButtonView::Describe(Fields& fields)
{
    fields("fillImage", _fillImage);
    fields("priceText", _priceText);
    fields("nameText", _nameText);
    fields("fillTime", _fillTime);
}

void ReplaceButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Press", &ReplaceButtonView::Press);
    list("Release", &ReplaceButtonView::Release);
}

// The thing that would be moved is named and has an outline.
class ReplaceButtonViewController : public ViewControllerBase<ReplaceButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &ReplaceButtonViewController::Replace);
        Listen(_gameUpdateModel->OnUpdate, &ReplaceButtonViewController::OnUpdate);
        const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(purchase);
        View()->SetPriceText(std::to_string(price->CoinCost()));
        _isShown = true;
        ShowThing();
    }
    void Hide() override
    {
        _isShown = false;
        _outline.Show({});
        _object = nullptr;
    }

private:
    static constexpr PurchaseID purchase = PurchaseID::ReplaceBuildingGold;

    void OnUpdate()
    {
        if (!_isShown) // it was hidden in this very frame
            return;
        ShowThing();
        ReadKeys();
    }
    // The button and the key that uses things mean the same one, though he may look past it at another.
    Ref<Collider> FindThing() const
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        const Ref<Collider> seen = look ? look->HitInfo().collider : nullptr;
        const auto sign = SceneManager::Current().FindObjectOfType<KeySign>();
        const Ref<Collider> used = sign ? sign->Thing() : nullptr;
        return used && seen && IsOwnPiece(seen->GetGameObject()) && IsOwnPiece(used->GetGameObject()) ? used : seen;
    }
    void ShowThing()
    {
        const Ref<Collider> thing = FindThing();
        if (!thing || thing == _outline.Thing())
            return;
        _outline.Show(thing);
        const auto object = thing->GetGameObject().GetComponentInParent<WorldObjectModel>();
        if (object == std::exchange(_object, object))
            return;
        const LocalizationKeyID name = NameInTheWay(*thing);
        View()->SetName(name == LocalizationKeyID::None ? "" : _localizationModel->GetString(name));
        View()->Release(); // he held the key for another one
    }
    void ReadKeys()
    {
        if (const bool isHeld = PlayerInput::Instance()->RotateHeld(); isHeld != std::exchange(_isKeyHeld, isHeld))
            isHeld ? View()->Press() : View()->Release();
    }

    void Replace()
    {
        const Ref<Collider> thing = _outline.Thing();
        if (!thing)
            return;
        const GameObject& target = thing->GetGameObject();
        if (const auto piece = target.GetComponentInParent<BuildingPiece>())
        {
            if (_itemsDB->TryGetItem(piece->ItemId())) // else there is no preview, and the price is lost
                Buy([=, this] { _replaceBuildingModel->ReplaceBuilding(piece); });
        }
        else if (const auto part = target.GetComponentInParent<PartBehaviour>())
            Buy([=, this] { _replaceBuildingModel->ReplaceConstruction(part); });
    }
    void Buy(const std::function<void()>& replace)
    {
        _purchasesModel->Purchase(
            purchase,
            [self = Ref(this), replace](PurchaseResult result)
            {
                if (!self)
                    return;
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
    Injected<LocalizationModel> _localizationModel;
    HindranceMark _outline{1}; // looks like that of things to use; also around a door in its frame
    Ref<WorldObjectModel> _object;
    bool _isKeyHeld = false, _isShown = false;
};
REGISTER_TYPE(ReplaceButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Offers the button while the player looks at a piece that he has put down, holds nothing that can be put down, and has
// no enemy to think of. In building mode the player must look at a village house that was placed.
class ActivateReplaceButtonViewController
    : public AliveHudController<Views::ReplaceButtonView, ViewConfigID::ReplaceButtonConfig>
{
public:
    void Enable() override
    {
        Listen(_playerEventHandler->RaycastData.OnChange, &ActivateReplaceButtonViewController::OnLook);
        for (Event<>* const event :
             {&_buildingModeModel->BuildingEnabled, &_buildingModeModel->BuildingDisabled,
              &_hotBarModel->OnChangeEquipItem, &_replaceBuildingModel->OnReplaceBuildingActiveChanged})
            Listen(*event, &ActivateReplaceButtonViewController::UpdateViewVisible);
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
        if (target.Identity() == std::exchange(_raycastObject, target).Identity())
            return;
        UpdateViewVisible();
    }
    bool IsCanShow() const override
    {
        if (!AliveHudController::IsCanShow() || !_raycastObject)
            return false;
        if (_buildingModeModel->BuildingActive())
            return _raycastObject->GetComponentInParent<HouseBuilding>() &&
                   _raycastObject->GetComponentInParent<PartBehaviour>(); // houses of the scene can't be moved
        return _tutorialModel->IsComplete() && IsOwnPiece(*_raycastObject) &&
               !_replaceBuildingModel->BuildingReplaceActive() && !HeldPlaceable(*_hotBarModel) &&
               !IsAnEnemyNear(_playerEventHandler->GetTransform().Position());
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
