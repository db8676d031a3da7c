#include "control/combat/VainBlow.h"

#include "control/combat/BlowTarget.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IDamageable.h"
#include "control/combat/SparedWall.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/KeySight.h"
#include "control/cursors/ThingCursor.h"
#include "control/cursors/TooFar.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/ThingName.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/interactables/Doors.h"
#include "world/mineables/MineableObject.h"

using Sundrift::MineableObject;

namespace
{
constexpr float behind = 100; // degrees; what is farther aside stands at his back

// Neither a house nor a door.
bool IsUsableThing(GameObject& object)
{
    const auto part = object.GetComponent<Collider>();
    return part && Game::OffersItself(object) && !UsableThings::IsHouse(*part) &&
           !object.GetComponent<Game::ManualDoorOpener>();
}

// What a click would use from nearby: the house or door under the dot, or the chest, the plant or another thing about
// there.
Ref<Collider> FindUsable(const Transform& player, float distance, float about)
{
    constexpr float widest = 5; // degrees to each side
    const Ray sight = AimRay(player);
    const LayerMask things = Layers::MaskOf({"Default"});
    const Ref<Collider> aimed = UsableThings(Game::OffersItself).FindAhead(player, sight, distance, widest, things);
    return aimed ? aimed : UsableThings(IsUsableThing).FindAhead(player, sight, distance, about, things);
}

// Whether the middle of it is in the player's picture. Nobody means a tree of which he only sees a twig at the edge.
bool ShowsWell(const Collider& part)
{
    constexpr float middle = 0.3f; // of its size
    constexpr float knee = 0.6f;   // metres; of a tree right before him, the middle is above the picture
    const Bounds bounds = part.GetBounds();
    const Vector3 foot(bounds.center.x, bounds.Min().y + knee, bounds.center.z);
    return Camera::Main()->Sees({bounds.center, bounds.extents * middle}) || Camera::Main()->Sees({foot, {}});
}

void TellToAim(const Collider& thing)
{
    Game::TellAbout(thing, "aim", LocalizationKeyID::Why_NotAiming, LocalizationKeyID::Why_Beside_Help);
}

std::string TextOf(LocalizationKeyID key)
{
    return Core::Model<Game::Models::LocalizationModel>()->GetString(key);
}

Game::Models::PressDispatcher& Dispatcher()
{
    return *Core::Model<Game::Models::PressDispatcher>();
}
} // namespace

// The first that fits is told.
bool (VainBlow::*const VainBlow::reasons[])() const = {
    &VainBlow::TellOfFledPrey,   &VainBlow::TellOfCreature,
    &VainBlow::IsForCreature,    &VainBlow::TellOfThingBesideDot,
    &VainBlow::KnowsWhy,         &VainBlow::TellOfThingAtDot,
    &VainBlow::TellHowToFish,    &VainBlow::TellOfWorkAtHand,
    &VainBlow::TellOfUsedUp,     &VainBlow::TellOfCliff,
    &VainBlow::TellOfThingAhead, &VainBlow::TellOfNothingToTake,
    &VainBlow::TellOfBattered,   &VainBlow::TellOfWorkInPicture,
    &VainBlow::TellOfScenery,    &VainBlow::TellOfWorkFarOff,
    &VainBlow::TellWhereToDig,
};

void VainBlow::TellWhy() const
{
    if (!Dispatcher().IsNewWork())
    {
        if (!Game::IsAnEnemyNear(player.Position()))
            TellOfUsedUp();
        return;
    }
    for (const auto tell : reasons)
        if ((this->*tell)())
            return;
}

float VainBlow::Far() const
{
    constexpr float farther = 3; // metres than the tool reaches; beyond that, he just swings it
    return reach + farther;
}

// Prey that has run off during the blow wasn't too far away. Who hunts it sees that.
bool VainBlow::TellOfFledPrey() const
{
    const Ref<Collider> prey = target.Fled();
    if (prey && Game::Tires(*prey))
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse("sword", LocalizationKeyID::Tutorial_Kill_Rabbit);
    return bool(prey);
}

