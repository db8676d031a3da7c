/*
 * Ties the dead man's chest to the dungeons through two stored flags, one for its presence and one
 * for outdated contents. Passing a location sets both, and the unlock event makes the controller
 * show the chest. Opening the popup clears the second flag; taking the items clears the first,
 * which hides the chest through the same event. As the chest object may appear later than the
 * flags, the controller also applies them when world objects are constructed and shortly after a
 * scene is ready.
 */
#include "world/treasure/DeadManChests.h"

#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "core/injection/InjectionMapper.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/math/Math.h"
#include "world/objects/WorldObjectsModel.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/progress/ProgressSpawners.h"
#include "world/treasure/TreasureCursors.h"
#include "world/treasure/TreasureLootPopup.h"

namespace Game
{
using Models::DeadManLootChestModel;

namespace Models
{
REGISTER_TYPE(DeadManLootChestModel, Order::Model)
REGISTER_TYPE_AS("DeadManLootChestModel.Data", DeadManLootChestModel::Data)

void DeadManLootChestModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Unlock", Unlock);
    fields("NeedResetItems", NeedResetItems);
}

void DeadManLootChestModel::SetUnlock(bool isUnlocked)
{
    _data->WriteData([&] { _data->Unlock = isUnlocked; });
    // Raised after the write, so that listeners read the new value, and also when the value was
    // the same as before.
    OnUnlockChanged();
}

void DeadManLootChestModel::SetNeedResetItems(bool isNeeded)
{
    _data->WriteData([&] { _data->NeedResetItems = isNeeded; });
}
} // namespace Models

namespace Controllers
{
// Fills the chest after each run of a dungeon, and shows it only while there is something in it.
class DeadManLootChestController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        for (const auto& dungeon : _dungeonsProgressModel->DungeonProgressModels())
            Listen(dungeon->OnPassedLocation, &DeadManLootChestController::OnPassedLocation);
        Listen(_worldObjectsModel->__OnConstructionInitialized, &DeadManLootChestController::UpdateView);
        Listen(_deadManLootChestModel->OnUnlockChanged, &DeadManLootChestController::UpdateView);
        Listen(_injectionModel->OnSceneDependenciesInjected, &DeadManLootChestController::UpdateSoon);
    }
    // Otherwise the waiting routine could still change the chest after the controller has been
    // disabled.
    void Disable() override { _coroutineModel->BreakeCoroutine(coroutineIndex); }

private:
    void OnPassedLocation(Ref<Models::DungeonProgressModel>)
    {
        _deadManLootChestModel->SetUnlock(true);
        // A second run before the chest is emptied sets this again, so what was left in it is
        // replaced at the next opening.
        _deadManLootChestModel->SetNeedResetItems(true);
    }
    // Only the first chest that still exists is shown or hidden.
    void UpdateView()
    {
        for (const auto& chest : _worldObjectsModel->CreatedWorldObjectsModels[WorldObjectID::loot_container_epic])
            if (chest)
                return chest->GetGameObject().SetActive(_deadManLootChestModel->Unlock());
    }
    void UpdateSoon()
    {
        // A new scene within the two seconds restarts the wait, so that only one routine is
        // pending. The first time, the index is still -1.
        _coroutineModel->BreakeCoroutine(coroutineIndex);
        coroutineIndex = _coroutineModel->InitCoroutine(UpdateLater());
    }
    Routine UpdateLater()
    {
        co_await Seconds(2); // the scene's spawners make the chest first
        UpdateView();
    }

    Injected<Models::DungeonsProgressModel> _dungeonsProgressModel;
    Injected<DeadManLootChestModel> _deadManLootChestModel;
    Injected<Models::WorldObjectsModel> _worldObjectsModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Core::InjectionModel> _injectionModel;
    int coroutineIndex = -1;
};
REGISTER_TYPE(DeadManLootChestController)
} // namespace Controllers

namespace Views
{
using OpenDeadManLootCursorViewController = OpenTreasureCursorController<ViewConfigID::DeadManLootPopup>;
REGISTER_TYPE(OpenDeadManLootCursorViewController)

class DeadManLootPopupViewController : public TreasureLootPopupViewController
{
private:
    void OnChestOpen() override { _deadManLootChestModel->OnChestOpen(); }
    void InitializeLootItmes() override
    {
        // Old items must go before the base class sets up the loot, and the flag is cleared last.
        // Opening the chest again without another run therefore doesn't discard what is left in
        // it.
        if (_deadManLootChestModel->NeedResetItems())
            Filling()->ClearLootItems();
        TreasureLootPopupViewController::InitializeLootItmes();
        _deadManLootChestModel->SetNeedResetItems(false);
    }
    void OnItemsTaken() override
    {
        TreasureLootPopupViewController::OnItemsTaken();
        // Hides the chest by way of OnUnlockChanged, after the base class has dealt with the
        // items.
        _deadManLootChestModel->SetUnlock(false);
    }
    bool UseBigChestSize() const override { return true; }
    Vector3 DropChestPosition() const override
    {
        // Takes the place of the first spawner for this kind of chest, one unit lower. A scene
        // without such a spawner uses the base position.
        for (const auto& spawner : SceneManager::Current().FindObjectsOfType<NonSavableProgressSpawner>())
            if (spawner->WorldObjectID() == WorldObjectID::loot_container_epic)
                return spawner->GetTransform().Position() - Math::Up;
        return TreasureLootPopupViewController::DropChestPosition();
    }

    Injected<DeadManLootChestModel> _deadManLootChestModel;
};
REGISTER_TYPE(DeadManLootPopupViewController)
} // namespace Views
} // namespace Game
