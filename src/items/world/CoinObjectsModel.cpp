/*
 * Scatters coins and blueprints and pays them out when the player has collected them. Spawn takes
 * objects from a CoinProvider and throws them; Update starts their flight when the player is near,
 * then hands those that arrived back to the provider and calls Collect, where the derived models
 * differ. The list of active objects is the shared state, and OnCountChanged reports its size
 * after changes.
 */
#include "items/world/CoinObjectsModel.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/PurchaseID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/math/Random.h"
#include "engine/scene/Template.h"
#include "items/service/Currencies.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game::Models
{
REGISTER_TYPE(CoinObjectsModel, Order::Model)
REGISTER_TYPE(BlueprintObjectsModel, Order::Model)

CoinObject& CoinProvider::Get(const Ref<CoinObject>& prefab)
{
    // The parent is destroyed together with its scene, which empties the reference, so a new one
    // is made for the next scene.
    if (!_environment)
        _environment = GameObject::Make(_environmentName, Core::Model<WorldObjectCreator>()->Transform());
    Ref<CoinObject> object;
    // References to pooled objects that have been destroyed meanwhile are dropped until a living
    // one turns up.
    while (!object && !_resting.empty())
    {
        object = _resting.back();
        _resting.pop_back();
    }
    if (!object)
        return Instantiate(prefab, _environment->GetTransform());
    object->GetTransform().SetParent(_environment->GetTransform());
    // Activated after the move to its new parent, since under the pool it was put to rest.
    object->GetGameObject().SetActive(true);
    return *object;
}

void CoinProvider::Return(CoinObject& object, const Ref<Transform>& owner)
{
    if (!_pool)
        _pool = GameObject::Make(_poolName, owner);
    object.GetGameObject().SetActive(false);
    object.GetTransform().SetParent(_pool->GetTransform());
    _resting.emplace_back(object);
}

void CollectablesModel::Spawn(int count, const Vector3& from, float randomizePosition, std::string_view fromName)
{
    for (int i = 0; i < count; ++i)
    {
        CoinObject& object = _provider.Get(_prefab);
        object.Place(from, randomizePosition, fromName);
        _active.emplace_back(object);
    }
    // Reported once for the whole batch, and also when count is 0.
    OnCountChanged(static_cast<int>(_active.size()));
}

void CollectablesModel::Update()
{
    // Must come before the loops below, which use the references without checking them.
    if (std::erase_if(_active, [](const Ref<CoinObject>& object) { return !object; }) > 0) // destroyed with their scene
        OnCountChanged(static_cast<int>(_active.size()));
    const Ref<Transform> player = _active.empty() ? Ref<Transform>() : Player();
    if (!player)
        return;
    const Vector3 place = player->Position();
    for (const Ref<CoinObject>& object : _active)
    {
        // Measured to the place where the thing floats, not to its moving body, so the bobbing and
        // the flight don't affect the distance.
        const Vector3 way = object->attachedPosition() - place;
        // The limit is a squared distance: with 4, a coin 1.2 away along x and 1.6 along z is just
        // near enough, as 1.44 + 2.56 = 4. canBeCollected stays true during the flight, so
        // StartCollect is repeated while the player is near; the animator allows for that.
        if (object->canBeCollected && way.x * way.x + way.z * way.z <= PickSqrDistance)
            object->StartCollect(player);
    }
    // Runs backwards, so that erasing an entry doesn't shift those still to be visited.
    for (std::size_t i = _active.size(); i-- > 0;)
    {
        const Ref<CoinObject> object = _active[i];
        if (!object->isCollected)
            continue;
        _active.erase(_active.begin() + static_cast<std::ptrdiff_t>(i)); // first, so that it can't be collected twice
        _provider.Return(*object, GetTransform());
        OnCountChanged(static_cast<int>(_active.size()));
        // The object is already back in the pool, but its FromName stays as it was until the next
        // Place.
        Collect(*object);
    }
}

Ref<Transform> CollectablesModel::Player()
{
    // Looked up again as long as the reference is empty, for instance before the player exists.
    if (!_player)
        if (const auto player = Core::Model<Sundrift::PlayerEventHandler>())
            _player = player->GetTransform();
    return _player;
}

void CollectablesModel::PlaySound() const
{
    // The sound is optional: a prefab without an AudioIdentifier, or with an empty list, is
    // collected silently. Otherwise one of the listed sounds is drawn.
    if (const auto sounds = _prefab->GetComponent<AudioIdentifier>(); sounds && !sounds->AudioID().empty())
        AudioSystem::Instance()->PlayCollected(Application::Current().GetRandom().Element(sounds->AudioID()));
}

void CollectablesModel::Describe(Fields& fields)
{
    fields("_prefab", _prefab);
    fields("PickSqrDistance", PickSqrDistance);
    fields("_player", _player);
}

void CoinObjectsModel::SpawnAtPosition(
    int count, const Vector3&, const Vector3& animateSpawnFromPosition, float randomizePosition,
    std::string_view fromName)
{
    Spawn(count, animateSpawnFromPosition, randomizePosition, fromName);
}

void CoinObjectsModel::Collect(const CoinObject& coin)
{
    // The sound and the log entry wait for a successful purchase, while OnCollectCoin is raised
    // below whatever the result.
    const auto onPurchased = [this](PurchaseResult result)
    {
        if (result != PurchaseResult::Successfully)
            return;
        PlaySound();
        Core::Model<ActionsLogModel>()->SendMessage(MessageAppendCoinData{1});
    };
    Core::Model<PurchasesModel>()->Purchase(PurchaseID::CoinOne, onPurchased);
    OnCollectCoin(coin.FromName);
}

void CoinObjectsModel::OnCountChanged(int count)
{
    Core::Model<CoinsModel>()->SetScattered(count);
}

void BlueprintObjectsModel::SpawnAtPosition(
    int count, const Vector3&, const Vector3& animateSpawnFromPosition, float randomizePosition)
{
    Spawn(count, animateSpawnFromPosition, randomizePosition, "Other");
}

void BlueprintObjectsModel::Collect(const CoinObject&)
{
    // Blueprints are credited directly, without a purchase. With an _adjustValue of 3, one object
    // adds 3 and the log shows 3.
    Core::Model<BluePrintsModel>()->Adjust(_adjustValue);
    PlaySound();
    Core::Model<ActionsLogModel>()->SendMessage(MessageAppendBlueprintData{_adjustValue});
}

void BlueprintObjectsModel::Describe(Fields& fields)
{
    CollectablesModel::Describe(fields);
    fields("_adjustValue", _adjustValue);
    fields("_countToDrop", _countToDrop);
}
} // namespace Game::Models