// A foe or prey that he hunts, unless there is a foe that comes closer by itself.
bool VainBlow::TellOfCreature() const
{
    constexpr float inView = 12; // metres; whoever holds a weapon means the creature, and no tree
    constexpr float hunt = 6;    // metres; there he means the prey of his task
    const bool isWeapon = Game::HoldsWeapon();
    const float farthest = isWeapon ? std::max(Far(), inView) : Far();
    const bool isComing = bool(target.Beside(Game::ComesCloser, farthest));
    if (isComing && isWeapon)
        return true;
    Ref<Collider> missed = isComing ? nullptr : target.Beside(Game::IsFoe, farthest);
    if (!missed)
        missed = target.Beside(Game::IsHunted, std::max(Far(), hunt));
    if (!missed && isWeapon)
        missed = FindPreyAhead();
    if (!missed)
        return false;
    if (Dispatcher().HasJustFought() && !Game::IsFoeAtDot())
        return true; // the click was still for the foe who has just fallen, not for another one farther off
    Game::TellTooFar(*missed);
    return true;
}

Ref<Collider> VainBlow::FindPreyAhead() const
{
    constexpr float widest = 60; // degrees
    const Ref<Collider> prey = target.Beside(Game::IsPrey, Far());
    return prey && UsableThings::Aside(player, AimRay(player), *prey) < widest ? prey : nullptr;
}

// Then nothing is said of trees and logs, unless he insists on one while only prey is near.
bool VainBlow::IsForCreature() const
{
    constexpr float inSight = 22; // metres, in which foes have their marks
    if (!target.IsForCreatures() && !(Game::HoldsWeapon() && target.Beside(Game::IsFoe, inSight)))
        return false;
    const Ref<Collider> seen = FindAtDot(Far()).collider;
    const auto place = seen ? seen->GetComponent<MineableObject>() : nullptr;
    if (insists && place && !target.IsFitting(*place) && !Game::IsAnEnemyNear(player.Position()))
        place->TellTool();
    return !seen || !Game::IsBarrel(seen->GetGameObject());
}

// What he could use shows its sign, but he looks past it.
bool VainBlow::TellOfThingBesideDot() const
{
    if (!Dispatcher().IsFarFromDot() || Game::IsAnEnemyNear(player.Position()) || Game::IsFoeAtDot())
        return false;
    if (TellOfThingAtDot())
        return true;
    const Collider& thing = *target.LookedAt();
    const Ref<Collider> work = Dispatcher().IsHeldForWork() ? FindWork(Far(), behind) : nullptr;
    const Ref<Collider> wanted = UsableThings::IsHouse(thing) ? FindTaskWork() : nullptr; // he stands on a site, say
    if (work && target.SuitsTool(work->GetGameObject()))
        UsableThings::Distance(player, *work) > reach ? Game::TellTooFar(*work) : TellToAim(*work);
    else if (wanted)
        Game::TellTooFar(*wanted);
    else if (Game::IsForBlows(thing.GetGameObject()) || PlayerInput::Instance()->IsMobileInput())
        TellOfTaskOrToAim(thing);
    else
        Game::TellOfKey(thing);
    return true;
}

bool VainBlow::KnowsWhy() const
{
    const bool isChasing = PlayerInput::Instance()->MoveInput() != Vector2(0, 0) && Game::IsCreatureAhead(player);
    const Ref<Collider> seen = target.LookedAt();
    return seen || Game::IsAnEnemyNear(player.Position()) || isChasing;
}

// Whatever is for blows, this near to him. What the tool in hand is for comes first.
Ref<Collider> VainBlow::FindWork(float distance, float widest) const
{
    const auto find = [&](UsableThings things)
    { return things.FindAhead(player, AimRay(player), distance, widest, Layers::MaskOf({"Default"})); };
    const Ref<Collider> suitable =
        find(UsableThings([&](GameObject& thing) { return Game::IsForBlows(thing) && target.SuitsTool(thing); }));
    return suitable ? suitable : find(UsableThings(Game::IsForBlows));
}

// What a task wants struck is meant from far away.
Ref<Collider> VainBlow::FindTaskWork() const
{
    constexpr float farthest = 9, widest = 45; // metres, degrees
    const auto isWanted = [](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        return part && Game::IsForBlows(thing) && UsableThings::IsMarked(*part);
    };
    return UsableThings(isWanted).FindAhead(player, AimRay(player), farthest, widest, Layers::MaskOf({"Default"}));
}

RaycastHit VainBlow::FindAtDot(float distance) const
{
    RaycastHit hit;
    return Physics::Raycast(AimRay(player), hit, distance, Layers::Visible, Triggers::Ignore) ? hit : RaycastHit();
}

