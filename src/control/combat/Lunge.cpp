#include "control/combat/Lunge.h"

#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"

REGISTER_TYPE(Lunge, Order::CharacterAiming) // before components that follow the hands

void Lunge::Awake()
{
    _figure = GetTransform().Find("Figure");
    _back = GetTransform().Find("Figure/Hips/Torso");
    _place = _figure ? _figure->LocalPosition() : Vector3();
    _blow = GetComponent<IBlow>();
    _animator = GetComponent<Animator>();
}

void Lunge::LateUpdate()
{
    constexpr int longestPose = 4;       // frames; a distant figure isn't posed in each one
    constexpr float quickestWayBack = 5; // a second; faster than any clip
    const float written = std::exchange(share, unwritten);
    _framesUnwritten = written == unwritten ? _framesUnwritten + 1 : 0;
    float wanted = _shown;
    if (_framesUnwritten == 0 || _framesUnwritten >= longestPose) // a clip that was interrupted writes it no more
        wanted = std::max(Math::Clamp01(written), _shown - quickestWayBack * Time::UnscaledDeltaTime());
    if (!_figure || (wanted == 0 && _shown == 0))
        return;
    if (wanted > _shown)
        TakeAim();
    _shown = wanted;
    _figure->SetLocalPosition(_place + _figure->Parent()->InverseTransformVector(_step * _shown));
    _figure->SetLocalRotation(Math::FromEuler(0, _turn * _shown, 0));
    Stride();
    if (_back && _back->LocalRotation() != _bent)
    {
        _back->SetLocalRotation(Math::FromEuler(_bow * _shown, 0, 0) * _back->LocalRotation());
        _bent = _back->LocalRotation();
    }
}

// Whoever stands takes a step, if his animator has one; whoever runs goes on running.
void Lunge::Stride()
{
    const int layer = _animator->GetLayerIndex("Stride");
    if (layer < 0)
        return;
    const float running = std::hypot(_animator->GetFloat("InputX"), _animator->GetFloat("InputY"));
    _animator->SetLayerWeight(layer, _shown * glm::length(_step) / farthest * Math::Clamp01(1 - 2 * running));
}

void Lunge::TakeAim()
{
    constexpr float lowest = 40; // degrees
    constexpr float legs = 1;    // metres from the place to aim at down to the feet
    const std::optional<BlowAim> aim = _blow ? _blow->Aim() : std::nullopt;
    if (_shown == 0)
    {
        _step = {};
        _turn = _bow = 0;
    }
    if (!aim) // it may have died of this blow
        return;
    const Vector3 way = aim->place - GetTransform().Position() - Math::Up * (height * _figure->LossyScale().y);
    const Vector3 level = way * Vector3(1, 0, 1);
    const float distance = glm::length(level);
    if (distance < 0.1f)
        return;
    _step = Step(level * (Math::Clamp(distance - aim->reach, 0, farthest) / distance));
    const Vector3 local = GetTransform().InverseTransformDirection(level);
    _turn = glm::degrees(std::atan2(local.x, local.z));
    if (_back)
        _bow = Math::Clamp(glm::degrees(std::atan2(_step.y - way.y, distance)), -lowest, lowest);
    else // it leaps at somebody uphill, and at the feet of somebody on a rock
        _step.y = std::max({_step.y, 0.7f * Step(level).y, way.y - legs});
}

// Along the ground, but onto nothing.
Vector3 Lunge::Step(const Vector3& way) const
{
    const float highest = std::min(glm::length(way), 1.2f); // steeper slopes can't be walked on
    RaycastHit ground;
    const Ray down{GetTransform().Position() + way + Math::Up * highest, -Math::Up};
    const bool isGround =
        Physics::Raycast(down, ground, 2 * highest, Layers::MaskOf({"Terrain", "Scenery"}), Triggers::Ignore);
    return isGround ? way + Math::Up * (highest - ground.distance) : way;
}

void Lunge::Describe(Fields& fields)
{
    fields("share", share);
    fields("height", height);
}
