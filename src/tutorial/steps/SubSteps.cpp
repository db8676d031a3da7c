/*
 * Implements four small steps that larger steps enter and drop: a tap hint, fetching an item,
 * keeping a tool usable and killing a creature. Each subscribes in OnStart and then works from
 * events or the frame update. Taking an item and killing a creature end themselves through
 * TutorialNextStep, while the hint and the tool keeper run until their owner exits them. The
 * killing step shows the nesting, since it owns a tool keeper for as long as it lasts.
 */
#include "tutorial/steps/SubSteps.h"

#include "control/cursors/CursorViews.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/update/UpdateModels.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/physics/Layers.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/CoinObject.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "tutorial/Marking.h"
#include "ui/hud/HudModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokenTarget.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Tutorial
{
void TutorialStep_TapHint::OnStart()
{
    Listen(_playerEventHandler->RaycastData.OnChange, &TutorialStep_TapHint::UpdateView);
    Listen(_viewsStateModel->OnOpenPopupsChanged, &TutorialStep_TapHint::UpdateView);
    Listen(_viewsStateModel->OnOpenWindowsChanged, &TutorialStep_TapHint::UpdateView);
}

// Hides the hint whatever its state, because no handler of this step runs any more that could do
// it later.
void TutorialStep_TapHint::OnEnd()
{
    _dragItemViewModel->SetShow(false);
}

// Asks anew at each look: an object can be emptied or vanish while the player looks at it.
void TutorialStep_TapHint::UpdateView()
{
    const auto look = _playerEventHandler->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    // The order matters: the object is tested first because the condition receives it by
    // reference, and the condition runs only when no window or popup is open.
    const bool isShown = object && !_viewsStateModel->WindowOrPopupOpened() && _showTapCondition(*object);
    const Ref<Transform> button = isShown ? FindButton() : nullptr;
    // The click data is set before the hint is shown, and set again only if the button has
    // changed, so repeated looks at the same object cause no new updates.
    if (isShown && !(_dragItemViewModel->IsShow() && _dragItemViewModel->ClickPosition() == button))
        _dragItemViewModel->SetClickData(button);
    if (isShown != _dragItemViewModel->IsShow())
        _dragItemViewModel->SetShow(isShown);
}

// Takes the first extended cursor among the active views and returns its "Finger" child. With no
// such cursor the result is empty, which UpdateView passes on as a hint without a button.
Ref<Transform> TutorialStep_TapHint::FindButton() const
{
    for (const auto& [id, views] : _viewsSystem->ActiveViews())
        for (const Ref<Views::IView>& view : views)
            if (const auto cursor = dynamic_cast<Views::CursorViewExtended*>(view.Get()))
                return cursor->GetTransform().Find("Finger");
    return {};
}

void TutorialStep_TakeItem::OnStart()
{
    // The step may begin again, so time counted in an earlier run must not shorten the wait in
    // this one.
    _lostFor = 0;
    Listen(_dropItemModel->OnItemDroppedFloating, &TutorialStep_TakeItem::OnDropped);
    Listen(_worldObjectsModel->OnAdd, selectableObjectId, &TutorialStep_TakeItem::OnAdded);
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_TakeItem::CheckConditions);
    // Bags that already lie in the world were added before the subscription, so they are passed to
    // the same handler by hand.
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

// Compares the item's Name, not its Id, with _itemID. The test for an item comes first because an
// emptied pickup has none to name.
bool TutorialStep_TakeItem::IsIn(const GameObject& bag) const
{
    const auto pickup = bag.GetComponentInChildren<ItemPickup>(true);
    return pickup && pickup->IsHasItem() && pickup->ItemToAdd()->Name() == _itemID;
}

void TutorialStep_TakeItem::OnDropped(const Ref<GameObject>& bag)
{
    if (!IsIn(*bag))
        return;
    // Moved before it is marked. Only bags with the wanted item get this far, so others keep their
    // place and their timer.
    BringIntoView(*bag);
    Mark(*bag);
    if (const auto timer = bag->GetComponentInChildren<DestroyItemTimeDelay>())
        timer->RemoveComponentAndSaveIt();
}

// Moves a bag that falls beside or behind the player to a place where they can see and take it.
void TutorialStep_TakeItem::BringIntoView(GameObject& bag) const
{
    constexpr float near = 3, ahead = 1.7f; // metres
    const Transform& player = _playerEventHandler->GetTransform();
    const Vector3 hands = player.Position() + Math::Up;
    const Vector3 way = bag.GetTransform().Position() - player.Position();
    const float forward = glm::dot(way, player.Forward());
    // A bag stays where it is if it is over 3 metres away, or more than 1 metre ahead and within
    // 45 degrees of the view. For example, 2 ahead and 1 to the right stays, but 0.5 ahead and 1
    // to the right is moved.
    if (glm::length(way) > near || (forward > 1 && std::abs(glm::dot(way, player.Right())) < forward))
        return;
    const Ref<CoinObject> body = bag.GetComponentInChildren<CoinObject>();
    body->Place(BoundedDestination(hands, hands + player.Forward() * ahead, Layers::Visible, 0.2f), 0, "Other");
    // The world object keeps a position of its own, so it has to follow the body to the new place.
    bag.GetComponentInChildren<WorldObjectModel>()->SetPosition(body->attachedPosition());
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

// Runs each frame. Having the item is tested first, since IsLost looks only at the source and the
// bags and would call an item in the inventory lost.
void TutorialStep_TakeItem::CheckConditions()
{
    if (_inventoryOperationsModel->PlayerHasItem(_itemID))
        return TutorialNextStep();
    constexpr float patience = 3; // seconds; a bag may be about to fall
    // Only an unbroken loss counts: after 2 seconds lost, a single frame with a bag in reach sets
    // the time back to 0.
    _lostFor = IsLost() ? _lostFor + Time::DeltaTime() : 0;
    if (_lostFor < patience)
        return;
    // Without this reset a new bag would drop on every frame until one counted as found; now there
    // are at least 3 seconds between drops.
    _lostFor = 0;
    _dropItemModel->DropItemFloating(
        Share<SavableItem>(Models::ItemsDB::Instance().GetItem(_itemID), 1),
        _playerEventHandler->GetTransform().TransformPoint({0, 0.5f, 1.5f}), false, false);
}

bool TutorialStep_TakeItem::IsLost() const
{
    constexpr float deepest = -1; // metres; bags deeper in the sea are out of reach
    const auto bags = _worldObjectsModel->SaveableObjectModels.find(selectableObjectId);
    // An empty _hasSource means that there is no other source. A bag at height -0.5 counts as in
    // reach, one at -1.5 doesn't, and no entry for this kind of object means no bags at all.
    return !(_hasSource && _hasSource()) &&
           (bags == _worldObjectsModel->SaveableObjectModels.end() ||
            std::ranges::none_of(
                bags->second, [this](const Ref<WorldObjectModel>& bag)
                { return bag && bag->GetTransform().Position().y > deepest && IsIn(bag->GetGameObject()); }));
}

void TutorialStep_KeepTool::OnStart()
{
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_KeepTool::Check);
    Check();
}

void TutorialStep_KeepTool::Equip()
{
    _inventoryOperationsModel->TryEquipItem(_tool);
}

void TutorialStep_KeepTool::Check()
{
    if (_playerHealthModel->IsDead() || _viewsStateModel->WindowOrPopupOpened()) // a window may be moving the tool
        return;
    const ItemData& tool = Models::ItemsDB::Instance().GetItem(_tool);
    bool isThere = false;
    for (ItemsContainer* const container : {&_hotBarModel->ItemsContainer(), &_inventoryModel->ItemsContainer()})
        for (const auto& cell : container->Cells())
        {
            if (!cell->IsHasItem() || cell->Item()->Id != tool.Id)
                continue;
            // A broken tool counts as present, too, because it is replaced in its own cell below
            // and Give must not add a second one.
            isThere = true;
            if (!cell->Item()->IsBroken())
                continue;
            cell->SetItem(Share<SavableItem>(tool, 1));
            Equip();
        }
    if (!isThere)
        Give(tool);
    else if (_hotBarModel->EquipCellId() == Models::HotBarModel::HandCellId) // after a death, or by the mouse's wheel
        Equip();
}

void TutorialStep_KeepTool::Give(const ItemData& tool)
{
    if (_inventoryOperationsModel->CanAddItemToPlayer(tool, 1))
        _inventoryOperationsModel->AddItemToPlayer(_tool, 1);
    else
    {
        CellModel& cell = _hotBarModel->ItemsContainer().GetCell(Models::HotBarModel::HandCellId + 1);
        // The old item is held before the cell is overwritten, so that it can be dropped into the
        // world instead of being lost.
        const std::shared_ptr<SavableItem> other = cell.Item();
        cell.SetItem(Share<SavableItem>(tool, 1));
        _dropItemModel->DropItem(other, {}, true);
    }
    Equip();
}

TutorialStep_KillEnemy::TutorialStep_KillEnemy(const Ref<GameObject>& enemy, LocalizationKeyID message)
    : _enemy(enemy),
      _message(message)
{
}

void TutorialStep_KillEnemy::OnStart()
{
    // Subscribed even without an enemy: the next update then finds no health model and completes
    // the step, so OnStart itself never does.
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_KillEnemy::CheckConditions);
    ShowTaskMessage(true, _message);
    if (!_enemy)
        return;
    _stepKeepTool = NewSubStep<TutorialStep_KeepTool>({}, "tool_hook"); // bare hands won't catch a rabbit
    _stepKeepTool->Enter();
    _enemy->SetActive(true); // the creature may be switched off until now
    _healthModel = _enemy->GetComponentInChildren<Models::EnemyHealthModel>(true);
    _token = _enemy->GetComponentInChildren<TokenTarget>(true);
    if (_token)
        _token->SetEnabled(true);
}

void TutorialStep_KillEnemy::OnEnd()
{
    // Does nothing if OnStart found no enemy and so made no tool keeper.
    Drop(_stepKeepTool);
    ShowTaskMessage(false);
    if (_token)
        _token->SetEnabled(false);
}

void TutorialStep_KillEnemy::CheckConditions()
{
    if (!_healthModel || _healthModel->IsDead())
        TutorialNextStep();
}
} // namespace Game::Tutorial
