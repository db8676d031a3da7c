#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "world/activators/Activatable.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/progress/DungeonProgressModel.h"

// The check points of a dungeon: how far the player has got, and where they come back to life.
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

// Reports a check point as reached when the player walks into its zone.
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

// Makes the player come back to life in its zone while this is the farthest zone they have reached.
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
