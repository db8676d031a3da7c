/*
 * Fills the page that moves the player and the page that gives out items. A teleport within the
 * current scene happens at once, while one to another scene starts the transition and leaves a
 * routine to finish the move after loading. The places come from an asset and the item lists from
 * the inventory model, so both pages follow the data when they are rebuilt.
 */
#include "debug/menu/sections/PlayerActions.h"

#include "control/player/PlayerEventHandler.h"
#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/EditorGameSettings.h"
#include "core/update/CoroutineModel.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"
#include "engine/time/Routine.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/containers/ItemsGroup.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

namespace DebugActions
{
REGISTER_TYPE(DebugPlaces)

void DebugPlace::Describe(Fields& fields)
{
    fields("name", name);
    fields("scene", scene);
    fields("position", position);
    fields("rotation", rotation);
}

void TeleportActionToPlace::DoAction()
{
    const auto scenes = Core::Model<Game::Models::PlayerScenesModel>();
    if (scenes->PlayerOnLocation(_place.scene))
        return TeleportActionGeneric(_place.name, _place.position, _place.rotation).DoAction();
    scenes->TransitionToEnvironment(_place.scene, true);
    // shared_from_this needs an action that is already owned by a shared_ptr and throws otherwise,
    // so don't make one of these on the stack.
    Core::Model<Game::Models::CoroutineModel>()->InitCoroutine(GoOnThere(shared_from_this()));
}

// The argument keeps this action alive until the player is there.
Routine TeleportActionToPlace::GoOnThere(std::shared_ptr<TeleportActionToPlace>)
{
    const auto scenes = Core::Model<Game::Models::PlayerScenesModel>();
    while (scenes->SceneLoading())
        co_await NextFrame();
    // Loading can end in a different scene from the one asked for. The coordinates would mean
    // nothing there, so the player is then left alone.
    if (scenes->PlayerOnLocation(_place.scene))
        TeleportActionGeneric(_place.name, _place.position, _place.rotation).DoAction();
}

void TeleportActionToCity::DoAction()
{
    Log::Info("To Island");
}

void TeleportActionToWaterfall::DoAction()
{
    Log::Info("Teleport");
}

ActionsList TeleportSection::Actions() const
{
    ActionsList list;
    // Each action takes its own copy of the place, so it doesn't depend on the asset afterwards.
    for (const DebugPlace& place : Assets::Current().Find<DebugPlaces>("DebugPlaces")->places)
        list.push_back(Share<TeleportActionToPlace>(place));
    return list;
}

namespace
{
// Makes a copy appear in front of the player.
class ItemsActionSpawnPrefab : public NamedAction
{
public:
    ItemsActionSpawnPrefab(std::string name, Ref<GameObject> prefab, float distanceFromPlayer)
        : NamedAction(std::move(name)),
          _prefab(std::move(prefab)),
          _distanceFromPlayer(distanceFromPlayer)
    {
    }
    void DoAction() override
    {
        const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
        // The offset follows the player's own facing, so at a distance of 2 the copy stands two
        // units ahead and is turned the same way as the player.
        Instantiate(_prefab, player.Position() + player.Forward() * _distanceFromPlayer, player.Rotation());
    }

private:
    Ref<GameObject> _prefab;
    float _distanceFromPlayer;
};

class ItemsActionAddItems : public NamedAction
{
public:
    ItemsActionAddItems(std::string name, std::vector<Game::ItemMeta> items)
        : NamedAction(std::move(name)),
          _items(std::move(items))
    {
    }
    void DoAction() override
    {
        Game::ItemsContainer& bag = Core::Model<Game::Models::InventoryModel>()->ItemsContainer();
        // The lists hold names, while the bag works with IDs. The lookup happens at the press,
        // once for each entry.
        for (const Game::ItemMeta& item : _items)
            bag.AddItems(Game::Models::ItemsDB::Instance().GetItem(item.Name).Id, item.Count);
    }

private:
    std::vector<Game::ItemMeta> _items;
};

std::string LabelOf(const Game::ItemsList& list)
{
    std::string label = list.Name();
    const std::string prefix = "SO_items_";
    // Removes each occurrence of the prefix, so \"SO_items_Swords\" becomes \"Swords\". The inner
    // parentheses matter: without them, at would receive the result of the comparison. The loop
    // ends because each pass shortens the label by nine characters.
    for (std::size_t at; (at = label.find(prefix)) != label.npos;)
        label.erase(at, prefix.size());
    return label;
}
} // namespace

ActionsList ItemsSection::Actions() const
{
    static constexpr float chestDistance = 2;
    ActionsList list;
    Add<ItemsActionSpawnPrefab>(
        list, "spawn devChest", EditorGameSettings::Instance()->settings.DebugAssets()->DevChest(), chestDistance);
    // The action stores a copy of the items, so later edits to the group show up only when the
    // page is built again.
    for (const auto& items : Core::Model<Game::Models::InventoryModel>()->DebugItemsGroup()->ItemsLists)
        Add<ItemsActionAddItems>(list, LabelOf(*items), items->Items);
    return list;
}
} // namespace DebugActions
