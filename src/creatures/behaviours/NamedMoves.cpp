/*
 * Fits the general turning, going and searching behaviours to each kind of creature and registers
 * them under the names that the data uses. Most classes only pick a style, a starting speed or a
 * search direction, and leave the work of each frame to their base class. The searches write a
 * point, and the turning and going behaviours ask Goal() where to head. Many kinds inherit from
 * another kind, so a change to a zombie, wolf, boar or bear class also reaches the creatures built
 * on it.
 */
#include "creatures/behaviours/Goals.h"
#include "creatures/behaviours/Timed.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/states/Movement.h"
#include "creatures/states/Targets.h"
#include "engine/animation/Animator.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Escape.h"
#include "engine/navigation/Navigation.h"
#include "engine/time/Time.h"

// How each kind of creature turns, moves and chooses its way. The data calls them "Zombie::RunToTarget" and so on.
namespace Game::AI::Behaviours
{
namespace
{
using Core::States::Parametrs::PositionParametr;
using StateMachine::TargetBase;

// Turns about the vertical axis, so the length and the height of the direction stay as they are.
Vector3 Turned(const Vector3& direction, float degrees)
{
    return Math::AngleAxis(degrees, Math::Up) * direction;
}

Random& Chance()
{
    return Application::Current().GetRandom();
}
} // namespace

namespace Zombie
{
class PointDetect : public PointSearch
{
protected:
    // The angle covers the whole circle, so each heading is as likely as another, wherever the
    // creature looks.
    Vector3 Direction() override { return Turned(_movement->Forward(), Chance().Range(0.0f, 360.0f)); }
};
REGISTER_TYPE_AS("Zombie::PointDetect", PointDetect)

class RotateToTarget : public ToTarget<SteadyTurn>
{
};
REGISTER_TYPE_AS("Zombie::RotateToTarget", RotateToTarget)

class RunToTarget : public ToTarget<RunWithFootsteps>
{
};
REGISTER_TYPE_AS("Zombie::RunToTarget", RunToTarget)

class RunToTargetZombieSound : public ToTarget<GoBehaviour>
{
public:
    // The one _stopDistance serves twice: the legs stop there, and the behaviour ends there. At
    // the end the animator gets the smoothed speed instead of 0.
    RunToTargetZombieSound() : ToTarget({.distanceName = "_stopDistance", .keepsDistance = true, .standsAtEnd = false})
    {
    }
};
REGISTER_TYPE_AS("Zombie::RunToTargetZombieSound", RunToTargetZombieSound)

// Runs to the place that its spawner has set.
class RunToTransform : public RunWithFootsteps
{
public:
    void Describe(Fields& fields) override
    {
        RunWithFootsteps::Describe(fields);
        fields("_target", _target);
    }

protected:
    std::optional<Vector3> Goal() const override
    {
        // The place is asked for anew in each call, so a place that moves is followed, and one
        // that is gone leaves no goal.
        const Ref<Transform> place = _target->Target();
        return place ? std::optional(place->Position()) : std::nullopt;
    }

private:
    Ref<TransformProvider> _target;
};
REGISTER_TYPE_AS("Zombie::RunToTransform", RunToTransform)

// Slows down until it stands.
class StopMoving : public LeggedBehaviour
{
public:
    void Begin() override
    {
        ResetModel(*_animator);
        _voice.Speak();
    }
    void ForceEnd() override
    {
        // Here the speed drops to 0 at once, as no further Refresh() will come to fade it out.
        _movement->Stop();
        ShowSpeed(0);
    }
    void Refresh() override
    {
        ResetModel(*_animator);
        // A damped value creeps towards 0 without having to reach it, so the fade needs a
        // threshold. At 0.06 it is damped once more; at 0.05 or less it is set to exactly 0 and
        // the behaviour ends.
        if (_animator->GetFloat("Speed") > _stopSpeed)
            return _animator->SetFloat("Speed", 0, _dampTime, Time::DeltaTime());
        ShowSpeed(0);
        End();
    }
    void Describe(Fields& fields) override
    {
        LeggedBehaviour::Describe(fields);
        _voice.Describe(fields);
        fields("_dampTime", _dampTime);
        fields("_stopSpeed", _stopSpeed);
    }

private:
    Voice _voice;
    float _dampTime = 0.5f; // seconds
    float _stopSpeed = 0.05f;
};
REGISTER_TYPE_AS("Zombie::StopMoving", StopMoving)

class StopMovingZombieSound : public StopMoving
{
};
// Empty classes like this one add no behaviour of their own; they give the data a further name for
// the one they inherit.
REGISTER_TYPE_AS("Zombie::StopMovingZombieSound", StopMovingZombieSound)
} // namespace Zombie

namespace Skeleton
{
class RotateToTarget : public Zombie::RotateToTarget
{
};
REGISTER_TYPE_AS("Skeleton::RotateToTarget", RotateToTarget)

// Stands still at once when it arrives.
class RunToTarget : public ToTarget<RunWithFootsteps>
{
public:
    RunToTarget() : ToTarget(true) {}
};
REGISTER_TYPE_AS("Skeleton::RunToTarget", RunToTarget)

class StopMoving : public Zombie::StopMoving
{
};
REGISTER_TYPE_AS("Skeleton::StopMoving", StopMoving)
} // namespace Skeleton

namespace Wolf
{
class RotateToTarget : public ToTarget<TurnBehaviour>
{
protected:
    void ShowBegin() const override
    {
        _animator->SetTrigger("Move");
        ShowSpeed(1);
    }
    // The further away the target, the faster the legs seem to go: 0.75 at 4 m, 0.5 at 2 m, 0 at 1
    // m. The test keeps a distance of 0 from being divided by.
    void ShowTurn(float distance) const override { ShowSpeed(distance > 0 ? 1 - 1 / distance : 0); }
};
REGISTER_TYPE_AS("Wolf::RotateToTarget", RotateToTarget)

class RunToTarget : public ToTarget<GoBehaviour>
{
public:
    // With ignoresHeight only the distance over the ground counts, so a wolf right below a target
    // on a ledge has arrived, however high the ledge is.
    RunToTarget() : ToTarget({.distanceName = "_stopDistance", .keepsDistance = true, .ignoresHeight = true}) {}
};
REGISTER_TYPE_AS("Wolf::RunToTarget", RunToTarget)

class WalkToPoint : public ToPoint<GoBehaviour>
{
public:
    // The trigger is reset both on arrival and when the walk is broken off.
    WalkToPoint() : ToPoint({.isWalk = true, .resetsTrigger = true}) {}
};
REGISTER_TYPE_AS("Wolf::WalkToPoint", WalkToPoint)

// Searches around the post that the wolf guards.
class PointDetect : public Zombie::PointDetect
{
public:
    void Describe(Fields& fields) override
    {
        Zombie::PointDetect::Describe(fields);
        fields("_targetPost", _targetPost);
    }

protected:
    // Only the end of the search ray moves to the post; its start stays at the wolf. The post must
    // be set by the second frame of the search, when this is called.
    Vector3 Center() const override { return _targetPost->Target()->Position(); }

private:
    Ref<TransformProvider> _targetPost;
};
REGISTER_TYPE_AS("Wolf::PointDetect", PointDetect)
} // namespace Wolf

namespace Boar
{
class RotateToTarget : public Wolf::RotateToTarget
{
};
REGISTER_TYPE_AS("Boar::RotateToTarget", RotateToTarget)

class RunToTarget : public Wolf::RunToTarget
{
};
REGISTER_TYPE_AS("Boar::RunToTarget", RunToTarget)

class WalkToPoint : public Wolf::WalkToPoint
{
};
REGISTER_TYPE_AS("Boar::WalkToPoint", WalkToPoint)

class PointDetect : public Zombie::PointDetect
{
};
REGISTER_TYPE_AS("Boar::PointDetect", PointDetect)

class PointDetectAwayFromTarget : public PointSearch
{
public:
    void Describe(Fields& fields) override
    {
        PointSearch::Describe(fields);
        fields("_target", _target);
    }

protected:
    void Prepare() override
    {
        // Taken once in the first frame of the search; Direction() uses it in the next frame, even
        // if the target has moved or gone since. Without a target, the creature's own place counts
        // as the danger.
        const Ref<Target> target = _target->Target();
        _danger = target ? target->GetTransform().Position() : _movement->Position();
        _away = Math::Normalize(_movement->GetTransform().Position() - _danger);
    }
    // The angle is a whole number of degrees and never negative, so the creature swerves to one
    // side only, by a right angle at most.
    Vector3 Direction() override { return Turned(_away, static_cast<float>(Chance().Range(0, 90))); }

