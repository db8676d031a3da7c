#include "control/combat/ThirdPersonMeleeDamager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/VainBlow.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Outfit.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/camera/Cameras.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "items/containers/HotBarModel.h"
#include "items/info/Sources.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/HudModels.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/mineables/MineableObject.h"

using Game::AudioSystem;
using Game::Models::HintsModel;
using Game::Models::HotBarModel;
using Game::Models::PressDispatcher;
using Sundrift::MineableObject;

REGISTER_TYPE(ThirdPersonMeleeDamager, Order::MeleeDamager)

namespace
{
constexpr float step = 0.8f; // metres that the figure steps into its blow; the longest zones need them

// How a blow sounds and feels. The heavier the weapon, the deeper it hums, and the more a hit is felt.
struct BlowStyle
{
    float width; // degrees to each side that the blade sweeps
    float pitch;
    float kick; // metres by which a hit pushes the view
};

constexpr BlowStyle StyleOf(BlowKind kind)
{
    switch (kind) // without a default, so that the compiler asks for the style of a new kind
    {
    case BlowKind::Swing:
        return {30, 1, 0.02f};
    case BlowKind::Stab:
        return {12, 1.35f, 0.01f};
    case BlowKind::Thrust:
        return {8, 1.15f, 0.015f};
    case BlowKind::Smash:
        return {15, 0.7f, 0.06f};
    case BlowKind::Dig:
        return {15, 0.85f, 0.02f};
    }
    throw std::invalid_argument("no such kind of blow");
}

// The item that is selected in the hot bar, or none.
Ref<Game::SavableItem> HeldItem()
{
    const Game::CellModel& cell = Core::Model<HotBarModel>()->EquipCell();
    return cell.IsHasItem() ? cell.Item().get() : nullptr;
}

// What he holds may be no weapon, but for another use, as a bomb.
Game::MaybeRefusal WhyNoTool()
{
    const Ref<Game::SavableItem> held = HeldItem();
    return held && held->ItemData ? Game::WhyOnlyElsewhere(*held->ItemData) : Game::MaybeRefusal();
}

Ref<PressDispatcher> Presses()
{
    return Core::Model<PressDispatcher>();
}

} // namespace

void ThirdPersonMeleeDamager::Awake()
{
    _weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
}

void ThirdPersonMeleeDamager::OnEnable()
{
    Presses()->ReachesCreature.Add(this, &ThirdPersonMeleeDamager::ReachesCreature, this);
    if (const auto body = GetComponent<PlayerDamageReceiver>())
        Listen(body->OnTakeDamage, &ThirdPersonMeleeDamager::OnHurt);
}

void ThirdPersonMeleeDamager::Update()
{
    if (const Ref<Collider> seen = LookedAt(); seen && HitZoneManager::IsAlive(*seen))
    {
        _seen = seen;
        _seenAt = Time::Now();
    }
    FindTargets(Ahead(), hitZoneLength, hitZoneRadius);
}

// Uphill and downhill the zone lies along the ground, as those who stand there do.
Vector3 ThirdPersonMeleeDamager::Ahead() const
{
    constexpr float step = 1.2f, steepest = 1; // metres
    const Vector3 forward = GetTransform().Forward(), place = GetTransform().Position();
    const Ray down{place + forward * step + Math::Up * steepest, -Math::Up};
    RaycastHit ground;
    const bool isGround =
        Physics::Raycast(down, ground, 2 * steepest, Layers::MaskOf({"Terrain", "Scenery"}), Triggers::Ignore);
    return isGround ? Math::Normalize(ground.point - place) : forward;
}

void ThirdPersonMeleeDamager::FindTargets(const Vector3& direction, float length, float radius)
{
    const Vector3 from = GetTransform().Position() + shiftPosition + direction * radius;
    const Vector3 to = from + direction * std::max(length - 2 * radius, 0.0f); // never behind the player
    _collidersCount = Physics::OverlapCapsule(from, to, radius, _targetColliders, layerMask);
    Drop([](const Collider& target) { return !target.GetComponent<IDamageable>(); }); // such as loot on the ground
}

