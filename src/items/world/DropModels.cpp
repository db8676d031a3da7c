#include "items/world/DropModels.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/time/Time.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "items/windows/ItemPopups.h"
#include "items/world/PickUpsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "vitals/death/LoseViewModel.h"

namespace Game::Models
{
REGISTER_TYPE(DropItemModel, Order::Model)
REGISTER_TYPE(DropContainerModel, Order::Model)
REGISTER_TYPE(PickUpsModel, Order::Model)

Ref<GameObject> DropItemModel::DropWithoutRoom(Item item, const Ref<Transform>& place, bool removeAutoDestroy) const
{
    const Ref<GameObject> dropped = DropItem(item, place, removeAutoDestroy);
    if (dropped && !Core::Model<LoseViewModel>()->IsBuried()) // the dead have no bag
        TellNoRoom(*item->ItemData);
    return dropped;
}

void DropItemModel::TellNoRoom(const ItemData& thing) const
{
    if (thing.IsNeverCarried())
        return; // coins need none
    Core::Model<FullInventoryModel>()->NoteNoRoom();
    const Ref<LocalizationModel> texts = Core::Model<LocalizationModel>();
    Core::Model<SpesialMessagesModel>()->Refuse(
        thing.Icon, texts->GetString(thing.DisplayNameKeyID),
        texts->GetString(LocalizationKeyID::Why_BagFull) + '\n' +
            texts->GetString(LocalizationKeyID::Why_BagFull_Help));
}

void DropItemModel::NoteRoom(const ItemData& thing, bool hasRoom)
{
    constexpr double again = 20; // seconds; he has read it, and may still be at the same rock
    const auto told = _withoutRoom.find(thing.Name);
    if (hasRoom)
        _withoutRoom.erase(thing.Name);
    else if (told == _withoutRoom.end() || Time::Now() - told->second > again)
    {
        _withoutRoom[thing.Name] = Time::Now();
        TellNoRoom(thing);
    }
}
} // namespace Game::Models
