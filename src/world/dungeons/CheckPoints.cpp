#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "world/activators/Activatable.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/progress/DungeonProgressModel.h"

// How far the player gets in a dungeon, and where they come back to life there.
namespace Game
{
using Models::DungeonProgressModel;

namespace
{
Ref<DungeonProgressModel> CurrentDungeon()
{
    return Core::Model<Models::DungeonsProgressModel>()->GetCurrentDungeonProgressModel();
}
} // namespace

// A zone that the player has reached once they walked into it.
class DungeonChunkEneterController : public Component
{
public:
    void OnEnable() override { Listen(_colliderTriggerModel->OnEnteredTrigger, &DungeonChunkEneterController::Enter); }
    void Describe(Fields& fields) override
    {
        fields("_chunkNumber", _chunkNumber);
        fields("_colliderTriggerModel", _colliderTriggerModel);
    }

private:
    void Enter(Collider& collider)
    {
        const auto target = collider.GetComponent<Target>();
        const auto dungeon = CurrentDungeon();
        if (target && target->ID() == TargetID::Player && dungeon)
            dungeon->UpdateChunkProgress(_chunkNumber);
    }

    int _chunkNumber = 0;
    Ref<ColliderTriggerModel> _colliderTriggerModel;
};
REGISTER_TYPE(DungeonChunkEneterController)

// Has the player come back to life in its zone while that is the farthest they have reached.
class PlayerRespawnPointDungeonController : public Component
{
public:
    void OnEnable() override
    {
        dungeonModel = CurrentDungeon();
        if (!dungeonModel)
            return;
        Listen(dungeonModel->OnChankEnter, &PlayerRespawnPointDungeonController::OnChankEnter);
        OnChankEnter(dungeonModel->ControllPoint());
    }
    void SetRespawnPoint() { _playerRespawnPointsActivatable->OnActivate(); }
    void Describe(Fields& fields) override
    {
        fields("_playerRespawnPointsActivatable", _playerRespawnPointsActivatable);
        fields("_zoneIndex", _zoneIndex);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("SetRespawnPoint", &PlayerRespawnPointDungeonController::SetRespawnPoint);
    }

private:
    void OnChankEnter(int)
    {
        if (_zoneIndex == dungeonModel->ControllPoint())
            SetRespawnPoint();
    }

    Ref<Activatable> _playerRespawnPointsActivatable;
    int _zoneIndex = 0;
    Ref<DungeonProgressModel> dungeonModel;
};
REGISTER_TYPE(PlayerRespawnPointDungeonController)
} // namespace Game