bool VainBlow::TellOfThingAtDot() const
{
    constexpr float farthest = 12; // metres, across a yard
    RaycastHit hit = FindAtDot(std::max(Far(), farthest));
    // Nobody looks up at his own roof by chance as he strikes.
    if (hit.collider && hit.distance > Far() && !insists && !IsOverhead(hit, player))
        hit = {};
    // He looks past the rock before him, at leaves, say.
    const bool isOther = hit.collider && !target.SuitsTool(hit.collider->GetGameObject());
    if (const Ref<Collider> work = isOther ? FindWork(Far(), Aside()) : nullptr)
        Game::TellTooFar(*work);
    else if (
        hit.collider &&
        (Game::IsForBlows(hit.collider->GetGameObject()) || Game::IsBuilt(hit.collider->GetGameObject())))
        Game::TellTooFar(*hit.collider);
    else
        return false;
    return true;
}

// Nobody fishes by swinging the rod.
bool VainBlow::TellHowToFish() const
{
    const Game::CellModel& cell = Core::Model<Game::Models::HotBarModel>()->EquipCell();
    const Ref<Game::SavableItem> item = cell.IsHasItem() ? cell.Item().get() : nullptr;
    if (Game::WeaponIdOf(item) != PlayerWeaponID::tool_fishing_rod)
        return false;
    std::string how = TextOf(item->ItemData->DescriptionKeyID);
    if (!PlayerInput::Instance()->IsMobileInput())
        how = Game::KeyWithWords(Key::Q, how);
    Core::Model<Game::Models::SpesialMessagesModel>()->Refuse( // with the sign of the button that casts
        "fish", TextOf(item->ItemData->DisplayNameKeyID),
        item->IsBroken() ? TextOf(LocalizationKeyID::Why_ToolBroken_Help) : how);
    return true;
}

// A tree, a rock or a barrel that he could strike from here.
bool VainBlow::TellOfWorkAtHand() const
{
    constexpr float toSpare = 0.2f;
    const Ref<Collider> thing = FindWork(reach - toSpare, behind);
    if (!thing)
        return false;
    const auto place = thing->GetComponent<MineableObject>();
    if (Game::IsBuried(thing->GetGameObject()) && !target.IsFitting(*place))
        place->TellTool();
    else
        TellOfTaskOrToAim(*thing);
    return true;
}

// Nobody with an axe means the rock beside him while he faces the tree that a task wants struck.
void VainBlow::TellOfTaskOrToAim(const Collider& thing) const
{
    const Ref<Collider> wanted = target.SuitsTool(thing.GetGameObject()) ? nullptr : FindTaskWork();
    if (wanted)
        Game::TellTooFar(*wanted);
    else
        TellToAim(thing);
}

// The rubble of a rock, which still looks like something to strike; that a tree has fallen is plain. The next rock a
// step away needs no words.
bool VainBlow::TellOfUsedUp() const
{
    constexpr float step = 1, about = 60; // metres, degrees
    const Ref<GameObject>& thing = Dispatcher().UsedUp();
    if (!thing || thing->Tag() != "Rock" || Dispatcher().IsLeftOver())
        return false;
    const Vector3 level(1, 0, 1);
    const Vector3 way = (thing->GetTransform().Position() - player.Position()) * level;
    const bool isBefore = glm::length(way) < reach + step && Math::Angle(AimRay(player).direction * level, way) < about;
    if (!isBefore || FindWork(reach + step, about))
        return false;
    Game::TellAbout(thing->GetTransform(), "hand", LocalizationKeyID::Why_Empty);
    return true;
}

// The slabs of a cliff look like rocks to break.
bool VainBlow::TellOfCliff() const
{
    constexpr float steep = 48; // degrees; there are slabs on steeper ground
    const RaycastHit hit = FindAtDot(Far());
    const bool isCliff = hit.collider && hit.collider->GetGameObject().Layer() == Layers::Terrain &&
                         Math::Angle(hit.normal, Math::Up) > steep;
    if (isCliff)
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hand", LocalizationKeyID::Why_Empty, LocalizationKeyID::Why_Cliff_Help);
    return isCliff;
}

