/*
 * Creates a tomb whenever TombsModel raises OnCreateTomb, and returns it to the caller through the
 * event. The place is chosen first, then the object is created, and last it receives a record of
 * the ended life with the carried items. A second controller changes the rule for the place while
 * it is enabled. The two meet only in TombsModel, which holds that rule.
 */
#include "base/shelter/SheltersModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/physics/Physics.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/SavableItem.h"
#include "services/statistics/StatisticsModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/death/tomb/TombsModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(TombsModel, Order::Model)
}

namespace Controllers
{
using namespace Models;

// Makes the tombs.
class TombsController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_tombsModel->OnCreateTomb, &TombsController::CreateTomb); }

private:
    Ref<TombModel> CreateTomb()
    {
        const auto [position, rotation] = ChoosePlace();
        const Ref<TombModel> tomb =
            _worldObjectCreator->Create(WorldObjectID::Tomb, position, rotation).GetComponent<TombModel>();
        const std::uint64_t now = _gameTimeModel->GameDurationTicks();
        TombModel::Data life;
        // The minimum keeps the unsigned subtraction from wrapping if the start lies after now:
        // with now at 100, a start at 40 gives 60 and a start at 120 gives 0.
        life.PlayerLifeTime = now - std::min(now, _statisticsModel->StartAliveTimeTicks());
        life.PlayerKilled = _statisticsModel->KilledAll();
        life.PlayerName = "Player";
        life.PlayerImageIndex = _playerProfileModel->Index();
        life.ShelterID = _sheltersModel->ShelterActive();
        // If no shelter is found, the level stays 0.
        if (const Ref<ShelterModel> shelter = _sheltersModel->Find(life.ShelterID))
            life.ShelterLevel = shelter->Level();
        // Initialize copies the items, and nothing here takes the originals out of the player's
        // containers.
        tomb->Initialize(CarriedItems(), std::move(life));
        return tomb;
    }

    std::pair<Vector3, Quaternion> ChoosePlace() const
    {
        // All three conditions must hold: the rule asks for the point, the scene has respawn
        // points, and one of them is set as the initial one. Otherwise the player's own position
        // is used.
        if (_tombsModel->Creation() == TombsModel::CreationType::RespawnPoint && _playerRespawnPoints &&
            _playerRespawnPoints->InitPlayerPoint())
        {
            const Ref<Transform> point = _playerRespawnPoints->InitPlayerPoint();
            return {point->Position(), point->Rotation()};
        }
        // On the ground, even if the player died in a jump. But nobody could reach a tomb on the sea bed.
        Vector3 position = _player->GetTransform().Position();
        // Starts half a metre above the player, so that the ray doesn't begin inside the ground,
        // and is 2 m long. From a height of 10 it covers 10.5 to 8.5: ground at 9 is found, while
        // a bed at 5 is missed and the tomb stays at 10.
        if (RaycastHit ground; Physics::Raycast(
                {position + Vector3(0, 0.5f, 0), {0, -1, 0}}, ground, 2, Layers::Visible, Triggers::Ignore))
            position = ground.point;
        return {position, _player->GetTransform().Rotation()};
    }

    // Worn items stay with the player, and so do the bare hands.
    std::vector<TombModel::Item> CarriedItems() const
    {
        std::vector<TombModel::Item> items;
        // The inventory comes before the hot bar, and the stable sort in Initialize keeps that
        // order among items of equal priority.
        for (ItemsContainer* const container : {&_inventoryModel->ItemsContainer(), &_hotBarModel->ItemsContainer()})
            for (const auto& cell : container->Cells())
                if (cell->IsHasItem() && cell->Item()->Id != _hotBarModel->DefaltItemID())
                    items.push_back(cell->Item());
        return items;
    }

    Injected<TombsModel> _tombsModel;
    Injected<WorldObjectCreator> _worldObjectCreator;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<StatisticsModel> _statisticsModel;
    Injected<PlayerProfileModel> _playerProfileModel;
    Injected<SheltersModel> _sheltersModel;
    // May be empty, which is why ChoosePlace tests it before use.
    Injected<PlayerRespawnPoints, Again> _playerRespawnPoints;
};
REGISTER_TYPE(TombsController)

// For places where a tomb could be out of reach: it puts the tomb at the entrance.
class SpawnTombAtPlayerRespawnPoint : public Core::Controllers::Controller
{
public:
    void Enable() override { _tombsModel->SetTombCreationType(TombsModel::CreationType::RespawnPoint); }
    // Puts the usual rule back, so that it doesn't outlast the place that needed the other one.
    void Disable() override { _tombsModel->SetTombCreationType(TombsModel::CreationType::Default); }

private:
    Injected<TombsModel> _tombsModel;
};
REGISTER_TYPE(SpawnTombAtPlayerRespawnPoint)
} // namespace Controllers
} // namespace Game
