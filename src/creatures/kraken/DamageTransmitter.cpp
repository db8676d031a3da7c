/*
 * Finds an IDamageable on the assigned object once, in Start, and hands it each hit unchanged,
 * together with the object that the hit came from.
 */
#include "creatures/kraken/DamageTransmitter.h"

#include "engine/log/Log.h"

namespace Game::AI::Behaviours::Kraken
{
REGISTER_TYPE(DamageTransmitter)

void DamageTransmitter::Start()
{
    if (_reciver)
        return;
    if (!_reciverObject)
        return Log::Error("No target here");
    _reciver = _reciverObject->GetComponent<IDamageable>();
    if (!_reciver)
        Log::Error("Cant find component here");
}

void DamageTransmitter::Damage(float value, Ref<GameObject> from)
{
    if (_reciver)
        _reciver->Damage(value, from);
    // Raised for each hit, even when there is no receiver.
    _onRecivedDamage();
}

void DamageTransmitter::Describe(Fields& fields)
{
    fields("_reciverObject", _reciverObject);
    fields("_onRecivedDamage", _onRecivedDamage);
}
} // namespace Game::AI::Behaviours::Kraken
