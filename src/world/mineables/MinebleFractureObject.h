#pragma once

#include "core/ids/Ids.h"
#include "persistence/DataBase.h"
#include "world/mineables/MineableObject.h"

namespace Game
{
class FracturedStructureBehaviour;

// A resource that breaks into pieces as it is worked: the trees and rocks of the islands. It stays cut, and becomes
// whole again some time after the last blow, even if the game is closed meanwhile.
class MinebleFractureObject : public Sundrift::MineableObject, public IOutlineTarget
{
public:
    // A blow that leaves no more than CompleteGatherBonus brings the rest as well.
    void OnToolHit(
        const Ray& cameraRay, const RaycastHit& hitInfo,
        const std::vector<Sundrift::ExtractionSetting>& toolSettings) override;
    // Restores a saved state. After the moment timeSpawnTicks the resource is whole.
    void Init(float resourceValue, std::int64_t timeSpawnTicks);
    void StartRespawn();

    float ResourceValue() const { return mResourceValue; } // what is left
    void SetResourceValue(float value);
    float InitialResourceValue() const { return Amount(); }
    float DurationRespawn() const { return _durationRespawn; } // seconds
    float CompleteGatherBonus() const { return _completeGatherBonus; }
    float FractureRate() const { return _fractureRate; } // the share of its pieces that break off one by one
    enum WorldObjectID SpawnObjectID() const { return _spawnObjectID; }
    enum AudioID AudioID() const { return _audioID; }
    std::int64_t TimeSpawnTicks() const { return _timeSpawnTicks; } // UTC
    bool AutoInit() const { return _autoInit; } // whole whenever it is enabled; a ResourceSaver switches this off
    void SetAutoInit(bool autoInit) { _autoInit = autoInit; }
    Vector3 GetPosition() const { return GetTransform().TransformPoint(_targetingShift); } // the point to aim at

    Event<const RaycastHit&, const Ray&> Hit;
    Event<const RaycastHit&, const Ray&> Depleted;

    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    int PiecesToBreakOneByOne() const;
    void UpdateFracture(const Ray& ray);
    void BreakCompletely(const Ray& ray);
    void UpdateColliders();
    void SpawnProcess();
    Routine WaitForRespawn();
    bool IsPlaceTaken() const;
    void OnRespawn();
    void SetNewRenderersList(std::vector<Ref<Renderer>> renderers);

    float _durationRespawn = 0;
    float _completeGatherBonus = 0;
    float _fractureRate = 0;
    enum AudioID _audioID = {};
    Ref<Collider> mWallCollider;
    enum WorldObjectID _spawnObjectID = {};
    std::vector<Ref<Renderer>> _renderers;
    Vector3 _targetingShift;
    Ref<FracturedStructureBehaviour> _fracturedStructure;
    std::int64_t _timeSpawnTicks = 0;
    bool _autoInit = true;
    SceneEvent onResourceValueDecreased;
    SceneEvent onResourceDepleted;
    float mResourceValue = 0;
    Ref<Collider> mCollider;
    RoutineId spawnProcessCoroutine = 0;
};
} // namespace Game