void ThirdPersonMeleeDamager::Drop(const std::function<bool(const Collider&)>& isOut)
{
    const auto targets = std::span(_targetColliders).first(_collidersCount);
    _collidersCount -= std::ranges::remove_if(targets, [&](const auto& target) { return isOut(*target); }).size();
}

// The creature that the player looks at, or did when the swing began, as the view moves in a fight; else the one that
// any blow is for, else whatever he looks at, if it can be struck. Whoever fells a tree strikes the wolf beside it, but
// lets the sleeper and the hare beside himself lie, and so does whoever opens a chest there.
Ref<Collider> ThirdPersonMeleeDamager::Aimed()
{
    constexpr double swing = 0.4; // seconds
    if (_seen && Time::Now() - _seenAt < swing && HitZoneManager::IsAlive(*_seen))
        return _seen;
    if (const Ref<Collider> opponent = Opponent())
        return opponent;
    const Ref<Collider> seen = LookedAt();
    if (seen && IsOverhead(Player()->RaycastData.Value()->HitInfo(), GetTransform()))
        return {}; // DamageBuilding reaches up there
    const auto mineable = seen ? seen->GetComponent<MineableObject>() : nullptr;
    if (seen && (seen->GetComponent<IDamageable>() || (mineable && (IsFitting(*mineable) || IsStraightAhead(*seen)))))
        return seen;
    if (seen && !Player()->CanUseWeapon)
        return {}; // a click uses it
    const bool isAtOwn = seen && IsPlayersOwn(seen->GetGameObject());
    if (const Ref<Collider> prey = isAtOwn ? nullptr : Beside(Game::IsPrey, hitZoneLength))
        return prey;
    return mineable ? seen : Beside(Game::IsFoe, hitZoneLength);
}

bool ThirdPersonMeleeDamager::IsStraightAhead(const Collider& thing) const
{
    constexpr float straight = 10; // degrees
    return UsableThings::Aside(GetTransform(), AimRay(GetTransform()), thing) < straight;
}

bool ThirdPersonMeleeDamager::ReachesCreature()
{
    return bool(Opponent());
}

// Whom a blow is for, whatever else the player looks at. Those who rest wait while he means something else.
Ref<Collider> ThirdPersonMeleeDamager::Opponent()
{
    Ref<Collider> opponent = NearestFoe();
    if (!opponent)
        opponent = Beside(Game::IsStirring, hitZoneLength);
    if (opponent)
        return opponent;
    const Ref<Collider> resting = Beside(Game::IsMarkedAlive, hitZoneLength);
    return resting && MeansThing() ? nullptr : resting;
}

// Whether the dot is on something that he can use, or that he has the tool for.
bool ThirdPersonMeleeDamager::MeansThing()
{
    const Ref<Collider> seen = LookedAt();
    if (!seen || !IsStraightAhead(*seen))
        return false;
    const auto mineable = seen->GetComponent<MineableObject>();
    return mineable ? IsFitting(*mineable) : Game::OffersItself(seen->GetGameObject()) && !Presses()->IsFarFromDot();
}

Ref<Collider> ThirdPersonMeleeDamager::Foe()
{
    const Ref<Collider> aimed = Aimed();
    return aimed && HitZoneManager::IsAlive(*aimed) ? aimed : nullptr;
}

Ref<Collider> ThirdPersonMeleeDamager::LookedAt()
{
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    return look && look->HitObject() ? look->HitInfo().collider : nullptr;
}

