#include "control/combat/WeaponReach.h"

#include "control/combat/DamageReceivers.h"
#include "control/look/HitZoneManager.h"
#include "creatures/Outfit.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

void WeaponReach::FindAhead()
{
    Find(Ahead(), length, radius);
}

// Uphill and downhill it lies along the ground, as those who stand there do.
Vector3 WeaponReach::Ahead() const
{
    constexpr float before = 1.2f, steepest = 1; // metres
    const Transform& player = _player.GetTransform();
    const Vector3 forward = player.Forward(), place = player.Position();
    const Ray down{place + forward * before + Math::Up * steepest, -Math::Up};
    RaycastHit ground;
    const bool isGround =
        Physics::Raycast(down, ground, 2 * steepest, Layers::MaskOf({"Terrain", "Scenery"}), Triggers::Ignore);
    return isGround ? Math::Normalize(ground.point - place) : forward;
}

void WeaponReach::Find(const Vector3& direction, float farthest, float wide)
{
    const Vector3 from = _player.GetTransform().Position() + shift + direction * wide;
    const Vector3 to = from + direction * std::max(farthest - 2 * wide, 0.0f); // never behind the player
    _count = Physics::OverlapCapsule(from, to, wide, _found, layers);
    Drop([](const Collider& thing) { return !thing.GetComponent<IDamageable>(); }); // such as loot on the ground
}

void WeaponReach::Drop(const std::function<bool(const Collider&)>& isOut)
{
    const auto found = std::span(_found).first(_count);
    _count -= std::ranges::remove_if(found, [&](const auto& thing) { return isOut(*thing); }).size();
}

// The camera looks past the player's shoulder, so a foe in the middle of the view isn't straight ahead of the figure;
// on a slope it is above or below.
void WeaponReach::FindStruck(const Ref<Collider>& aimed, const std::optional<BlowAim>& aim, float width)
{
    constexpr float toSpare = 0.3f;                           // metres, for things that aren't level with the hand
    const float blade = std::min(0.75f * radius, length / 2); // as far as it swings to each side
    const Vector3 origin = _player.GetTransform().Position() + shift;
    const Vector3 way = aim ? aim->place - origin : Vector3();
    const float away = glm::length(way);
    const bool isInReach =
        aim && (!HitZoneManager::IsAlive(*aimed) || // a beam before it doesn't save a barrel
                (away < length + toSpare &&
                 !Physics::Raycast({origin, way}, away, Layers::MaskOf({"Scenery"}), Triggers::Ignore)));
    const Ray swing{origin, isInReach ? Math::Normalize(way) : Ahead()};
    Find(swing.direction, isInReach ? std::max(away, length) : length, blade);
    if (isInReach && VictimOfBlow(aimed->GetGameObject()) && _count < _found.size() &&
        std::ranges::find(Found(), aimed) == Found().end())
        _found[_count++] = aimed;
    Drop([&](const Collider& foe) { return &foe != aimed.Get() && !IsSwept(foe, swing, width); });
}

// Whether the blade passes through what shows of somebody who stands beside the one it is meant for.
bool WeaponReach::IsSwept(const Collider& foe, const Ray& swing, float width) const
{
    const auto figure = foe.GetGameObject().GetComponentInChildren<Game::FigureOutfit>();
    if (!figure)
        return true;
    const Vector3 way = foe.GetBounds().center - swing.origin;
    const auto heading = [](const Vector3& direction) { return glm::degrees(std::atan2(direction.x, direction.z)); };
    const float aside = Math::DeltaAngle(heading(swing.direction), heading(way));
    const Vector3 edge = Math::FromEuler(0, Math::Clamp(aside, -width, width) - aside, 0) * way;
    const auto touch = figure->Raycast({swing.origin, Math::Normalize(edge)});
    return touch && touch->distance < length;
}
