#include "tutorial/steps/SubSteps.h"

#include "control/player/PlayerEventHandler.h"
#include "core/update/UpdateModels.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/time/Time.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "tutorial/Marking.h"
#include "ui/hud/HudModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/markers/TokenTarget.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Tutorial
{
void TutorialStep_TapHint::OnStart()
{
    Listen(_playerEventHandler->RaycastData.OnChange, &TutorialStep_TapHint::OnLook);
    Listen(_viewsStateModel->OnOpenPopupsChanged, &TutorialStep_TapHint::UpdateView);
    Listen(_viewsStateModel->OnOpenWindowsChanged, &TutorialStep_TapHint::UpdateView);
}

void TutorialStep_TapHint::OnEnd()
{
    _lastObject = nullptr;
    _dragItemViewModel->SetShow(false);
}

void TutorialStep_TapHint::OnLook()
{
    const auto look = _playerEventHandler->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    if (object == _lastObject)
        return;
    _lastObject = object;
    UpdateView();
}

void TutorialStep_TapHint::UpdateView()
{
    const bool isShown =
        _showTapCondition && !_viewsStateModel->WindowOrPopupOpened() && _lastObject && _showTapCondition(*_lastObject);
    if (isShown)
        _dragItemViewModel->SetClickData(nullptr);
    _dragItemViewModel->SetShow(isShown);
}

void TutorialStep_TakeItem::OnStart()
{
    _lostFor = 0;
    Listen(_dropItemModel->OnItemDroppedFloating, &TutorialStep_TakeItem::OnDropped);
    Listen(_worldObjectsModel->OnAdd, selectableObjectId, &TutorialStep_TakeItem::OnAdded);
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_TakeItem::CheckConditions);
    const auto bags = _worldObjectsModel->SaveableObjectModels.find(selectableObjectId);
    if (bags != _worldObjectsModel->SaveableObjectModels.end())
        for (const Ref<WorldObjectModel>& bag : bags->second)
            OnAdded(bag);
}

void TutorialStep_TakeItem::OnEnd()
{
    const auto bags = _worldObjectsModel->SaveableObjectModels.find(selectableObjectId);
    if (bags == _worldObjectsModel->SaveableObjectModels.end())
        return;
    for (const Ref<WorldObjectModel>& bag : bags->second)
        if (bag && IsIn(bag->GetGameObject()))
            RemoveMarker(bag->GetGameObject());
}

bool TutorialStep_TakeItem::IsIn(const GameObject& bag) const
{
    const auto pickup = bag.GetComponentInChildren<ItemPickup>(true);
    return pickup && pickup->IsHasItem() && pickup->ItemToAdd()->Name() == _itemID;
}

void TutorialStep_TakeItem::OnDropped(const Ref<GameObject>& bag)
{
    if (!IsIn(*bag))
        return;
    Mark(*bag);
    if (const auto timer = bag->GetComponentInChildren<DestroyItemTimeDelay>())
        timer->RemoveComponentAndSaveIt();
}

void TutorialStep_TakeItem::OnAdded(Ref<WorldObjectModel> bag)
{
    if (bag && IsIn(bag->GetGameObject()))
        Mark(bag->GetGameObject());
}

void TutorialStep_TakeItem::Mark(GameObject& bag)
{
    GiveMarker(bag, _tokenConfigID);
}

void TutorialStep_TakeItem::CheckConditions()
{
    if (_inventoryOperationsModel->PlayerHasItem(_itemID))
        return TutorialNextStep();
    constexpr float patience = 3; // a bag may still be about to fall
    _lostFor = IsLost() ? _lostFor + Time::DeltaTime() : 0;
    if (_lostFor < patience)
        return;
    _lostFor = 0;
    _dropItemModel->DropItemFloating(
        Share<SavableItem>(Models::ItemsDB::Instance().GetItem(_itemID), 1),
        _playerEventHandler->GetTransform().TransformPoint({0, 0.5f, 1.5f}), false, false);
}

bool TutorialStep_TakeItem::IsLost() const
{
    constexpr float deepest = -1; // metres; what lies deeper in the sea is out of reach
    const auto bags = _worldObjectsModel->SaveableObjectModels.find(selectableObjectId);
    return !(_hasSource && _hasSource()) &&
           (bags == _worldObjectsModel->SaveableObjectModels.end() ||
            std::ranges::none_of(
                bags->second, [this](const Ref<WorldObjectModel>& bag)
                { return bag && bag->GetTransform().Position().y > deepest && IsIn(bag->GetGameObject()); }));
}

TutorialStep_KillEnemy::TutorialStep_KillEnemy(const Ref<GameObject>& enemy, LocalizationKeyID message)
    : _enemy(enemy),
      _message(message)
{
}

void TutorialStep_KillEnemy::OnStart()
{
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_KillEnemy::CheckConditions);
    Listen(_playerDeathModel->OnRevival, &TutorialStep_KillEnemy::GiveWeapon);
    ShowTaskMessage(true, _message);
    if (!_enemy)
        return;
    GiveWeapon();
    _enemy->SetActive(true); // it may only come by that
    _healthModel = _enemy->GetComponentInChildren<Models::EnemyHealthModel>(true);
    _token = _enemy->GetComponentInChildren<TokenTarget>(true);
    if (_token)
        _token->SetEnabled(true);
}

void TutorialStep_KillEnemy::OnEnd()
{
    ShowTaskMessage(false);
    if (_token)
        _token->SetEnabled(false);
}

// The tools of the dead lie in their tomb, and nobody catches a rabbit with bare hands.
void TutorialStep_KillEnemy::GiveWeapon()
{
    constexpr const char* weapon = "tool_hook";
    if (_inventoryOperationsModel->PlayerHasItem(weapon))
        return;
    EnsureEnoughItem(weapon, 1);
    _inventoryOperationsModel->TryEquipItem(weapon);
}

void TutorialStep_KillEnemy::CheckConditions()
{
    if (!_healthModel || _healthModel->IsDead())
        TutorialNextStep();
}
} // namespace Game::Tutorial
