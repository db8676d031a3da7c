/*
 * Tells by its components, asked afresh at each call, how a thing answers to blows.
 */
#include "control/look/Workable.h"

#include "control/combat/DamageReceivers.h"
#include "control/cursors/ThingCursor.h"
#include "control/look/HitZoneManager.h"
#include "world/drops/DropsOnDeath.h"
#include "world/mineables/MineableObject.h"

bool Game::IsForBlows(GameObject& thing)
{
    // Being usable or the player's own rules out only this first kind; what can be mined or broken
    // open counts regardless.
    const bool isMoved = thing.GetComponent<IDamageable>() && !thing.GetComponent<IHitReciver>() &&
                         !OffersItself(thing) && !IsPlayersOwn(thing);
    return isMoved || thing.GetComponent<Sundrift::MineableObject>() || IsBarrel(thing);
}

bool Game::IsBarrel(GameObject& thing)
{
    return bool(thing.GetComponent<Sundrift::DestroyableObject>());
}

bool Game::IsBuried(GameObject& thing)
{
    const auto place = thing.GetComponent<Sundrift::MineableObject>();
    return place && place->RequiredToolPurpose() == Sundrift::ToolPurpose::Dig;
}
