/*
 * Leaves of the enemies' behaviour trees, which move a creature or set something off and report
 * the outcome to the tree. OnNewLife() prepares what lasts for a whole life, OnStart() what
 * belongs to one run, and OnUpdate() does the work, returning Running for as long as it needs more
 * frames. Patrolling and prowling go through the navigation agent, while the sprint moves the
 * transform itself. Sounds, triggers and the handling of the dead body are finished within a
 * single update.
 */
#include "core/ids/AudioID.h"
#include "creatures/behaviours/Roaming.h"
#include "creatures/death/DeadBody.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/spawning/SpawnPlace.h"
#include "creatures/Target.h"
#include "engine/animation/Animator.h"
#include "engine/Application.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/behaviour_tree/NavMeshMovement.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "ui/audio/AudioSystem.h"

// Actions in the trees of enemies.
namespace Game::AI::Arborix
{
using SharedAudioId = SharedVariable<AudioID>;
using SharedAudioIdList = SharedVariable<SharedList<AudioID>>;
REGISTER_TYPE(SharedAudioId)
REGISTER_TYPE(SharedAudioIdList)

// Walks from one random point to the next around a centre, or around its first place. Where somebody else stands, it
// rests beside him.
class PatrolArea : public NavMeshMovement
{
public:
    // A reused creature may begin its next life elsewhere, so the old centre must not survive.
    void OnNewLife() override { _home.reset(); }
    void OnStart() override
    {
        NavMeshMovement::OnStart();
        // Set at the first start in a life only. When the patrol starts again after a chase, the
        // creature goes back to its old area instead of patrolling where the chase ended.
        if (!_home)
        {
            const auto creature = GetComponent<ReturnToPost>();
            _home = creature ? creature->Post() : GetTransform().Position();
        }
        currentWaypoint.reset();
        waypointReachedTime = -1;
        waypointsReached = 0;
    }
    TaskStatus OnUpdate() override
    {
        constexpr double patience = 3; // seconds
        // No waypoint is drawn until then, as drawing one needs paths.
        if (!Navigation::Current().IsReady())
            return TaskStatus::Running;
        if (!currentWaypoint)
        {
            currentWaypoint = DrawWaypoint();
            SetDestination(*currentWaypoint);
        }
        const bool isResting = waypointReachedTime != -1;
        // Being held up for the length of the patience counts like an arrival, so a creature whose
        // way is blocked rests where it is and then draws another point.
        if (!isResting && !HasArrived() && !_progress.IsHeldUp(GetTransform().Position(), patience))
            return TaskStatus::Running;
        if (!patrolForever.Get() && ++waypointsReached >= patrolWaypointsCount.Get())
            return TaskStatus::Success;
        if (waypointReachedTime == -1)
            waypointReachedTime = Time::Now();
        // An arrival at second 10 with a pause of 2 leads to a new point at second 12. With a
        // pause of 0 it goes on in the same frame.
        if (Time::Now() >= waypointReachedTime + waypointPauseDuration.Get())
        {
            currentWaypoint = DrawWaypoint();
            if (_agent->IsOnNavMesh())
                SetDestination(*currentWaypoint);
            waypointReachedTime = -1;
        }
        return TaskStatus::Running;
    }
    void Describe(Fields& fields) override
    {
        NavMeshMovement::Describe(fields);
        fields("waypointPauseDuration", waypointPauseDuration);
        fields("patrolForever", patrolForever);
        fields("patrolWaypointsCount", patrolWaypointsCount);
        fields("areaCenter", areaCenter);
        fields("areaRadius", areaRadius);
    }

private:
    Vector3 DrawWaypoint() const
    {
        const Ref<GameObject> object = areaCenter.Get();
        // The object is asked at each draw, so the area follows a centre that moves. _home can be
        // dereferenced because OnStart() has filled it.
        const Vector3 center = object ? object->GetTransform().Position() : *_home;
        const std::optional<Vector3> ground = SpawnPlace(center, areaRadius.Get(), areaRadius.Get() * 1.2f).ground;
        NavMeshPath path;
        if (!ground || !_agent || !_agent->IsOnNavMesh())
            return center;
        _agent->CalculatePath(*ground, path);
        // A point with a partial path or none is given up for the centre, so that the creature
        // isn't sent to a place that it can't get to.
        return path.status == NavMeshPath::Status::Complete ? *ground : center;
    }

