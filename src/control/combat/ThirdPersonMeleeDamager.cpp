#include "control/combat/ThirdPersonMeleeDamager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/MeantThings.h"
#include "control/look/RaycastData.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Outfit.h"
#include "creatures/Target.h"
#include "engine/camera/Cameras.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/HudModels.h"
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
} // namespace

void ThirdPersonMeleeDamager::Awake()
{
    _things = GetComponent<MeantThings>();
    _weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
}

Ref<Collider> ThirdPersonMeleeDamager::Aimed()
{
    if (const MeantThings::Thing* const thing = _things->ForBlow())
        return thing->part;
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    if (!object)
        return {};
    const bool isAtDot = look->HitInfo().distance > 0; // else he passes by a tree for which he lacks the tool
    const bool isForBlows = VictimOfBlow(*object) || (isAtDot && object->GetComponent<MineableObject>());
    return isForBlows ? look->HitInfo().collider : nullptr;
}

// A foe is thinner than its collider, which the line of sight meets.
std::optional<BlowAim> ThirdPersonMeleeDamager::Aim()
{
    constexpr float height = 0.95f; // metres
    constexpr float near = 0.7f;    // metres; a claw beside the hand would turn the blow away from the body
    const Vector3 hand = GetTransform().Position() + Math::Up * height;
    const auto aimAt = [&](const Vector3& place) { return BlowAim{place, _reach.length - Lunge::farthest}; };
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
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const bool isSeen = look && look->HitInfo().collider == struck;
    return aimAt(isSeen && !struck->IsTrigger() ? look->HitInfo().point : struck->SpineNear(hand));
}

// Nobody strikes with a bow or a gun that he has taken in hand in the middle of a swing.
void ThirdPersonMeleeDamager::DoDamageInZone()
{
    if (_weapon->RangedWeaponEquiped())
        return;
    const BlowStyle style = StyleOf(_blow);
    const bool isLeftOver = IsLeftOver(), hasHit = DamageTargets();
    AudioSystem::Instance()->PlayOnce(AudioID::Whoosh02, style.pitch);
    if (!hasHit && !TryUseTool() && (isLeftOver || !DamageBuilding()))
    {
        if (!isLeftOver)
            _things->TellWhyNot();
        return;
    }
    DecreaseDurability();
    Cameras::Current().Shake(GetTransform().Forward() * style.kick, 0.25f);
}

bool ThirdPersonMeleeDamager::DamageTargets()
{
    _reach.FindStruck(Aimed(), Aim(), StyleOf(_blow).width);
    bool hasHit = false;
    for (const Ref<Collider>& target : _reach.Found())
        if (target && !IsPlayersOwn(target->GetGameObject()))
        {
            const Ref<GameObject> object = target->GetGameObject();
            hasHit = Hurt(target) || hasHit;
            Core::Model<HintsModel>()->TryShowMinableToolHint(object);
        }
    return hasHit;
}

// Whether a blow may be meant for something else, or for what has just gone: in a fight, for a moment after a creature
// was struck or a thing has fallen, and as long as he holds the button with which he has struck anything but his own.
bool ThirdPersonMeleeDamager::IsLeftOver() const
{
    constexpr double habit = 3; // seconds
    const bool mayBeGone = !_struck || !_struck->IsActiveAndEnabled() || HitZoneManager::IsAlive(*_struck);
    return (mayBeGone && Time::Now() - _struckAt < habit) ||
           _workingPress == Core::Model<PressDispatcher>()->PressCount() ||
           Game::IsAttacked(*GetComponent<Game::Target>());
}

void ThirdPersonMeleeDamager::Strike(const Ref<Collider>& part)
{
    if (!IsPlayersOwn(part->GetGameObject()))
    {
        _struck = part;
        _struckAt = Time::Now();
        _workingPress = Core::Model<PressDispatcher>()->PressCount();
    }
    OnStrike(part->GetGameObject());
}

bool ThirdPersonMeleeDamager::Hurt(const Ref<Collider>& part)
{
    const GameObject& object = part->GetGameObject();
    const Ref<IDamageable> damageable = VictimOfBlow(object);
    if (!damageable)
        return false;
    Strike(part);
    damageable->Damage(DamageTo(object), Player()->GetGameObject());
    return true;
}

bool ThirdPersonMeleeDamager::DamageBuilding()
{
    const Ref<Collider> aimed = Aimed();
    return aimed && IsPlayersOwn(aimed->GetGameObject()) && Hurt(aimed);
}

// Bare hands hurt only the player's own buildings: a new life may begin without tools, within closed walls.
float ThirdPersonMeleeDamager::DamageTo(const GameObject& object) const
{
    constexpr float bareHands = 3;
    return IsPlayersOwn(object) ? std::max(damage, bareHands) : damage;
}

bool ThirdPersonMeleeDamager::TryUseTool()
{
    const Ref<Collider> part = Aimed();
    const Ref<Game::SavableItem> item = HeldItem();
    if (!part || !item || !item->ItemData)
        return false;

    const Ref<MineableObject> mineable = part->GetComponent<MineableObject>();
    Core::Model<HintsModel>()->CheckHintIsNeeded(mineable);
    if (!mineable)
        return false;
    const bool isFitting = _things->IsFitting(part->GetGameObject()); // the last blow may remove it
    const auto sounds = part->GetComponent<Game::AudioIdentifier>();
    const RaycastHit hit{.point = Aim()->place, .collider = part};
    Strike(part);
    mineable->OnToolHit(AimRay(GetTransform()), hit, extractionSettings);
    if (sounds)
        sounds->PlayAny(hit.point);
    return isFitting;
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
    fields("extractionSettings", extractionSettings);
}

void ThirdPersonMeleeDamager::Methods(MethodList& list)
{
    Component::Methods(list);
    list("DoDamageInZone", &ThirdPersonMeleeDamager::DoDamageInZone);
}
