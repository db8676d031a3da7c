#include "tutorial/steps/HuntingSteps.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/EnemyID.h"
#include "core/ids/PurchaseID.h"
#include "core/update/UpdateModels.h"
#include "crafting/stations/Stations.h"
#include "crafting/stations/StationViews.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/Marking.h"
#include "tutorial/SimpleTutorialController.h"
#include "vitals/consumption/ApplyItemModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "world/markers/TokenTarget.h"

namespace Game::Tutorial
{
using AI::Arborix::EnemyDamageReciver;
using Models::CellInfo;

namespace
{
// Any meat will do.
constexpr std::array rawMeat{TutorialStep_CookMeat::k_rawMeatName, "food_meat_pork_raw", "food_meat_bear_raw"};
constexpr auto& cookedMeat = Models::ApplyItemModel::RoastMeat;

std::optional<CellInfo> FindIn(ContainerID id, const ItemsContainer& cells, std::span<const char* const> items)
{
    for (const char* const name : items)
    {
        const int item = Models::ItemsDB::Instance().GetItem(name).Id;
        for (int i = 0; i < cells.CountCells(); ++i)
            if (cells.IsHasItemInCell(i, item))
                return CellInfo{id, i};
    }
    return {};
}

constexpr int prey = 10, spentPrey = 24; // kinds of markers

void LetTire(const EnemyDamageReciver& rabbit)
{
    const auto tree = rabbit.GetComponent<BehaviourTree>();
    tree->SetVariable("Tires", true);
    tree->SetVariable("Breath", 3.0f);
    tree->SetVariable("TiredSpeed", 1.2f);
}
} // namespace

void TutorialStep_HuntRabbit::OnStart()
{
    const auto places = SimpleTutorialController::Find();
    Listen(_enemiesModel->OnTargetKillEnemy, &TutorialStep_HuntRabbit::OnKill);
    SetState(NewSubStep<TutorialStep_KillEnemy>(
        [this] { StartTakeTask(); }, places ? places->Rabbit() : nullptr, LocalizationKeyID::Tutorial_Kill_Rabbit));
    _ownMark = places ? places->Rabbit()->GetComponentInChildren<TokenTarget>(true) : nullptr;
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_HuntRabbit::MarkNearest);
}

// Before the step that leads to the lesson's own rabbit ends, which takes its mark away.
void TutorialStep_HuntRabbit::StopMarking()
{
    if (std::exchange(_ownMark, nullptr) && _marked)
        RemoveMarker(std::exchange(_marked, nullptr)->GetGameObject());
}

void TutorialStep_HuntRabbit::OnEnd()
{
    StopMarking();
    TutorialStep_SubStates_Teamplate::OnEnd();
}

void TutorialStep_HuntRabbit::MarkNearest()
{
    constexpr double pause = 0.5;    // seconds
    constexpr float lost = 25;       // metres; until then he hunts the marked one, whatever else runs by
    constexpr float muchNearer = 12; // metres
    if (!_ownMark || Time::Now() < _nextLook)
        return;
    _nextLook = Time::Now() + pause;
    const auto isAlive = [](const Component& rabbit)
    { return rabbit.IsActiveAndEnabled() && !rabbit.GetComponent<Models::EnemyHealthModel>()->IsDead(); };
    if (!_marked || !isAlive(*_marked))
        Mark(nullptr);
    const Vector3 place = _playerEventHandler->GetTransform().Position();
    const auto wayTo = [&](const Component& rabbit) { return glm::distance(rabbit.GetTransform().Position(), place); };
    const float present = _marked ? wayTo(*_marked) : wayTo(*_ownMark);
    float shortest = present - muchNearer;
    Ref<EnemyDamageReciver> nearest;
    const auto isOwn = [&](const Component& rabbit)
    { return _ownMark->GetTransform().IsChildOf(rabbit.GetTransform()); };
    for (const auto& rabbit : Application::Current().Scenes().FindObjectsOfType<EnemyDamageReciver>())
    {
        if (rabbit->EnemyID() != EnemyID::rabbit || !isAlive(*rabbit))
            continue;
        if (!isOwn(*rabbit)) // that one tires anyway
            LetTire(*rabbit);
        if (present > lost && wayTo(*rabbit) < shortest)
        {
            shortest = wayTo(*rabbit);
            nearest = rabbit;
        }
    }
    if (nearest)
        Mark(isOwn(*nearest) ? nullptr : nearest);
    if (const Ref<TokenTarget> mark = _marked ? _marked->GetComponent<TokenTarget>() : _ownMark)
        mark->SetLooks(IsSpent(*mark) ? spentPrey : prey);
}