    Setting<float> waypointPauseDuration;
    Setting<bool> patrolForever;
    Setting<int> patrolWaypointsCount;
    Setting<Ref<GameObject>> areaCenter;
    Setting<float> areaRadius;
    std::optional<Vector3> currentWaypoint;
    std::optional<Vector3> _home;
    Progress _progress;
    // -1 while it walks, otherwise the moment when its rest began.
    double waypointReachedTime = -1;
    int waypointsReached = 0;
};
REGISTER_TYPE(PatrolArea)

// Prowls round a target that it can't get at. Fails once there is a way to it.
class Prowl : public NavMeshMovement
{
public:
    void OnStart() override
    {
        NavMeshMovement::OnStart();
        // Counts the places to visit. With 3, the arrivals at the first and second place lead on
        // to another, and the third ends the task with success.
        _turnsLeft = Application::Current().GetRandom().Range(1, 5);
        _nextLook = Time::Now() + pause;
        GoOn();
    }
    TaskStatus OnUpdate() override
    {
        constexpr double patience = 2; // seconds
        const Ref<GameObject> object = target.Get();
        if (!object || !_agent)
            return TaskStatus::Failure;
        // The way is looked for at most once a second, and for the first time a second after the
        // start. In between, a way that has opened goes unnoticed.
        if (Time::Now() >= _nextLook)
        {
            _nextLook = Time::Now() + pause;
            if (CanReach(*_agent, *object, reach.Get()))
                return TaskStatus::Failure;
        }
        // Asked in every frame and not inside the condition, where an arrival would skip the call
        // and the progress would miss that position.
        const bool isHeldUp = _progress.IsHeldUp(GetTransform().Position(), patience);
        if (!HasArrived() && !isHeldUp)
            return TaskStatus::Running;
        if (--_turnsLeft <= 0)
            return TaskStatus::Success;
        GoOn();
        return TaskStatus::Running;
    }
    void Describe(Fields& fields) override
    {
        NavMeshMovement::Describe(fields);
        fields("target", target);
        fields("reach", reach);
    }

private:
    void GoOn()
    {
        // Without a target no destination is set, and the next update fails.
        if (const Ref<GameObject> object = target.Get())
            SetDestination(_round.Next(GetTransform().Position(), object->GetTransform().Position()));
    }

