#include "control/look/HitZoneManager.h"

#include "control/combat/first_person/FPMelee.h"
#include "control/combat/FPManager.h"

float HitZoneManager::MaxDistance() const
{
    const auto weapon = FPManager ? FPManager->currentWeapon() : nullptr;
    const auto club = weapon ? weapon->GetComponent<Sundrift::FPMelee>() : nullptr;
    return club ? club->MaxReach() : defaultDistance;
}

void HitZoneManager::Describe(Fields& fields)
{
    fields("FPManager", FPManager);
    fields("defaultDistance", defaultDistance);
}