void TutorialStep_HuntRabbit::Mark(const Ref<EnemyDamageReciver>& rabbit)
{
    if (_marked)
        RemoveMarker(_marked->GetGameObject());
    _marked = rabbit;
    if (_ownMark)
        _ownMark->SetEnabled(!rabbit);
    if (rabbit)
        GiveMarker(rabbit->GetGameObject(), prey);
}

void TutorialStep_HuntRabbit::OnKill(Ref<Target>, EnemyID enemy)
{
    if (enemy == EnemyID::rabbit)
        StartTakeTask();
}

void TutorialStep_HuntRabbit::StartTakeTask()
{
    StopMarking();
    _enemiesModel->OnTargetKillEnemy.Remove(this, &TutorialStep_HuntRabbit::OnKill);
    SetState(NewSubStep<TutorialStep_TakeItem>([this] { TutorialNextStep(); }, targetItemID, tokenConfigID));
    ShowTaskMessage(true, LocalizationKeyID::Tutorial_Take_Loot);
}

void TutorialStep_CookMeat::OnStart()
{
    using Self = TutorialStep_CookMeat;
    const auto places = SimpleTutorialController::Find();
    _firePlace = places ? places->FirePlace() : nullptr;
    _campFire = _firePlace ? _firePlace->GetComponentInChildren<CampFireModel>(true) : nullptr;
    if (!_campFire)
        return TutorialNextStep();
    constexpr int tokenConfigId = 14; // a fire
    GiveMarker(*_firePlace, tokenConfigId);
    _situation.reset();
    _hasCooked = false;
    _stepTapHint = NewSubStep<TutorialStep_TapHint>(
        {},
        [this](GameObject& object) { return _campFire && object.GetComponentInParent<CampFireModel>() == _campFire; });
    Listen(_campFireViewModel->OnShowChanged, &Self::CheckLater);
    Listen(_campFireViewModel->OnIsHasDragChanged, &Self::CheckLater);
    Listen(_campFire->OnChangeFireState, &Self::CheckLater);
    Listen(_campFire->OnStartBoost, &Self::CheckLater);
    Listen(_campFire->OnEndBoost, &Self::CheckLater);
    Listen(_campFire->OnCook, &Self::OnCook);
    for (ItemsContainer* const container :
         {&_campFire->ItemsContainer(), &_hotBarModel->ItemsContainer(), &_inventoryModel->ItemsContainer()})
        Listen(container->OnChangeCell, &Self::OnCellChanged);
    Listen(_playerFoodModel->OnChangeFood, &Self::CheckLater);
    Listen(_applyItemModel->OnPreApplyItem, &Self::OnPreApplyItem);
    Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate);
    CheckState();
}

void TutorialStep_CookMeat::OnEnd()
{
    if (_firePlace)
        RemoveMarker(*_firePlace);
    UndoModifications();
    Drop(_stepTapHint);
}

void TutorialStep_CookMeat::OnPreApplyItem(ItemsContainer&, CellModel& cell)
{
    if (cell.IsHasItem() && std::ranges::count(cookedMeat, cell.Item()->Name()) != 0)
        TutorialNextStep();
}

// Waits for the end of a drag, and handles all the changes of a frame together.
void TutorialStep_CookMeat::OnUpdate()
{
    if (_campFireViewModel->IsHasDrag() || !std::exchange(_isChanged, false))
        return;
    CheckState();
    _isChanged = false;
}

