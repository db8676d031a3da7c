/*
 * Runs one timed act of consuming, from StartConsume through ConsumeProcess to EndConsume. The
 * model holds the state and sends the events; the controller below only feeds it time, and is
 * switched on and off by the model's own start and end events.
 */
#include "vitals/consumption/PlayerConsumeModel.h"

#include "core/controllers/ProcessController.h"
#include "core/Order.h"
#include "items/containers/ItemsContainer.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerConsumeModel, Order::Model)

bool PlayerConsumeModel::IsConsumed(const ItemsContainer& container, int cellId) const
{
    return IsInProgress() && _container.Get() == &container && _cellId == cellId;
}

void PlayerConsumeModel::StartConsume(float timeConsume, Ref<ItemsContainer> container, int cellId)
{
    if (timeConsume <= 0 || container->IsEmptyCell(cellId))
        throw std::out_of_range("nothing is consumed in no time or from an empty cell");
    _item = Share<SavableItem>(*container->GetItem(cellId));
    _startTime = _remainingTime = timeConsume;
    _container = container;
    _cellId = cellId;
    // The state is complete before the first event, so a listener can already read the item, the
    // cell and the times.
    _onStartConsume.Invoke(container);
    OnStartConsumeProcess();
}

void PlayerConsumeModel::ConsumeProcess(float deltaTime)
{
    // Stops at exactly 0, because IsCanConsume compares with 0: with 0.02 left and a step of 0.05
    // the result is 0, not -0.03. Listeners get this last update too, and then the end.
    _remainingTime = std::max(_remainingTime - deltaTime, 0.0f);
    _onUpdateConsume.Invoke(_container);
    if (!IsInProgress())
        EndConsume();
}

void PlayerConsumeModel::EndConsume()
{
    _onEndConsume.Invoke(_container);
    OnEndConsumeProcess();
    // Cleared only after both events, so their listeners can still ask what was consumed and from
    // which cell.
    _item = nullptr;
    _container = nullptr;
    _cellId = -1;
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Counts the time down, even while the game stands still.
class PlayerConsumeController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_playerConsumeModel->OnStartConsumeProcess, &PlayerConsumeController::Begin);
        Listen(_playerConsumeModel->OnEndConsumeProcess, &PlayerConsumeController::End);
        // Picks up an item that was begun before this controller was enabled.
        SetProcessing(_playerConsumeModel->IsInProgress());
    }
    void Disable() override { SetProcessing(false); }

private:
    void Begin() { SetProcessing(true); }
    void End() { SetProcessing(false); }
    void Process() override { _playerConsumeModel->ConsumeProcess(_unscaledTimeModel->DeltaTime()); }

    Injected<PlayerConsumeModel> _playerConsumeModel;
    Injected<GameUnscaledTimeModel> _unscaledTimeModel;
};
REGISTER_TYPE(PlayerConsumeController)
} // namespace Game::Controllers