// A foe is thinner than its collider, which the line of sight meets.
std::optional<BlowAim> ThirdPersonMeleeDamager::Aim()
{
    constexpr float height = 0.95f; // metres
    constexpr float near = 0.7f;    // metres; a claw beside the hand would turn the blow away from the body
    const Vector3 hand = GetTransform().Position() + Math::Up * height;
    const auto aimAt = [&](const Vector3& place) { return BlowAim{place, hitZoneLength - step}; };
    const Ref<Collider> struck = Aimed();
    if (!struck)
        return {};
    const Ray way{hand, struck->GetBounds().center - hand};
    const auto figure = struck->GetGameObject().GetComponentInChildren<Game::FigureOutfit>();
    if (const auto touch = figure ? figure->Raycast(way) : std::nullopt)
    {
        const float least = near / std::max(glm::length(way.direction), near);
        Vector3 place = way.At(std::max(touch->distance, least));  // both are shares of the way
        place.y = std::min(place.y, struck->GetBounds().center.y); // into a wolf's neck, not onto it
        return aimAt(place);
    }
    const bool isSeen = LookedAt() == struck && !struck->IsTrigger();
    return aimAt(isSeen ? Player()->RaycastData.Value()->HitInfo().point : struck->GetBounds().center);
}

Ref<Collider> ThirdPersonMeleeDamager::NearestFoe() const
{
    Ref<Collider> nearest;
    float least = Physics::Endless;
    for (const Ref<Collider>& target : TargetColliders())
        if (const float away = target ? Math::Distance(target->GetBounds().center, GetTransform().Position()) : least;
            away < least && HitZoneManager::IsAlive(*target) && GetsAt(*target))
        {
            nearest = target;
            least = away;
        }
    return nearest;
}

void ThirdPersonMeleeDamager::OnHurt(float, Ref<GameObject> by)
{
    const auto creature = by ? Game::AI::Behaviours::CreatureDamageReceiver::Of(*by) : nullptr;
    _attacker = creature ? Ref(creature->GetGameObject()) : nullptr;
    _hurtAt = Time::Now();
}

Ref<GameObject> ThirdPersonMeleeDamager::Attacker() const
{
    constexpr double memory = 3; // seconds
    const bool isRecent = _attacker && Time::Now() - _hurtAt < memory;
    const Ref<IHealth> health = isRecent ? _attacker->GetComponentInParent<IHealth>() : nullptr;
    return health && !health->IsDead() ? _attacker : nullptr;
}

