/*
 * Runs creature actions that last a set time. Begin prepares the model, the animator and the voice
 * and starts the countdown; Refresh lowers it each frame and calls End when it reaches zero, while
 * ForceEnd stops early without calling End. The classes below hold no logic of their own except
 * PlayAudioBehaviuor: they pass a Style to the constructor or inherit one, and register under the
 * names that the data uses.
 */
#include "creatures/behaviours/Timed.h"

#include "engine/animation/Animator.h"
#include "engine/time/Time.h"

namespace Game::AI
{
void ResetModel(const Animator& model)
{
    // Zero here is relative to the parent, so the model lands on its carrier wherever that stands.
    // The scale is left as it is.
    model.GetTransform().SetLocalPosition({});
    model.GetTransform().SetLocalRotation(glm::identity<Quaternion>());
}

void TimedBehaviour::Begin()
{
    if (_style.resetsModel)
        ResetModel(*_animator);
    // Without a name the action is only a voice and a wait.
    if (!_triggerName.empty())
        _animator->SetTrigger(_triggerName);
    _voice.SpeakUnlessLoading();
    _remainingTime = _duration;
}

void TimedBehaviour::ForceEnd()
{
    // An interrupted action withdraws its trigger too, or the animator could still act on it
    // later.
    ResetTrigger();
    _remainingTime = 0;
}

void TimedBehaviour::Refresh()
{
    // Stops at zero: with 0.01 s left and a frame of 0.016 s the result is 0, not -0.006, and the
    // action ends in this same call. A duration of 0 ends at the first Refresh.
    _remainingTime = std::max(_remainingTime - Time::DeltaTime(), 0.0f);
    if (_remainingTime > 0)
        return;
    // Comes before End, so that a trigger of the same name set by whatever follows isn't cleared.
    ResetTrigger();
    End();
}

void TimedBehaviour::ResetTrigger()
{
    if (_style.resetsTrigger)
        _animator->ResetTrigger(_triggerName);
}

void TimedBehaviour::Describe(Fields& fields)
{
    fields("_animator", _animator);
    _voice.Describe(fields);
    // The key depends on the style, so changing durationName in a class cuts it off from its
    // existing data.
    fields(_style.durationName, _duration);
    // A trigger fixed by the style is not offered to the data, which therefore can't replace it.
    if (*_style.trigger == 0)
        fields("_triggerName", _triggerName);
}

namespace Behaviours
{
// The data uses these names. The classes for different creatures differ only by name.
class SetTriggerToAnimator : public TimedBehaviour
{
public:
    SetTriggerToAnimator() : TimedBehaviour({}) {}
};
REGISTER_TYPE(SetTriggerToAnimator)

class SetTriggerToAnimatorBear : public SetTriggerToAnimator
{
};
REGISTER_TYPE(SetTriggerToAnimatorBear)

class SetTriggerToAnimatorZombie : public SetTriggerToAnimator
{
};
REGISTER_TYPE(SetTriggerToAnimatorZombie)

// Continues until something interrupts it.
class PlayAudioBehaviuor : public Core::StateMachine::BehaviourBase
{
public:
    // Speaks even while a scene is loading, unlike the timed behaviours.
    void Begin() override { _voice.Speak(); }
    void ForceEnd() override {}
    void Refresh() override {}
    void Describe(Fields& fields) override { _voice.Describe(fields); }

private:
    Voice _voice;
};
REGISTER_TYPE(PlayAudioBehaviuor)

namespace Zombie
{
class Show : public TimedBehaviour
{
public:
    Show() : TimedBehaviour({}) {}
};
// The namespace is part of the registered name, as several creatures have a Show.
REGISTER_TYPE_AS("Zombie::Show", Show)

class Attack : public TimedBehaviour
{
public:
    Attack() : TimedBehaviour({.trigger = "Attack", .durationName = "_timeAttack", .resetsModel = true}) {}
};
REGISTER_TYPE_AS("Zombie::Attack", Attack)

class Death : public TimedBehaviour
{
public:
    // The duration of death is stored under the attack's key as well.
    Death() : TimedBehaviour({.trigger = "Death", .durationName = "_timeAttack"}) {}
};
REGISTER_TYPE_AS("Zombie::Death", Death)

class OnHit : public TimedBehaviour
{
public:
    OnHit() : TimedBehaviour({.trigger = "ReceiveHit"}) {}
};
REGISTER_TYPE_AS("Zombie::OnHit", OnHit)
} // namespace Zombie

namespace Skeleton
{
class OnHit : public Zombie::OnHit
{
};
REGISTER_TYPE_AS("Skeleton::OnHit", OnHit)

class Show : public Zombie::Show
{
};
REGISTER_TYPE_AS("Skeleton::Show", Show)

class Attack : public Zombie::Attack
{
};
REGISTER_TYPE_AS("Skeleton::Attack", Attack)

// Nothing to show here, as the skeleton's bones fall by themselves.
class Death : public TimedBehaviour
{
public:
    Death() : TimedBehaviour({}) {}
};
REGISTER_TYPE_AS("Skeleton::Death", Death)
} // namespace Skeleton

namespace Wolf
{
class Show : public Zombie::Show
{
};
REGISTER_TYPE_AS("Wolf::Show", Show)
} // namespace Wolf

namespace Boar
{
class Show : public Zombie::Show
{
};
REGISTER_TYPE_AS("Boar::Show", Show)

class Attack : public Zombie::Attack
{
};
REGISTER_TYPE_AS("Boar::Attack", Attack)

class AttackSound : public Zombie::Attack
{
};
REGISTER_TYPE_AS("Boar::AttackSound", AttackSound)

class OnHit : public Zombie::OnHit
{
};
REGISTER_TYPE_AS("Boar::OnHit", OnHit)

class IdleBreathe : public TimedBehaviour
{
public:
    // If the animator hasn't used the trigger when the time is up, it is withdrawn, so the idle
    // clip can't start late.
    IdleBreathe() : TimedBehaviour({.trigger = "IdleBreathe", .resetsTrigger = true}) {}
};
REGISTER_TYPE_AS("Boar::IdleBreathe", IdleBreathe)

class IdleLookAround : public TimedBehaviour
{
public:
    IdleLookAround() : TimedBehaviour({.trigger = "IdleLookAround", .resetsTrigger = true}) {}
};
REGISTER_TYPE_AS("Boar::IdleLookAround", IdleLookAround)

class AggrSound : public TimedBehaviour
{
public:
    AggrSound() : TimedBehaviour({.trigger = "Aggr", .resetsTrigger = true}) {}
};
REGISTER_TYPE_AS("Boar::AggrSound", AggrSound)
} // namespace Boar

namespace Bear
{
class Show : public Zombie::Show
{
};
REGISTER_TYPE_AS("Bear::Show", Show)

class Death : public TimedBehaviour
{
public:
    // Differs from the zombie's death in its key: the duration is read from "_duration".
    Death() : TimedBehaviour({.trigger = "Death"}) {}
};
REGISTER_TYPE_AS("Bear::Death", Death)
} // namespace Bear

namespace Chicken
{
class SetTriggerIdleDeathChicken : public SetTriggerToAnimator
{
};
REGISTER_TYPE_AS("Chicken::SetTriggerIdleDeathChicken", SetTriggerIdleDeathChicken)
} // namespace Chicken
} // namespace Behaviours
} // namespace Game::AI
