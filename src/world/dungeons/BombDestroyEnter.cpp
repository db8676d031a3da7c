/*
 * Runs an entrance that a bomb can open, from three saved values: whether it is open, whether a
 * bomb is planted, and when that bomb goes off. Planting stores the moment of the explosion, and
 * each update compares that moment with the clock. A detonation changes the saved state and the
 * door first and raises its events last, so listeners find the way already open. The small
 * component at the end passes the detonation on to the waterfall's progress.
 */
#include "world/dungeons/BombDestroyEnter.h"

#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"
#include "persistence/StorageModel.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Core::Storage::StorageModel;
using Models::GameTimeModel;

REGISTER_TYPE(BombDestroyEnter)
REGISTER_TYPE_AS("BombDestroyEnter.Data", BombDestroyEnter::Data)

void BombDestroyEnter::Data::SetIsOpen(bool isOpen)
{
    // The three setters change their field inside WriteData; a direct assignment would go past
    // DataBase.
    WriteData([&] { IsOpen = isOpen; });
}

void BombDestroyEnter::Data::SetDetonateTimeTicks(std::int64_t ticks)
{
    WriteData([&] { DetonateTimeTicks = ticks; });
}

void BombDestroyEnter::Data::SetBombPlanted(bool isPlanted)
{
    WriteData([&] { BombPlanted = isPlanted; });
}

void BombDestroyEnter::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsOpen", IsOpen);
    fields("DetonateTimeTicks", DetonateTimeTicks);
    fields("BombPlanted", BombPlanted);
}

void BombDestroyEnter::OnEnable()
{
    // Has to come first: the end time, the door and the planted bomb below are all set from _data.
    Core::Model<StorageModel>()->TryProcessing(_data);
    Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &BombDestroyEnter::OnUpdate);
    // LimitWait may give another end than the saved one. It is written back only when it differs,
    // so an unchanged time causes no write.
    const std::int64_t end = Core::Model<GameTimeModel>()->LimitWait(DetonateTimeTicks(), _detonateTimeout);
    if (end != DetonateTimeTicks())
        _data->SetDetonateTimeTicks(end);
    SetActiveDoor(!IsOpen());
    HideGhostBomb();
    // A bomb whose time ran out while this was disabled isn't shown again. Its flag is still set,
    // so the next OnUpdate detonates it and opens the door.
    SetActiveBombPlanted(BombPlanted() && GetRemainingBombTime() > 0);
}

void BombDestroyEnter::OnDisable()
{
    Core::Model<StorageModel>()->Release(*_data);
}

float BombDestroyEnter::GetRemainingBombTime() const
{
    // End minus now: an end 30 seconds ahead gives 30, one that passed 10 seconds ago gives -10.
    return GameTimeModel::GetSecondsTotal(DetonateTimeTicks() - Core::Model<GameTimeModel>()->RealTimeNowTick());
}

void BombDestroyEnter::PlantBomb()
{
    HideGhostBomb();
    SetActiveBombPlanted(true);
    _data->SetBombPlanted(true);
    // Since the end is stored and not the time left, nothing has to be saved while the bomb ticks.
    _data->SetDetonateTimeTicks(Core::Model<GameTimeModel>()->EndOfWait(_detonateTimeout));
}

void BombDestroyEnter::ShowGhostBomb()
{
    if (!BombPlanted())
        SetActiveGhostBomb(true);
}

void BombDestroyEnter::OnUpdate()
{
    if (BombPlanted() && GetRemainingBombTime() < 0)
        Detonate();
}

void BombDestroyEnter::Detonate()
{
    // Without this, each later OnUpdate would detonate again, because the stored time stays in the
    // past.
    _data->SetBombPlanted(false);
    SetActiveDoor(false);
    _data->SetIsOpen(true);
    OnBombDetonate();
    if (_gameEventBombDetonate)
        _gameEventBombDetonate->Raise();
    _sceneEventBombDetonate();
}

void BombDestroyEnter::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_doorObject", _doorObject);
    fields("_ghostBombObject", _ghostBombObject);
    fields("_bombPlantedObject", _bombPlantedObject);
    fields("_detonateTimeout", _detonateTimeout);
    fields("_gameEventBombDetonate", _gameEventBombDetonate);
    fields("_sceneEventBombDetonate", _sceneEventBombDetonate);
}

// The wall in front of the waterfall's dungeon.
class WaterfallBombUnlockController : public Component
{
public:
    void OnEnable() override { Listen(_bombDestroyEnter->OnBombDetonate, &WaterfallBombUnlockController::Unlock); }
    void Describe(Fields& fields) override { fields("_bombDestroyEnter", _bombDestroyEnter); }

private:
    // Runs at the explosion itself. Enabling an entrance that is already open doesn't raise
    // OnBombDetonate.
    void Unlock() { Core::Model<Models::WaterfallProgressModel>()->UnlocLocation(); }

    Ref<BombDestroyEnter> _bombDestroyEnter;
};
REGISTER_TYPE(WaterfallBombUnlockController)
} // namespace Game
