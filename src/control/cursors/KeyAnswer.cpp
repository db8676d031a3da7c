#include "control/cursors/KeyAnswer.h"

#include "control/combat/HeldWeapon.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/cursors/ThingCursor.h"
#include "control/cursors/TooFar.h"
#include "control/look/AimRay.h"
#include "control/look/HouseAcross.h"
#include "control/look/RaycastData.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/interactables/Doors.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"
#include "world/treasure/CoastChests.h"

namespace Game
{
namespace
{
using enum LocalizationKeyID;

constexpr float reach = 2.5f, far = 5.5f; // metres; seen from behind, things look nearer to the player than they are
constexpr float widest = 20;              // degrees to each side; beyond that, he means something else
constexpr float inView = 75, allRound = 180;
constexpr float besidePlayer = 110; // the camera stands behind him and shows what is near there

// How little he means a thing. What he looks at counts more than what is near, as trees stand everywhere.
float Effort(float distance, float aside)
{
    constexpr float twiceAsFar = 8; // degrees
    return UsableThings::Effort(distance, aside, twiceAsFar);
}

// How far to the left or right of his view the way leads, in degrees.
float LevelAngle(const Ray& sight, const Vector3& way)
{
    constexpr Vector3 level(1, 0, 1);
    return Math::Angle(sight.direction * level, way * level);
}

bool IsEmpty(GameObject& thing)
{
    const auto loot = thing.GetComponent<LootObject>();
    return (loot && loot->IsUsedUp()) || NeedsTime(thing);
}

// Whether blows take it apart. What they only set in motion has a remark of its own.
bool BreaksUp(GameObject& thing)
{
    return thing.GetComponent<Sundrift::MineableObject>() || IsBarrel(thing);
}

bool IsNotForTheKey(GameObject& thing)
{
    return BreaksUp(thing) || IsEmpty(thing);
}

// Whether he holds the tool for it, which only doesn't reach so far.
bool IsBeyondTool(const Sundrift::MineableObject& place)
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const auto tools = player->GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    const CellModel& hand = Core::Model<Models::HotBarModel>()->EquipCell();
    const auto part = place.GetComponent<Collider>();
    return part && tools && hand.IsHasItem() && !hand.Item()->IsBroken() &&
           tools->IsToolFor(place.RequiredToolPurpose(), WeaponIdOf(hand.Item().get())) &&
           UsableThings::Distance(player->GetTransform(), *part) > tools->HitZoneLength();
}

void TellWhyNotForTheKey(GameObject& thing)
{
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    const auto mineable = thing.GetComponent<Sundrift::MineableObject>();
    if (mineable && IsBeyondTool(*mineable))
        TellTooFar(*thing.GetComponent<Collider>());
    else if (mineable)
        mineable->TellTool();
    else if (thing.GetComponent<CoastLootObject>())
        messages->Refuse("clock", Why_Shore, Why_Shore_Help);
    else if (NeedsTime(thing))
        messages->Refuse("clock", Why_Wait, Why_Wait_Help);
    else if (IsEmpty(thing))
        messages->Refuse("chest", Why_Empty);
    else
        messages->Refuse("hammer", Why_Smash, Why_Smash_Help);
}

bool IsLoot(GameObject& thing)
{
    const auto pickup = thing.GetComponent<ItemPickup>();
    return pickup && pickup->IsLoot() && OffersItself(thing);
}

// An animal, or a body that he wants to search.
Ref<Models::EnemyHealthModel> FindCreature(
    const Transform& player, const Ray& sight, float farthest, float farthestAside)
{
    const auto isMeant = [&](const Ref<Models::EnemyHealthModel>& creature)
    {
        const Vector3 way = creature->GetTransform().Position() - player.Position();
        return glm::length(way) < farthest && LevelAngle(sight, way) < farthestAside;
    };
    const auto& all = Models::EnemyHealthModel::All();
    const auto found = std::ranges::find_if(all, isMeant);
    return found == all.end() ? nullptr : *found;
}

// Whoever is thirsty tries the sea, from its shore or while he wades.
bool IsAtWater(const Transform& player, const Ray& sight)
{
    constexpr float farthest = 6; // metres
    if (!Core::Model<Models::CoreEnvironmentModel>()->WaterActive)
        return false;
    const float sea = Core::Model<Models::PlayerMovementModel>()->WaterOffset();
    const float way = sight.direction.y < 0 ? (sea - sight.origin.y) / sight.direction.y : Physics::Endless;
    RaycastHit hit;
    return player.Position().y < sea ||
           (way < farthest && !Physics::Raycast(sight, hit, way, Layers::Visible, Triggers::Ignore));
}

// A foe is told by its name, as sleepers are hard to know in the grass.
void TellOfCreature(const Models::EnemyHealthModel& creature)
{
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    const auto body = creature.GetGameObject().GetComponentInChildren<AI::Behaviours::CreatureDamageReceiver>();
    const LocalizationKeyID name = body ? NameOfDanger(*body) : LocalizationKeyID::None;
    if (creature.IsDead())
        messages->Refuse("hand", Why_Empty);
    else if (name == LocalizationKeyID::None)
        messages->Refuse("sword", Why_Smash);
    else
        messages->Refuse("sword", name, Why_Smash);
}

// The remark that he stands before, and how little he means it.
std::pair<Ref<Remark>, float> FindRemark(
    const Transform& player, const Ray& sight, float farthest = reach, float farthestAside = widest)
{
    constexpr float skin = 0.25f; // metres; things aren't as round as their remarks
    constexpr float last = 100;
    std::pair<Ref<Remark>, float> best{nullptr, Physics::Endless};
    const Vector3 eyes = player.Position() + Math::Up * 1.6f;
    for (const Ref<Remark>& remark : SceneManager::Current().FindObjectsOfType<Remark>())
    {
        const auto look = remark->GetComponent<MeshRenderer>();
        const bool isSeen = !look || look->IsEnabled(); // floors hide what grows below
        const Vector3 place = remark->GetTransform().Position() + Math::Up, way = place - eyes;
        const float away = glm::length(way), distance = std::max(away - remark->Radius(), 0.0f);
        if (distance > farthest || !isSeen)
            continue;
        const float wide = glm::degrees(std::atan2(remark->Radius(), away));
        const float aside = std::max(LevelAngle(sight, way) - wide, 0.0f);
        const float effort = Effort(distance, aside) + (remark->IsLast() ? last : 0);
        RaycastHit hit;
        if (aside < farthestAside && effort < best.second &&
            (distance <= skin ||
             !Physics::Raycast({eyes, way / away}, hit, distance - skin, Layers::Visible, Triggers::Ignore)))
            best = {remark, effort};
    }
    return best;
}

Ref<Collider> FindThing(
    bool (*isMeant)(GameObject&), const Transform& player, const Ray& sight, float farthest, float farthestAside)
{
    return UsableThings(isMeant).FindAhead(player, sight, farthest, farthestAside, Layers::MaskOf({"Default"}));
}

// What he looks at, though the key does nothing with it from here: one of them, or none.
struct Meant
{
    Ref<Collider> useless; // the key is never for it, or not now
    Ref<Collider> farther; // he could use it if he stepped closer
    Ref<Remark> remark;
};

Meant FindMeant(const Transform& player, const Ray& sight)
{
    constexpr float rather = 0.4f;       // the key is for such things, not for trees
    constexpr float widestForLoot = 100; // degrees; whoever has killed something wants what it has left
    const auto effort = [&](const Ref<Collider>& thing)
    {
        return thing ? Effort(UsableThings::Distance(player, *thing), UsableThings::Aside(player, sight, *thing))
                     : Physics::Endless;
    };
    Ref<Collider> useless = FindThing(IsNotForTheKey, player, sight, reach, widest);
    if (useless && IsEmpty(useless->GetGameObject())) // whoever stands before a full barrel doesn't mean the empty one
        if (const Ref<Collider> full = FindThing(IsBarrel, player, sight, reach, widest))
            useless = full;
    const Ref<Collider> farther = FindThing(OffersItself, player, sight, far, widest);
    if (!farther && useless && useless->GetComponent<Sundrift::MineableObject>())
        if (const Ref<Collider> loot = FindThing(IsLoot, player, sight, far, widestForLoot))
            return {.farther = loot};
    const auto [remark, effortOfRemark] = FindRemark(player, sight);
    const float effortOfFarther = rather * effort(farther);
    const float least = std::min({effort(useless), effortOfFarther, effortOfRemark});
    if (least == Physics::Endless)
        return {};
    if (least == effortOfRemark)
        return {.remark = remark};
    return least == effortOfFarther ? Meant{.farther = farther} : Meant{.useless = useless};
}

// Whether he only looks past trees and bushes, as they stand everywhere. Then he means what is beside him.
bool LooksPast(const Transform& player, const Ray& sight, const Meant& meant)
{
    constexpr float past = 8; // degrees
    const bool isPastTree = !meant.useless || (meant.useless->GetComponent<Sundrift::MineableObject>() &&
                                               UsableThings::Aside(player, sight, *meant.useless) > past);
    return isPastTree && (!meant.remark || meant.remark->IsLast());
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

// What he rather means than a crate, a tent or another thing in which there is nothing: what the dot is on though it is
// farther away, or what stands behind its wall.
Ref<Collider> FindBeyond(const Transform& player, const Ray& sight)
{
    constexpr float behind = 2.5f, about = 8, beside = 45; // metres, degrees
    std::array<Ref<Collider>, 128> near;
    Ref<Collider> best;
    float least = Physics::Endless;
    for (const Ref<Collider>& thing : UsableThings::FindNear(player, far, Layers::MaskOf({"Default"}), near))
    {
        const float distance = UsableThings::Distance(player, *thing);
        const float aside = UsableThings::Aside(player, sight, *thing), effort = Effort(distance, aside);
        const bool isInView = distance < behind || IsLoot(thing->GetGameObject()); // loot lies in the open
        if (aside > (isInView ? beside : about) || effort >= least || UsableThings::IsHouse(*thing) ||
            !IsUsableButNoDoor(thing->GetGameObject()))
            continue;
        best = thing;
        least = effort;
    }
    return best;
}

void TellRemark(const Remark& remark, const Transform& player, const Ray& sight)
{
    if (const Ref<Collider> beyond = remark.IsAdvice() || remark.IsLast() ? nullptr : FindBeyond(player, sight))
        TellTooFar(*beyond);
    else
        remark.Tell();
}

// Answers for what is right beside him: something to smash or to dig up, something empty, a neighbour, an animal.
bool TellOfThingBeside(const Transform& player, const Ray& sight, float farthestAside)
{
    constexpr float atFeet = 1.2f, atHand = 1.6f; // metres; neighbours step aside
    constexpr float about = 60;                   // degrees; who lies at his feet is hardly ever straight ahead
    constexpr float nearby = 4, seen = 120;       // metres, degrees
    for (const auto isMeant : {IsBuried, IsBarrel, IsEmpty})
        if (const Ref<Collider> thing = FindThing(isMeant, player, sight, atFeet, farthestAside))
        {
            // Nobody means an empty barrel while a shop stands beside it.
            const Ref<Collider> usable =
                isMeant == IsEmpty ? FindThing(OffersItself, player, sight, nearby, seen) : nullptr;
            if (usable)
                TellTooFar(*usable);
            else
                TellWhyNotForTheKey(thing->GetGameObject());
            return true;
        }
    const Ref<Remark> remark = FindRemark(player, sight, atHand, farthestAside).first;
    auto creature = FindCreature(player, sight, reach, std::min(about, farthestAside));
    if (!creature)
        creature = FindCreature(player, sight, atFeet, farthestAside);
    if (creature)
        TellOfCreature(*creature);
    else if (remark && !remark->IsLast())
        TellRemark(*remark, player, sight);
    return creature || (remark && !remark->IsLast());
}

} // namespace

Ref<Collider> FindForKey(const Transform& player, bool looksAtNothing)
{
    const Ray sight = AimRay(player);
    Ref<Collider> thing = FindThing(IsUsableButNoHouse, player, sight, reach, widest);
    if (!thing)
        thing = FindThing(IsUsedForTask, player, sight, reach, allRound); // he has come for it
    if (!thing)
        thing = FindThing(IsUsableButNoHouse, player, sight, reach, looksAtNothing ? besidePlayer : UsableThings::widest);
    const Ref<Camera> camera = Camera::Main();
    return thing && camera && camera->Sees(thing->GetBounds()) ? thing : nullptr;
}

bool TellWhyNothingIsUsed(const Transform& player)
{
    constexpr float nearer = 4;             // metres
    constexpr float about = 8, before = 25; // degrees
    const Ray sight = AimRay(player);
    const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
    const auto seen = look ? look->HitObject() : nullptr;
    if (const auto creature = seen ? seen->GetComponentInParent<Models::EnemyHealthModel>() : nullptr)
    {
        TellOfCreature(*creature); // it has the outline
        return true;
    }
    const Ref<Collider> ahead = FindThing(OffersItself, player, sight, reach, widest);
    if (const Ref<Collider> house = ahead ? FindHouseBeyond(player, *ahead) : nullptr)
    {
        TellTooFar(*house);
        return true;
    }
    const Meant meant = FindMeant(player, sight);
    const bool isFartherAimed = meant.farther && UsableThings::Aside(player, sight, *meant.farther) < about;
    const bool looksPast = LooksPast(player, sight, meant), isAnythingAhead = meant.useless || meant.remark;
    if (looksPast && TellOfThingBeside(player, sight, isFartherAimed ? before : allRound))
        return true;
    if (!isAnythingAhead && !meant.farther && IsAtWater(player, sight))
    {
        Core::Model<Models::SpesialMessagesModel>()->Refuse("water", Why_Well, Why_Well_Help);
        return true;
    }
    const Ref<Collider> farther = looksPast && !meant.farther
                                      ? FindThing(OffersItself, player, sight, isAnythingAhead ? nearer : far, inView)
                                      : meant.farther;
    const Ref<Collider> useless =
        isAnythingAhead || farther ? meant.useless : FindThing(IsNotForTheKey, player, sight, nearer, inView);
    if (!farther && !isAnythingAhead && !useless)
    {
        Ref<Collider> other = FindThing(IsForTask, player, sight, far, widest); // such as a bell to strike
        if (!other)
            other = FindThing(OffersItself, player, sight, nearer, besidePlayer);
        if (other)
        {
            TellTooFar(*other);
            return true;
        }
    }
    if (farther)
        TellTooFar(*farther);
    else if (meant.remark)
        TellRemark(*meant.remark, player, sight);
    else if (useless)
        TellWhyNotForTheKey(useless->GetGameObject());
    return farther || meant.remark || useless;
}

bool TellWhyTouchIsVain(const Transform& player, const Vector3& place)
{
    constexpr float wide = 8;           // degrees; fingers are blunt
    constexpr float farthestTouch = 10; // metres; it is plain what a finger means
    constexpr float beyond = 1;         // metres; whoever taps the ground at his feet doesn't mean what lies behind him
    const Ray sight{player.Position() + Math::Up, Math::Normalize(place - player.Position() - Math::Up)};
    const float toTouch = glm::length((place - player.Position()) * Vector3(1, 0, 1)) + beyond;
    const float toBlow = std::min(reach, toTouch);
    if (FindThing(BreaksUp, player, sight, toBlow, wide))
        return false;
    const Ref<Collider> empty = FindThing(IsEmpty, player, sight, toBlow, wide);
    const Ref<Collider> usable = FindThing(OffersItself, player, sight, std::min(farthestTouch, toTouch), wide);
    const Ref<Remark> found = FindRemark(player, sight, toBlow).first; // wide ones reach beyond the picture
    const Ref<Remark> remark = found && !found->IsLast() && IsInPicture(found->GetTransform()) ? found : nullptr;
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (empty)
        TellWhyNotForTheKey(empty->GetGameObject());
    else if (usable && UsableThings::Distance(player, *usable) > reach)
        TellTooFar(*usable);
    else if (usable)
        messages->Refuse("aim", Why_NotAiming, Tutorial_Tap_Attack);
    else if (remark)
        remark->Tell();
    return empty || usable || remark;
}

std::pair<Ref<Remark>, float> FindRemarkAhead(const Transform& player, float farthest, float aside)
{
    const Ref<Remark> remark = FindRemark(player, AimRay(player), farthest, aside).first;
    if (!remark || remark->IsLast())
        return {nullptr, Physics::Endless};
    return {remark, Math::Distance(remark->GetTransform().Position(), player.Position()) - remark->Radius()};
}

bool TellOfNothingToTake(const Transform& player)
{
    constexpr float farthest = 4; // metres
    const Ray sight = AimRay(player);
    if (const Ref<Collider> empty = FindThing(IsEmpty, player, sight, farthest, widest))
    {
        TellWhyNotForTheKey(empty->GetGameObject());
        return true;
    }
    const Ref<Remark> plant = FindRemark(player, sight).first;
    const bool isMeant = plant && plant->IsLast() && plant->IsAdvice();
    if (isMeant)
        plant->Tell();
    return isMeant;
}
} // namespace Game