const ItemData& TutorialStep_CookMeat::Meal() const
{
    for (const char* const& name : cookedMeat)
        if (FindOnFire({&name, 1}))
            return Models::ItemsDB::Instance().GetItem(name);
    for (const char* const& name : cookedMeat)
        if (FindAtPlayer({&name, 1}))
            return Models::ItemsDB::Instance().GetItem(name);
    return Models::ItemsDB::Instance().GetItem(k_coockedMeatName);
}

// A full player would waste the meal, so he only has to take it from the fire.
bool TutorialStep_CookMeat::HasToEat() const
{
    const ItemData& meat = Meal();
    const auto gain = static_cast<float>(meat.GetProperty(ItemProperty::Name::HungerChange)->Int.Default);
    const bool isHungry = _playerFoodModel->FoodMax() - _playerFoodModel->FoodCurrent() >= gain / 2;
    return isHungry || !_inventoryOperationsModel->CanAddItemToPlayer(meat, 1);
}

TutorialStep_CookMeat::Situation TutorialStep_CookMeat::Look() const
{
    using enum LocalizationKeyID;
    const bool isOpen = _campFireViewModel->IsShow() && _campFiresModel->ActiveStation == _campFire;
    const auto isDone = FindOnFire(cookedMeat);
    if (const auto meal = isDone ? isDone : FindAtPlayer(cookedMeat); meal && HasToEat())
        return {Tutorial_Eat_Meat, isOpen, meal};
    if (isDone)
        return {Tutorial_Take_Loot, isOpen, isDone, FindRoom()};
    const bool isRawOnFire = FindOnFire(rawMeat).has_value();
    if (!isOpen)
        return {isRawOnFire && _campFire->IsFire() ? Tutorial_Wait : Tutorial_Use_Campfire};
    if (!isRawOnFire)
        return {Tutorial_Meat_Campfire, isOpen, FindAtPlayer(rawMeat)};
    if (!_campFire->IsFire())
        return {Tutorial_TurnOn_Fire, isOpen};
    return {_campFire->IsBoost() ? Tutorial_Wait : Tutorial_SpeedUp_Process, isOpen};
}

void TutorialStep_CookMeat::CheckState()
{
    using enum LocalizationKeyID;
    _hasCooked |= FindOnFire(cookedMeat).has_value();
    if (_hasCooked && !FindOnFire(cookedMeat) && FindAtPlayer(cookedMeat) && !HasToEat())
        return TutorialNextStep();
    const Situation situation = Look();
    if (_situation == situation)
        return;
    _situation = situation;
    // Whoever waits may do whatever he likes meanwhile, such as put more meat on the fire.
    _tutorialSimpleDarkViewModel->SetShow(situation.isOpen && situation.task != Tutorial_SpeedUp_Process);
    RemoveTutorialHilights();
    ShowTaskMessage(true, situation.task);
    // What is done doesn't burn while the player finds out how to take it.
    _campFire->BlockCoockingOnFire = situation.task != Tutorial_Wait && situation.task != Tutorial_SpeedUp_Process;
    if (!situation.isOpen)
        return _stepTapHint->Enter();
    _stepTapHint->Exit();
    switch (situation.task)
    {
    case Tutorial_Eat_Meat:
        _campFireViewModel->SelectCell(situation.cell->containerID, situation.cell->cellId);
        _campFireViewModel->HighlightCell(situation.cell->containerID, situation.cell->cellId);
        return Light(_campFireViewModel->GetApplyButton());
    case Tutorial_Take_Loot:
        return ShowDrag(*situation.cell, situation.room);
    case Tutorial_Meat_Campfire:
        return BringMeat();
    case Tutorial_TurnOn_Fire:
        EnsureFuel();
        return Light(_campFireViewModel->GetSwitchFireModeButton());
    case Tutorial_SpeedUp_Process:
        EnsureFuel();
        EnsureEnoughCoins(PriceOfBoost());
        Light(_campFireViewModel->GetBoostsButton());
        break;
    default: // nothing to press
        break;
    }
    _campFireViewModel->RemoveSelectCell(); // the window shouldn't offer to eat the raw meat
    _campFireViewModel->RemoveHighlightCell();
}

