#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/AnimalsProvider.h"
#include "creatures/spawning/RangeSpawner.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
REGISTER_TYPE(AnimalsProvider)
REGISTER_TYPE(RangeSpawner)
REGISTER_TYPE(RangeSpawnObject)

namespace
{
Ref<Models::GameTimeModel> Clock()
{
    return Core::Model<Models::GameTimeModel>();
}
} // namespace

bool RangeSpawner::GetIsCanSpawn(float time) const
{
    if (_timeSpawnBegin <= _timeSpawnEnd)
        return _timeSpawnBegin <= time && time <= _timeSpawnEnd;
    return (0 <= time && time <= _timeSpawnEnd) || (_timeSpawnBegin <= time && time <= 24);
}

float RangeSpawner::GetTimeLeft(double spawnTime) const
{
    return _intervalSpawnSeconds -
           Math::Clamp(static_cast<float>(Time::Now() - spawnTime), 0.0f, _intervalSpawnSeconds);
}

bool RangeSpawner::IsCanSpawn() const
{
    return _isSpawnTime && _countSpawned + std::ssize(_deaths) < _countMax && GetGameObject().IsActiveInHierarchy() &&
           !(_spawnOnce && _spawnedOnce) && !(_comesUnseen && IsSeenToCome(GetTransform().Position()));
}

void RangeSpawner::OnEnable()
{
    _needToSpawn = _comesUnseen ? _countMax : 1; // a flock is there from the start; one by one it would be seen to come
    if (_goesAfterwards)
        Listen(Core::Model<Models::PlayerDeathModel>()->OnRevival, &RangeSpawner::OnNewLife);
}

void RangeSpawner::OnDisable()
{
    StopAllRoutines();
    _isStartSpawnStarted = false;
}

void RangeSpawner::Update()
{
    std::erase_if(_deaths, [this](double time) { return Time::Now() - time >= _restSeconds; });
    const bool isHour = GetIsCanSpawn(_followsSun ? Clock()->EnviroTimeOfDay() : Clock()->TimeOfDay());
    _isSated = _isSated && isHour;
    const bool isSpawnTime = isHour && !_isSated;
    if (std::exchange(_isSpawnTime, isSpawnTime) != isSpawnTime && IsCanSpawn())
    {
        // The hours have just begun. The last animal isn't spawned here, but after the interval.
        const int owed = std::min(std::exchange(_needToSpawn, 0), _countMax - 1);
        for (int i = 0; i < owed && IsCanSpawn(); ++i)
            SpawnAfterTime(0);
    }
    if (!_isStartSpawnStarted && IsCanSpawn())
        StartRoutine(SpawnAtIntervals());
    if (_goesAfterwards && !isSpawnTime && _countSpawned > 0)
        SendAway();
}

// The animals that came for the player have killed him, and go so that he can begin anew.
void RangeSpawner::OnNewLife()
{
    _isSated = true;
    _isSpawnTime = false;
    SendAway(true);
}

// Removes animals that the player doesn't see, or all of them.
void RangeSpawner::SendAway(bool alsoSeen)
{
    constexpr float near = 15, far = 50; // metres
    for (int i = _container->ChildCount() - 1; i >= 0; --i)
    {
        const Transform& animal = *_container->Child(i);
        if (animal.GetComponent<RangeSpawnObject>() && (alsoSeen || !IsInSight(animal.Position(), near, far)))
            Destroy(animal.GetGameObject());
    }
}

Routine RangeSpawner::SpawnAtIntervals()
{
    _isStartSpawnStarted = true;
    while (IsCanSpawn())
    {
        co_await Seconds(_intervalSpawnSeconds);
        TrySpawn();
    }
    _isStartSpawnStarted = false;
}

void RangeSpawner::SpawnAfterTime(float seconds)
{
    StartRoutine(SpawnLater(seconds));
}

Routine RangeSpawner::SpawnLater(float seconds)
{
    if (seconds > 0)
        co_await Seconds(seconds);
    while (!Navigation::Current().IsReady()) // spawning earlier would hold up the game until the mesh is ready
        co_await NextFrame();
    TrySpawn();
}

// Several dens may be so near to the player that all their animals would fall upon him, at once or one after the other.
// A den that is alone there sends its own as ever.
bool RangeSpawner::IsPackFull() const
{
    constexpr float near = 55;       // metres; animals from farther away don't notice him
    constexpr double breather = 300; // seconds after a fight with those of another den
    if (_packMax == 0)
        return false;
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    std::ptrdiff_t count = _countSpawned;
    for (const Ref<RangeSpawner>& den : Application::Current().Scenes().FindObjectsOfType<RangeSpawner>())
        if (den.Get() != this && den->_packMax > 0 && Math::Distance(den->GetTransform().Position(), player) < near)
            count += den->_countSpawned +
                     std::ranges::count_if(den->_fallen, [](double time) { return Time::Now() - time < breather; });
    return count >= _packMax;
}

void RangeSpawner::TrySpawn()
{
    if (IsCanSpawn() && !IsPackFull())
        Spawn();
}

