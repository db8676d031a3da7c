/*
 * Reacts to one configured object entering the trigger: raises the play event, starts the director
 * and leaves a routine waiting that raises the finish event. The finish is timed by the director's
 * duration, not reported by the director itself.
 */
#include "engine/animation/TimelineDirector.h"
#include "engine/Application.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"

namespace Game
{
// Plays a timeline when a certain object enters its trigger.
class TimelineTriggerZone : public Component
{
public:
    NAMED_ENUM_IN_CLASS(TriggerType, Once, Everytime)

    void OnTriggerEnter(Collider& other) override
    {
        // The object is compared before the flag matters, so other objects that pass through don't
        // use up the single play of Once.
        if (&other.GetGameObject() != _triggeringGameObject.Get() ||
            (_triggerType == TriggerType::Once && m_AlreadyTriggered))
            return;
        _onDirectorPlay();
        _director->Play();
        m_AlreadyTriggered = true;
        // The zone may be switched off meanwhile, and even by the event above.
        Application::Current().Routines().Start(FinishInvoke(_director->Duration()));
    }
    void Describe(Fields& fields) override
    {
        fields("triggeringGameObject", _triggeringGameObject);
        fields("director", _director);
        fields("triggerType", _triggerType);
        fields("OnDirectorPlay", _onDirectorPlay);
        fields("OnDirectorFinish", _onDirectorFinish);
    }

private:
    Routine FinishInvoke(float seconds)
    {
        co_await Seconds(seconds);
        _onDirectorFinish();
    }

    Ref<GameObject> _triggeringGameObject;
    Ref<TimelineDirector> _director;
    enum TriggerType _triggerType = TriggerType::Once;
    SceneEvent _onDirectorPlay, _onDirectorFinish;
    // Set on each accepted entry whatever the type, but it blocks only Once. Describe doesn't list
    // it.
    bool m_AlreadyTriggered = false;
};
REGISTER_TYPE(TimelineTriggerZone)
} // namespace Game
