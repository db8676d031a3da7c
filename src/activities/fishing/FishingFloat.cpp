/*
 * Shows the float through a cast by answering the fishing model's events. LateUpdate holds the
 * object itself at the model's fishing point, while routines move visualObject: FlyOut for the
 * throw, Bob for rising and dipping, Drag for the fight. Bob and Drag check the model's state each
 * frame and so end by themselves when it changes; Hide and MoveTo stop whatever is running. During
 * the fight visualObject is hidden but still moves, as the splashes and each new stretch start
 * from its position.
 */
#include "activities/fishing/FishingFloat.h"
#include "core/ids/AudioID.h"

#include "activities/fishing/FishingModel.h"
#include "core/Order.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
REGISTER_TYPE(FishingFloat, Order::GameUpdate) // after the rod has followed the hand

using FishingState = Models::FishingModel::FishingState;

void FishingFloat::OnEnable()
{
    dragEffect->GetGameObject().SetActive(false);
    Hide();
    FishingShow::OnEnable();
}

void FishingFloat::Subscribe()
{
    Listen(Model()->OnThrowLineShow, &FishingFloat::OnThrowLineShow);
    Listen(Model()->OnStartFishing, &FishingFloat::OnStartFishing);
    Listen(Model()->OnBiting, &FishingFloat::OnBiting);
    Listen(Model()->OnHookResult, &FishingFloat::OnHookResult);
    // Neither outcome has to stop the fight here, as Drag ends once the state is no longer
    // pulling.
    Listen(Model()->OnFisingSuccessful, &FishingFloat::SoundOfWater);
    Listen(Model()->OnFishingFailEscape, &FishingFloat::SoundOfWater);
    Listen(Model()->OnFishingFailTorn, &FishingFloat::OnTorn);
    Listen(Model()->OnEndOfFishing, &FishingFloat::OnReceived);
}

void FishingFloat::LateUpdate()
{
    if (Model())
        GetTransform().SetPositionAndRotation(Model()->FishingPoint(), glm::identity<Quaternion>());
}

void FishingFloat::Show()
{
    // Places the object now, without waiting for the next update, because Splash and its sound may
    // follow at once.
    LateUpdate();
    visualObject->SetLocalPosition({});
    visualObject->GetGameObject().SetActive(true);
}

void FishingFloat::Hide()
{
    StopAllRoutines();
    visualObject->SetLocalPosition({});
    visualObject->GetGameObject().SetActive(false);
}

void FishingFloat::Splash()
{
    startFishingEffect->Restart();
    SoundOfWater();
}

void FishingFloat::SoundOfWater()
{
    constexpr std::array splashes{AudioID::PlayerStepWater01, AudioID::PlayerStepWater02, AudioID::PlayerStepWater03};
    if (const Ref<AudioSystem> audio = AudioSystem::Instance())
        audio->PlayOnce(Application::Current().GetRandom().Element(splashes), visualObject->Position());
}

void FishingFloat::OnReceived()
{
    if (const Ref<AudioSystem> audio = AudioSystem::Instance())
        audio->PlayOnce(AudioID::PickUp);
}

void FishingFloat::OnTorn()
{
    Play(tornLine);
}

void FishingFloat::Play(const Ref<AudioClip>& clip) const
{
    if (const Ref<AudioSystem> audio = AudioSystem::Instance(); audio && clip)
        audio->PlayOnce(clip, visualObject->Position());
}

void FishingFloat::OnThrowLineShow(const Vector3& from)
{
    Show();
    StartRoutine(FlyOut(from));
}

Routine FishingFloat::FlyOut(Vector3 from)
{
    const Vector3 to = Model()->FishingPoint();
    // The middle point of a quadratic curve, which pulls the path up but isn't reached: for a
    // throw of 6 it lies 2 above the middle, and the float passes 1 above it.
    const Vector3 top = (from + to) * 0.5f + Math::Up * (Math::Distance(from, to) / 3);
    for (float time = 0; time < FlyTime; time += Time::DeltaTime())
    {
        const float share = time / FlyTime;
        visualObject->SetPosition(Math::Lerp(Math::Lerp(from, top, share), Math::Lerp(top, to, share), share));
        co_await NextFrame();
    }
    visualObject->SetPosition(to);
}

