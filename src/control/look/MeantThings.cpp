#include "control/look/MeantThings.h"

#include "control/combat/DamageReceivers.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/look/HitZoneManager.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "items/world/LootObject.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/drops/DropsOnDeath.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/Remark.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MineableObject.h"

using Sundrift::MineableObject;

REGISTER_TYPE(MeantThings)

namespace
{
constexpr Vector3 level(1, 0, 1);
constexpr float touch = 0.02f; // metres

// The box round a thing, turned as the thing is.
struct Box
{
    explicit Box(const Collider& thing) : form(thing.GetFormBounds()) { thing.GetPose(position, rotation); }
    Vector3 Nearest(const Vector3& place) const
    {
        return position + rotation * glm::clamp(glm::inverse(rotation) * (place - position), form.Min(), form.Max());
    }
    Vector3 Middle() const { return position + rotation * form.center; }

    Bounds form;
    Vector3 position;
    Quaternion rotation;
};

bool IsHouse(const GameObject& thing)
{
    const auto cursor = thing.GetComponent<CursorIdentifier>();
    return cursor && cursor->CursorID() == CursorID::HouseBuildingCursor;
}

bool IsClosed(const GameObject& thing)
{
    const auto closed = thing.GetComponent<Game::ClosedThing>();
    return closed && !closed->CanUse();
}

bool IsEmptied(const GameObject& thing)
{
    const auto loot = thing.GetComponent<Game::LootObject>();
    return loot && loot->IsUsedUp();
}

// Trees, rocks and barrels, and what a blow sets in motion.
bool IsForBlows(const GameObject& thing)
{
    return thing.GetComponent<MineableObject>() || thing.GetComponent<Sundrift::DestroyableObject>() ||
           (thing.GetComponent<IDamageable>() && !thing.GetComponent<IHitReciver>() && !IsPlayersOwn(thing));
}

// Whether a marker leads to it. That may float above its foot.
bool IsWanted(const Collider& thing)
{
    constexpr float above = 2.5f; // metres
    const Bounds bounds = thing.GetBounds();
    const Bounds marked = Bounds::FromMinMax(bounds.Min(), bounds.Max() + Math::Up * above);
    return std::ranges::any_of(
        Core::Model<Game::Models::TokensModel>()->Tokens(),
        [&](const Game::TokenData& token) { return marked.Contains(token.position); });
}
} // namespace

bool MeantThings::IsFitting(const GameObject& thing) const
{
    const auto place = thing.GetComponent<MineableObject>();
    return !place || std::ranges::any_of(
                         work, [&](const auto& setting) { return setting.ToolID == place->RequiredToolPurpose(); });
}

// How many times less he means such a thing than one that he can simply use.
MeantThings::Reluctance MeantThings::ReluctanceFor(Collider& part) const
{
    constexpr float work = 0.8f, hardly = 2, last = 5, creature = 0.25f;
    GameObject& thing = part.GetGameObject();
    if (HitZoneManager::IsAlive(part))
        return {last, creature}; // the key is for things also in a fight
    if (Game::OffersItself(thing))
        return {IsHouse(thing) || IsClosed(thing) ? last : IsEmptied(thing) ? hardly : 1}; // he stands about in houses
    if (IsForBlows(thing))
        return IsFitting(thing) ? Reluctance{work, work} : Reluctance{hardly, hardly};
    if (thing.GetComponent<Game::Remark>())
        return {last, last}; // it answers the key and a blow
    if (thing.GetComponent<InteractableObject>())
        return {last}; // it only tells how long he has to wait
    return thing.GetComponent<CursorIdentifier>() || thing.GetComponent<IOutlineTarget>() ? Reluctance{hardly}
                                                                                          : Reluctance();
}

