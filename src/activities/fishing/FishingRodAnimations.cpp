/*
 * Plays the animation for each step that the model reports, and tells the model when the line
 * leaves the rod, when the throw is over and when the catch has been shown. The state decides what
 * moves the rod: while it is none, Update swings the hanging parts through Sway and LateUpdate
 * holds the rod at rest; otherwise LateUpdate turns the rod towards the fishing point. Sway
 * measures how far watchPoint has moved since wasPoint, so wasPoint is renewed wherever swaying is
 * about to resume. Otherwise the whole way covered in between would act as one jerk.
 */
#include "activities/fishing/FishingRodAnimations.h"

#include "activities/fishing/FishingModel.h"
#include "core/Order.h"
#include "core/player/EntityEventHandler.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(FishingRodAnimations, Order::GameUpdate - 1) // after the hand has moved, before the float and line

void FishingRodAnimations::Awake()
{
    animator = GetComponent<Animator>();
    player = GetGameObject().GetComponentInParent<Sundrift::EntityEventHandler>();
    _body = player ? player->GetComponent<Animator>() : nullptr;
}

void FishingRodAnimations::OnEnable()
{
    wasPoint = watchPoint->Position();
    lineObj->SetActive(true);
    ShowCatch(false, false);
    FishingShow::OnEnable();
}

void FishingRodAnimations::OnDisable()
{
    // This animator belongs to the figure, not to the rod, so it has to be sent back to rest when
    // the rod goes away, or the figure would keep its fishing pose.
    if (_body)
        _body->CrossFade(std::string(bodyLayerName) + ".Rest", 0.2f);
}

void FishingRodAnimations::Subscribe()
{
    Listen(Model()->OnThrowStarted, &FishingRodAnimations::Throw);
    Listen(Model()->OnStartFishing, &FishingRodAnimations::OnStartFishing);
    Listen(Model()->OnHookResult, &FishingRodAnimations::OnHookResult);
    Listen(Model()->OnTension, &FishingRodAnimations::OnTension);
    Listen(Model()->OnFisingSuccessful, &FishingRodAnimations::Catch);
    Listen(Model()->OnFishingFailTorn, &FishingRodAnimations::Miss);
    Listen(Model()->OnFishingFailEscape, &FishingRodAnimations::Miss);
}

void FishingRodAnimations::ShowCatch(bool isFish, bool isBottle)
{
    fishObj->SetActive(isFish);
    for (const Ref<GameObject>& bottle : bottleObjs)
        bottle->SetActive(isBottle);
}

void FishingRodAnimations::Play(std::string_view state, float fadeSeconds)
{
    animator->CrossFade(std::string(baseLayerName) + "." + std::string(state), fadeSeconds);
    // The figure always gets a fade of at least 0.15 s, even where the rod switches at once with a
    // fade of 0.
    if (_body)
        _body->CrossFade(std::string(bodyLayerName) + "." + std::string(state), std::max(fadeSeconds, 0.15f));
}

void FishingRodAnimations::Throw()
{
    ShowCatch(false, false);
    Play(throwStgateName, 0);
    // A timer left from an earlier cast would report the end of the throw too early for this one.
    StopRoutine(_throw);
    _throw = StartRoutine(EndThrow());
}

Routine FishingRodAnimations::EndThrow()
{
    // The end of the throw follows the model's throwTime, not the length of the clip, so a change
    // to one may need a change to the other.
    co_await Seconds(Model()->throwTime);
    Model()->ThrowAnimationEnd();
}

void FishingRodAnimations::ShowLine()
{
    Model()->ThrowShowLine(startLinePoint->Position());
    lineObj->SetActive(false);
    ShowCatch(false, false);
}

void FishingRodAnimations::OnStartFishing(bool isOk)
{
    isOk ? Play(idleFishingName, 0.3f) : Miss();
}

void FishingRodAnimations::OnHookResult(bool isOk)
{
    isOk ? Play(pullName, 0.5f) : Miss();
}

