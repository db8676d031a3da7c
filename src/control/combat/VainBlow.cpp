#include "control/combat/VainBlow.h"

#include "control/combat/HeldWeapon.h"
#include "control/combat/IDamageable.h"
#include "control/combat/SparedWall.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/UsableThings.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/interactables/Doors.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"

using Sundrift::MineableObject;

namespace
{
// Whether blows are for it, and it is no creature.
bool IsWork(const GameObject& thing)
{
    return thing.GetComponent<MineableObject>() ||
           (thing.GetComponent<IDamageable>() && !thing.GetComponent<IHitReciver>() && !IsPlayersOwn(thing));
}

// Such a thing this near to him, if only he turned to it by so many degrees.
Ref<Collider> FindBeside(const Transform& player, float distance, float widest, bool (*isMeant)(GameObject& thing))
{
    return UsableThings(isMeant).FindAhead(player, AimRay(player), distance, widest, Layers::MaskOf({"Default"}));
}

// What blows are for.
Ref<Collider> WorkBeside(const Transform& player, float distance)
{
    constexpr float allRound = 180;
    return FindBeside(player, distance, allRound, [](GameObject& thing) { return IsWork(thing); });
}

bool IsThing(GameObject& object)
{
    const auto part = object.GetComponent<Collider>();
    return part && Game::OffersItself(object) && !UsableThings::IsHouse(*part) &&
           !object.GetComponent<Game::ManualDoorOpener>();
}

// What a click would use from nearby: the house or door under the dot, or the chest, the plant or another thing about
// there.
Ref<Collider> FindUsable(const Transform& player, float distance)
{
    constexpr float widest = 5, about = 35; // degrees to each side
    const Ray sight = AimRay(player);
    const LayerMask things = Layers::MaskOf({"Default"});
    const Ref<Collider> aimed = UsableThings(Game::OffersItself).FindAhead(player, sight, distance, widest, things);
    return aimed ? aimed : UsableThings(IsThing).FindAhead(player, sight, distance, about, things);
}

void TellToAim()
{
    Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
        "aim", LocalizationKeyID::Why_NotAiming, LocalizationKeyID::Why_Beside_Help);
}

// Nobody fishes by swinging the rod. Returns false if he holds something else.
bool TellHowToFish()
{
    const Game::CellModel& cell = Core::Model<Game::Models::HotBarModel>()->EquipCell();
    const Ref<Game::SavableItem> item = cell.IsHasItem() ? cell.Item().get() : nullptr;
    if (Game::WeaponIdOf(item) != PlayerWeaponID::tool_fishing_rod)
        return false;
    Core::Model<Game::Models::SpesialMessagesModel>()->Refuse( // with the sign of the button that casts
        "fish", item->ItemData->DisplayNameKeyID,
        item->IsBroken() ? LocalizationKeyID::Why_ToolBroken_Help : item->ItemData->DescriptionKeyID);
    return true;
}

// What the dot passes over, as a fire that always burns.
Ref<Game::Remark> FindLowRemark(const Transform& player, float distance)
{
    constexpr float knee = 0.5f; // metres
    RaycastHit hit;
    const Ray way{player.Position() + Math::Up * knee, player.Forward()};
    const auto remark = Physics::Raycast(way, hit, distance, Layers::Visible, Triggers::Ignore)
                            ? hit.collider->GetComponent<Game::Remark>()
                            : nullptr;
    return remark && !remark->IsLast() ? remark : nullptr;
}

bool IsBehind(const Transform& player, const Collider& thing)
{
    constexpr float aside = 100; // degrees
    return UsableThings::Aside(player, AimRay(player), thing) > aside;
}

// A tree at his back stands before the camera, where the dot can't be put on it.
void TellToAimAt(const Transform& player, const Collider& thing)
{
    if (!IsBehind(player, thing))
        return TellToAim();
    if (Game::IsAnyoneToFight(player)) // the blow was for him
        return;
    Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
        "hand", LocalizationKeyID::Why_Behind, LocalizationKeyID::Why_Behind_Help);
}
} // namespace