// Whoever stands still turns to a foe at his side as he strikes. To the one who has just hurt him, or whom a task
// marks, he turns also behind his back. Others there he has to notice himself.
Ref<Collider> ThirdPersonMeleeDamager::Beside(bool (*isMeant)(const Component& creature), float reach) const
{
    constexpr float widest = 120; // degrees to each side
    constexpr float tallest = 3;  // metres
    constexpr float snout = 0.8f; // metres from the middle of those who bite
    const Ref<Camera> camera = Camera::Main();
    if (!camera || PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        return {};
    constexpr Vector3 level(1, 0, 1);
    const Vector3 ahead = camera->GetTransform().Forward() * level;
    const Ref<GameObject> attacker = Attacker();
    Ref<Collider> nearest;
    float least = reach;
    for (const Ref<IHitReciver>& receiver : HitZoneManager::AllSpectateObjects())
    {
        if (!receiver || Math::Distance(receiver->GetPosition(), GetTransform().Position()) > reach + tallest)
            continue;
        const auto& creature = dynamic_cast<const Component&>(*receiver);
        const Vector3 way = creature.GetTransform().Position() - GetTransform().Position();
        const bool isAttacker = attacker.Get() == &creature.GetGameObject();
        const float away = glm::length(way) - (isAttacker ? snout : 0);
        const bool isBehind = !isAttacker && Math::Angle(ahead, way * level) > widest && !Game::IsHunted(creature);
        if (away >= least || isBehind || !isMeant(creature))
            continue;
        if (const auto body = creature.GetComponent<Collider>(); body && GetsAt(*body))
        {
            nearest = body;
            least = away;
        }
    }
    return nearest;
}

// The blow goes to what the player looks at, and hits whatever else the blade passes. The camera looks past the
// player's shoulder, so a foe in the middle of the view isn't straight ahead of the figure; on a slope it is above or
// below.
void ThirdPersonMeleeDamager::FindStruck()
{
    constexpr float toSpare = 0.3f; // metres, for things that aren't level with the hand
    const float blade = std::min(0.75f * hitZoneRadius, hitZoneLength / 2); // as far as it swings to each side
    const Vector3 origin = GetTransform().Position() + shiftPosition;
    const Ref<Collider> aimed = Aimed();
    const std::optional<BlowAim> aim = Aim();
    const Vector3 way = aim ? aim->place - origin : Vector3();
    const float away = glm::length(way);
    const bool isOutlined = aimed && LookedAt() == aimed; // then it is in reach, though perhaps by a hair
    const bool isThing = isOutlined && !HitZoneManager::IsAlive(*aimed); // a beam before it doesn't save a barrel
    const bool isInReach =
        aim && (isThing || ((isOutlined || away < hitZoneLength + toSpare) &&
                            !Physics::Raycast({origin, way}, away, Layers::MaskOf({"Scenery"}), Triggers::Ignore)));
    const Ray swing{origin, isInReach ? Math::Normalize(way) : Ahead()};
    FindTargets(swing.direction, isInReach ? std::max(away, hitZoneLength) : hitZoneLength, blade);
    if (isInReach && aimed->GetComponent<IDamageable>() && _collidersCount < _targetColliders.size() &&
        std::ranges::find(TargetColliders(), aimed) == TargetColliders().end())
        _targetColliders[_collidersCount++] = aimed;
    Drop([&](const Collider& foe) { return (&foe != aimed.Get() && !IsSwept(foe, swing)) || !GetsAt(foe); });
}

// Nobody steps through his own palisade, so a blow only reaches those behind it whom the weapon reaches from there.
// Over boxes and whatever else is lower than his shoulder he leans.
bool ThirdPersonMeleeDamager::GetsAt(const Collider& foe) const
{
    constexpr float body = 0.4f; // metres between the middle of the player and a wall at which he stands
    constexpr float height = 1.4f;
    const Bounds bounds = foe.GetBounds();
    const float away = Math::Distance(bounds.center, GetTransform().Position() + shiftPosition);
    if (away <= hitZoneLength - step || IsPlayersOwn(foe.GetGameObject()))
        return true;
    const Vector3 shoulder = GetTransform().Position() + Math::Up * height;
    Vector3 top = bounds.center;
    top.y = std::min(top.y + bounds.extents.y, shoulder.y);
    const Vector3 way = top - shoulder;
    std::array<RaycastHit, 16> between;
    const std::size_t count =
        Physics::RaycastAll({shoulder, way}, between, glm::length(way), Layers::Visible, Triggers::Ignore);
    return std::ranges::none_of(
        std::span(between).first(count),
        [&](const RaycastHit& hit)
        {
            const float room = std::max(hit.distance - body, 0.0f);
            return room < step && away > room + hitZoneLength - step && Game::IsBuilt(hit.collider->GetGameObject());
        });
}

// Whether the blade passes through what shows of somebody who stands beside the one it is meant for.
bool ThirdPersonMeleeDamager::IsSwept(const Collider& foe, const Ray& swing) const
{
    const auto figure = foe.GetGameObject().GetComponentInChildren<Game::FigureOutfit>();
    if (!figure)
        return true;
    const Vector3 way = foe.GetBounds().center - swing.origin;
    const auto heading = [](const Vector3& direction) { return glm::degrees(std::atan2(direction.x, direction.z)); };
    const float aside = Math::DeltaAngle(heading(swing.direction), heading(way));
    const float width = StyleOf(_blow).width;
    const Vector3 edge = Math::FromEuler(0, Math::Clamp(aside, -width, width) - aside, 0) * way;
    const auto touch = figure->Raycast({swing.origin, Math::Normalize(edge)});
    return touch && touch->distance < hitZoneLength;
}

// Nobody strikes with a bow or a gun that he has taken in hand in the middle of a swing.
void ThirdPersonMeleeDamager::DoDamageInZone()
{
    if (_weapon->RangedWeaponEquiped())
        return;
    const BlowStyle style = StyleOf(_blow);
    const bool sparesWall = !Foe() && SparesWall();
    const bool hasHit = !sparesWall && DamageTargets();
    AudioSystem::Instance()->PlayOnce(AudioID::Whoosh02, style.pitch);
    if (sparesWall)
        return Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hammer", LocalizationKeyID::Why_OwnWall, LocalizationKeyID::Why_OwnWall_Help);
    const bool isInVain = !hasHit && !TryUseTool() && !DamageBuilding();
    if (const Game::MaybeRefusal elsewhere = WhyNoTool())
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(*elsewhere);
    else if (isInVain)
        VainBlow{
            .player = GetTransform(),
            .reach = hitZoneLength,
            .seen = LookedAt(),
            .insists = Insists(),
            .findBeside = [this](auto isMeant, float reach) { return Beside(isMeant, reach); },
            .isFitting = [this](const MineableObject& place) { return IsFitting(place); }}
            .TellWhy();
    if (isInVain)
        return;
    DecreaseDurability();
    Cameras::Current().Shake(GetTransform().Forward() * style.kick, 0.25f);
}

// Whether it is the second vain blow in a row from where he stands.
bool ThirdPersonMeleeDamager::Insists()
{
    constexpr double recent = 3; // seconds
    constexpr float step = 0.5f; // metres
    const Vector3 place = GetTransform().Position();
    const bool isRecent = Time::Now() - std::exchange(_vainAt, Time::Now()) < recent;
    return Math::Distance(std::exchange(_vainPlace, place), place) < step && isRecent;
}

bool ThirdPersonMeleeDamager::DamageTargets()
{
    FindStruck();
    bool hasHit = false;
    for (const Ref<Collider>& target : TargetColliders())
    {
        if (!target || Spares(target->GetGameObject()))
            continue;
        const Ref<IDamageable> damageable = target->GetComponent<IDamageable>();
        if (!damageable)
            continue;
        const Ref<GameObject> object = target->GetGameObject();
        Reach(*object);
        const Ref<IHealth> health = object->GetComponentInParent<IHealth>();
        const float before = health ? health->Health() : 0;
        damageable->Damage(DamageTo(*object), Player()->GetGameObject());
        Core::Model<HintsModel>()->TryShowMinableToolHint(object);
        const bool isUnhurt = health && health->Health() == before; // bare hands catch a thief
        const bool isToHurt = HitZoneManager::IsAlive(*target) || Game::IsBarrel(*object);
        if (DamageTo(*object) == 0 && isUnhurt && isToHurt && !WhyNoTool())
            Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
                "sword", LocalizationKeyID::Why_Unarmed, LocalizationKeyID::Why_Unarmed_Help);
        hasHit = true;
    }
    return hasHit;
}

