/*
 * Keeps one list of hittable creatures, shared by all managers, and announces each real change to
 * it. It also tells whether a target lives and how far the current weapon reaches.
 */
#include "control/look/HitZoneManager.h"

#include "control/combat/first_person/FPMelee.h"
#include "control/combat/FPManager.h"
#include "core/IHealth.h"
#include "creatures/kraken/DamageTransmitter.h"

REGISTER_TYPE(HitZoneManager)

void HitZoneManager::RegisterObjectGlobal(const Ref<IHitReciver>& receiver)
{
    // A second registration is ignored, so a single removal is enough and listeners hear of a
    // creature once.
    if (std::ranges::find(_allSpectateObjects, receiver) != _allSpectateObjects.end())
        return;
    _allSpectateObjects.push_back(receiver);
    onRegister(receiver);
}

void HitZoneManager::UnregisterObjectGlobal(const Ref<IHitReciver>& receiver)
{
    if (std::erase(_allSpectateObjects, receiver) > 0)
        onUnregister(receiver);
}

bool HitZoneManager::IsAlive(const Component& target)
{
    // A hit receiver has its health on its own object, a DamageTransmitter on a parent. Anything
    // else has none and counts as not alive.
    const Ref<IHealth> health = target.GetComponent<IHitReciver>() ? target.GetComponent<IHealth>()
                                : target.GetComponent<Game::AI::Behaviours::Kraken::DamageTransmitter>()
                                    ? target.GetGameObject().GetComponentInParent<IHealth>()
                                    : nullptr;
    return health && !health->IsDead();
}

float HitZoneManager::MaxDistance() const
{
    // A missing manager, weapon or club leads to defaultDistance.
    const auto weapon = FPManager ? FPManager->currentWeapon() : nullptr;
    const auto club = weapon ? weapon->GetComponent<Sundrift::FPMelee>() : nullptr;
    return club ? club->MaxReach() : defaultDistance;
}

void HitZoneManager::Describe(Fields& fields)
{
    fields("FPManager", FPManager);
    fields("defaultDistance", defaultDistance);
}