    static constexpr double pause = 1; // seconds, as looking for a way is expensive
    Setting<Ref<GameObject>> target;
    Setting<float> reach{1}; // of its blows
    WayRound _round;
    Progress _progress;
    int _turnsLeft = 0;
    double _nextLook = 0;
};
REGISTER_TYPE(Prowl)

// Runs straight to the place where its target stood.
class SprintAttackAction : public BehaviourTask
{
public:
    void OnStart() override
    {
        const Ref<GameObject> object = target.Get();
        // Taken once, so the sprint doesn't follow a target that steps aside.
        position = object ? object->GetTransform().Position() : targetPosition.Get();
        startTime = Time::Now();
        Tree().SendEvent("StartSprintAttack");
    }
    TaskStatus OnUpdate() override
    {
        Transform& own = GetTransform();
        // Arrival and the end of the time both count as success, so the tree can't tell from the
        // result whether the place was reached.
        if (Math::Distance(own.Position(), position) < arriveDistance.Get() ||
            startTime + attackTime.Get() < Time::Now())
            return TaskStatus::Success;
        // Moves in a straight line without asking the navigation agent for a path. At speed 6 and
        // a frame of 0.02 seconds this is a step of 0.12.
        own.SetPosition(Math::MoveTowards(own.Position(), position, speed.Get() * Time::DeltaTime()));
        const Vector3 way = position - own.Position();
        // The dot product is the squared distance, so 0.01 stands for 0.1 metres. Nearer than
        // that, the direction is too short to turn by.
        if (lookAtTarget.Get() && glm::dot(way, way) > 0.01f)
            own.SetRotation(Math::RotateTowards(own.Rotation(), Math::LookRotation(way), maxLookAtRotationDelta.Get()));
        return TaskStatus::Running;
    }
    void OnEnd() override { Tree().SendEvent("StopSprintAttack"); }
    void OnPause(bool isPaused) override
    {
        if (isPaused)
            pauseTime = Time::Now();
        else
            startTime += Time::Now() - pauseTime;
    }
    void Describe(Fields& fields) override
    {
        fields("speed", speed);
        fields("attackTime", attackTime);
        fields("arriveDistance", arriveDistance);
        fields("lookAtTarget", lookAtTarget);
        fields("maxLookAtRotationDelta", maxLookAtRotationDelta);
        fields("target", target);
        fields("targetPosition", targetPosition);
    }

private:
    Setting<float> speed;
    Setting<float> attackTime{1};
    Setting<float> arriveDistance{0.1f};
    Setting<bool> lookAtTarget{true};
    Setting<float> maxLookAtRotationDelta; // degrees a frame
    Setting<Ref<GameObject>> target;
    Setting<Vector3> targetPosition; // used if there is no target
    Vector3 position;
    double startTime = 0;
    double pauseTime = 0;
};
REGISTER_TYPE(SprintAttackAction)

class PlaySound : public BehaviourTask
{
public:
    TaskStatus OnUpdate() override
    {
        const SharedList<AudioID>& list = _randomAudioIDs.Get();
        // A list that is missing or empty falls back to the single sound.
        const AudioID sound =
            _random && list && !list->empty() ? Application::Current().GetRandom().Element(*list) : _audioID.Get();
        // Having no sound to play is still a success, so a silent creature doesn't break off a
        // sequence.
        if (sound != AudioID::None)
            AudioSystem::Instance()->PlayOnce(sound, GetTransform().Position(), _pitch.Get());
        return TaskStatus::Success;
    }
    void Describe(Fields& fields) override
    {
        fields("_audioID", _audioID);
        fields("_random", _random);
        fields("_randomAudioIDs", _randomAudioIDs);
        fields("_pitch", _pitch);
    }

private:
    Setting<AudioID> _audioID;
    bool _random = false;
    Setting<SharedList<AudioID>> _randomAudioIDs;
    Setting<float> _pitch{1};
};
REGISTER_TYPE(PlaySound)

class SetRandomTrigger : public BehaviourTask
{
public:
    void OnStart() override
    {
        const Ref<GameObject> object = targetGameObject.Get() ? targetGameObject.Get() : Ref(GetGameObject());
        // The children are searched for an animator only when the object differs from that of the
        // last run.
        if (object == _object)
            return;
        _object = object;
        _animator = object->GetComponentInChildren<Animator>();
    }
    TaskStatus OnUpdate() override
    {
        if (!_animator)
        {
            Log::Warning("Animator is null");
            return TaskStatus::Failure;
        }
        // Without names nothing is triggered, yet the task succeeds.
        if (!paramaterNames.empty())
            _animator->SetTrigger(Application::Current().GetRandom().Element(paramaterNames).Get());
        return TaskStatus::Success;
    }
    void OnReset() override
    {
        targetGameObject = Ref<GameObject>();
        paramaterNames.clear();
    }
    void Describe(Fields& fields) override
    {
        fields("targetGameObject", targetGameObject);
        fields("paramaterNames", paramaterNames);
    }

private:
    Setting<Ref<GameObject>> targetGameObject;
    std::vector<Setting<std::string>> paramaterNames;
    Ref<GameObject> _object;
    Ref<Animator> _animator;
};
REGISTER_TYPE(SetRandomTrigger)

// A skeleton begins its life by digging itself out of the ground, and does nothing else meanwhile. Fails at once with 0
// seconds, and later on.
class Rise : public BehaviourTask
{
public:
    void OnNewLife() override
    {
        // Filled here and not in OnStart(), so that the task finds its time used up when the tree
        // comes back to it later in the same life.
        _timeLeft = _seconds.Get();
        if (_timeLeft > 0)
            if (const auto animator = GetGameObject().GetComponentInChildren<Animator>(true))
                animator->Play("Rise");
    }
    TaskStatus OnUpdate() override
    {
        if (_timeLeft <= 0)
            return TaskStatus::Failure;
        // Time passes only while the task is updated. With 2 seconds and frames of half a second,
        // four updates return Running and the fifth fails, which lets the tree move on.
        _timeLeft -= Time::DeltaTime();
        return TaskStatus::Running;
    }
    void Describe(Fields& fields) override { fields("seconds", _seconds); }

private:
    Setting<float> _seconds;
    float _timeLeft = 0;
};
REGISTER_TYPE(Rise)

// Lets others pass a dead enemy. Its collider is enabled again when the enemy is reused.
class LetPass : public BehaviourTask
{
public:
    TaskStatus OnUpdate() override
    {
        // Only the enemy's own object is searched, not its children. An enemy without a collider
        // is no obstacle, so that is a success too.
        if (const auto collider = GetComponent<Collider>())
            collider->SetEnabled(false);
        return TaskStatus::Success;
    }
};
REGISTER_TYPE(LetPass)

// Lets the dead body sink into the ground before it vanishes, in so many seconds.
class SinkAway : public BehaviourTask
{
public:
    TaskStatus OnUpdate() override
    {
        // Hands the sinking over and succeeds at once, so the tree doesn't wait for the seconds to
        // pass.
        DeadBody::SinkWithin(GetGameObject(), _seconds.Get());
        return TaskStatus::Success;
    }
    void Describe(Fields& fields) override { fields("seconds", _seconds); }

private:
    Setting<float> _seconds;
};
REGISTER_TYPE(SinkAway)
} // namespace Game::AI::Arborix
