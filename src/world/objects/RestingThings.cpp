#include "world/objects/RestingThings.h"

#include "control/look/RaycastData.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using Models::RestingThingsModel;

REGISTER_TYPE(Resting)

namespace
{
constexpr float tolerance = 0.05f;

bool IsResting(const Collider& collider)
{
    return static_cast<bool>(collider.GetGameObject().GetComponentInParent<Resting>());
}

// The height at which something solid begins that fits the condition, straight down or up from the point.
template <class Condition>
std::optional<float> HeightAlong(
    const Vector3& point, const Vector3& direction, const Condition& counts, int mask = Layers::Visible)
{
    constexpr float farthest = 200;
    std::array<RaycastHit, 16> hits;
    const std::size_t count = Physics::RaycastAll({point, direction}, hits, farthest, mask, Triggers::Ignore);
    const auto found = std::span(hits).first(count);
    const auto first = std::ranges::find_if(found, [&](const RaycastHit& hit) { return counts(*hit.collider); });
    return first == found.end() ? std::nullopt : std::optional(first->point.y);
}

float SeaAt(const Vector3& point)
{
    constexpr float above = 50;
    RaycastHit hit;
    return Physics::Raycast({point + Math::Up * above, -Math::Up}, hit, 2 * above, Layers::MaskOf({"Water"}))
               ? hit.point.y
               : -Physics::Endless;
}
} // namespace

bool Carries(const Collider& collider)
{
    return !collider.GetGameObject().GetComponentInParent<NavMeshAgent>();
}

std::optional<float> GroundBelow(const Vector3& point, int mask)
{
    return HeightAlong(point, -Math::Up, Carries, mask);
}

void Resting::OnEnable()
{
    if (const auto things = Core::Model<RestingThingsModel>())
        things->Add(this);
}

void Resting::OnDisable()
{
    if (const auto things = Core::Model<RestingThingsModel>())
        things->Remove(this);
}

bool Resting::LookBelow()
{
    constexpr float step = 0.5f; // whatever was built into it, at most so high, lifts it
    const Ref<Rigidbody> body = GetComponent<Rigidbody>();
    const Vector3 foot = Foot();
    const auto counts = [&](const Collider& collider) { return IsOther(collider) && !(body && IsResting(collider)); };
    // It may have fallen through the ground, below which other solid things lie.
    std::optional<float> ground = HeightAlong(foot + Math::Up * step, Math::Up, counts, 1 << Layers::Terrain);
    if (!ground)
        ground = HeightAlong(foot + Math::Up * step, -Math::Up, counts);
    if (!ground)
        ground = HeightAlong(foot, Math::Up, counts);
    if (!body)
    {
        _goal = std::max(ground.value_or(foot.y), SeaAt(foot)) + _height;
        return false;
    }
    const bool isSunk = ground && *ground > foot.y + 3 * tolerance;
    if (isSunk)
        SetHeight(*ground + _height + tolerance);
    else if (!body->IsKinematic() || IsCarried(foot))
        return false;
    body->SetKinematic(false);
    body->SetVelocity({});
    OnFall();
    return true;
}

// Whether the collider belongs to something else, which may carry it.
bool Resting::IsOther(const Collider& collider) const
{
    return Carries(collider) && !collider.GetTransform().IsChildOf(GetTransform());
}

// Its edge may lie on something that isn't below its middle.
bool Resting::IsCarried(const Vector3& foot) const
{
    constexpr float swimming = 0.25f, width = 0.36f;
    const auto touched = Physics::OverlapBox(
        foot, {width / 2, tolerance, width / 2}, GetTransform().Rotation(), Layers::Visible, Triggers::Ignore);
    return SeaAt(foot) > foot.y - swimming ||
           std::ranges::any_of(touched, [&](const Ref<Collider>& collider) { return IsOther(*collider); });
}

bool Resting::ComeDown(float seconds)
{
    constexpr float gravity = 9.81f;
    const float height = GetTransform().Position().y;
    if (!_goal || std::abs(height - *_goal) < tolerance)
    {
        _goal.reset();
        _speed = 0;
        return false;
    }
    _speed += gravity * seconds;
    SetHeight(std::max(height - _speed * seconds, *_goal));
    return true;
}

Vector3 Resting::Foot() const
{
    return GetTransform().Position() - Math::Up * _height;
}

void Resting::PutAside(const Vector3& place)
{
    GetTransform().SetPosition(place + Math::Up * _height);
    if (const auto object = GetComponent<WorldObjectModel>())
        object->SetPosition(GetTransform().Position());
    OnMoved();
    Core::Model<RestingThingsModel>()->LookAfterThem();
}

void Resting::SetHeight(float height)
{
    Vector3 place = GetTransform().Position();
    place.y = height;
    GetTransform().SetPosition(place);
    OnMoved();
}

