#include "control/combat/ThirdPersonMeleeDamager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/VainBlow.h"
#include "control/cursors/TooFar.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "control/look/Workable.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/camera/Cameras.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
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
    _target.FollowView();
    _reach.FindAhead();
}

// Nobody strikes with a bow or a gun that he has taken in hand in the middle of a swing.
void ThirdPersonMeleeDamager::DoDamageInZone()
{
    if (_weapon->RangedWeaponEquiped())
        return;
    const BlowStyle style = StyleOf(_blow);
    const bool sparesWall = !_target.Foe() && _sparedWall.Warn(GetTransform(), _target, FindStruck());
    const bool hasHit = !sparesWall && DamageTargets();
    AudioSystem::Instance()->PlayOnce(AudioID::Whoosh02, style.pitch);
    if (sparesWall)
        return Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "hammer", LocalizationKeyID::Why_OwnWall, LocalizationKeyID::Why_OwnWall_Help);
    const bool isInVain = !hasHit && !TryUseTool() && !DamageBuilding();
    // Whoever holds the button until a tree or a foe falls means nothing else yet.
    const bool isAfterHit = isInVain && std::exchange(_hitPress, 0) == Presses()->PressCount();
    if (const Game::MaybeRefusal elsewhere = WhyNoTool())
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(*elsewhere);
    else if (isInVain && !isAfterHit)
        VainBlow{.player = GetTransform(), .target = _target, .reach = _reach.length, .insists = Insists()}.TellWhy();
    if (isInVain)
        return;
    _hitPress = Presses()->PressCount();
    Core::Model<Game::Models::SpesialMessagesModel>()->NoteSuccess();
    DecreaseDurability();
    Cameras::Current().Shake(GetTransform().Forward() * style.kick, 0.25f);
}

bool ThirdPersonMeleeDamager::HasMissedHere() const
{
    constexpr double recent = 3; // seconds
    constexpr float step = 0.5f; // metres
    return Time::Now() - _vainAt < recent && Math::Distance(_vainPlace, GetTransform().Position()) < step;
}

bool ThirdPersonMeleeDamager::IsTakingDownHouse() const
{
    constexpr double recent = 4; // seconds
    return Time::Now() - _struckHouseAt < recent;
}

// Whether it is the second vain blow in a row from where he stands.
bool ThirdPersonMeleeDamager::Insists()
{
    const bool insists = HasMissedHere();
    _vainAt = Time::Now();
    _vainPlace = GetTransform().Position();
    return insists;
}

bool ThirdPersonMeleeDamager::DamageTargets()
{
    const Ref<Collider> aimed = _target.Struck();
    const bool isOutlined = aimed && (_target.LookedAt() == aimed || _target.Fleeing() == aimed);
    _reach.FindStruck(aimed, _target.Aim(), isOutlined, StyleOf(_blow).width);
    bool hasHit = false;
    for (const Ref<Collider>& target : _reach.Found())
        if (target && !Spares(target->GetGameObject()) && target->GetComponent<IDamageable>())
        {
            Hurt(*target);
            hasHit = true;
        }
    return hasHit;
}

void ThirdPersonMeleeDamager::Hurt(Collider& target)
{
    const Ref<GameObject> object = target.GetGameObject();
    Strike(*object);
    const Ref<IHealth> health = object->GetComponentInParent<IHealth>();
    const float before = health ? health->Health() : 0;
    const bool isBarrel = Game::IsBarrel(*object);
    if (HitZoneManager::IsAlive(target))
        Presses()->NoteHitCreature();
    target.GetComponent<IDamageable>()->Damage(DamageTo(*object), Player()->GetGameObject());
    if (isBarrel && (!health || health->IsDead()))
        Presses()->NoteUsedUp(*object);
    Core::Model<HintsModel>()->TryShowMinableToolHint(object);
    const bool isUnhurt = health && health->Health() == before; // bare hands catch a thief
    const bool isToHurt = HitZoneManager::IsAlive(target) || isBarrel;
    if (DamageTo(*object) == 0 && isUnhurt && isToHurt && !WhyNoTool())
        Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(
            "sword", LocalizationKeyID::Why_Unarmed, LocalizationKeyID::Why_Unarmed_Help);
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
    return !look || look->HitObject().Get() != &object || !Presses()->IsMeantForTheView() ||
           Presses()->HasJustFought() || Presses()->IsFarFromDot();
}

void ThirdPersonMeleeDamager::Strike(const GameObject& object)
{
    _struckHouseAt = Game::IsBuilt(object) ? Time::Now() : longAgo;
    if (!IsPlayersOwn(object))
    {
        Presses()->NoteBlowAtOther();
        _sparedWall.Forget();
    }
    OnStrike(object);
}

// What he looks at, or the part of a house behind his own things that a blow spares, such as a fire.
Ref<GameObject> ThirdPersonMeleeDamager::FindStruck()
{
    if (const Ref<Collider> seen = _target.LookedAt())
        if (const Ref<GameObject> thing = seen->GetGameObject();
            !IsPlayersOwn(*thing) || (thing->GetComponent<IDamageable>() && !Spares(*thing)))
            return thing;
    return FindStruckBuilding(GetTransform(), _reach.length);
}

bool ThirdPersonMeleeDamager::DamageBuilding()
{
    const Ref<GameObject> building = FindStruckBuilding(GetTransform(), _reach.length);
    if (!building)
        return false;
    Strike(*building);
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
    const bool isFitting = _target.IsFitting(*mineable), isBuried = Game::IsBuried(*object);
    const bool isAhead = part && _target.IsStraightAhead(*part);
    Strike(*object);
    mineable->OnToolHit(look->CameraRay(), look->HitInfo(), _target.work);
    if (!part || !part->IsActiveAndEnabled())
        Presses()->NoteUsedUp(*object);
    if (sounds)
        sounds->PlayAny(look->HitInfo().point);
    if (isFitting || Game::IsAnEnemyNear(GetTransform().Position()) ||
        (!isBuried && IsDotOnOther(GetTransform(), *object)))
        return isFitting;
    constexpr float farthest = 6; // metres; as for creatures ahead
    if (isAhead || !Game::IsCreatureAhead(GetTransform()))
        mineable->TellTool();
    else if (const Ref<Collider> prey = _target.Beside(Game::IsPrey, farthest)) // the blow was for that
        Game::TellTooFar(*prey);
    return false;
}

void ThirdPersonMeleeDamager::DecreaseDurability()
{
    Game::WearItem(HeldItem(), GetTransform().Position(), audioBroken);
}

void ThirdPersonMeleeDamager::Describe(Fields& fields)
{
    fields("damage", damage);
    fields("hitZoneRadius", _reach.radius);
    fields("hitZoneLength", _reach.length);
    fields("shiftPosition", _reach.shift);
    fields("layerMask", _reach.layers);
    fields("audioBroken", audioBroken);
    fields("extractionSettings", _target.work);
}

void ThirdPersonMeleeDamager::Methods(MethodList& list)
{
    Component::Methods(list);
    list("DoDamageInZone", &ThirdPersonMeleeDamager::DoDamageInZone);
}
