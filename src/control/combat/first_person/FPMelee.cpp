/*
 * Strikes with what the player holds, either at the one object he looks at or, with FPMeleeSplash,
 * at everything in a capsule along the view. TryAttackOnce only begins a swing: it reports whether
 * a target is in reach and starts the pause until the next one. The damage follows when the event
 * handler reports the hit and On_Hit looks up its targets. Ordinary things are damaged by Hurt and
 * parts of buildings by HitBuilding; IsBuilding keeps the two apart, so one blow never counts
 * twice.
 */
#include "control/combat/first_person/FPMelee.h"

#include "base/framework/PartBehaviour.h"
#include "control/combat/DamageReceivers.h"
#include "control/look/RaycastData.h"
#include "core/ids/AudioID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/Outline.h"
#include "engine/time/Routine.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/audio/AudioUtils.h"
#include "ui/hud/HudModels.h"

namespace Sundrift
{
REGISTER_TYPE(FPMelee)
REGISTER_TYPE(FPMeleeSplash)

namespace
{
Game::Models::HintsModel& Hints()
{
    return *Core::Model<Game::Models::HintsModel>();
}

// A DamageReceiver decides by its ID, even against a PartBehaviour further up. Without a receiver,
// any PartBehaviour on the object or its parents makes it a building.
bool IsBuilding(const GameObject& object)
{
    const auto receiver = object.GetComponent<DamageReceiver>();
    return receiver ? receiver->ID() == PlayerTargetItem::Buildings
                    : static_cast<bool>(object.GetComponentInParent<Framewright::Runtimes::PartBehaviour>());
}
} // namespace

void FPMelee::Start()
{
    // The damage depends on these events: without a handler a swing is still started, but nothing
    // here calls On_Hit.
    if (!m_EventHandler)
        return;
    m_EventHandler->Hit.AddListener(this, &FPMelee::On_Hit);
    m_EventHandler->Woosh.AddListener(this, &FPMelee::On_Woosh);
}

Ref<GameObject> FPMelee::HitObject()
{
    const Ref<RaycastData> look = Player()->RaycastData.Value();
    return look ? look->HitObject() : nullptr;
}

Vector3 FPMelee::HitPoint()
{
    // Needs a current RaycastData, so ask HitObject first.
    return Player()->RaycastData.Value()->HitInfo().point;
}

bool FPMelee::HasTargetInReach()
{
    // HitObject comes first because it also makes sure that there is RaycastData to read the
    // distance from.
    return HitObject() && Player()->RaycastData.Value()->HitInfo().distance < m_MaxReach;
}

bool FPMelee::IsReady() const
{
    return Time::Now() >= m_NextUseTime;
}

bool FPMelee::TryAttackOnce(const Ref<Camera>&)
{
    if (!IsReady())
        return false;
    // Sent before the swing starts, with the state of this moment. On_Hit looks again later, so
    // the object struck may be another one.
    m_MeleeAttack.Send(HasTargetInReach());
    Swing();
    return true;
}

void FPMelee::Swing()
{
    StartRoutine(Whoosh());
    m_Attack.Send();
    m_NextUseTime = Time::Now() + m_TimeBetweenAttacks;
}

Routine FPMelee::Whoosh()
{
    co_await Seconds(0.1f);
    Game::AudioSystem::Instance()->PlayOnce(AudioID::Whoosh02);
}

void FPMelee::On_Hit()
{
    const Ref<GameObject> object = HitObject();
    if (!object)
        return;
    // A copy, taken before the blow can change what the player looks at.
    const RaycastHit hit = Player()->RaycastData.Value()->HitInfo();
    OnHitSound(*object, hit.point);
    // The normal points out of the surface, so its opposite is the direction of the blow. Hurt
    // returns false for buildings, so striking them causes no wear here.
    if (Hurt(*object, hit.point, -hit.normal))
        OnDecreaseDurability();
    Hints().TryShowMinableToolHint(object);
    // The damage above may have destroyed the object.
    if (object)
        HitBuilding(*object);
    m_Hit.Send();
}

void FPMelee::OnHitSound(const GameObject& object, const Vector3& point)
{
    if (const auto sounds = object.GetComponent<Game::AudioIdentifier>())
        sounds->PlayAny(point);
}

bool FPMelee::Hurt(GameObject& object, const Vector3& point, const Vector3& direction)
{
    const auto damageable = object.GetComponent<IDamageable>();
    if (!IsCanHitDamageble() || !damageable || object.GetComponent<DamageReceiver>() || IsBuilding(object))
        return false;
    TellHit(point, direction);
    damageable->Damage(m_DamagePerHit, Player()->GetGameObject());
    return true;
}

// Three blows break any part.
void FPMelee::HitBuilding(GameObject& object)
{
    const auto damageable = object.GetComponentInParent<IDamageable>();
    const auto health = object.GetComponentInParent<IHealth>();
    if (!IsCanHitBuilding() || !damageable || !health || !IsBuilding(object))
        return;
    Player()->PlayerAttackBuilding = true;
    // With a maximum of 100 each blow takes at least 34, so three take more than 100. The extra 1
    // keeps rounding from leaving a remainder that would need a fourth blow.
    damageable->Damage(health->HealthMax() / 3 + 1, Player()->GetGameObject());
    Player()->PlayerAttackBuilding = false;
}

void FPMelee::Describe(Fields& fields)
{
    FPWeaponBase::Describe(fields);
    fields("m_EventHandler", m_EventHandler);
    fields("m_MaxReach", m_MaxReach);
    fields("m_TimeBetweenAttacks", m_TimeBetweenAttacks);
    fields("m_DamagePerHit", m_DamagePerHit);
    fields("_audioBroken", _audioBroken);
    fields("IsCanHitBuilding", _isCanHitBuilding);
    fields("IsCanHitDamageble", _isCanHitDamageble);
}

void FPMeleeSplash::Update()
{
    // Last frame's outlines go first, so that things which have left the capsule lose theirs.
    HideOutlines();
    const Vector3 forward = GameController::WorldCamera()->GetTransform().Forward();
    // The round ends reach one radius beyond these points, so both are moved inwards. With a
    // radius of 0.5 and a reach of 3 they lie at 0.5 and 2.5, and the capsule covers 0 to 3.
    const Vector3 from = GetTransform().Position() + forward * _radius;
    const Vector3 to = from + forward * (MaxReach() - 2 * _radius);
    _collidersCount = Physics::OverlapCapsule(from, to, _radius, _targetColliders, _layerMask);
    ShowOutlines();
}

void FPMeleeSplash::ShowOutlines()
{
    for (const Ref<Collider>& collider : Targets())
    {
        const auto target = collider->GetComponent<IOutlineTarget>();
        if (!target)
            continue;
        for (const Ref<Renderer>& renderer : target->GetRenderers())
        {
            if (!renderer || !GameController::WorldCamera()->Sees(renderer->GetBounds()))
                continue;
            // An Outline stays on its renderer once added and is only switched on and off, so it
            // is looked for before a new one is made.
            Ref<Outline> outline = renderer->GetComponent<Outline>();
            if (!outline)
                outline = renderer->GetGameObject().AddComponent<Outline>();
            outline->color = target->GetColor();
            outline->SetEnabled(true);
            _outlines.push_back(outline);
        }
    }
}

void FPMeleeSplash::HideOutlines()
{
    for (const Ref<Outline>& outline : _outlines)
        if (outline)
            outline->SetEnabled(false);
    _outlines.clear();
}

bool FPMeleeSplash::TryAttackOnce(const Ref<Camera>&)
{
    if (!IsReady())
        return false;
    // Counts what the last Update found, instead of the object in the middle of the view.
    m_MeleeAttack.Send(_collidersCount > 0);
    Swing();
    return true;
}

void FPMeleeSplash::On_Hit()
{
    bool hasHurt = false;
    for (const Ref<Collider>& collider : Targets())
    {
        const Ref<GameObject> object = collider ? &collider->GetGameObject() : nullptr;
        if (!object)
            continue; // destroyed by an earlier one of these blows
        // There is no ray here to give a point of impact, so the object's own position serves, and
        // the blow points from the weapon towards it.
        const Vector3 place = object->GetTransform().Position();
        OnHitSound(*object, place);
        // Unlike `||`, this operator always evaluates its right side, so the remaining targets are
        // still hurt after the first success.
        hasHurt |= Hurt(*object, place, Math::Normalize(place - GetTransform().Position()));
        Hints().TryShowMinableToolHint(object);
        if (object)
            HitBuilding(*object);
    }
    // Once for the whole swing, however many targets it hurt.
    if (hasHurt)
        OnDecreaseDurability();
    m_Hit.Send();
}

void FPMeleeSplash::On_Woosh()
{
    if (_collidersCount == 0)
        FPMelee::On_Woosh();
}

void FPMeleeSplash::OnDisable()
{
    FPMelee::OnDisable();
    // Update no longer runs after this, so the outlines would stay lit. With the count at 0, an
    // attack before the next Update finds nothing in reach.
    HideOutlines();
    _collidersCount = 0;
}

void FPMeleeSplash::Describe(Fields& fields)
{
    FPMelee::Describe(fields);
    fields("_radius", _radius);
    fields("_layerMask", _layerMask);
}
} // namespace Sundrift
