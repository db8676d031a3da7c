/*
 * Picks the one thing that the player means, from where he stands and the ray he looks along. The
 * small filters at the top say which objects count, and the searches hand them to UsableThings
 * with a distance and an angle. FindForKey, FindShown and FindUselessAtDot try one search after
 * another, so the order of their steps decides which thing wins. FindMeant instead weighs what it
 * finds by effort, and the least wins. A KeySight holds only the player and a ray, so its answers
 * are for the moment at which that ray was taken.
 */
#include "control/cursors/KeySight.h"

#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/look/AimRay.h"
#include "control/look/HouseAcross.h"
#include "control/look/SeenParts.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/interactables/Doors.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"

namespace Game
{
namespace
{
constexpr float beside = 45; // degrees to each side of the view, in which walls hide things

// How little he means a thing. What he looks at counts more than what is near, as trees stand everywhere.
float Effort(float distance, float aside)
{
    constexpr float twiceAsFar = 8; // degrees
    return UsableThings::Effort(distance, aside, twiceAsFar);
}

// How far to the left or right of his view the way leads, in degrees.
float LevelAngle(const Ray& sight, const Vector3& way)
{
    // Leaves out the height, so that looking down at something low doesn't count as looking aside
    // of it.
    constexpr Vector3 level(1, 0, 1);
    return Math::Angle(sight.direction * level, way * level);
}

bool IsLoot(GameObject& thing)
{
    const auto pickup = thing.GetComponent<ItemPickup>();
    return pickup && pickup->IsLoot() && OffersItself(thing);
}

bool IsUsableButNoDoor(GameObject& thing)
{
    return OffersItself(thing) && !thing.GetComponent<ManualDoorOpener>();
}

// Houses and building sites are so wide that he hardly ever means one beside what he looks at.
bool IsUsableButNoHouse(GameObject& thing)
{
    const auto part = thing.GetComponent<Collider>();
    return OffersItself(thing) && part && !UsableThings::IsHouse(*part);
}

// Nobody means a stone at his side that only tells what it waits for.
bool IsUsedBeside(GameObject& thing)
{
    // IsUsableButNoHouse must come first: it fails for things without a collider, and the second
    // test dereferences one.
    return IsUsableButNoHouse(thing) && !UsableThings::IsClosed(*thing.GetComponent<Collider>());
}

// Whether its middle is on the picture, or near enough for whoever sees it to know what it is.
bool IsShown(GameObject& thing)
{
    constexpr Vector3 core(0.5f); // metres to each side
    const auto part = thing.GetComponent<Collider>();
    const Ref<Camera> camera = Camera::Main();
    if (!part || !camera)
        return false;
    // Half sizes are cut to 0.5 m, so a thing with half sizes of 3, 2 and 0.2 is tested as 0.5,
    // 0.5 and 0.2 around its middle. A mere edge of something wide in the picture isn't enough.
    const Bounds seen = SeenBounds(*part);
    return camera->Sees({seen.center, glm::min(seen.extents, core)});
}

bool IsShownForTask(GameObject& thing)
{
    return IsUsedForTask(thing) && IsShown(thing);
}
} // namespace

bool IsEmpty(GameObject& thing)
{
    const auto loot = thing.GetComponent<LootObject>();
    return (loot && loot->IsUsedUp()) || NeedsTime(thing);
}

bool BreaksUp(GameObject& thing)
{
    return thing.GetComponent<Sundrift::MineableObject>() || IsBarrel(thing);
}

bool IsNotForTheKey(GameObject& thing)
{
    return BreaksUp(thing) || IsEmpty(thing);
}

// The player is kept as a reference and must outlive this object, while the ray is a copy and
// doesn't follow later turns of the view.
KeySight::KeySight(const Transform& player) : KeySight(player, AimRay(player)) {}

Ref<Collider> KeySight::FindForKey() const
{
    constexpr float atFeet = 1.7f; // metres
    // Each further search runs only if those before it found nothing, so what lies within 20
    // degrees of his view beats a task's thing behind him, even if that is nearer.
    Ref<Collider> thing = Find(IsUsableButNoHouse, reach, widest);
    if (!thing)
        thing = Find(IsShownForTask, reach, allRound); // he has come for it
    if (!thing)
        thing = Find(IsUsedBeside, reach, besidePlayer);
    if (!thing)
        thing = Find(IsLoot, atFeet, allRound); // between him and the camera, where he still sees it
    const Ref<Camera> camera = Camera::Main();
    // This test comes after the choice: if the chosen thing is out of the picture or he means
    // another, the answer is none, and no later search gets a second chance.
    return thing && camera && camera->Sees(SeenBounds(*thing)) && !MeansOtherThan(*thing) ? thing : nullptr;
}

Ref<Collider> KeySight::Find(bool (*isMeant)(GameObject&), float farthest, float farthestAside) const
{
    // The filter is a plain function pointer, so lambdas passed to Find can't capture anything.
    // Searches that need the sight build their own UsableThings.
    return UsableThings(isMeant).FindAhead(player, sight, farthest, farthestAside, Layers::MaskOf({"Default"}));
}

Ref<Collider> KeySight::FindFarther(float farthestAside) const
{
    const auto isBelowDot = [&](GameObject& thing) {
        return IsUsableButNoHouse(thing) &&
               UsableThings::Aside(sight.origin, sight, *thing.GetComponent<Collider>()) == 0;
    };
    RaycastHit dot;
    // What the ray hits first wins outright. If that is a house or nothing usable, the search goes
    // on with things that the ray's direction passes at an angle of 0, and then with whatever is
    // within the angle, where houses count again.
    if (Physics::Raycast(sight, dot, far, Layers::Visible, Triggers::Ignore) &&
        IsUsableButNoHouse(dot.collider->GetGameObject()))
        return dot.collider;
    const Ref<Collider> below =
        UsableThings(isBelowDot).FindAhead(player, sight, far, farthestAside, Layers::MaskOf({"Default"}));
    return below ? below : Find(OffersItself, far, farthestAside);
}

Ref<Models::EnemyHealthModel> KeySight::FindCreature(float farthest, float farthestAside) const
{
    const auto isMeant = [&](const Ref<Models::EnemyHealthModel>& creature)
    {
        const Vector3 way = creature->GetTransform().Position() - player.Position();
        return glm::length(way) < farthest && LevelAngle(sight, way) < farthestAside;
    };
    const auto& all = Models::EnemyHealthModel::All();
    // Takes the first match in the order of the list, which needn't be the nearest. Both limits
    // are exclusive: at exactly the farthest distance, a creature doesn't count.
    const auto found = std::ranges::find_if(all, isMeant);
    return found == all.end() ? nullptr : *found;
}

std::pair<Ref<Remark>, float> KeySight::FindRemark(float farthest, float farthestAside) const
{
    const UsableThings remarks([](GameObject& thing) { return bool(thing.GetComponent<Remark>()); });
    // Remarks may stand on scenery too, which Find leaves out.
    const LayerMask layers = Layers::MaskOf({"Default", "Scenery"});
    const Ref<Collider> thing = remarks.FindAhead(player, sight, farthest, farthestAside, layers);
    // Endless effort lets FindMeant compare a missing remark like any other, as it can never be
    // less than a real one.
    if (!thing)
        return {nullptr, Physics::Endless};
    return {
        thing->GetComponent<Remark>(),
        Effort(UsableThings::Distance(player, *thing), UsableThings::Aside(player, sight, *thing))};
}

bool KeySight::MeansOtherThan(const Collider& thing) const
{
    if (UsableThings::IsHouse(thing))
        return false;
    // Fingers have no key for whoever is aside.
    const float aside =
        std::min(UsableThings::Aside(player, sight, thing), UsableThings::Aside(sight.origin, sight, thing));
    // The smaller angle of the two counts, from the player or from where the ray starts, so a
    // thing is only aside if it is so from both.
    if (aside <= widest || thing.GetComponent<ItemPickup>() || PlayerInput::Instance()->IsMobileInput())
        return false;
    constexpr float about = 4; // degrees, what a hand shakes
    const auto door = thing.GetComponent<ManualDoorOpener>();
    // Only an open door can lose to something else. If it is 40 degrees aside and a chest within 4
    // degrees of the dot isn't beyond its doorway, he means the chest, unless the door is marked.
    const Ref<Collider> other = door && door->IsOpened() ? FindFarther(about) : nullptr;
    const bool isPastDoor = other && other.Get() != &thing && !UsableThings::IsBeyondDoorway(player, thing, *other);
    return isPastDoor && !UsableThings::IsMarked(thing);
}

KeySight::Meant KeySight::FindMeant() const
{
    constexpr float rather = 0.3f; // the key is for such things, not for trees
    const auto effort = [&](const Ref<Collider>& thing)
    {
        return thing ? Effort(UsableThings::Distance(player, *thing), UsableThings::Aside(player, sight, *thing))
                     : Physics::Endless;
    };
    Ref<Collider> useless = Find(IsNotForTheKey, reach, widest);
    if (useless && IsEmpty(useless->GetGameObject())) // whoever stands before a full barrel doesn't mean the empty one
        if (const Ref<Collider> full = Find(IsBarrel, reach, widest))
            useless = full;
    const Ref<Collider> farther = FindFarther();
    const auto [remark, effortOfRemark] = FindRemark();
    // A farther thing with an effort of 3 counts as 0.9 and so beats a tree with an effort of 1.
    const float effortOfFarther = rather * effort(farther);
    const float least = std::min({effort(useless), effortOfFarther, effortOfRemark});
    // Nothing was found at all. This relies on Endless staying Endless when multiplied by 0.3, as
    // infinity does.
    if (least == Physics::Endless)
        return {};
    // Comparing floats for equality works here, as least is a copy of one of the three. In a tie
    // the remark wins, then the farther thing.
    if (least == effortOfRemark)
        return {.remark = remark};
    return least == effortOfFarther ? Meant{.farther = farther} : Meant{.useless = useless};
}

bool KeySight::LooksPast(const Meant& meant) const
{
    constexpr float past = 8; // degrees
    // A tree 12 degrees aside is looked past, one 5 degrees aside isn't. With neither a useless
    // thing nor a remark he looks past too, even if there is something farther.
    const bool isPastTree = !meant.useless || (meant.useless->GetComponent<Sundrift::MineableObject>() &&
                                               UsableThings::Aside(player, sight, *meant.useless) > past);
    return isPastTree && !meant.remark;
}

Ref<Collider> KeySight::FindBehindWalls(const IsMeant& isMeant) const
{
    // Room for 128 colliders within 5.5 m, without allocating in each search.
    std::array<Ref<Collider>, 128> near;
    Ref<Collider> best;
    float least = Physics::Endless;
    for (const Ref<Collider>& thing : UsableThings::FindNear(player, far, Layers::MaskOf({"Default"}), near))
    {
        const float distance = UsableThings::Distance(player, *thing);
        const float aside = UsableThings::Aside(player, sight, *thing), effort = Effort(distance, aside);
        // The cheap comparison stands first, so that isMeant, which may cast a ray, runs only for
        // things that would beat the best so far. In a tie the earlier one stays.
        if (effort >= least || !isMeant(*thing, distance, aside) || UsableThings::IsHouse(*thing) ||
            !IsUsableButNoDoor(thing->GetGameObject()))
            continue;
        best = thing;
        least = effort;
    }
    return best;
}

Ref<Collider> KeySight::FindPastWall() const
{
    const Ref<Camera> camera = Camera::Main();
    const auto isSeen = [&](const Collider& thing, float, float aside)
    {
        const Vector3 eye = camera->GetTransform().Position(), place = SeenBounds(thing).center;
        RaycastHit hit;
        // The middle must be in the picture, as a point without size, and the first thing on the
        // way from the camera to it must be this very collider. Anything visible in between rules
        // it out.
        return (aside <= beside || UsableThings::IsMarked(thing)) && camera->Sees({place, {}}) &&
               Physics::Raycast(
                   {eye, Math::Normalize(place - eye)}, hit, Math::Distance(eye, place), Layers::Visible,
                   Triggers::Ignore) &&
               hit.collider.Get() == &thing;
    };
    // The lambda uses the camera without asking, so it must not run when there is none.
    return camera ? FindBehindWalls(isSeen) : nullptr;
}

Ref<Collider> KeySight::FindShown() const
{
    constexpr float farthest = 5; // metres, so far the figure goes by itself
    const auto isAny = [](GameObject& thing) { return IsUsedBeside(thing) && IsShown(thing); };
    if (const Ref<Collider> task = Find(IsShownForTask, farthest, allRound))
        return task;
    const Ref<Collider> ahead = FindFarther();
    // If the thing ahead is a house or is closed, it is passed over for whatever else the picture
    // shows up to 110 degrees aside.
    return ahead && IsUsedBeside(ahead->GetGameObject()) ? ahead : Find(isAny, farthest, besidePlayer);
}

Ref<GameObject> KeySight::FindUselessAtDot() const
{
    constexpr float atFeet = 0.6f, before = 1.5f;         // metres
    Ref<Collider> low = Find(IsBuried, atFeet, allRound); // the dot doesn't reach down there
    if (!low)
        low = Find(IsBarrel, before, 0);
    if (low)
        return low->GetGameObject();
    RaycastHit hit;
    // The collider may be read only after a hit, hence the order. Ground doesn't count as an
    // answer, so the search goes on to remarks.
    const bool isHit = Physics::Raycast(sight, hit, far, Layers::Visible, Triggers::Ignore) &&
                       hit.collider->GetGameObject().Layer() != Layers::Terrain;
    if (isHit && IsNotForTheKey(hit.collider->GetGameObject()))
        return hit.collider->GetGameObject();
    const Ref<Remark> remark = FindRemark(far, 0).first;
    return remark ? Ref(remark->GetGameObject()) : nullptr;
}

bool KeySight::IsAtWater() const
{
    constexpr float farthest = 6; // metres
    if (!Core::Model<Models::CoreEnvironmentModel>()->WaterActive)
        return false;
    const float sea = Core::Model<Models::PlayerMovementModel>()->WaterOffset();
    // Metres along the ray to the surface of the sea: from 3 m above it with a slope of -0.6, that
    // is -3 / -0.6 = 5, which is within reach. A level or rising view never meets it, and the
    // check also avoids dividing by zero.
    const float way = sight.direction.y < 0 ? (sea - sight.origin.y) / sight.direction.y : Physics::Endless;
    RaycastHit hit;
    // The ray ends at the surface, so whatever it hits stands before the water and hides it.
    return player.Position().y < sea ||
           (way < farthest && !Physics::Raycast(sight, hit, way, Layers::Visible, Triggers::Ignore));
}
} // namespace Game