void FishingFloat::OnStartFishing(bool isOk)
{
    if (!isOk)
        return Hide();
    StopAllRoutines();
    Show();
    Splash();
    // Bob reads its start from here, so the float comes up from its dive.
    visualObject->SetLocalPosition(divePosition);
    MoveTo({}, biteOff, animationTimeRelease);
}

void FishingFloat::OnBiting(bool isBiting)
{
    // The bite controller also reports false when it is switched off; outside the biting state
    // that must not move the float.
    if (Model()->State() != FishingState::biting)
        return;
    if (isBiting)
    {
        startFishingEffect->Restart();
        Play(bite); // the player has to hear it at once
        MoveTo(divePosition, biteOn, animationTimeBite);
    }
    else
        MoveTo({}, biteOff, animationTimeRelease);
}

void FishingFloat::MoveTo(const Vector3& target, const Curve& curve, float seconds)
{
    StopAllRoutines();
    // The routine outlives this call, so the target is copied, and the curve has to be a member,
    // not a temporary.
    StartRoutine(Bob(target, &curve, seconds));
}

Routine FishingFloat::Bob(Vector3 target, const Curve* curve, float seconds)
{
    const Vector3 from = visualObject->LocalPosition();
    for (float time = 0; Model()->State() == FishingState::biting; time += Time::DeltaTime())
    {
        // The time is tested only after this step, so the last one lands on the curve's end: with
        // 0.3 s and frames of 0.25 s, the shares are 0, 0.83 and 1. The curve may overshoot the
        // target.
        visualObject->SetLocalPosition(
            Math::LerpUnclamped(from, target, curve->Evaluate(Math::Clamp01(time / seconds))));
        if (time >= seconds)
            break;
        co_await NextFrame();
    }
}

void FishingFloat::OnHookResult(bool isOk)
{
    Hide();
    if (isOk)
        StartRoutine(Drag());
}

Routine FishingFloat::Drag()
{
    Random& random = Application::Current().GetRandom();
    const auto move = [this](const Vector3& position)
    {
        visualObject->SetPosition(position);
        dragEffect->SetPosition(position);
    };
    // The state is first read a frame later; if it isn't pulling by then, the effect goes straight
    // off again.
    co_await NextFrame();
    dragEffect->GetGameObject().SetActive(true);
    while (Model()->State() == FishingState::pulling)
    {
        SoundOfWater(); // each time that the fish turns
        const Vector3 from = visualObject->Position();
        const float x = random.Range(-1.0f, 1.0f);
        const float z = random.Range(-1.0f, 1.0f);
        // Chosen around the fishing point, not the last position, so the fish can't wander off.
        const Vector3 target = Model()->FishingPoint() + Vector3(x, 0, z);
        const float seconds = random.Value() + 0.5f;
        for (float time = 0; time < seconds && Model()->State() == FishingState::pulling; time += Time::DeltaTime())
        {
            move(Math::Lerp(from, target, time / seconds));
            co_await NextFrame();
        }
    }
    dragEffect->GetGameObject().SetActive(false);
}

void FishingFloat::Describe(Fields& fields)
{
    fields("visualObject", visualObject);
    fields("biteOn", biteOn);
    fields("biteOff", biteOff);
    // An offset from the resting place, not a point in the world.
    fields("divePosition", divePosition);
    fields("animationTimeBite", animationTimeBite);
    fields("animationTimeRelease", animationTimeRelease);
    fields("startFishingEffect", startFishingEffect);
    fields("dragEffect", dragEffect);
    fields("bite", bite);
    fields("tornLine", tornLine);
}
} // namespace Game
