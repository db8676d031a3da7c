#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "items/repair/RepairingItemsModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Lets repairs go on, also while a window stops the game, and makes the items whole again.
class RepairController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_repairingItemsModel->OnRepairedItem, &RepairController::Restore);
        Listen(_gameUpdateModel->OnUpdate, &RepairController::OnUpdate);
    }

private:
    void OnUpdate() { _repairingItemsModel->RepairProcess(_gameUnscaledTimeModel->DeltaTime()); }
    void Restore(const std::shared_ptr<SavableItem>& item)
    {
        const RepairData* const row = _repairingItemsModel->FindRow(*item);
        ItemProperty::Value* const durability = item->GetProperty(ItemProperty::Name::Durability);
        if (!row || !durability)
            return;
        durability->Float.Current = std::trunc(durability->Float.Default) * row->_durabilityPartRestores;
        --item->GetProperty(ItemProperty::Name::RepairCount)->Int.Current;
        item->SetProperty(*durability);
    }

    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;
};
REGISTER_TYPE(RepairController)
} // namespace Game::Controllers
