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

void GoTo(const Collider& thing, const KeySight& sight)
{
    UseOrTellTooFar(thing, UsableThings::Aside(sight.player, sight.sight, thing));
}

bool BeginWayTo(const Collider& thing)
{
    const auto way = Core::Model<Sundrift::PlayerEventHandler>()->GetComponent<IWayToThings>();
    return way && way->BeginUse(thing);
}

// The picture shows it, wherever he looks.
void GoToShown(const Collider& thing, const KeySight& sight)
{
    if (BeginWayTo(thing))
        return;
    const bool isBeside = UsableThings::Aside(sight.player, sight.sight, thing) > UsableThings::widest;
    if (isBeside && UsableThings::Distance(sight.player, thing) < KeySight::reach)
        TellToTurn(thing);
    else
        TellTooFar(thing);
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

// The shop or the house at whose counter or corner he stands, unless he looks at something else there. Most of what
// lies about a house is only for show.
Ref<Collider> FindHouseBeside(const KeySight& sight)
{
    constexpr float nearby = 3, seen = 120, about = 8; // metres, degrees
    const Ref<Collider> thing = sight.Find(OffersItself, nearby, seen);
    const bool isHouse = thing && UsableThings::IsHouse(*thing) && Camera::Main()->Sees(thing->GetBounds());
    return isHouse && !sight.FindRemark(KeySight::reach, about).first ? thing : nullptr;
}

// Answers for what he rather means than a crate, a tent, a body or another thing in which there is nothing. Returns
// false if there is none.
bool TellOfBetter(const KeySight& sight)
{
    constexpr float about = 60; // degrees
    const Ref<Collider> beyond = sight.FindBeyond();
    const Ref<Collider> buried = beyond ? nullptr : sight.Find(IsBuried, KeySight::reach, about);
    const Ref<Collider> house = beyond || buried ? nullptr : FindHouseBeside(sight);
    if (beyond)
        GoTo(*beyond, sight);
    else if (buried)
        buried->GetComponent<Sundrift::MineableObject>()->TellTool();
    else if (house && UsableThings::Distance(sight.player, *house) > KeySight::reach)
        GoTo(*house, sight);
    else if (house)
        TellToTurn(*house);
    return beyond || buried || house;
}

// Loot can't be taken for a moment after it fell.
bool LiesLootBeside(const KeySight& sight)
{
    const auto isLoot = [](GameObject& thing) { return bool(thing.GetComponent<ItemPickup>()); };
    return bool(sight.Find(isLoot, KeySight::reach, KeySight::besidePlayer));
}

void TellNothingToTake(const Component& thing, const char* icon, const KeySight& sight)
{
    if (!TellOfBetter(sight) && !HasJustTaken() && !LiesLootBeside(sight))
        TellAbout(thing, icon, Why_Empty);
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
        TellAbout(part, "clock", Why_Wait, Why_Wait_Help);
    else if (IsEmpty(thing))
        TellNothingToTake(part, "chest", sight);
    else
        TellAbout(part, "hammer", Why_Smash, Why_Smash_Help);
}

void TellOfCreature(const Models::EnemyHealthModel& creature, const KeySight& sight)
{
    if (creature.IsDead())
        TellNothingToTake(creature, "hand", sight);
    else
        TellAbout(creature, "sword", Why_Smash);
}

void TellRemark(const Remark& remark, const KeySight& sight)
{
    if (remark.IsAdvice() || remark.IsLast() || !TellOfBetter(sight))
        TellRemark(remark);
}

// Then he doesn't mean the neighbour who works there.
bool ComesToHouse(const KeySight& sight)
{
    const Ref<Collider> ahead = sight.Find(OffersItself, KeySight::far);
    return ahead && UsableThings::IsHouse(*ahead);
}

// Whoever stands beside a neighbour, or walks up to him, wants to speak to him, unless he comes to a house.
Ref<Remark> FindNeighbour(const KeySight& sight)
{
    constexpr float beside = 1.2f, before = 3;     // metres
    constexpr float atSide = 75, ahead = 30;       // degrees
    constexpr float shoulder = 1.4f, behind = 150; // metres, degrees; the camera still shows him there
    if (const Ref<Remark> near = sight.FindRemark(beside, atSide).first)
        return IsNeighbour(*near) ? near : nullptr;
    if (const Ref<Remark> close = sight.FindRemark(shoulder, behind, IsNeighbour).first;
        close && !sight.Find(IsNotForTheKey) && IsInPicture(close->GetTransform()))
        return close;
    const bool isOther = sight.Find(IsNotForTheKey) || ComesToHouse(sight); // a barrel, say
    return isOther ? nullptr : sight.FindRemark(before, ahead, IsNeighbour).first;
}

// Answers for what is right beside him: something to smash or to dig up, something empty, a neighbour, an animal.
bool TellOfThingBeside(const KeySight& sight, float farthestAside)
{
    constexpr float atFeet = 1.2f, atHand = 1.6f; // metres; neighbours step aside
    constexpr float about = 60;                   // degrees; who lies at his feet is hardly ever straight ahead
    constexpr float nearby = 4, seen = 120;       // metres, degrees
    constexpr float inView = 75;                  // degrees
    for (const auto isMeant : {IsBuried, IsBarrel, IsEmpty})
        if (const Ref<Collider> thing = sight.Find(isMeant, atFeet, farthestAside))
        {
            // Nobody means an empty barrel while a shop stands beside it.
            const Ref<Collider> usable = isMeant == IsEmpty ? sight.Find(OffersItself, nearby, seen) : nullptr;
            if (usable)
                GoTo(*usable, sight);
            else
                TellWhyNotForTheKey(thing->GetGameObject(), sight);
            return true;
        }
    const Ref<Remark> remark = sight.FindRemark(atHand, farthestAside).first;
    const bool isRemark = remark && !remark->IsLast() && !(IsNeighbour(*remark) && ComesToHouse(sight));
    auto creature = sight.FindCreature(KeySight::reach, std::min(about, farthestAside));
    if (!creature)
        creature = sight.FindCreature(atFeet, farthestAside);
    // Nobody means a bed at his back while he sees a door.
    const bool isAtBack = isRemark && remark->IsOfNothing() && !sight.FindRemark(atHand, inView).first;
    const Ref<Collider> usable = isAtBack && !creature ? sight.Find(OffersItself, nearby, inView) : nullptr;
    if (creature)
        TellOfCreature(*creature, sight);
    else if (usable)
        GoTo(*usable, sight);
    else if (isRemark)
        TellRemark(*remark, sight);
    return creature || isRemark;
}

// What he stands before without having the dot on it: a door that opens when he comes closer, or furniture.
bool TellOfThingBefore(const KeySight& sight)
{
    constexpr float before = 45; // degrees
    const Ref<Remark> remark = sight.FindRemark(KeySight::reach, before).first;
    const Ref<Collider> door =
        UsableThings(OpensByItself)
            .FindAhead(sight.player, sight.sight, KeySight::far, before, Layers::MaskOf({"Scenery"}));
    const bool isRemark = remark && !remark->IsLast();
    if (isRemark)
        TellRemark(*remark, sight);
    else if (door)
        GoTo(*door, sight);
    return isRemark || door;
}

// What the dot is on, though it is farther away, or only there to be seen, as a wall is.
bool TellOfThingAtDot(const KeySight& sight)
{
    constexpr float about = 8;     // degrees
    constexpr float farthest = 10; // metres, for what he could use
    constexpr float flat = 0.7f;   // upward part of the normal; nobody means a floor
    const Ref<Collider> useless = sight.Find(IsNotForTheKey, KeySight::far, about);
    const Ref<Remark> remark = useless ? nullptr : sight.FindRemark(KeySight::far, about).first;
    RaycastHit hit;
    const bool isWall = !useless && !remark &&
                        Physics::Raycast(sight.sight, hit, KeySight::reach, Layers::Visible, Triggers::Ignore) &&
                        hit.collider->GetGameObject().Layer() != Layers::Terrain && hit.normal.y < flat;
    const bool isAny = useless || remark || isWall;
    const Ref<Collider> usable = isAny ? nullptr : sight.Find(OffersItself, farthest, about);
    if (usable)
        TellTooFar(*usable);
    else if (useless)
        TellWhyNotForTheKey(useless->GetGameObject(), sight);
    else if (remark)
        TellRemark(*remark, sight);
    else if (isWall && IsBuilt(hit.collider->GetGameObject()))
        TellAbout(*hit.collider, "shield", Why_OwnWall, Why_OwnWall_Help);
    else if (isWall)
        TellAbout(*hit.collider, "hand", Why_Fixed);
    return isAny || usable;
}

bool IsDotOnWork(const KeySight& sight)
{
    RaycastHit hit;
    return Physics::Raycast(sight.sight, hit, KeySight::far, Layers::Visible, Triggers::Ignore) &&
           BreaksUp(hit.collider->GetGameObject());
}

// What is within his reach, but at his side or his back, where the key does nothing. His picture shows it.
bool TellOfThingAtBack(const KeySight& sight)
{
    const Ref<Collider> thing = sight.Find(OffersItself, KeySight::reach, KeySight::allRound);
    const Ref<Collider> ahead = sight.Find(IsEmpty, KeySight::reach, UsableThings::widest); // he means that
    if (!thing || ahead || IsDotOnWork(sight) || UsableThings::IsClosed(*thing) ||
        !Camera::Main()->Sees(SeenBounds(*thing)) ||
        UsableThings::Aside(sight.player, sight.sight, *thing) <= UsableThings::widest)
        return false;
    // Nobody means a house there while a neighbour or a barrel stands beside him.
    const bool isHouse = UsableThings::IsHouse(*thing);
    const Ref<Remark> remark = isHouse ? sight.FindRemark(KeySight::reach, KeySight::besidePlayer).first : nullptr;
    const Ref<Collider> barrel = isHouse ? sight.Find(IsBarrel, KeySight::reach, KeySight::allRound) : nullptr;
    if (remark && !remark->IsLast())
        TellRemark(*remark);
    else if (barrel)
        TellWhyNotForTheKey(barrel->GetGameObject(), sight);
    else
        TellToTurn(*thing);
    return true;
}
} // namespace