    Vector3 _danger, _away;

private:
    Ref<TargetBase> _target;
};
REGISTER_TYPE_AS("Boar::PointDetectAwayFromTarget", PointDetectAwayFromTarget)
} // namespace Boar

namespace Wolf
{
// Goes back to its post, but not past its enemy.
class PointDetectAwayFromTarget : public Boar::PointDetectAwayFromTarget
{
public:
    void Describe(Fields& fields) override
    {
        Boar::PointDetectAwayFromTarget::Describe(fields);
        fields("_targetPost", _targetPost);
    }

protected:
    // The direction is still the one that leads from the enemy to the wolf, but it is laid on at
    // the post. So the ray aims at a point _rangeDetect beyond the post, turned by the random
    // angle.
    Vector3 Center() const override { return _targetPost->Target()->Position(); }

private:
    Ref<TransformProvider> _targetPost;
};
REGISTER_TYPE_AS("Wolf::PointDetectAwayFromTarget", PointDetectAwayFromTarget)
} // namespace Wolf

namespace Bear
{
class PointDetect : public Zombie::PointDetect
{
};
REGISTER_TYPE_AS("Bear::PointDetect", PointDetect)

// Makes its sound when it has found a point.
class PointDetectSoundBear : public Zombie::PointDetect
{
public:
    // Set here because Describe() doesn't list it, so the data can't. Begin() then stays silent,
    // and the voice comes in the second frame, with the point.
    PointDetectSoundBear() { _speaksWhenFound = true; }
};
REGISTER_TYPE_AS("Bear::PointDetectSoundBear", PointDetectSoundBear)

class RotateToPoint : public ToPoint<TurnBehaviour>
{
public:
    void Describe(Fields& fields) override
    {
        ToPoint::Describe(fields);
        fields("_moveSpeedRotate", _moveSpeedRotate);
    }

protected:
    void ShowBegin() const override { _animator->SetTrigger("Move"); }
    // The distance is ignored: the legs show the same slow pace during the whole turn.
    void ShowTurn(float) const override { ShowSpeed(_moveSpeedRotate); }

