#include "control/cursors/KeyAnswer.h"

#include "control/combat/HeldWeapon.h"
#include "control/combat/IWayToThings.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/cursors/KeySight.h"
#include "control/cursors/ThingCursor.h"
#include "control/cursors/TooFar.h"
#include "control/look/HouseAcross.h"
#include "control/look/RaycastData.h"
#include "control/look/SeenParts.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "items/world/PickUpsModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/interactables/Doors.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"
#include "world/treasure/CoastChests.h"

namespace Game
{
namespace
{
using enum LocalizationKeyID;

// Whoever has just got something knows what came of it.
bool HasJustTaken()
{
    constexpr double recent = 5; // seconds
    return Time::Now() - Core::Model<Models::PickUpsModel>()->LatestAt() < recent;
}

bool GoTo(const Ref<Collider>& thing, const KeySight& sight)
{
    if (thing)
        UseOrTellTooFar(*thing, UsableThings::Aside(sight.player, sight.sight, *thing));
    return bool(thing);
}

// Sites of houses lie everywhere in the village: he goes only to the one that he looks at.
bool BeginWayTo(const Collider& thing)
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const auto way = player->GetComponent<IWayToThings>();
    return way && (!UsableThings::IsHouse(thing) || LooksAtHouse(player->GetTransform(), thing)) &&
           way->BeginUse(thing);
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

// Loot can't be taken for a moment after it fell.
bool LiesLootBeside(const KeySight& sight)
{
    const auto isLoot = [](GameObject& thing) { return bool(thing.GetComponent<ItemPickup>()); };
    return bool(sight.Find(isLoot, KeySight::reach, KeySight::besidePlayer));
}

void TellNothingToTake(const Component& thing, const char* icon, const KeySight& sight)
{
    if (!HasJustTaken() && !LiesLootBeside(sight))
        TellAbout(thing, icon, Why_Empty);
}

bool IsLookedAt(const GameObject& thing)
{
    const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
    return look && look->HitObject().Get() == &thing;
}

void TellWhyNotForTheKey(GameObject& thing, const KeySight& sight)
{
    const Collider& part = *thing.GetComponent<Collider>();
    const auto mineable = thing.GetComponent<Sundrift::MineableObject>();
    if (mineable && IsBeyondTool(*mineable))
        TellTooFar(part);
    else if (mineable)
        mineable->TellTool();
    else if (thing.GetComponent<CoastLootObject>())
        TellAbout(part, "clock", Why_Shore, Why_Shore_Help);
    else if (NeedsTime(thing))
        TellAbout(part, "clock", Why_Wait, IsLookedAt(thing) ? Why_Wait_Help : None); // the circle shows only then
    else if (IsEmpty(thing))
        TellNothingToTake(part, "chest", sight);
    else
        TellAbout(part, "hammer", Why_Smash, Why_Smash_Help);
}

bool Tell(const Ref<Collider>& thing, const KeySight& sight)
{
    if (thing)
        TellWhyNotForTheKey(thing->GetGameObject(), sight);
    return bool(thing);
}

bool Tell(const Ref<Models::EnemyHealthModel>& creature, const KeySight& sight)
{
    if (creature && creature->IsDead())
        TellNothingToTake(*creature, "hand", sight);
    else if (creature)
        TellAbout(*creature, "sword", Why_Smash);
    return bool(creature);
}

bool Tell(const Ref<Remark>& remark)
{
    if (!remark)
        return false;
    remark->Tell();
    OutlineRefused(*remark);
    return true;
}

// One press of the key while there is nothing to use from where he stands.
struct VainKey
{
    const KeySight sight;
    Ref<GameObject>& answered; // what the dot was right on at the latest press, or none
    const Ref<Collider> shown = sight.FindShown();
    const KeySight::Meant ahead = sight.FindMeant();
    const bool isAnyAhead = ahead.useless || ahead.remark;
};

// The rules: each tells of what its name says, or lets the figure go there. Returns false if there is none.

bool TellOfCreatureAtDot(const VainKey& key)
{
    const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
    const auto seen = look ? look->HitObject() : nullptr;
    return seen && Tell(seen->GetComponentInParent<Models::EnemyHealthModel>(), key.sight);
}

bool TellOnceOfUselessAtDot(const VainKey& key)
{
    const Ref<GameObject> useless = key.sight.FindUselessAtDot(), last = std::exchange(key.answered, useless);
    return key.shown && useless && useless != last &&
           (Tell(useless->GetComponent<Remark>()) || Tell(useless->GetComponent<Collider>(), key.sight));
}

bool GoToShown(const VainKey& key)
{
    return key.shown && BeginWayTo(*key.shown);
}

// Whoever only looks past a tree means what is beside him.
bool TellOfThingAhead(const VainKey& key)
{
    constexpr float about = 8; // degrees
    const auto& [useless, farther, remark] = key.ahead;
    if (farther)
        return UsableThings::Aside(key.sight.player, key.sight.sight, *farther) < about && GoTo(farther, key.sight);
    return !key.sight.LooksPast(key.ahead) && (Tell(remark) || Tell(useless, key.sight));
}

bool TellOfThingAtFeet(const VainKey& key)
{
    constexpr float atFeet = 1.2f; // metres
    const auto isMeant = [](GameObject& thing) { return IsBuried(thing) || IsBarrel(thing) || IsEmpty(thing); };
    return Tell(key.sight.Find(isMeant, atFeet, KeySight::allRound), key.sight);
}

bool TellOfCreatureBeside(const VainKey& key)
{
    constexpr float atFeet = 1.2f, about = 60; // metres, degrees; who lies there is hardly ever straight ahead
    return Tell(key.sight.FindCreature(KeySight::reach, about), key.sight) ||
           Tell(key.sight.FindCreature(atFeet, KeySight::allRound), key.sight);
}

bool TellOfWater(const VainKey& key)
{
    const bool isMeant = !key.isAnyAhead && !key.ahead.farther && key.sight.IsAtWater();
    if (isMeant)
        Core::Model<Models::SpesialMessagesModel>()->Refuse("water", Why_Well, Why_Well_Help);
    return isMeant;
}

// For doors that open when he comes closer.
bool TellOfDoorBefore(const VainKey& key)
{
    constexpr float before = 45; // degrees
    const UsableThings doors(OpensByItself);
    const LayerMask layers = Layers::MaskOf({"Scenery"});
    return !key.isAnyAhead && !key.ahead.farther &&
           GoTo(doors.FindAhead(key.sight.player, key.sight.sight, KeySight::far, before, layers), key.sight);
}

// What is within his reach, but at his side or his back, where the key does nothing. His picture shows it.
bool TellOfUsableAtBack(const VainKey& key)
{
    const KeySight& sight = key.sight;
    const Ref<Collider> thing = sight.Find(OffersItself, KeySight::reach, KeySight::allRound);
    RaycastHit hit;
    const bool isDotOnWork = Physics::Raycast(sight.sight, hit, KeySight::far, Layers::Visible, Triggers::Ignore) &&
                             BreaksUp(hit.collider->GetGameObject());
    if (!thing || key.ahead.farther || isDotOnWork || UsableThings::IsClosed(*thing) ||
        !Camera::Main()->Sees(SeenBounds(*thing)) ||
        UsableThings::Aside(sight.player, sight.sight, *thing) <= UsableThings::widest)
        return false;
    // Nobody means a house there while a barrel stands beside him.
    if (UsableThings::IsHouse(*thing) && Tell(sight.Find(IsBarrel, KeySight::reach, KeySight::allRound), sight))
        return true;
    TellToTurn(*thing);
    return true;
}

bool TellOfUsableFarther(const VainKey& key)
{
    constexpr float nearer = 4, inView = 75; // metres, degrees
    return GoTo(key.ahead.farther, key.sight) ||
           GoTo(key.sight.Find(OffersItself, key.isAnyAhead ? nearer : KeySight::far, inView), key.sight);
}

bool TellOfScenery(const VainKey& key)
{
    constexpr float nearer = 4, inView = 75; // metres, degrees
    return Tell(key.ahead.remark) || Tell(key.ahead.useless, key.sight) ||
           Tell(key.sight.Find(IsNotForTheKey, nearer, inView), key.sight);
}

bool TellOfTask(const VainKey& key)
{
    return GoTo(key.sight.Find(IsForTask, KeySight::far, KeySight::widest), key.sight);
}

bool TellOfUsableAtSide(const VainKey& key)
{
    constexpr float nearer = 4; // metres
    return GoTo(key.sight.Find(OffersItself, nearer, KeySight::besidePlayer), key.sight);
}

bool TellOfUselessAtDot(const VainKey& key)
{
    constexpr float about = 8; // degrees
    return Tell(key.sight.Find(IsNotForTheKey, KeySight::far, about), key.sight) ||
           Tell(key.sight.FindRemark(KeySight::far, about).first);
}

bool TellOfThingPastWall(const VainKey& key)
{
    return GoTo(key.sight.FindPastWall(), key.sight);
}

// Its marker may be in the picture when the thing itself lies below that.
bool TellOfTaskBehind(const VainKey& key)
{
    constexpr float near = 10; // metres
    const Ref<Collider> thing = key.sight.Find(IsForTask, near, KeySight::allRound);
    if (thing && UsableThings::Aside(key.sight.player, key.sight.sight, *thing) <= KeySight::widest)
        TellTooFar(*thing);
    else if (thing)
        TellToTurn(*thing);
    return bool(thing);
}

bool TellOfWall(const VainKey& key)
{
    constexpr float flat = 0.7f; // upward part of the normal; nobody means a floor
    RaycastHit hit;
    if (!Physics::Raycast(key.sight.sight, hit, KeySight::reach, Layers::Visible, Triggers::Ignore) ||
        hit.collider->GetGameObject().Layer() == Layers::Terrain || hit.normal.y >= flat)
        return false;
    if (IsBuilt(hit.collider->GetGameObject()))
        TellAbout(*hit.collider, "shield", Why_OwnWall, Why_OwnWall_Help);
    else if (!TellOfTaskBehind(key)) // the ship's table, say, while he stands at its hull
        TellAbout(*hit.collider, "hand", Why_Fixed);
    return true;
}

bool TellOfUsableFarOff(const VainKey& key)
{
    constexpr float farthest = 10, about = 8; // metres, degrees
    const Ref<Collider> thing = key.sight.Find(OffersItself, farthest, about);
    if (thing)
        TellTooFar(*thing);
    return bool(thing);
}

// The first that finds something counts.
constexpr bool (*rules[])(const VainKey&) = {
    TellOfCreatureAtDot,    // it has the outline
    TellOnceOfUselessAtDot, // the next press is for what he can use
    GoToShown,              // whatever he can use that the picture shows, but no house
    TellOfThingAhead,       // unless he only looks past it
    TellOfThingAtFeet,      // on any side: to dig up, to smash, or empty
    TellOfCreatureBeside,   // alive or dead
    TellOfWater,            // unless anything is ahead
    TellOfDoorBefore,       // the same
    TellOfUsableAtBack,     // a house, say: he has to turn to it
    TellOfUselessAtDot,     // farther away
    TellOfUsableFarther,    // he has to step closer
    TellOfScenery,          // trees, rocks and bushes
    TellOfTask,             // such as a palm to strike
    TellOfUsableAtSide,     // less plainly in his view
    TellOfThingPastWall,    // in a hut, seen through its doorway
    TellOfWall,             // which is only there to be seen
    TellOfUsableFarOff,     // too far to go there by itself
    TellOfTaskBehind,       // what he has come for
};
} // namespace

bool TellWhyNothingIsUsed(const Transform& player, Ref<GameObject>& answered)
{
    const VainKey key{KeySight(player), answered};
    return std::ranges::any_of(rules, [&](const auto rule) { return rule(key); });
}

bool TellWhyTouchIsVain(const Transform& player, const Vector3& place)
{
    constexpr float wide = 8;           // degrees; fingers are blunt
    constexpr float farthestTouch = 10; // metres; it is plain what a finger means
    constexpr float beyond = 1;         // metres; whoever taps the ground at his feet doesn't mean what lies behind him
    const KeySight sight(player, {player.Position() + Math::Up, Math::Normalize(place - player.Position() - Math::Up)});
    const float toTouch = glm::length((place - player.Position()) * Vector3(1, 0, 1)) + beyond;
    const float toBlow = std::min(KeySight::reach, toTouch);
    if (sight.Find(BreaksUp, toBlow, wide))
        return false;
    const Ref<Collider> empty = sight.Find(IsEmpty, toBlow, wide);
    const Ref<Collider> usable = sight.Find(OffersItself, std::min(farthestTouch, toTouch), wide);
    const Ref<Remark> remark = sight.FindRemark(toBlow).first;
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (empty)
        TellWhyNotForTheKey(empty->GetGameObject(), sight);
    else if (usable && UsableThings::Distance(player, *usable) > KeySight::reach)
        GoTo(usable, sight);
    else if (usable)
        messages->Refuse("aim", Why_NotAiming, Tutorial_Tap_Attack);
    else
        Tell(remark);
    return empty || usable || remark;
}

void UseOrTellTooFar(const Collider& thing, float aside)
{
    const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
    const float reach = KeySight::reach + (UsableThings::IsHouse(thing) ? UsableThings::toHouse : 0);
    const bool isAside = aside > KeySight::widest;
    if (aside > UsableThings::widest || (isAside && UsableThings::Distance(player, thing) < reach))
        TellToTurn(thing);
    else if (isAside || !BeginWayTo(thing))
        TellTooFar(thing);
}

bool TellOfNothingToTake(const Transform& player)
{
    constexpr float farthest = 4; // metres
    const KeySight sight(player);
    return Tell(sight.Find(IsEmpty, farthest), sight);
}
} // namespace Game