// What a task wants struck, or else what he may have meant, though it is too far away,
bool VainBlow::TellOfThingAhead() const
{
    if (const Ref<Collider> wanted = FindTaskWork())
    {
        Game::TellTooFar(*wanted);
        return true;
    }
    constexpr float step = 1; // metres beyond his reach
    const float besideStep = insists ? behind : 30;
    const Ref<Collider> near = FindWork(reach + step, besideStep);
    const Ref<Collider> work = near ? near : FindWork(Far(), Aside());
    const Ref<Collider> usable = FindUsable(player, Far(), Aside());
    const auto distance = [&](const Ref<Collider>& thing)
    { return thing ? UsableThings::Distance(player, *thing) : Physics::Endless; };
    const Ref<Collider>& nearer = distance(work) < distance(usable) ? work : usable;
    if (nearer)
        Game::UseOrTellTooFar(*nearer, UsableThings::Aside(player, AimRay(player), *nearer));
    return bool(nearer);
}

bool VainBlow::TellOfNothingToTake() const
{
    return Game::TellOfNothingToTake(player);
}

// He is taking a wall down; others may only be swinging their tools at home.
bool VainBlow::TellOfBattered() const
{
    const auto isMeant = [](GameObject& thing) { return IsBattered(thing); };
    const Ref<Collider> wall = UsableThings(isMeant).FindAhead(
        player, AimRay(player), reach, UsableThings::widest, Layers::MaskOf({"Default", "Scenery"}));
    if (wall)
        TellToAim(*wall);
    return bool(wall);
}

// A tree, a rock or a barrel for his tool, anywhere in his picture. Of one a step away, or between him and the camera,
// he learns at once; beside others he may only be swinging the tool about.
bool VainBlow::TellOfWorkInPicture() const
{
    constexpr float farthest = 4.5f, stepAway = 3; // metres
    constexpr float allRound = 180;                // degrees
    if (Game::IsAnyoneToFight(player))
        return false; // the blow was for him
    const Ray sight = AimRay(player);
    const auto isAtBack = [&](const Collider& part) { return UsableThings::Aside(player, sight, part) > behind; };
    const auto isMeant = [&](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        return part && Game::IsForBlows(thing) && target.SuitsTool(thing) &&
               (insists || isAtBack(*part) ||
                (thing.GetComponent<MineableObject>() && UsableThings::Distance(player, *part) < stepAway)) &&
               ShowsWell(*part);
    };
    const Ref<Collider> work =
        UsableThings(isMeant).FindAhead(player, sight, farthest, allRound, Layers::MaskOf({"Default"}));
    if (work && isAtBack(*work))
        Game::TellToTurn(*work);
    else if (work)
        Game::TellTooFar(*work);
    return bool(work);
}

// A mast or a wall: nothing comes of it, however often he strikes.
bool VainBlow::TellOfScenery() const
{
    constexpr float step = 0.5f; // metres beyond his reach
    constexpr float flat = 0.7f; // upward part of the normal; nobody means a floor
    if (!insists)
        return false;
    const RaycastHit hit = FindAtDot(reach + step);
    const bool isWall = hit.collider && hit.collider->GetGameObject().Layer() != Layers::Terrain && hit.normal.y < flat;
    if (isWall)
        Game::TellAbout(*hit.collider, "hand", LocalizationKeyID::Why_Empty);
    return isWall;
}

// A tree or a rock across a glade.
bool VainBlow::TellOfWorkFarOff() const
{
    constexpr float farthest = 8; // metres
    const Ref<Collider> work = insists && !Game::IsAnyoneToFight(player) ? FindWork(farthest, Aside()) : nullptr;
    const bool isMeant = work && target.SuitsTool(work->GetGameObject());
    if (isMeant)
        Game::TellTooFar(*work);
    return isMeant;
}

// Nobody swings a shovel about: he tries to dig in bare ground.
bool VainBlow::TellWhereToDig() const
{
    const bool isShovel = Game::WeaponIdOf(Core::Model<Game::Models::HotBarModel>()->EquipCell().Item().get()) ==
                          PlayerWeaponID::tool_shovel;
    if (isShovel)
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "tool_shovel", LocalizationKeyID::tool_shovel_DisplayName, LocalizationKeyID::tool_shovel_Description);
    return isShovel;
}

// How far beside the dot he may mean something, in degrees.
float VainBlow::Aside() const
{
    return insists ? 45 : 20;
}
