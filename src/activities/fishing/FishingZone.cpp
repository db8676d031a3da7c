/*
 * Keeps the fish count of a zone and brings fish back one at a time, up to maxFishCount. Update
 * runs the present wait, and SetFishCount stores the new count, saves the time of the next fish,
 * starts the next wait and tells listeners whether any fish are there. The saved record holds a
 * due time rather than a remaining one, so OnEnable can work out what is left of the wait. The
 * jumper listens to the same signal and runs one routine that repeats its jumps for as long as the
 * zone has fish.
 */
#include "activities/fishing/FishingZone.h"

#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Models::GameTimeModel;

REGISTER_TYPE(FishingZone)
REGISTER_TYPE_AS("FishingZone.Data", FishingZone::Data)
REGISTER_TYPE(FishingZoneJumper)

void FishingZone::Data::SetFishCount(int count)
{
    WriteData([&] { _fishCount = count; });
}

void FishingZone::Data::SetTimeForNextFish(std::int64_t ticks)
{
    WriteData([&] { _timeForNextFish = ticks; });
}

void FishingZone::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_fishCount", _fishCount);
    fields("_timeForNextFish", _timeForNextFish);
}

void FishingZone::Awake()
{
    _gameTimeModel = Core::Model<GameTimeModel>();
    if (fishIndicator)
        _particles = fishIndicator->GetGameObject().GetComponentsInChildren<ParticleSystem>(true);
    // The record must be loaded before OnEnable, which reads both the count and the due time from
    // it.
    Core::Storage::LoadRecord(_data);
}

void FishingZone::OnEnable()
{
    // May add a fish that is overdue, so the visibility is set after it. With a full zone
    // CheckRespawn signals nothing, and the line below is what sets the particles.
    CheckRespawn();
    SetFishVisible(IsFishHere());
}

void FishingZone::Update()
{
    if (!_isOnSpawn)
        return;
    _spawnTime += Time::DeltaTime();
    if (_spawnTime < _spawnDuration)
        return;
    // Cleared before SetFishCount, so that StoreRemainingTime saves a full wait for the next fish
    // and not the used-up rest of this one.
    _isOnSpawn = false;
    SetFishCount(FishCount() + 1);
}

void FishingZone::SetFishCount(int count)
{
    _data->SetFishCount(count);
    StoreRemainingTime();
    CheckRespawn();
    SetFishVisible(IsFishHere());
}

// Seconds until the saved due time. An overdue fish gives 0, not a negative number, and
// StartRespawn takes 0 as due now.
float FishingZone::TimeForNextSpawn() const
{
    const std::int64_t due = _gameTimeModel->LimitWait(_data->TimeForNextFish(), fishRespawnTime);
    return std::max(GameTimeModel::GetSecondsTotal(due - _gameTimeModel->RealTimeNowTick()), 0.0f);
}

void FishingZone::SetTimeForNextSpawn(float seconds)
{
    _data->SetTimeForNextFish(_gameTimeModel->RealTimeNowTick() + GameTimeModel::GetTicks(seconds));
}

// Taking a fish during a wait does not start the wait again: with 12 of 20 seconds gone, 8 are
// saved. With no wait running, or with the zone full, the full fishRespawnTime is saved.
void FishingZone::StoreRemainingTime()
{
    SetTimeForNextSpawn(_isOnSpawn && FishCount() < maxFishCount ? _spawnDuration - _spawnTime : fishRespawnTime);
}

// Starts the wait anew from the saved due time. A running wait is saved first, or its progress
// would be lost when StartRespawn sets _spawnTime to 0.
void FishingZone::CheckRespawn()
{
    if (_isOnSpawn)
        StoreRemainingTime();
    _isOnSpawn = false;
    if (FishCount() < maxFishCount)
        StartRespawn(TimeForNextSpawn());
}

// With no time left this calls SetFishCount, which comes back here through CheckRespawn. By then a
// full wait has been saved, so a positive fishRespawnTime ends the recursion after one fish.
void FishingZone::StartRespawn(float seconds)
{
    _spawnTime = 0;
    _spawnDuration = seconds;
    if (seconds > 0)
        _isOnSpawn = true;
    else
        SetFishCount(FishCount() + 1); // this fish was due while the player was away; the next takes the full time
}

void FishingZone::SetFishVisible(bool isVisible)
{
    OnSetFishVisible(isVisible);
    for (const Ref<ParticleSystem>& particles : _particles)
        particles->SetEmission(isVisible);
}

void FishingZone::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("maxFishCount", maxFishCount);
    fields("fishRespawnTime", fishRespawnTime);
    fields("fishIndicator", fishIndicator);
}

void FishingZoneJumper::OnEnable()
{
    Listen(zone->OnSetFishVisible, &FishingZoneJumper::SetFishTime);
    fishRoot->GetGameObject().SetActive(false);
    // The signal reports later changes only, so the present state is asked for here.
    SetFishTime(zone->IsFishHere());
}

void FishingZoneJumper::OnDisable()
{
    StopAllRoutines();
    // The stopped routine can't clear _isJumping itself. Left true, it would keep SetFishTime from
    // starting a new one.
    _isFishTime = _isJumping = false;
}

void FishingZoneJumper::SetFishTime(bool isFishTime)
{
    _isFishTime = isFishTime;
    // If fish return while the old routine is still finishing a jump, that routine simply goes on,
    // so two never move the same fish.
    if (isFishTime && !std::exchange(_isJumping, true))
        StartRoutine(Jumping());
}

Routine FishingZoneJumper::Jumping()
{
    Random& random = Application::Current().GetRandom();
    // The flag is read between rounds only: when the fish go, the present pause and jump are still
    // completed.
    while (_isFishTime)
    {
        co_await Seconds(random.Value());
        co_await Jump();
    }
    _isJumping = false;
}

Routine FishingZoneJumper::Jump()
{
    Random& random = Application::Current().GetRandom();
    // A unit vector turned by a random angle: the jump starts one unit away from this object, in a
    // random direction.
    const Vector3 start =
        GetTransform().Position() + Math::AngleAxis(random.Range(0.0f, 360.0f), Math::Up) * Math::Forward;
    fishRoot->SetRotation(Math::AngleAxis(random.Range(0.0f, 360.0f), Math::Up));
    fishRoot->SetPosition(start);
    fishRoot->GetGameObject().SetActive(true);
    // Fits the clip to the jump: a clip of 2 seconds plays at speed 2 when JumpTime is 1.
    jumpAnimator->SetSpeed(jumpAnim->length / JumpTime);
    for (float time = 0; time < JumpTime; time += Time::DeltaTime())
    {
        fishRoot->SetPosition(start + Math::Up * jumpHeightCurve.Evaluate(time / JumpTime));
        co_await NextFrame();
    }
    fishRoot->GetGameObject().SetActive(false);
}

void FishingZoneJumper::Describe(Fields& fields)
{
    fields("zone", zone);
    fields("jumpHeightCurve", jumpHeightCurve);
    fields("jumpAnimator", jumpAnimator);
    fields("jumpAnim", jumpAnim);
    fields("fishRoot", fishRoot);
}
} // namespace Game
