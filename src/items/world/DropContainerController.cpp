/*
 * Packs dropped stacks into as many containers as they need and throws those around a point.
 * DropContainer answers the model's event, so its return value goes back to whoever raised it.
 * Things that are never carried go to the player first; the rest fills one container after
 * another, in the given order.
 */
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "engine/log/Log.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropContainerObject.h"
#include "items/world/DropModels.h"
#include "items/world/LootObject.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game::Controllers
{
using namespace Models;

// Answers DropContainerModel.
class DropContainerController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_dropContainerModel->OnDropContainer, &DropContainerController::DropContainer); }

private:
    using Stacks = std::vector<std::shared_ptr<SavableItem>>;

    DropContainerModel::Containers DropContainer(
        const Vector3& point, float scatterRadius, DropContainerModel::Items items, bool big);
    // Gives coins and the like to the player at once, and returns the rest.
    Stacks GiveWhatIsNoItem(const Stacks& items) const;

    Injected<DropContainerModel> _dropContainerModel;
    Injected<DropItemModel> _dropItemModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<WorldObjectCreator> _worldObjectCreator;
};
REGISTER_TYPE(DropContainerController)

DropContainerModel::Containers DropContainerController::DropContainer(
    const Vector3& point, float scatterRadius, DropContainerModel::Items items, bool big)
{
    // The result may be empty, if everything went to the player. The loop below still runs once,
    // so one empty container is placed.
    const Stacks stacks = GiveWhatIsNoItem(items);
    const WorldObjectID kind = big ? WorldObjectID::drop_container_big : WorldObjectID::drop_container;
    DropContainerModel::Containers containers;
    std::size_t placed = 0;
    do
    {
        GameObject& object = _worldObjectCreator->Create(kind, point, glm::identity<Quaternion>()).GetGameObject();
        const Ref<LootObject> loot = object.GetComponentInChildren<LootObject>();
        loot->LoadData();
        // A negative number would become a huge one as size_t, so it is raised to 0 first.
        const auto room = static_cast<std::size_t>(std::max(loot->CountOpenStart(), 0));
        if (room == 0)
        {
            Log::Error("lootObject.CountOpenStart is 0");
            object.GetComponent<WorldObjectModel>()->Delete();
            ::Destroy(object);
            // Stacks that found no container are dropped one by one, so that they aren't lost.
            // Those in earlier containers stay there. Leaving the loop matters too: with no room,
            // placed would never advance.
            for (; placed < stacks.size(); ++placed)
                _dropItemModel->DropItemFloating(stacks[placed], point, false, false);
            break;
        }
        const std::size_t count = std::min(room, stacks.size() - placed);
        for (std::size_t cell = 0; cell < count; ++cell)
        {
            // With room for 5, 7 stacks make two containers. The first takes 5, and the second
            // takes the sixth stack, 3 empty cells and then the seventh, so it has 5 cells as
            // well.
            const bool isLast = placed + 1 == stacks.size();
            if (isLast) // the last stack is in the last cell
                loot->ItemsContainer().AddCells(static_cast<int>(room - count));
            loot->ItemsContainer().AddCell(stacks[placed++]);
        }
        // Thrown after it was filled. Each container draws its own landing place, so several of
        // them spread out within the radius.
        object.GetComponentInChildren<Sundrift::DropContainerObject>()->Place(point, scatterRadius);
        containers.emplace_back(object);
    } while (placed < stacks.size());
    return containers;
}

DropContainerController::Stacks DropContainerController::GiveWhatIsNoItem(const Stacks& items) const
{
    Stacks rest;
    for (const std::shared_ptr<SavableItem>& item : items)
        if (item->ItemData->IsNeverCarried())
            _inventoryOperationsModel->TryAddItemsToPlayer({{item->Name(), item->Count()}});
        else
            rest.push_back(item);
    return rest;
}
} // namespace Game::Controllers