Vector3 RoomToLie(const Vector3& from, float radius, const GameObject* container)
{
    constexpr int tries = 150;
    constexpr float turn = 2.4f; // radians; with the root below, it spreads the places like the seeds of a sunflower
    constexpr float chest = 0.6f, steepest = 0.8f, deepest = 0.7f, slippery = 0.7f;
    constexpr float step = 0.5f; // onto a floor; nobody gets onto a roof or a statue
    constexpr int withPlayer = Layers::Visible | 1 << Layers::IgnoreRaycast;
    const auto isTerrain = [](const Ref<Collider>& body)
    { return dynamic_cast<TerrainCollider*>(body.Get()) != nullptr; };
    const Vector3 source = container ? container->GetTransform().Position() : from;
    std::array<RaycastHit, 16> hits;
    // The first thing on the way that stays where it is.
    const auto find = [&](const Vector3& start, const Vector3& end)
    {
        const std::size_t count = Physics::RaycastAll(
            {start, end - start}, hits, glm::distance(start, end), Layers::Visible, Triggers::Ignore);
        const auto found = std::span(hits).first(count);
        const auto first = std::ranges::find_if(
            found,
            [&](const RaycastHit& hit)
            {
                const Collider& collider = *hit.collider;
                const bool isContainer = container && collider.GetTransform().IsChildOf(container->GetTransform());
                return !isContainer && !IsResting(collider) && Carries(collider);
            });
        return first == found.end() ? std::optional<RaycastHit>() : *first;
    };
    for (int i = 0; i < tries; ++i)
    {
        const float away = 1.2f * radius * std::sqrt(static_cast<float>(i)), angle = turn * static_cast<float>(i);
        const Vector3 place = from + Vector3(std::sin(angle), 0, std::cos(angle)) * away;
        const float rise = steepest * away;
        const std::optional<RaycastHit> hit =
            find(place + Math::Up * (chest + rise), place - Math::Up * (deepest + rise));
        if (!hit || hit->normal.y < slippery)
            continue; // there is an abyss, or nearly one
        if (hit->collider->GetComponent<InteractableObject>())
            continue; // it would lie in another fire, or on the lid of a chest
        const Vector3 ground = hit->point;
        if (ground.y > from.y + step && !isTerrain(hit->collider))
            continue;
        if (find(source + Math::Up * chest, ground + Math::Up * (chest / 2)) ||
            find(ground + Math::Up * 0.1f, ground + Math::Up * 2.0f * chest))
            continue; // a wall is in between, or the ceiling is low, as at the edge of a cave
        const auto touched = Physics::OverlapBox(
            ground + Math::Up * 0.72f, {radius, 0.55f, radius}, glm::identity<Quaternion>(), withPlayer,
            Triggers::Ignore);
        if (std::ranges::all_of(touched, isTerrain))
            return ground;
    }
    return from;
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(RestingThingsModel, Order::Model)

void RestingThingsModel::OnEnable()
{
    _isWatching = false; // a routine ends when its object is switched off
    Listen(Physics::Current().OnStandingChanged, &RestingThingsModel::OnStandingChanged);
}

void RestingThingsModel::Add(const Ref<Resting>& thing)
{
    _things.push_back(thing);
    LookAfterThem();
}

void RestingThingsModel::Remove(const Ref<Resting>& thing)
{
    std::erase(_things, thing);
    if (thing->GetComponent<Rigidbody>()) // something may lie on it; all other solid things stand still
        LookAfterThem();
}

void RestingThingsModel::OnStandingChanged(Collider& collider)
{
    if (!collider.IsTrigger())
        LookAfterThem();
}

void RestingThingsModel::LookAfterThem()
{
    if (_things.empty() || !IsActiveAndEnabled()) // as when the game closes
        return;
    _isAsked = true;
    if (!std::exchange(_isWatching, true))
        StartRoutine(Watch());
}

Routine RestingThingsModel::Watch()
{
    const auto scenes = Core::Model<PlayerScenesModel>();
    bool isMoving = false;
    do
    {
        co_await NextFrame(); // by then, what is destroyed in this frame is gone
        if (scenes->SceneLoading())
            continue;
        const std::vector<Ref<Resting>> things = _things;
        bool isFalling = false;
        if (std::exchange(_isAsked, false))
            for (const Ref<Resting>& thing : things)
                isFalling |= thing->LookBelow();
        if (isFalling)
            StartRoutine(LookAgain());
        isMoving = false;
        for (const Ref<Resting>& thing : things)
            isMoving |= thing->ComeDown(Time::DeltaTime());
    } while (isMoving || _isAsked);
    _isWatching = false;
}

// By then, whatever lay on a thing that fell hangs in the air.
Routine RestingThingsModel::LookAgain()
{
    co_await Seconds(0.3f);
    LookAfterThem();
}
} // namespace Game::Models