bool TellWhyNothingIsUsed(const Transform& player, Ref<GameObject>& answered)
{
    constexpr float nearer = 4;                          // metres
    constexpr float about = 8, before = 25, inView = 75; // degrees
    const KeySight sight(player);
    const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
    const auto seen = look ? look->HitObject() : nullptr;
    if (const auto creature = seen ? seen->GetComponentInParent<Models::EnemyHealthModel>() : nullptr)
    {
        TellOfCreature(*creature, sight); // it has the outline
        return true;
    }
    const Ref<GameObject> useless = sight.FindUselessAtDot(), last = std::exchange(answered, useless);
    if (const Ref<Collider> shown = sight.FindShown())
    {
        const Ref<Remark> remark = useless ? useless->GetComponent<Remark>() : nullptr;
        if (!useless || useless == last)
            GoToShown(*shown, sight);
        else if (remark)
            TellRemark(*remark, sight);
        else
            TellWhyNotForTheKey(*useless, sight);
        return true;
    }
    if (const Ref<Remark> neighbour = FindNeighbour(sight))
    {
        TellRemark(*neighbour);
        return true;
    }
    const Ref<Collider> ahead = sight.Find(OffersItself);
    if (const Ref<Collider> house = ahead ? FindHouseBeyond(player, *ahead) : nullptr)
    {
        GoTo(*house, sight);
        return true;
    }
    const KeySight::Meant meant = sight.FindMeant();
    if (seen && IsBarrel(*seen) && meant.farther && UsableThings::IsHouse(*meant.farther))
    {
        TellWhyNotForTheKey(*seen, sight); // houses are so wide that they lie about it
        return true;
    }
    const bool isFartherAimed = meant.farther && UsableThings::Aside(player, sight.sight, *meant.farther) < about;
    const bool looksPast = sight.LooksPast(meant), isAnythingAhead = meant.useless || meant.remark;
    if (looksPast && TellOfThingBeside(sight, isFartherAimed ? before : KeySight::allRound))
        return true;
    if (!isAnythingAhead && !meant.farther && sight.IsAtWater())
    {
        Core::Model<Models::SpesialMessagesModel>()->Refuse("water", Why_Well, Why_Well_Help);
        return true;
    }
    if (!isAnythingAhead && !meant.farther && TellOfThingBefore(sight))
        return true;
    if (looksPast && !meant.farther && TellOfThingAtBack(sight))
        return true;
    const Ref<Collider> farther = looksPast && !meant.farther
                                      ? sight.Find(OffersItself, isAnythingAhead ? nearer : KeySight::far, inView)
                                      : meant.farther;
    const Ref<Collider> vain = isAnythingAhead || farther ? meant.useless : sight.Find(IsNotForTheKey, nearer, inView);
    if (!farther && !isAnythingAhead && !vain)
    {
        Ref<Collider> other = sight.Find(IsForTask, KeySight::far, KeySight::widest); // such as a bell to strike
        if (!other)
            other = sight.Find(OffersItself, nearer, KeySight::besidePlayer);
        if (other)
        {
            GoTo(*other, sight);
            return true;
        }
    }
    if (farther)
        GoTo(*farther, sight);
    else if (meant.remark)
        TellRemark(*meant.remark, sight);
    else if (vain)
        TellWhyNotForTheKey(vain->GetGameObject(), sight);
    return farther || meant.remark || vain || TellOfThingAtDot(sight);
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
    const Ref<Remark> found = sight.FindRemark(toBlow).first; // wide ones reach beyond the picture
    const Ref<Remark> remark = found && !found->IsLast() && IsInPicture(found->GetTransform()) ? found : nullptr;
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (empty)
        TellWhyNotForTheKey(empty->GetGameObject(), sight);
    else if (usable && UsableThings::Distance(player, *usable) > KeySight::reach)
        GoTo(*usable, sight);
    else if (usable)
        messages->Refuse("aim", Why_NotAiming, Tutorial_Tap_Attack);
    else if (remark)
        TellRemark(*remark);
    return empty || usable || remark;
}

