/*
 * Ranks the things round the player by how likely he means them, for using and for striking apart.
 * Find gathers the colliders near him and gives those it keeps two efforts, made of distance,
 * angle and a reluctance that depends on their kind; a smaller effort is likelier meant, and
 * Physics::Endless rules a thing out. The other queries read that list and the eye point stored
 * with it, so they answer for the moment of the latest Find. InReach and Loot search in the order
 * of use, while ForBlow compares the efforts to strike.
 */
#include "control/look/MeantThings.h"

#include "control/combat/DamageReceivers.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/look/HitZoneManager.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/drops/DropsOnDeath.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/Remark.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MineableObject.h"

using Game::Models::EnemyHealthModel;
using Sundrift::MineableObject;

REGISTER_TYPE(MeantThings)

namespace
{
constexpr Vector3 level(1, 0, 1);
constexpr float touch = 0.02f; // metres
// It also marks a group: Find compares a reluctance with exactly this value to drop such things
// while he looks at something built.
constexpr float hardly = 2;    // times less than what he can use

// The box round a thing, turned as the thing is.
struct Box
{
    explicit Box(const Collider& thing) : form(thing.GetFormBounds()) { thing.GetPose(position, rotation); }
    // Turns the place into the box's own frame, clamps it there and turns it back. A place inside
    // comes back unchanged, so its distance is 0.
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
    // The box grows only upwards: one that is 1 m high takes markers up to 3.5 m above its bottom.
    const Bounds marked = Bounds::FromMinMax(bounds.Min(), bounds.Max() + Math::Up * above);
    return std::ranges::any_of(
        Core::Model<Game::Models::TokensModel>()->Tokens(),
        [&](const Game::TokenData& token) { return marked.Contains(token.position); });
}
} // namespace

bool MeantThings::IsFitting(const GameObject& thing) const
{
    const auto place = thing.GetComponent<MineableObject>();
    const auto isForPlace = [&](const auto& setting) { return setting.ToolID == place->RequiredToolPurpose(); };
    // The lambda reads place, so it may run only where place isn't null.
    return place ? std::ranges::any_of(work, isForPlace) : bool(VictimOfBlow(thing));
}

// How many times less he means such a thing than one that he can simply use.
MeantThings::Reluctance MeantThings::ReluctanceFor(Collider& part) const
{
    // This work hides the member list of the same name here; IsFitting still reads the list.
    // Straight ahead, a creature at 3.7 m costs (3.7 + 0.3) * 0.25 = 1 to strike, as much as a
    // fitting tree at 0.95 m: 1.25 * 0.8.
    constexpr float work = 0.8f, last = 5, creature = 0.25f;
    GameObject& thing = part.GetGameObject();
    if (HitZoneManager::IsAlive(part))
        return {last, creature}; // the key is for things also in a fight
    // Asked before the blows, so what can be used is ranked for use even if a blow would also work
    // on it.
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
    const bool isAtOwn = dot.collider && dot.distance < tool && Game::IsBuilt(dot.collider->GetGameObject());
    std::array<Ref<Collider>, 256> near;
    const std::size_t count =
        Physics::OverlapCapsule(feet + Math::Up * lowest, _eyes, farthest, near, Layers::MaskOf({"Default"}));
    _things.clear();
    for (const Ref<Collider>& part : std::span(near).first(count))
    {
        const Reluctance reluctance = ReluctanceFor(*part);
        if (reluctance.toUse == Physics::Endless || (isAtOwn && reluctance.toUse == hardly && part != dot.collider))
            continue;
        const Box box(*part);
        const Vector3 middle = box.Middle();
        // The point of his body level with the thing's middle, between 0.5 and 1.8 m above his
        // feet, so that height within his stretch adds no distance.
        const Vector3 body(feet.x, Math::Clamp(middle.y, feet.y + lowest, feet.y + highest), feet.z);
        Thing thing{.part = part, .distance = Math::Distance(box.Nearest(body), body)};
        // The angle is taken to the part of the box nearest to where he looks, not to its middle.
        // For a thin wall 3 m ahead that runs from straight before him to 8 m aside, the middle
        // would be 53 degrees off, but this place is at 0.
        thing.place = box.Nearest(body + ahead * glm::length((middle - body) * level));
        // The sight goes on through what isn't solid: a bag, a plant.
        const float depth = glm::dot(middle - sight.origin, sight.direction);
        const float seenTo = dot.collider ? dot.distance : farthest;
        // For a trigger, the point of the sight level with its middle, but not beyond what the dot
        // hit, so a bag behind a wall isn't aimed at through it. A solid part relies on the hit
        // itself.
        const Vector3 seen = sight.At(part->IsTrigger() ? Math::Clamp(depth, 0, seenTo) : 0);
        thing.isAtDot = (dot.collider && dot.collider->GetTransform().IsChildOf(part->GetTransform())) ||
                        Math::Distance(box.Nearest(seen), seen) < touch;
        thing.aside = thing.isAtDot || thing.distance == 0 ? 0 : Math::Angle(ahead, (thing.place - body) * level);
        const bool canBite = HitZoneManager::IsAlive(*part) && thing.distance < tool;
        // A living creature within the tool's reach counts at any angle, even at his back, but a
        // raised view still passes over a low one.
        const bool isSeen = (thing.aside < (thing.distance < close ? beside : widest) || canBite) &&
                            (sight.direction.y < up || part->GetBounds().Max().y > feet.y + knee);
        // Loot out of view stays in the list with an endless effort: InReach skips it, but Loot
        // can still find it.
        if (!isSeen && !part->GetComponent<Game::ItemPickup>())
            continue;
        // At 15 degrees aside the effort doubles: 1.7 m away gives 2 * 2 = 4, like 3.7 m straight
        // ahead. The added 0.3 m keeps the angle and the reluctance in play at distance 0.
        const float effort = (thing.distance + least) * (1 + thing.aside / twiceAsFar) * (thing.isAtDot ? atDot : 1) *
                             (IsWanted(*part) ? wanted : 1);
        thing.effort = isSeen ? effort * reluctance.toUse : Physics::Endless;
        thing.toStrike = effort * reluctance.toStrike;
        _things.push_back(std::move(thing));
    }
    std::ranges::sort(_things, {}, &Thing::effort);
}

