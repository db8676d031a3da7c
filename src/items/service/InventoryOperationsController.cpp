/*
 * Carries out requests to give, take, count and equip the player's items across two containers,
 * the inventory and the hot bar. Add is the centre of giving: it sends currency and event loot to
 * their own models, puts other items into the containers and hands back what didn't fit, which one
 * caller drops and the other returns. Counting and removing treat both containers as one store.
 * Additions and removals are also reported to the actions log.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/Logger.h"
#include "engine/object/Injected.h"
#include "engine/object/Types.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "story/EventLootModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "vitals/death/LoseViewModel.h"

namespace Game::Controllers
{
using namespace Models;
using ItemConfig = InventoryOperationsModel::ItemConfig;

// Answers InventoryOperationsModel. A player who lies in a tomb has no room for anything.
class InventoryOperationsController : public Core::Controllers::Controller
{
public:
    void Enable() override;

private:
    using Stacks = std::vector<std::shared_ptr<SavableItem>>;

    void AddItemToPlayer(
        const std::string& name, int count, const Ref<Transform>& dropPosition, const ItemConfig& config);
    InventoryOperationsModel::AddItemsResult TryAddItemsToPlayer(
        const InventoryOperationsModel::Items& items, const ItemConfig& config);
    // Returns false if not everything was added; then `left` is the rest, in whole stacks.
    bool Add(const std::string& name, int count, const ItemConfig& config, Stacks& left);
    bool AddCurrency(const ItemData& item, int count);
    void TellGathered(const ItemData& item, int count, const ItemConfig& config);

    void RemoveItemFromPlayer(const ItemData& item, int count);
    bool TryRemoveItemFromPlayer(const ItemData& item);
    bool PlayerHasItems(int id, int count, bool showMessage);
    int GetItemCount(int id);
    int GetEmptyCellsCount();
    bool CanAddItemToPlayer(const ItemData& item, int count);
    void TryEquipItem(const std::string& name);
    // An item in the cell of the bare hands that had no other place can be dropped now.
    void OnEnvironmentLoaded() { _hotBarModel->SetDefaultItem(); }

    ItemsContainer& Inventory() { return _inventoryModel->ItemsContainer(); }
    ItemsContainer& HotBar() { return _hotBarModel->ItemsContainer(); }

    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Injected<CoinsModel> _coinsModel;
    Injected<BluePrintsModel> _bluePrintsModel;
    Injected<EventLootModel> _eventLootModel;
    Injected<DropItemModel> _dropItemModel;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<AudioSystem> _audioSystem;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<LoseViewModel> _loseViewModel;
};
REGISTER_TYPE(InventoryOperationsController)

void InventoryOperationsController::Enable()
{
    InventoryOperationsModel& model = *_inventoryOperationsModel;
    Listen(model.OnAddItemToPlayer, &InventoryOperationsController::AddItemToPlayer);
    Listen(model.OnTryAddItemsToPlayer, &InventoryOperationsController::TryAddItemsToPlayer);
    Listen(model.OnRemoveItemFromPlayer, &InventoryOperationsController::RemoveItemFromPlayer);
    Listen(model.OnTryRemoveItemFromPlayer, &InventoryOperationsController::TryRemoveItemFromPlayer);
    Listen(model.OnPlayerHasItems, &InventoryOperationsController::PlayerHasItems);
    Listen(model.OnGetItemCount, &InventoryOperationsController::GetItemCount);
    Listen(model.OnGetEmptyCellsCount, &InventoryOperationsController::GetEmptyCellsCount);
    Listen(model.OnCanAddItemToPlayer, &InventoryOperationsController::CanAddItemToPlayer);
    Listen(model.OnTryEquipItem, &InventoryOperationsController::TryEquipItem);
    Listen(_playerScenesModel->OnEnvironmentLoaded, &InventoryOperationsController::OnEnvironmentLoaded);
}

void InventoryOperationsController::AddItemToPlayer(
    const std::string& name, int count, const Ref<Transform>& dropPosition, const ItemConfig& config)
{
    // Collects what finds no room; each such stack is dropped at the given position, so the player
    // can still pick it up.
    Stacks left;
    Add(name, count, config, left);
    for (const auto& stack : left)
        _dropItemModel->DropItem(stack, dropPosition);
}

InventoryOperationsModel::AddItemsResult InventoryOperationsController::TryAddItemsToPlayer(
    const InventoryOperationsModel::Items& items, const ItemConfig& config)
{
    InventoryOperationsModel::AddItemsResult result;
    // The operator &= doesn't stop at a failure, so later items are still tried after one that
    // didn't fit, and the leftovers of all of them gather in one list.
    for (const auto& [name, count] : items)
        result.allAdded &= Add(name, count, config, result.notAddedItems);
    return result;
}

namespace
{
// The values of the new items.
ItemProperty::Values ValuesFor(const ItemData& item, const ItemConfig& config)
{
    // Values in the config replace the item's defaults as a whole and aren't merged with them. The
    // clone is needed because the loop below writes through the pointers, and would otherwise
    // change the defaults for later items.
    ItemProperty::Values values = Clone(config.values ? *config.values : item.PropertyValues);
    for (const auto& value : values)
    {
        // Only values that the item already has can be modified; other names in the config are
        // ignored.
        const auto modified = config.modifiedProperties.find(value->Name);
        if (modified == config.modifiedProperties.end())
            continue;
        // std::get throws if the number is of the wrong type.
        switch (value->Type)
        {
        case ItemProperty::Type::Int:
            // Sets the current number and leaves the default, so a value of 100 modified to 40
            // becomes 40 out of 100.
            value->Int.Current = std::get<int>(modified->second);
            break;
        case ItemProperty::Type::IntRange:
            value->IntRange.SetCurrent(std::get<int>(modified->second));
            break;
        case ItemProperty::Type::Float:
            value->Float.Current = std::get<float>(modified->second);
            break;
        case ItemProperty::Type::FloatRange:
            value->FloatRange.SetCurrent(std::get<float>(modified->second));
            break;
        default:
            break;
        }
    }
    // Added after the loop, as a mark without a number.
    if (config.belongsToPlayer)
        values.push_back(Share<ItemProperty::Value>(ItemProperty::Name::BelongsToPlayer, ItemProperty::Type::None));
    return values;
}
} // namespace

bool InventoryOperationsController::Add(const std::string& name, int count, const ItemConfig& config, Stacks& left)
{
    const ItemData& item = _itemsDB->GetItem(name);
    // Currency takes up no cell, so neither full containers nor a burial keeps it from the player.
    if (item.Category == "Currency")
        return AddCurrency(item, count);
    if (item.Category == "Event")
    {
        _eventLootModel->ReceiveLootFromCustom(name);
        TellGathered(item, 1, config);
        return true;
    }
    const bool isHotBarFirst = config.priority == InventoryOperationsModel::AddedItemDestinationPriority::HotBar;
    // Serves as the pattern for everything given below. It may hold more than one stack's worth;
    // the loop for the rest splits by StackSize.
    const auto stack = Share<SavableItem>(item, count, ValuesFor(item, config));
    int rest = count;
    // Each container takes what it can and passes on the rest: of 10 items the first may take 6
    // and the second gets the remaining 4. For a buried player the loop is skipped and the rest
    // stays the full count.
    if (!_loseViewModel->IsBuried())
        for (const Ref<ItemsContainer>& container : InventoryOperationsModel::PlacesFor(item, isHotBarFirst))
            rest = container->AddItemsData(*stack, rest);
    // Reports just the part that went in: if 7 of 10 fit, the message says 7, and if none did,
    // there is no message.
    if (count > rest)
        TellGathered(item, count - rest, config);
    // Must be noted before the loop, which always ends with a rest of 0.
    const bool isAllGiven = rest == 0;
    while (rest > 0)
    {
        const auto notGiven = Share<SavableItem>(*stack);
        // A rest of 25 with a stack size of 10 becomes stacks of 10, 10 and 5. The stack size has
        // to be above 0, or the rest would never shrink.
        notGiven->SetCount(std::min(rest, item.StackSize));
        rest -= notGiven->Count();
        left.push_back(notGiven);
    }
    return isAllGiven;
}

bool InventoryOperationsController::AddCurrency(const ItemData& item, int count)
{
    if (item.Name == "coins")
    {
        _coinsModel->AdjustLater(count); // saved with the place that they come from, or a crash would double them
        _actionsLogModel->SendMessage(MessageAppendCoinData{count});
    }
    else if (item.Name == "blueprints")
    {
        // Deferred like the coins, so that the gain is saved together with its source.
        _bluePrintsModel->AdjustLater(count);
        _actionsLogModel->SendMessage(MessageAppendBlueprintData{count});
    }
    else
    {
        Logger::Error(item.Name, "Error Here. Not handled exeption");
        return false;
    }
    return true;
}

void InventoryOperationsController::TellGathered(const ItemData& item, int count, const ItemConfig& config)
{
    // Extra items get a message type of their own, so the log can tell them from ordinary finds.
    if (config.displayAsExtraItem)
        _actionsLogModel->SendMessage(MessageInventoryGatheredBonusData{{count, item}});
    else
        _actionsLogModel->SendMessage(MessageInventoryGatheredData{count, item});
}

void InventoryOperationsController::RemoveItemFromPlayer(const ItemData& item, int count)
{
    // The inventory gives first, and what its call returns is the number asked of the hot bar, so
    // the items at hand are used last.
    HotBar().RemoveItems(item.Id, Inventory().RemoveItems(item.Id, count));
    // States the number asked for, not the number found, so a caller should first make sure that
    // the player has enough.
    _actionsLogModel->SendMessage(MessageInventoryDroppedData{{count, item}});
}

bool InventoryOperationsController::TryRemoveItemFromPlayer(const ItemData& item)
{
    // Checks silently, because failing is a normal answer here; without the check, a removal would
    // be reported even if nothing was there.
    if (!PlayerHasItems(item.Id, 1, false))
        return false;
    RemoveItemFromPlayer(item, 1);
    return true;
}

int InventoryOperationsController::GetItemCount(int id)
{
    return Inventory().GetItemsCount(id) + HotBar().GetItemsCount(id);
}

bool InventoryOperationsController::PlayerHasItems(int id, int count, bool showMessage)
{
    // Both containers count together, so 2 in one and 3 in the other satisfy a request for 5. A
    // count of 0 is met even by a player who has none.
    const bool hasItems = GetItemCount(id) >= count;
    if (!hasItems && showMessage)
    {
        _actionsLogModel->SendMessage(MessageInventoryAttentionData{_itemsDB->GetItem(id)});
        _audioSystem->PlayOnce(AudioID::Error);
    }
    return hasItems;
}

int InventoryOperationsController::GetEmptyCellsCount()
{
    // Says 0 for a buried player even if cells are free, in agreement with Add, which puts nothing
    // into them then.
    return _loseViewModel->IsBuried() ? 0 : Inventory().GetEmptyCellsCount() + HotBar().GetEmptyCellsCount();
}

bool InventoryOperationsController::CanAddItemToPlayer(const ItemData& item, int count)
{
    int left = 0;
    // The first call leaves in left what the inventory can't hold, and the hot bar is asked about
    // that part alone: for 10 items with room for 6, it has to take 4. If everything fits, the
    // second call isn't made.
    return !_loseViewModel->IsBuried() &&
           (Inventory().CanAddItem(item, count, left) || HotBar().CanAddItem(item, left, left));
}

void InventoryOperationsController::TryEquipItem(const std::string& name)
{
    const int id = _itemsDB->GetItem(name).Id;
    // Gives the first cell with such an item, or an empty reference if the container has none.
    const auto find = [id](const ItemsContainer& container) -> Ref<CellModel>
    {
        for (const auto& cell : container.Cells())
            if (cell->IsHasItem() && cell->Item()->Id == id)
                return cell;
        return {};
    };
    // An item that is already in the hot bar is equipped where it is, and no cell changes.
    Ref<CellModel> target = find(HotBar());
    if (!target)
    {
        const Ref<CellModel> source = find(Inventory());
        // The player doesn't have the item, so what is equipped now stays.
        if (!source)
            return;
        // A free cell is preferred, since the item then pushes nothing out of the hot bar.
        target = HotBar().GetEmptyCell();
        if (!target)
            target = HotBar().GetCell(1); // the first holds the bare hands
        // Held here because the next line overwrites the source cell. The two cells swap their
        // contents, so an item pushed out of the hot bar lands in the inventory cell that was just
        // vacated and isn't lost.
        const std::shared_ptr<SavableItem> item = source->Item();
        source->SetItem(target->Item());
        target->SetItem(item);
    }
    // Comes after the swap, so that both the selected cell and the item passed on to the player
    // refer to the new contents.
    _hotBarModel->Equp(target->Id);
    _playerEventHandler->ChangeEquippedItem.Try(target->Item(), false);
}
} // namespace Game::Controllers
