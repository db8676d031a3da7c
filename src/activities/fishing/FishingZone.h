#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

class AnimationClip;
class Animator;
class ParticleSystem;
namespace Game::Models
{
class GameTimeModel;
}

namespace Game
{
// Water with some fish in it, on a collider that a cast can hit. Fish come back one by one. The time of the next one is
// saved, so one fish may come while the game is closed.
class FishingZone : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int FishCount() const { return _fishCount; }
        void SetFishCount(int count);
        std::int64_t TimeForNextFish() const { return _timeForNextFish; } // UTC, in ticks
        void SetTimeForNextFish(std::int64_t ticks);
        void Describe(Fields& fields) override;

    private:
        int _fishCount = 1;
        std::int64_t _timeForNextFish = 0;
    };

    int FishCount() const { return _data->FishCount(); }
    void SetFishCount(int count);
    bool IsFishHere() const { return FishCount() > 0; }
    bool IsOnSpawn() const { return _isOnSpawn; }
    float TimeForNextSpawn() const; // seconds from now
    Event<bool> OnSetFishVisible;

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void SetTimeForNextSpawn(float seconds);
    void StoreRemainingTime();
    void CheckRespawn();
    void StartRespawn(float seconds);
    void SetFishVisible(bool isVisible);

    std::shared_ptr<Data> _data = Share<Data>();
    int maxFishCount = 3;
    float fishRespawnTime = 20; // seconds
    Ref<Transform> fishIndicator;
    std::vector<Ref<ParticleSystem>> _particles;
    Ref<Models::GameTimeModel> _gameTimeModel;
    bool _isOnSpawn = false;
    float _spawnDuration = 0; // the length of the present wait
    float _spawnTime = 0;     // the part of it that has passed
};

// A fish that jumps out of the water beside its zone while the zone has any fish.
class FishingZoneJumper : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void SetFishTime(bool isFishTime);
    Routine Jumping();
    Routine Jump();

    static constexpr float JumpTime = 1;
    Ref<FishingZone> zone;
    Curve jumpHeightCurve;
    Ref<Animator> jumpAnimator;
    Ref<AnimationClip> jumpAnim;
    Ref<Transform> fishRoot;
    bool _isFishTime = false;
    bool _isJumping = false;
};
} // namespace Game