// The player's own things are only hit if the player looks at them and means nothing else. What he can use beside the
// dot isn't: he only has to aim at it.
bool ThirdPersonMeleeDamager::Spares(const GameObject& object)
{
    if (object.GetComponent<DamageReceiver>())
        return true;
    if (!IsPlayersOwn(object))
        return false;
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    return !look || look->HitObject().Get() != &object || !Presses()->IsMeantForTheView() || Presses()->IsFarFromDot();
}

void ThirdPersonMeleeDamager::Reach(const GameObject& object)
{
    if (!IsPlayersOwn(object))
    {
        Presses()->NoteBlowAtOther();
        _sparedWall.Forget();
    }
    OnStrike(object);
}

Ref<GameObject> ThirdPersonMeleeDamager::AimedBuilding() const
{
    RaycastHit hit;
    const Ray sight = AimRay(GetTransform());
    if (!Physics::Raycast(sight, hit, overheadReach, Layers::MaskOf({"Scenery"}), Triggers::Ignore) ||
        !ReachesBuilding(hit, GetTransform(), hitZoneLength))
        return {};
    const GameObject& object = hit.collider->GetGameObject();
    const bool isMeant = object.GetComponentInParent<IDamageable>() && !object.GetComponentInParent<DamageReceiver>() &&
                         Presses()->IsMeantForTheView();
    return isMeant ? Ref(hit.collider->GetGameObject()) : nullptr;
}

