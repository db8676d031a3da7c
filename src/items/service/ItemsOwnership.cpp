/*
 * Listens to the containers of the inventory and the hot bar and reports each unmarked stack or
 * addition through ItemsOwnershipModel. The mark is a property on the item itself, so it moves
 * along when the item changes cells. New stacks are reported and marked by OnChangeCell, additions
 * to existing stacks by OnPreAddItems, and Start marks what is already there without reporting it.
 */
#include "items/service/ItemsOwnership.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"

namespace Game::Models
{
REGISTER_TYPE(ItemsOwnershipModel, Order::Model)
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Watches the inventory and the hot bar. Stacks that were already reported have a mark, which is saved with them.
class ItemsOwnershipController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Start() override;

private:
    void OnChangeCell(CellModel& cell);
    void OnPreAddItems(SavableItem& item, int count);
    std::array<Ref<ItemsContainer>, 2> Containers();

    Injected<ItemsOwnershipModel> _itemsOwnershipModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
};
REGISTER_TYPE(ItemsOwnershipController)

namespace
{
constexpr const char* mark = ItemProperty::Name::BelongsToPlayer;

void Mark(SavableItem& item)
{
    // Only the presence of the property counts, so it has no value. The check keeps a second call
    // from adding it twice.
    if (!item.HasProperty(mark))
        item.CurrentPropertyValues.push_back(Share<ItemProperty::Value>(mark, ItemProperty::Type::None));
}
} // namespace

std::array<Ref<ItemsContainer>, 2> ItemsOwnershipController::Containers()
{
    std::array<Ref<ItemsContainer>, 2> containers;
    if (_inventoryModel)
        containers[0] = _inventoryModel->ItemsContainer();
    if (_hotBarModel)
        containers[1] = _hotBarModel->ItemsContainer();
    return containers;
}

void ItemsOwnershipController::Enable()
{
    for (const Ref<ItemsContainer>& container : Containers())
    {
        Listen(container->OnChangeCell, &ItemsOwnershipController::OnChangeCell);
        Listen(container->OnPreAddItems, &ItemsOwnershipController::OnPreAddItems);
    }
}

// What lies in the cells at this point was not just collected, so it gets the mark silently.
// Otherwise the next change of such a cell would report the whole stack.
void ItemsOwnershipController::Start()
{
    for (const Ref<ItemsContainer>& container : Containers())
        for (const auto& cell : container->Cells())
            if (cell->IsHasItem())
                Mark(*cell->Item());
}

void ItemsOwnershipController::OnChangeCell(CellModel& cell)
{
    // The test for an empty cell must come first, because the item is dereferenced right after it.
    if (cell.IsEmpty() || cell.Item()->HasProperty(mark))
        return;
    SavableItem& item = *cell.Item();
    // Marked before the report, so that a listener that changes this cell again doesn't cause a
    // second one.
    Mark(item);
    _itemsOwnershipModel->ItemOwnedByPlayer(item.Id, item.Count());
}

// For new items on a stack that the player already has; a new stack is reported when its cell changes.
void ItemsOwnershipController::OnPreAddItems(SavableItem& item, int count)
{
    // If 3 unmarked items join a marked stack of 10, this reports 3. The cell change that follows
    // finds the mark on the stack, so OnChangeCell doesn't report all 13.
    if (!item.HasProperty(mark))
        _itemsOwnershipModel->ItemOwnedByPlayer(item.Id, count);
}
} // namespace Game::Controllers
