#pragma once

#include "items/world/CellSpawnSettings.h"
#include "world/mineables/MineableObject.h"

namespace Game
{
// A spot of ground that the player digs up with a shovel: the last blow brings all the items. Then the spot is hidden
// for a while; that time runs on while the game is closed.
class MineableObjectDiggingPlace : public Sundrift::MineableObject, public IOutlineTarget
{
public:
    void OnToolHit(
        const Ray& cameraRay, const RaycastHit& hitInfo,
        const std::vector<Sundrift::ExtractionSetting>& settings) override;
    void DestroyObject() override;
    // Restores a saved state. After the moment timeSpawnTicks the resource is whole.
    void LoadDataFromSave(float resourceValue, std::int64_t timeSpawnTicks);

    float InitialAmount() const { return _initialAmount; }
    std::int64_t TimeSpawnTicks() const { return _timeSpawnTicks; } // UTC; 0: it was never used up

    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }
    void Describe(Fields& fields) override;

private:
    void DropItems() const;
    void Show(bool isShown) const;
    void WaitForRespawn();
    Routine SpawnProcess();

    float _initialAmount = 0;
    float _durationRespawn = 0; // seconds
    std::int64_t _timeSpawnTicks = 0;
    std::vector<CellSpawnSettings> _dropItmesSettings; // one item each
    Ref<Transform> _viewTransform;
    Ref<Collider> _hitBoxCollider;
    std::vector<Ref<Renderer>> _renderers;
    RoutineId spawnProcessCoroutine = 0;
};
} // namespace Game