    // Not private, so that a derived creature can put in its own default before the fields are
    // described.
    float _moveSpeedRotate = 0.15f;
};
REGISTER_TYPE_AS("Bear::RotateToPoint", RotateToPoint)

class RotateToTarget : public Wolf::RotateToTarget
{
protected:
    void ShowBegin() const override
    {
        _animator->SetTrigger("Move");
        // Starts from the speed that the legs really have, not from 1 as the wolf does; from the
        // first Refresh() on, the wolf's formula applies.
        ShowSpeed();
    }
};
REGISTER_TYPE_AS("Bear::RotateToTarget", RotateToTarget)

class RunToTarget : public ToTarget<GoBehaviour>
{
public:
    RunToTarget() : ToTarget(Style()) {}
};
REGISTER_TYPE_AS("Bear::RunToTarget", RunToTarget)

class WalkToPoint : public ToPoint<GoBehaviour>
{
public:
    WalkToPoint() : ToPoint({.isWalk = true}) {}
};
REGISTER_TYPE_AS("Bear::WalkToPoint", WalkToPoint)
} // namespace Bear

namespace Chicken
{
class PointDetect : public Zombie::PointDetect
{
};
REGISTER_TYPE_AS("Chicken::PointDetect", PointDetect)

class PointDetectOffPlayer : public Boar::PointDetectAwayFromTarget
{
public:
    void Describe(Fields& fields) override
    {
        Boar::PointDetectAwayFromTarget::Describe(fields);
        fields("_offAngleRange", _offAngleRange);
        fields("_lowest", _lowest);
    }

protected:
    // A cornered chicken passes its pursuer only if there is no other way.
    Vector3 Direction() override
    {
        const Vector3 here = _movement->Position(), way = Turned(_away, Chance().Range(0.0f, _offAngleRange));
        NavMeshHit hit;
        // The first choice is a random way off, kept only if nothing blocks the ray and its end
        // isn't below _lowest.
        if (!Navigation::Current().Raycast(here, here + way * _rangeDetect, hit) && hit.position.y >= _lowest)
            return way;
        const std::optional<Vector3> escape = FindEscape(here, _danger, _rangeDetect, _rangeDetect, _lowest);
        // PointSearch multiplies the direction by _rangeDetect again, so dividing here makes its
        // ray end at the escape itself: one 6 m away with a range of 10 gives a vector 0.6 long.
        // This holds because Center() is the chicken's own place. With no escape it runs towards
        // the pursuer.
        return escape ? (*escape - here) / _rangeDetect : -_away;
    }

private:
    float _offAngleRange = 75;                            // degrees
    // The default is the lowest float, so no height is refused unless the data sets a limit.
    float _lowest = std::numeric_limits<float>::lowest(); // height to which it flees
};
REGISTER_TYPE_AS("Chicken::PointDetectOffPlayer", PointDetectOffPlayer)

class RotateToPoint : public Bear::RotateToPoint
{
public:
    RotateToPoint() { _moveSpeedRotate = 0.25f; }

protected:
    void ShowBegin() const override
    {
        Bear::RotateToPoint::ShowBegin();
        ShowSpeed();
    }
};
REGISTER_TYPE_AS("Chicken::RotateToPoint", RotateToPoint)

class RunOffPlayer : public ToPoint<GoBehaviour>
{
public:
    RunOffPlayer() : ToPoint(Style()) {}
};
REGISTER_TYPE_AS("Chicken::RunOffPlayer", RunOffPlayer)

class WalkToPoint : public ToPoint<GoBehaviour>
{
public:
    // Without showsSpeed this walk never writes "Speed", at its start, on its way or at its end.
    WalkToPoint() : ToPoint({.isWalk = true, .showsSpeed = false}) {}
};
REGISTER_TYPE_AS("Chicken::WalkToPoint", WalkToPoint)
} // namespace Chicken
} // namespace Game::AI::Behaviours
