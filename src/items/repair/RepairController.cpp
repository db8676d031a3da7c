/*
 * Connects the repair model to the events that drive it. Each update passes the unscaled time step
 * to RepairProcess, a finished item comes back through OnRepairedItem to be restored, and the
 * times are saved when storage packs its data.
 */
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "items/repair/RepairingItemsModel.h"
#include "persistence/StorageModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Advances repairs, also while a window stops the game, and restores the items at the end.
class RepairController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_repairingItemsModel->OnRepairedItem, &RepairController::Restore);
        Listen(_gameUpdateModel->OnUpdate, &RepairController::OnUpdate);
        // Tied to packing so that the times are brought up to date for the save, rather than on
        // each update.
        Listen(_storageModel->OnPackData, &RepairController::SaveTimes);
    }

private:
    void OnUpdate() { _repairingItemsModel->RepairProcess(_gameUnscaledTimeModel->DeltaTime()); }
    // The model announces the finished item, and this hands it straight back to the model.
    void Restore(const std::shared_ptr<SavableItem>& item) { _repairingItemsModel->Restore(*item); }
    void SaveTimes() { _repairingItemsModel->SaveTimes(); }

    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;
    Injected<Core::Storage::StorageModel> _storageModel;
};
REGISTER_TYPE(RepairController)
} // namespace Game::Controllers