void MeantThings::Find(const Ray& sight, const RaycastHit& dot)
{
    constexpr float farthest = 5.5f; // metres; seen from behind him, things look nearer to him than they are
    constexpr float lowest = 0.5f, highest = 1.8f; // metres above the ground: he bends down and stretches
    constexpr float least = 0.3f;                  // metres; things at his feet aren't all the same
    constexpr float twiceAsFar = 15;               // degrees aside that count like the same way once more
    constexpr float widest = 60, beside = 100;     // degrees
    constexpr float close = 1;                     // metres; what is so near he also means beside him
    constexpr float atDot = 0.6f, wanted = 0.5f;   // he aims at it; a task has sent him for it
    constexpr float up = 0.2f, knee = 0.9f; // the slope of a raised view, which passes over what lies on the ground
    const Vector3 feet = GetTransform().Position(), ahead = Math::Normalize(sight.direction * level);
    _eyes = feet + Math::Up * highest;
    std::array<Ref<Collider>, 256> near;
    const std::size_t count =
        Physics::OverlapCapsule(feet + Math::Up * lowest, _eyes, farthest, near, Layers::MaskOf({"Default"}));
    _things.clear();
    for (const Ref<Collider>& part : std::span(near).first(count))
    {
        const Reluctance reluctance = ReluctanceFor(*part);
        if (reluctance.toUse == Physics::Endless)
            continue;
        const Box box(*part);
        const Vector3 middle = box.Middle();
        const Vector3 body(feet.x, Math::Clamp(middle.y, feet.y + lowest, feet.y + highest), feet.z);
        Thing thing{.part = part, .distance = Math::Distance(box.Nearest(body), body)};
        thing.place = box.Nearest(body + ahead * glm::length((middle - body) * level));
        const bool isAtDot = (dot.collider && dot.collider->GetTransform().IsChildOf(part->GetTransform())) ||
                             Math::Distance(box.Nearest(sight.origin), sight.origin) < touch;
        thing.aside = isAtDot || thing.distance == 0 ? 0 : Math::Angle(ahead, (thing.place - body) * level);
        const bool canBite = HitZoneManager::IsAlive(*part) && thing.distance < tool;
        if ((thing.aside > (thing.distance < close ? beside : widest) && !canBite) ||
            (sight.direction.y > up && part->GetBounds().Max().y < feet.y + knee))
            continue;
        const float effort = (thing.distance + least) * (1 + thing.aside / twiceAsFar) * (isAtDot ? atDot : 1) *
                             (IsWanted(*part) ? wanted : 1);
        thing.effort = effort * reluctance.toUse;
        thing.toStrike = effort * reluctance.toStrike;
        _things.push_back(std::move(thing));
    }
    std::ranges::sort(_things, {}, &Thing::effort);
}

bool MeantThings::IsReached(const Thing& thing) const
{
    const float reach = thing.toStrike == Physics::Endless ? hands : tool;
    if (!thing.part || thing.distance > reach)
        return false;
    if (IsHouse(thing.part->GetGameObject())) // it has walls of its own
        return true;
    const Box box(*thing.part);
    const Vector3 way = box.Middle() - _eyes;
    RaycastHit wall;
    if (!Physics::Raycast({_eyes, Math::Normalize(way)}, wall, glm::length(way), Layers::Visible, Triggers::Ignore))
        return true;
    const GameObject& between = wall.collider->GetGameObject();
    const bool isWall = Layers::Contains(Layers::MaskOf({"Scenery"}), between.Layer()) || Game::IsBuilt(between);
    return !isWall || Math::Distance(box.Nearest(wall.point), wall.point) < touch; // or its own frame
}

const MeantThings::Thing* MeantThings::InReach() const
{
    const auto found = std::ranges::find_if(_things, [this](const Thing& thing) { return IsReached(thing); });
    return found == _things.end() ? nullptr : &*found;
}

Ref<Collider> MeantThings::ForBlow() const
{
    const Thing* best = nullptr;
    for (const Thing& thing : _things)
        if (thing.toStrike < (best ? best->toStrike : Physics::Endless) && IsReached(thing))
            best = &thing;
    return best ? best->part : nullptr;
}

void MeantThings::TellWhyNot() const
{
    constexpr float ahead = 30; // degrees; what he doesn't reach farther aside he passes by
    const auto isForPress = [&](const Thing& thing)
    {
        return thing.part && (thing.aside < ahead || IsReached(thing)) &&
               (thing.toStrike < Physics::Endless || Game::OffersItself(thing.part->GetGameObject()));
    };
    const auto thing = std::ranges::find_if(_things, isForPress);
    if (thing == _things.end())
        return;
    const GameObject& object = thing->part->GetGameObject();
    const auto place = object.GetComponent<MineableObject>();
    const auto remark = object.GetComponent<Game::Remark>();
    const bool isReached = IsReached(*thing);
    if (place && (isReached || !IsFitting(object)))
        place->TellTool(IsFitting(object));
    else if (!isReached)
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hand", LocalizationKeyID::Why_TooFar, LocalizationKeyID::Why_TooFar_Help);
    else if (remark)
        remark->Tell();
}