// Whether the blow is for the tree or the rock beside a wall of his, which he only happens to look at.
bool ThirdPersonMeleeDamager::SparesWall()
{
    constexpr float near = 3, allRound = 180; // metres, degrees
    const Ref<Collider> seen = LookedAt();
    const Ref<GameObject> wall = seen ? Ref(seen->GetGameObject()) : AimedBuilding();
    if (!wall || !Game::IsBuilt(*wall) || IsBattered(*wall) || !Presses()->IsMeantForTheView())
        return false;
    const Ref<Collider> beside =
        UsableThings([](GameObject& thing) { return bool(thing.GetComponent<MineableObject>()); })
            .FindAhead(GetTransform(), AimRay(GetTransform()), near, allRound, Layers::MaskOf({"Default"}));
    return beside && IsFitting(*beside->GetComponent<MineableObject>()) && _sparedWall.Warn(wall);
}

bool ThirdPersonMeleeDamager::DamageBuilding()
{
    const Ref<GameObject> building = AimedBuilding();
    if (!building)
        return false;
    Reach(*building);
    building->GetComponentInParent<IDamageable>()->Damage(DamageTo(*building), Player()->GetGameObject());
    return true;
}

// Bare hands hurt only the player's own buildings: a new life may begin without tools, within closed walls.
float ThirdPersonMeleeDamager::DamageTo(const GameObject& object) const
{
    constexpr float bareHands = 3;
    return IsPlayersOwn(object) ? std::max(damage, bareHands) : damage;
}

bool ThirdPersonMeleeDamager::TryUseTool()
{
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    const Ref<Game::SavableItem> item = HeldItem();
    if (!object || !item || !item->ItemData)
        return false;

    const Ref<MineableObject> mineable = object->GetComponent<MineableObject>();
    Core::Model<HintsModel>()->CheckHintIsNeeded(mineable);
    if (!mineable)
        return false;
    const auto sounds = object->GetComponent<Game::AudioIdentifier>();
    const Ref<Collider> part = look->HitInfo().collider;
    // The last blow may remove it.
    const bool isFitting = IsFitting(*mineable), isBuried = Game::IsBuried(*object);
    const bool isAhead = part && IsStraightAhead(*part);
    Reach(*object);
    mineable->OnToolHit(look->CameraRay(), look->HitInfo(), extractionSettings);
    if (!part || !part->IsActiveAndEnabled())
        Presses()->NoteUsedUp();
    if (sounds)
        sounds->PlayAny(look->HitInfo().point);
    if (isFitting || Game::IsAnEnemyNear(GetTransform().Position()) ||
        (!isBuried && IsDotOnOther(GetTransform(), *object)))
        return isFitting;
    if (isAhead || !Game::IsCreatureAhead(GetTransform()))
        mineable->TellTool();
    else if (PlayerInput::Instance()->MoveInput() == Vector2(0, 0)) // the blow was for the prey beside it
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hand", LocalizationKeyID::Why_TooFar, LocalizationKeyID::Why_TooFar_Help);
    return false;
}

bool ThirdPersonMeleeDamager::IsFitting(const MineableObject& mineable) const
{
    return std::ranges::any_of(
        extractionSettings, [&](const auto& setting) { return setting.ToolID == mineable.RequiredToolPurpose(); });
}

void ThirdPersonMeleeDamager::DecreaseDurability()
{
    Game::WearItem(HeldItem(), GetTransform().Position(), audioBroken);
}

void ThirdPersonMeleeDamager::Describe(Fields& fields)
{
    fields("damage", damage);
    fields("hitZoneRadius", hitZoneRadius);
    fields("hitZoneLength", hitZoneLength);
    fields("shiftPosition", shiftPosition);
    fields("layerMask", layerMask);
    fields("audioBroken", audioBroken);
    fields("extractionSettings", extractionSettings);
}

void ThirdPersonMeleeDamager::Methods(MethodList& list)
{
    Component::Methods(list);
    list("DoDamageInZone", &ThirdPersonMeleeDamager::DoDamageInZone);
}
