#include "vitals/consumption/PlayerConsumeModel.h"

#include "core/controllers/ProcessController.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/ItemsContainer.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/consumption/ItemUse.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/PlayerFoodModel.h"
#include "vitals/PlayerHealthModel.h"
#include "vitals/PlayerWaterModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerConsumeModel, Order::Model)
REGISTER_TYPE(ApplyItemModel, Order::Model)

bool PlayerConsumeModel::IsConsumed(const ItemsContainer& container, int cellId) const
{
    return IsInProgress() && _container.Get() == &container && _cellId == cellId;
}

void PlayerConsumeModel::StartConsume(float timeConsume, Ref<ItemsContainer> container, int cellId)
{
    if (timeConsume <= 0 || cellId < 0)
        throw std::out_of_range("nothing is consumed in no time or from no cell");
    _item = Share<SavableItem>(*container->GetItem(cellId));
    _startTime = _remainingTime = timeConsume;
    _container = container;
    _cellId = cellId;
    _onStartConsume.Invoke(container);
    OnStartConsumeProcess();
}

void PlayerConsumeModel::ConsumeProcess(float deltaTime)
{
    _remainingTime -= deltaTime;
    _onUpdateConsume.Invoke(_container);
    if (_remainingTime > 0)
        return;
    _remainingTime = 0;
    EndConsume();
}

void PlayerConsumeModel::EndConsume()
{
    _onEndConsume.Invoke(_container);
    OnEndConsumeProcess();
    _item = nullptr;
    _container = nullptr;
    _cellId = -1;
}

void ApplyItemModel::ApplyItem(ItemsContainer& container, CellModel& cell)
{
    OnPreApplyItem(container, cell);
    OnApplyItem(container, cell);
}
} // namespace Game::Models

namespace Game
{
using namespace Models;

void UseItem(ItemsContainer& container, CellModel& cell)
{
    const std::shared_ptr<SavableItem> item = cell.Item();
    const auto models = Core::ModelsSystem::Instance();
    const auto amount = [&](std::string_view name)
    {
        const ItemProperty::Value* const value = item->GetProperty(name);
        return value ? static_cast<float>(value->Int.Current) : 0;
    };
    const auto number = [&](std::string_view name)
    {
        const ItemProperty::Value* const value = item->GetProperty(name);
        return value ? value->Float.Current : 0;
    };
    const float time = number("ConsumeTime");

    if (item->HasProperty("PoisonDamage") && item->HasProperty("PoisonTime"))
        models->Get<PlayerPoisonDamagerModel>()->AddPoison(number("PoisonTime"), number("PoisonDamage"));
    if (item->HasProperty("Antidote"))
        models->Get<PlayerPoisonDamagerModel>()->AddAntidote();
    if (const float health = amount("Health Change"); item->HasProperty("Health Change"))
        models->Get<PlayerHealProcessModel>()->AddHeal(
            time, health, models->Get<PlayerHealthModel>()->HealthMax() < health);
    if (const float food = amount("Hunger Change"); item->HasProperty("Hunger Change"))
        models->Get<PlayerEatProcessModel>()->AddEat(time, food, models->Get<PlayerFoodModel>()->FoodMax() < food);
    if (const float water = amount("Thirst Change"); item->HasProperty("Thirst Change"))
        models->Get<PlayerDrinkProcessModel>()->AddDrink(
            time, water, models->Get<PlayerWaterModel>()->WaterMax() < water);
    if (time > 0)
        models->Get<PlayerConsumeModel>()->StartConsume(time, container, cell.Id);
    if (item->HasProperty("StopBleeding"))
        models->Get<PlayerBleedingDamagerModel>()->SetBleeding(false);

    if (ItemProperty::Value* const sips = item->GetProperty("Sips"))
    {
        --sips->Int.Current;
        item->SetProperty(*sips);
        if (sips->Int.Current > 0)
            return;
    }
    container.RemoveItemsFromCell(cell.Id, 1);
}
} // namespace Game

namespace Game::Controllers
{
// Goes on while the game stands still.
class PlayerConsumeController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        _playerConsumeModel->OnStartConsumeProcess.Add(this, &PlayerConsumeController::Begin);
        _playerConsumeModel->OnEndConsumeProcess.Add(this, &PlayerConsumeController::End);
        SetProcessing(_playerConsumeModel->IsInProgress());
    }
    void Disable() override
    {
        _playerConsumeModel.Remove(&PlayerConsumeModel::OnStartConsumeProcess, this, &PlayerConsumeController::Begin);
        _playerConsumeModel.Remove(&PlayerConsumeModel::OnEndConsumeProcess, this, &PlayerConsumeController::End);
        SetProcessing(false);
    }

private:
    void Begin() { SetProcessing(true); }
    void End() { SetProcessing(false); }
    void Process() override { _playerConsumeModel->ConsumeProcess(_unscaledTimeModel->DeltaTime()); }

    Injected<PlayerConsumeModel> _playerConsumeModel;
    Injected<GameUnscaledTimeModel> _unscaledTimeModel;
};
REGISTER_TYPE(PlayerConsumeController)

class ApplyItemController : public Core::Controllers::Controller
{
public:
    void Enable() override { _applyItemModel->OnApplyItem.Add(this, &ApplyItemController::Apply); }
    void Disable() override { _applyItemModel.Remove(&ApplyItemModel::OnApplyItem, this, &ApplyItemController::Apply); }

private:
    void Apply(ItemsContainer& container, CellModel& cell)
    {
        const std::shared_ptr<SavableItem> item = cell.Item();
        UseItem(container, cell);
        if (const ItemProperty::Value* const sound = item->GetProperty("Consume Sound"))
            AudioSystem::Instance()->PlayOnce(sound->AudioID);
    }

    Injected<ApplyItemModel> _applyItemModel;
};
REGISTER_TYPE(ApplyItemController)
} // namespace Game::Controllers