void RangeSpawner::Spawn()
{
    _spawnedOnce = true;
    ++_countSpawned;
    const SpawnPlace place(GetTransform().Position(), _radius, _radius * 1.5f);
    Vector3 start = place.ground.value_or(place.point);
    if (_goesAfterwards)
        start = FindUnseenPlace(start);
    const float yaw = Application::Current().GetRandom().Range(0.0f, 360.0f);
    const Ref<Initable> source = (*_animalsProvider)[_animalID];
    GameObject& animal = Instantiate(source->GetGameObject(), start, Math::FromEuler({0, yaw, 0}), _container);
    if (_goesAfterwards)
        SetTargetBase(animal, GetTransform());
    auto& spawned = animal.AddComponent<RangeSpawnObject>();
    spawned.SpawnTime = Time::Now();
    spawned.OnDeath.Add(this, &RangeSpawner::OnDeath);
    animal.GetComponent<Initable>()->Init(true);
    OnSpawned();
}

void RangeSpawner::OnDeath(Ref<RangeSpawnObject> animal)
{
    animal->OnDeath.Remove(this, &RangeSpawner::OnDeath);
    if (IsSceneGoing(GetGameObject()))
        return;
    --_countSpawned;
    if (_packMax > 0)
        _fallen.push_back(Time::Now());
    if (_restSeconds > 0)
        _deaths.push_back(Time::Now());
    if (IsCanSpawn())
        SpawnAfterTime(GetTimeLeft(animal->SpawnTime));
    else
        ++_needToSpawn;
}

void RangeSpawner::Describe(Fields& fields)
{
    fields("_animalsProvider", _animalsProvider);
    fields("_container", _container);
    fields("_timeSpawnBegin", _timeSpawnBegin);
    fields("_timeSpawnEnd", _timeSpawnEnd);
    fields("_radius", _radius);
    fields("_intervalSpawnSeconds", _intervalSpawnSeconds);
    fields("_countMax", _countMax);
    fields("_packMax", _packMax);
    fields("_restSeconds", _restSeconds);
    fields("_comesUnseen", _comesUnseen);
    fields("_spawnOnce", _spawnOnce);
    fields("_goesAfterwards", _goesAfterwards);
    fields("_followsSun", _followsSun);
    fields("_animalID", _animalID);
}

namespace Controllers
{
// Keeps one animal at a point. After its death the next one comes when a certain real time has passed, wherever the
// player was in the meantime.
class AnimalPointSpawner : public Component, public ISpawner
{
public:
    void OnEnable() override
    {
        if (_instance && !_health->IsDead())
            return;
        TimeSpawnTicks = Clock()->LimitWait(TimeSpawnTicks, _durationRespawn);
        if (Clock()->RealTimeNowTick() < TimeSpawnTicks)
            StartRoutine(Respawn());
        else
            Create();
    }
    void Describe(Fields& fields) override
    {
        fields("_durationRespawn", _durationRespawn);
        fields("_comesUnseen", _comesUnseen);
        fields("_animalID", _animalID);
        fields("_container", _container);
        fields("_animalsProvider", _animalsProvider);
        fields("_targetBase", _targetBase);
        fields("_initializeTargetBase", _initializeTargetBase);
    }

private:
    void Create()
    {
        const Ref<Initable> source = (*_animalsProvider)[_animalID];
        GameObject& animal =
            Instantiate(source->GetGameObject(), GetTransform().Position(), GetTransform().Rotation(), _container);
        _instance = animal.GetComponent<Initable>();
        _health = animal.GetComponentInChildren<Models::EnemyHealthModel>(true);
        _health->OnDeath.Add(this, &AnimalPointSpawner::OnDeath);
        if (_initializeTargetBase)
            SetTargetBase(animal, _targetBase);
        _instance->Init(true);
        OnSpawned();
    }
    void OnDeath()
    {
        _health->OnDeath.Remove(this, &AnimalPointSpawner::OnDeath);
        TimeSpawnTicks = Clock()->RealTimeNowTick() + Models::GameTimeModel::GetTicks(_durationRespawn);
        if (IsActiveAndEnabled())
            StartRoutine(Respawn());
    }
    Routine Respawn()
    {
        co_await RealSeconds(Models::GameTimeModel::GetSecondsTotal(TimeSpawnTicks - Clock()->RealTimeNowTick()));
        while (_comesUnseen && IsSeenToCome(GetTransform().Position()))
            co_await RealSeconds(1);
        Create();
    }

    float _durationRespawn = 300; // seconds
    bool _comesUnseen = false;    // the next one waits until the player doesn't see it come
    AnimalID _animalID = AnimalID::None;
    Ref<Transform> _container;
    Ref<AnimalsProvider> _animalsProvider;
    Ref<Transform> _targetBase; // the place that the animal guards
    bool _initializeTargetBase = true;
    Ref<Initable> _instance;
    Ref<Models::EnemyHealthModel> _health;
    std::int64_t TimeSpawnTicks = 0; // UTC
};
REGISTER_TYPE(AnimalPointSpawner)
} // namespace Controllers
} // namespace Game
