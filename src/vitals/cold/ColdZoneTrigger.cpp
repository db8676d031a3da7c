/*
 * While a collider that belongs to the player stays in the trigger, reports the kind of zone to
 * the warm model again and again, because a single report soon lapses there.
 */
#include "vitals/cold/ColdZoneTrigger.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "vitals/cold/PlayerWarmModel.h"

REGISTER_TYPE(ColdZoneTrigger)

void ColdZoneTrigger::OnTriggerStay(Collider& other)
{
    if (!other.GetGameObject().GetComponentInParent<Sundrift::PlayerEventHandler>())
        return;
    const auto warmModel = Core::Model<Game::Models::PlayerWarmModel>();
    if (_type == ZoneType::Warm)
        warmModel->SetInWarmZone();
    else
        warmModel->SetInColdZone();
}