void FishingRodAnimations::OnTension(float tension)
{
    animator->SetFloat("PullPower", tension);
    if (_body)
        _body->SetFloat("PullPower", tension);
}

void FishingRodAnimations::Miss()
{
    lineObj->SetActive(true);
    Play(missName, 0);
    wasPoint = watchPoint->Position();
}

void FishingRodAnimations::Catch()
{
    // Anything given other than the model's fish is shown as the bottles.
    const bool isFish = Model()->IsFishGiven();
    lineObj->SetActive(true);
    ShowCatch(isFish, !isFish);
    Play(isFish ? getFishName : getBottleName, 0.5f);
}

void FishingRodAnimations::ReciveFish()
{
    // FishingEnd makes the pull controller hand over the item and wear the rod, so it must run
    // once for each catch. It also sets the state to none, which makes a second call skip it.
    if (Model()->State() == Models::FishingModel::FishingState::reciveFish) // else an interruption gave it before
        Model()->FishingEnd();
    ShowCatch(false, false);
    wasPoint = watchPoint->Position();
}

void FishingRodAnimations::Update()
{
    if (Model() && Model()->State() == Models::FishingModel::FishingState::none)
        Sway();
}

void FishingRodAnimations::LateUpdate()
{
    if (!Model() || Model()->State() == Models::FishingModel::FishingState::none)
        return rod->SetLocalEulerAngles({90, 0, 0});
    const Vector3 axis = rod->Up();
    // Only the part of the way that is square to the rod's own up axis counts, so the rod turns
    // about that axis and doesn't tip over towards the float.
    const Vector3 way = Math::ProjectOnPlane(Model()->FishingPoint() - rod->Position(), axis);
    rod->SetRotation(Math::LookRotation(way, axis)); // the rod bends towards the float
}

void FishingRodAnimations::Sway()
{
    constexpr float longestStep = 1 / 30.0f; // longer steps would make the swing grow
    const float time = std::min(Time::DeltaTime(), longestStep);
    // The name test keeps the clip from being restarted in each frame spent in the air.
    if (player && !player->IsGrounded.Value() && !animator->GetCurrentState().IsName("Jump"))
        animator->Play("Jump");
    const Vector3 point = watchPoint->Position();
    const Vector3 force = (point - std::exchange(wasPoint, point)) * forcePow;
    // A damped spring: movement of watchPoint pushes, dumpingPow brakes and toCenterPow draws back
    // to the middle. With the default values, a move of 0.01 in a step of 0.02 s gives a force of
    // 0.06, a velocity of 0.12 from rest and an offset of 0.0024. At the longest step the brake
    // takes 0.3 * 100 / 30 = 1, the whole of the old velocity; beyond that it would reverse it.
    velocity += (force - dumpingPow * velocity - position * toCenterPow) * (veloPow * time);
    position += velocity * time;
    const Vector3 local = watchPoint->InverseTransformDirection(position);
    showObj->SetLocalPosition(local);
    // Squeezes an offset of any size into the range between -1 and 1 and turns its sign: 0.8 gives
    // -0.5.
    const auto share = [](float way) { return -way / (std::abs(way) + 0.8f); };
    animator->SetFloat("moveX", share(local.x));
    animator->SetFloat("moveZ", -share(local.y));
}

void FishingRodAnimations::Describe(Fields& fields)
{
    fields("lineObj", lineObj);
    fields("fishObj", fishObj);
    fields("bottleObjs", bottleObjs);
    fields("startLinePoint", startLinePoint);
    fields("watchPoint", watchPoint);
    fields("showObj", showObj);
    fields("rod", rod);
    fields("dumpingPow", dumpingPow);
    fields("forcePow", forcePow);
    fields("toCenterPow", toCenterPow);
    fields("veloPow", veloPow);
}

void FishingRodAnimations::Methods(MethodList& list)
{
    Component::Methods(list);
    // The clips call these methods by the names given here, so a rename has to be made in the
    // clips too.
    list("ShowLine", &FishingRodAnimations::ShowLine);
    list("ReciveFish", &FishingRodAnimations::ReciveFish);
}
} // namespace Game