bool MeantThings::IsReached(const Thing& thing) const
{
    // What can be struck is measured by the tool's reach, anything else by his hands.
    return thing.part && thing.distance < (thing.toStrike == Physics::Endless ? hands : tool) && !IsHidden(thing);
}

bool MeantThings::IsHidden(const Thing& thing) const
{
    if (thing.isAtDot || IsHouse(thing.part->GetGameObject())) // it has walls of its own
        return false;
    const Box box(*thing.part);
    const Vector3 way = box.Middle() - _eyes;
    RaycastHit wall;
    if (!Physics::Raycast({_eyes, Math::Normalize(way)}, wall, glm::length(way), Layers::Visible, Triggers::Ignore))
        return false;
    // Only scenery and built things hide something; a tree or a creature in between doesn't. A hit
    // on the same Target, or on the thing's own box, is the thing itself.
    const GameObject& between = wall.collider->GetGameObject();
    const auto owner = between.GetComponentInParent<Game::Target>();
    const bool isWall = Layers::Contains(Layers::MaskOf({"Scenery"}), between.Layer()) || Game::IsBuilt(between);
    const bool isOwnFrame = (owner && owner == thing.part->GetGameObject().GetComponentInParent<Game::Target>()) ||
                            Math::Distance(box.Nearest(wall.point), wall.point) < touch;
    return isWall && !isOwnFrame;
}

// The result points into _things, so it holds only until the next Find clears the list.
const MeantThings::Thing* MeantThings::InReach() const
{
    const auto isMeant = [this](const Thing& thing) { return thing.effort < Physics::Endless && IsReached(thing); };
    const auto first = std::ranges::find_if(_things, isMeant);
    if (first == _things.end())
        return nullptr;
    // If the first thing offers nothing to use, a fitting target for a blow replaces it, unless
    // that is a creature.
    const Thing* const forBlow = Game::OffersItself(first->part->GetGameObject()) ? nullptr : ForBlow();
    return forBlow && !HitZoneManager::IsAlive(*forBlow->part) ? forBlow : &*first;
}

Ref<Collider> MeantThings::Loot() const
{
    const auto isLoot = [this](const Thing& thing)
    { return IsReached(thing) && thing.part->GetComponent<Game::ItemPickup>(); };
    const auto loot = std::ranges::find_if(_things, isLoot);
    return loot == _things.end() ? nullptr : loot->part;
}

const MeantThings::Thing* MeantThings::ForBlow() const
{
    const auto player = GetComponent<Game::Target>();
    const auto hunts = [&](const Thing& thing)
    {
        const auto creature =
            thing.part ? thing.part->GetGameObject().GetComponentInParent<EnemyHealthModel>() : nullptr;
        return creature && Game::IsHunting(*creature, *player) && IsReached(thing);
    };
    const bool isHunted = std::ranges::any_of(_things, hunts);
    const Thing* best = nullptr;
    // The list is sorted for use, so the whole of it is searched. While a creature in reach hunts
    // him, only living ones count.
    for (const Thing& thing : _things)
        if (thing.toStrike < (best ? best->toStrike : Physics::Endless) && IsReached(thing) &&
            (!isHunted || HitZoneManager::IsAlive(*thing.part)))
            best = &thing;
    // The tool is checked after the choice: an unfitting rock with effort 1 * 2 beats a fitting
    // tree with 3 * 0.8 = 2.4, and the answer is none, not the tree.
    return best && IsFitting(best->part->GetGameObject()) ? best : nullptr;
}

void MeantThings::TellWhyNot() const
{
    constexpr float ahead = 30; // degrees; what he doesn't reach farther aside he passes by
    const auto isForPress = [&](const Thing& thing)
    {
        return thing.part && (thing.aside < ahead || IsReached(thing)) && !IsHidden(thing) &&
               (thing.toStrike < Physics::Endless || Game::OffersItself(thing.part->GetGameObject()));
    };
    const auto thing = std::ranges::find_if(_things, isForPress);
    if (thing == _things.end())
        return;
    const GameObject& object = thing->part->GetGameObject();
    const auto place = object.GetComponent<MineableObject>();
    const auto remark = object.GetComponent<Game::Remark>();
    const bool isReached = IsReached(*thing);
    // A wrong tool is told even from afar, before the distance; with the right one he first hears
    // that it is too far.
    if (place && (isReached || !IsFitting(object)))
        place->TellTool(IsFitting(object));
    else if (!isReached)
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hand", LocalizationKeyID::Why_TooFar, LocalizationKeyID::Why_TooFar_Help);
    else if (remark)
        remark->Tell();
}
