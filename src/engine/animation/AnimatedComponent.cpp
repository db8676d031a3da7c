/*
 * Keeps a list of enabled animated components and moves each one by the time its clock allows.
 * Components add themselves in OnEnable and blank their slot in OnDisable. Run walks the list for
 * both the physics step and the frame, and a function passed to it decides how much time a
 * component gets, or that it is skipped.
 */
#include "engine/animation/AnimatedComponent.h"

void AnimatedComponent::OnEnable()
{
    StartClock();
    Application::Current().Get<Animations>()._enabled.emplace_back(this);
}

void AnimatedComponent::OnDisable()
{
    auto& enabled = Application::Current().Get<Animations>()._enabled;
    const auto own = std::find(enabled.begin(), enabled.end(), Ref<AnimatedComponent>(this));
    // Leaves a gap instead of erasing, since Run may be walking the list by index and would
    // otherwise skip a component.
    if (own != enabled.end())
        *own = nullptr;
}

void AnimatedComponent::Describe(Fields& fields)
{
    fields("clock", _clock);
    fields("speed", _speed);
}

void AnimatedComponent::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetSpeed", &AnimatedComponent::SetSpeed);
    list("SetUnscaled", &AnimatedComponent::SetUnscaled);
}

void AnimatedComponent::StartClock()
{
    _startedIn = Time::FrameCount();
}

template <class SecondsFor>
void Animations::Run(SecondsFor secondsFor)
{
    const std::size_t count = _enabled.size(); // components enabled meanwhile wait for the next frame
    for (std::size_t i = 0; i < count; ++i)
        if (AnimatedComponent* const component = _enabled[i].Get())
        {
            const std::optional<float> seconds = secondsFor(*component);
            if (seconds)
                SceneManager::Guard(*component, "Animation", [&] { component->Advance(*seconds); });
        }
    // Closes the gaps once the walk is over.
    std::erase_if(_enabled, [](const auto& component) { return !component; });
}

void Animations::StepPhysics(float seconds)
{
    Run([seconds](const AnimatedComponent& component)
        { return component._clock == AnimationClock::Physics ? std::optional(seconds) : std::nullopt; });
}

void Animations::Animate()
{
    Run(
        [](const AnimatedComponent& component) -> std::optional<float>
        {
            if (component._clock == AnimationClock::Physics)
                return {};
            // Zero seconds is not the same as skipping: Advance still runs, so the first moment
            // shows at once.
            if (component._startedIn == Time::FrameCount())
                return 0.0f;
            const float seconds =
                component._clock == AnimationClock::Unscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime();
            // While time stands still, Advance isn't called at all.
            return seconds > 0 ? std::optional(seconds) : std::nullopt;
        });
}
