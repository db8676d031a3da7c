/*
 * Turns a hit into a loss of health, along one of three ways that share the IDamageable call. Two
 * kinds of receiver pass the loss to an IHealth at or above their object, and the player's goes to
 * the PlayerHealthModel after his shield has taken its part. World objects also report their death
 * and run a scene event. PlayerDamagedListener forwards OnTakeDamage to a scene event for as long
 * as it is enabled.
 */
#include "control/combat/DamageReceivers.h"

#include "control/combat/HeldWeapon.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/status/ReceiveDamageView.h"
#include "world/mineables/MineableObject.h"
#include "world/objects/WorldObjectModel.h"

using Game::Models::HotBarModel;
using Game::Models::PlayerDeathModel;
using Game::Models::PlayerHealthModel;
using Game::Views::ReceiveDamageView;
using Game::Views::ViewsSystem;

REGISTER_TYPE(DamageReceiver)
REGISTER_TYPE(WorldObjectDamageReceiver)
REGISTER_TYPE(PlayerDamageReceiver)
REGISTER_TYPE(PlayerDamagedListener)

Ref<IHealth> DamageReceiver::Health()
{
    // Looked up at the first need and kept; while none is found, each call searches again.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    return _health;
}

void DamageReceiver::Damage(float value, Ref<GameObject>)
{
    Health()->AdjustHealth(-value);
}

bool IsPlayersOwn(const GameObject& object)
{
    return object.GetComponentInParent<DamageReceiver>() || Game::IsBuilt(object);
}

Ref<IDamageable> VictimOfBlow(const GameObject& part)
{
    // The first test looks at the parents too, the second at the part alone, so a mineable object
    // higher up doesn't spare it.
    const bool isSpared = part.GetComponentInParent<DamageReceiver>() || part.GetComponent<Sundrift::MineableObject>();
    return isSpared ? nullptr : part.GetComponentInParent<IDamageable>();
}

void WorldObjectDamageReceiver::Damage(float value, Ref<GameObject> from)
{
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    if (_health->IsDead()) // by another blow in the same frame
        return;
    _health->AdjustHealth(-value);
    // Hits on a dead object have already left above, so they add no second kill.
    if (_health->IsDead())
    {
        const auto killer = from ? from->GetComponent<Game::Target>() : nullptr;
        Core::Model<Game::Models::StatisticWorldObjectsNodel>()->Kill(
            killer ? killer->ID() : TargetID::None, _worldObjectModel->WorldObjectID());
    }
    _onDamageEvent();
}

void WorldObjectDamageReceiver::Describe(Fields& fields)
{
    fields("_worldObjectModel", _worldObjectModel);
    fields("_onDamageEvent", _onDamageEvent);
}

namespace
{
// What a shield in the hand lets through. It wears with each hit.
float PassShield(float value, const Vector3& place)
{
    const Ref<Game::SavableItem> item = Core::Model<HotBarModel>()->EquipCell().Item().get();
    const Game::ItemProperty::Value* const blocked =
        item && !item->IsBroken() ? item->GetProperty("BlockedDamage") : nullptr;
    if (!blocked)
        return value;
    // Percent become a share: with 30 blocked, a hit of 10 leaves 10 * (1 - 0.3) = 7.
    const float share = static_cast<float>(blocked->Int.Current) / 100;
    // The share is already read, so the hit that breaks the shield is still softened by it.
    Game::WearItem(item, place, AudioID::Broken);
    return value * (1 - share);
}
} // namespace

void PlayerDamageReceiver::Damage(float value, Ref<GameObject> from)
{
    // Leaves before the shield is asked, so an immune player doesn't wear it.
    if (Core::Model<PlayerDeathModel>()->IsImmunable())
        return;
    if (from) // nobody catches a fall with a shield
        value = PassShield(value, GetTransform().Position());
    if (const auto sounds = GetComponent<Game::AudioIdentifier>())
        sounds->PlayAny();
    Core::Model<PlayerHealthModel>()->AdjustHealth(-value);
    OnTakeDamage(value, from);
    if (!IsActiveAndEnabled())
        return;
    // A hit during a flash starts it afresh; two routines at once would both work on
    // _receiveDamageView.
    StopRoutine(_flash);
    _flash = StartRoutine(Flash());
}

Routine PlayerDamageReceiver::Flash()
{
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    // A flash that was stopped halfway never reached its own Hide, so its view is removed here.
    if (_receiveDamageView)
        views->Hide(_receiveDamageView);
    const auto view = views->Show<ReceiveDamageView>(ViewConfigID::ReceiveDamage);
    _receiveDamageView = view;
    if (!view)
        co_return;
    co_await view->Fade(view->ColorFrom(), view->ColorTo(), view->DurationIn());
    co_await view->Fade(view->ColorTo(), view->ColorFrom(), view->DurationOut());
    views->Hide(view);
}

void PlayerDamagedListener::Awake()
{
    if (!player)
        throw std::runtime_error("Initialization error");
}

void PlayerDamagedListener::OnEnable()
{
    player->OnTakeDamage.Add(this, &PlayerDamagedListener::OnDamaged);
}

void PlayerDamagedListener::OnDisable()
{
    player.Remove(&PlayerDamageReceiver::OnTakeDamage, this, &PlayerDamagedListener::OnDamaged);
}

void PlayerDamagedListener::Describe(Fields& fields)
{
    fields("player", player);
    fields("onDamaged", onDamaged);
}

void PlayerDamagedListener::Methods(MethodList& list)
{
    Component::Methods(list);
    list("RiseDamagedEvents", &PlayerDamagedListener::RiseDamagedEvents);
}