// The nearest to straight ahead of such things: the dot passes over what is low and beside what is thin.
Ref<Collider> VainBlow::FindAhead(bool (*isMeant)(const GameObject& thing), float distance) const
{
    constexpr float knee = 0.5f;           // metres
    constexpr float widest = 60, step = 3; // degrees
    const Vector3 low = player.Position() + Math::Up * knee;
    for (float aside = 0; aside <= widest; aside += step)
        for (const float turn : {-aside, aside})
        {
            RaycastHit hit;
            const Ray way{low, Math::FromEuler(0, turn, 0) * ahead};
            if (Physics::Raycast(way, hit, distance, Layers::Visible, Triggers::Ignore) &&
                isMeant(hit.collider->GetGameObject()))
                return hit.collider;
        }
    return {};
}

// What he may have meant, though it is too far away. Whoever stands at a barrel doesn't mean the next one, even if that
// is straight ahead.
Ref<Collider> VainBlow::FindMissed(float distance) const
{
    constexpr float much = 1;     // metre
    constexpr float widest = 120; // degrees; a tree behind him stands before the camera
    struct
    {
        Ref<Collider> thing;
        float handicap; // metres
    } const choices[] = {
        {FindAhead(IsWork, distance), 0},
        {FindUsable(player, distance), 0},
        {FindBeside(player, reach + much, widest, [](GameObject& thing) { return IsWork(thing) || IsThing(thing); }),
         much}};
    Ref<Collider> meant;
    float least = Physics::Endless;
    for (const auto& [thing, handicap] : choices)
        if (const float away = thing ? UsableThings::Distance(player, *thing) + handicap : least; away < least)
        {
            meant = thing;
            least = away;
        }
    return meant;
}

void VainBlow::TellWhy() const
{
    constexpr float farther = 3;  // metres than the tool reaches; beyond that, he just swings it
    constexpr float toCamera = 4; // a tree before it seems to stand beside him
    const float far = reach + farther;
    const auto presses = Core::Model<Game::Models::PressDispatcher>();
    if (!presses->IsNewWork())
        return;
    const Ref<Collider> foe = findBeside(Game::IsFoe, far);
    if (foe && !findBeside(Game::ComesCloser, far))
        return Game::TellTooFar(*foe);
    if (const Ref<Collider> prey = findBeside(Game::IsHunted, far))
        return Game::TellTooFar(*prey);
    RaycastHit hit;
    const bool isHit = Physics::Raycast(AimRay(player), hit, far, Layers::Visible, Triggers::Ignore);
    const auto remark = isHit ? hit.collider->GetComponent<Game::Remark>() : nullptr;
    const bool hasRemark = remark && !remark->IsLast(); // such as an empty crate
    if (presses->IsFarFromDot() && presses->IsMeantForTheView() && !Game::IsFoeAtDot())
        return hasRemark ? remark->Tell() : TellToAim();
    const bool isChasing = PlayerInput::Instance()->MoveInput() != Vector2(0, 0) && Game::IsCreatureAhead(player);
    if (isAtThing || !presses->IsMeantForTheView() || isChasing)
        return;
    if (isHit && (IsWork(hit.collider->GetGameObject()) || Game::IsBuilt(hit.collider->GetGameObject())))
        return Game::TellTooFar(*hit.collider);
    if (hasRemark)
        return remark->Tell();
    if (TellHowToFish())
        return;
    constexpr float toSpare = 0.2f;
    const Ref<Collider> beside = WorkBeside(player, reach - toSpare);
    const Ref<Collider> ahead = beside && IsBehind(player, *beside) ? FindAhead(IsWork, far) : nullptr;
    if (ahead)
        Game::TellTooFar(*ahead);
    else if (beside)
    {
        const auto place = beside->GetComponent<MineableObject>();
        if (place && place->RequiredToolPurpose() == Sundrift::ToolPurpose::Dig && !isFitting(*place))
            place->TellTool(); // it lies at his feet, where nobody aims
        else
            TellToAimAt(player, *beside);
    }
    else if (Game::TellOfRemarkAtHand(player))
        return;
    else if (const Ref<Collider> missed = FindMissed(far))
        Game::TellTooFar(*missed);
    else if (Game::TellOfNothingToTake(player))
        return;
    else if (FindAhead(IsBattered, reach)) // he is taking it down; others may only be swinging his tool at home
        TellToAim();
    else if (const Ref<Collider> tree = Game::IsAnEnemyNear(player.Position()) ? nullptr : WorkBeside(player, toCamera))
        TellToAimAt(player, *tree);
    else if (const Ref<Game::Remark> low = FindLowRemark(player, reach))
        low->Tell();
}