std::optional<CellInfo> TutorialStep_CookMeat::FindOnFire(Names items) const
{
    return FindIn(ContainerID::CampFire, _campFire->ItemsContainer(), items);
}

std::optional<CellInfo> TutorialStep_CookMeat::FindAtPlayer(Names items) const
{
    const auto inHotBar = FindIn(ContainerID::HotBar, _hotBarModel->ItemsContainer(), items);
    return inHotBar ? inHotBar : FindIn(ContainerID::Inventory, _inventoryModel->ItemsContainer(), items);
}

// There is some, as the player would have to eat the meat otherwise: at least beside more of it.
CellInfo TutorialStep_CookMeat::FindRoom() const
{
    if (const Ref<CellModel> empty = _inventoryModel->ItemsContainer().GetEmptyCell())
        return {ContainerID::Inventory, empty->Id};
    if (const Ref<CellModel> empty = _hotBarModel->ItemsContainer().GetEmptyCell())
        return {ContainerID::HotBar, empty->Id};
    const char* const meal = Meal().Name.c_str();
    return FindAtPlayer({&meal, 1}).value_or(CellInfo());
}

void TutorialStep_CookMeat::BringMeat()
{
    ItemsContainer& fire = _campFire->ItemsContainer();
    const ItemData& meat = Models::ItemsDB::Instance().GetItem(k_rawMeatName);
    if (!FindAtPlayer(rawMeat) && !_inventoryOperationsModel->CanAddItemToPlayer(meat, k_requiaredRawMeatCount))
    {
        // The player has no room for it. If the fire has none either, the next change tries again.
        const bool hasRoom = fire.AddItems(meat.Id, k_requiaredRawMeatCount) == 0;
        _situation.reset();
        if (hasRoom)
            CheckState();
        return;
    }
    if (!FindAtPlayer(rawMeat))
        EnsureEnoughItem(k_rawMeatName, k_requiaredRawMeatCount);
    const auto from = FindAtPlayer(rawMeat);
    if (!from)
        return _tutorialSimpleDarkViewModel->SetShow(false);
    _situation->cell = from; // the player may lose this one, too
    const Ref<CellModel> empty = fire.GetEmptyCell();
    ShowDrag(*from, {ContainerID::CampFire, empty ? empty->Id : 2});
}

void TutorialStep_CookMeat::ShowDrag(CellInfo from, CellInfo to)
{
    _tutorialSimpleDarkViewModel->PlayAnimation();
    _campFireViewModel->TutorialHilightCell(from.containerID, from.cellId);
    _campFireViewModel->TutorialHilightCell(to.containerID, to.cellId);
    _campFireViewModel->SelectCell(from.containerID, from.cellId);
    _campFireViewModel->HighlightCell(from.containerID, from.cellId);
    _campFireViewModel->DoTutorialDragAnimation(from, to);
}

// Without wood the fire would go out at once.
void TutorialStep_CookMeat::EnsureFuel()
{
    constexpr float enough = 60;
    if (_campFire->FuelAmount() < enough)
        _campFire->SetFuelAmount(enough);
}

int TutorialStep_CookMeat::PriceOfBoost() const
{
    const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(PurchaseID::CampFireBoostGold);
    constexpr int priceForBoost = 10; // at least
    return std::max(priceForBoost, price ? price->CoinCost() : 0);
}

void TutorialStep_CookMeat::Light(const Ref<GameObject>& button)
{
    _litButton = button;
    TutorialHilightAndAnimation::Set(button, true);
}

void TutorialStep_CookMeat::RemoveTutorialHilights()
{
    TutorialHilightAndAnimation::Set(std::exchange(_litButton, nullptr), false);
    _campFireViewModel->RemoveAllTutorialCellsHilight();
    _campFireViewModel->StopTutorialDragAnimation();
}

void TutorialStep_CookMeat::UndoModifications()
{
    if (_campFire)
        _campFire->BlockCoockingOnFire = false;
    _tutorialSimpleDarkViewModel->SetShow(false);
    RemoveTutorialHilights();
    ShowTaskMessage(false);
}
} // namespace Game::Tutorial