void UseOrTellTooFar(const Collider& thing, float aside)
{
    if (aside > KeySight::widest || !BeginWayTo(thing))
        TellTooFar(thing);
}

void TellRemark(const Remark& remark)
{
    if (remark.IsOfNothing() && HasJustTaken())
        return;
    remark.Tell();
    if (remark.GetComponent<Renderer>()) // else it is a part of a larger thing
        OutlineRefused(remark);
}

std::pair<Ref<Remark>, float> FindRemarkAhead(const Transform& player, float farthest, float aside)
{
    const Ref<Remark> remark = KeySight(player).FindRemark(farthest, aside).first;
    if (!remark || remark->IsLast())
        return {nullptr, Physics::Endless};
    return {remark, Math::Distance(remark->GetTransform().Position(), player.Position()) - remark->Radius()};
}

bool TellOfNothingToTake(const Transform& player)
{
    constexpr float farthest = 4; // metres
    const KeySight sight(player);
    if (const Ref<Collider> empty = sight.Find(IsEmpty, farthest))
    {
        TellWhyNotForTheKey(empty->GetGameObject(), sight);
        return true;
    }
    const Ref<Remark> plant = sight.FindRemark().first;
    const bool isMeant = plant && plant->IsLast() && plant->IsAdvice();
    if (isMeant)
        TellRemark(*plant);
    return isMeant;
}
} // namespace Game
