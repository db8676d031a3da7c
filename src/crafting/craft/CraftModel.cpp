/*
 * Keeps the running crafts, the queue behind them, finished items that wait for room and the boost
 * in one saved record, and the unlocked recipes in another. CraftProcess drives it: it takes time
 * off the running crafts, announces the finished ones, refills their places from the front of the
 * queue and lastly runs the boost down. Init must come first, as it loads both records. After
 * loading, a change to a record is made within WriteData or followed by ChangeData.
 */
#include "crafting/craft/CraftModel.h"

#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/ActionInventoryChanged.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"

namespace Game::Models
{
REGISTER_TYPE(CraftModel, Order::Model)
REGISTER_TYPE_AS("CraftModel.Data", CraftModel::Data)
REGISTER_TYPE_AS("CraftModel.DataImmortal", CraftModel::DataImmortal)

void CraftModel::CraftInfo::Describe(Fields& fields)
{
    fields("ItemData", ItemData);
    fields("AllTime", AllTime);
    fields("RemainingTime", RemainingTime);
}

void CraftModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("UpgradeLevel", UpgradeLevel);
    fields("BoostRemainingTime", BoostRemainingTime);
    fields("Queue", Queue);
    fields("Craft", Craft);
    fields("CraftCompleted", CraftCompleted);
    std::erase(Queue, nullptr); // gaps in a damaged save
    std::erase(CraftCompleted, nullptr);
}

void CraftModel::DataImmortal::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Unlocked", Unlocked);
}

void CraftModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_dataImmortal", _dataImmortal);
    fields("CountCraftCellsStart", _countCraftCellsStart);
    fields("CountCraftCellsMax", _countCraftCellsMax);
    fields("CountQueueCellsStart", _countQueueCellsStart);
    fields("CountQueueCellsMax", _countQueueCellsMax);
    fields("LevelUpgradeMax", _levelUpgradeMax);
    fields("BoostTime", _boostTime);
    fields("BoostMultiplier", _boostMultiplier);
}

void CraftModel::Init()
{
    // Loads only once, since loading again would put the saved values over the progress made
    // since.
    if (std::exchange(_isInited, true))
        return;
    Core::Storage::LoadRecord(_data);
    Core::Storage::LoadRecord(_dataImmortal);
    _data->UpgradeLevel = std::clamp(_data->UpgradeLevel, 0, _levelUpgradeMax); // a damaged save gives no free slots
}

// Looks the item up by its id to use the current recipe, and falls back on the given item if the
// id is gone. Both times start equal: a duration of 30 gives 30 in all and 30 remaining.
CraftModel::CraftInfo CraftModel::BeginningOf(const ItemData& wanted)
{
    const Ref<const ItemData> today = ItemsDB::Instance().TryGetItem(wanted.Id); // it may have waited in an old save
    const ItemData& item = today ? *today : wanted;
    const auto duration = static_cast<float>(item.Recipe.Duration);
    return {Share<ItemData>(item), duration, duration};
}

bool CraftModel::TryAddItem(const ItemData& item)
{
    // A free craft place is used before the queue. If both are full, nothing changes and no event
    // is raised.
    if (static_cast<int>(Craft().size()) < CountCraftCellsAtLevel())
        _data->Craft.push_back(BeginningOf(item));
    else if (CountCells() < CountAllQueueCells())
        _data->Queue.push_back(Share<ItemData>(item));
    else
        return false;
    _data->ChangeData();
    OnChangeCount();
    // Raised for a queued item too, not just for one whose craft begins now.
    OnCraftItemStarted(item.Id);
    return true;
}

void CraftModel::RemoveItemFromCraft(int index)
{
    // The index isn't checked and must be that of an existing entry.
    _data->WriteData([&] { _data->Craft.erase(_data->Craft.begin() + index); });
    OnChangeCount();
}

void CraftModel::RemoveItemFromQueue(int index)
{
    _data->WriteData([&] { _data->Queue.erase(_data->Queue.begin() + index); });
    OnChangeCount();
}

void CraftModel::CraftProcess(float deltaTime)
{
    // With a multiplier of 2, a frame of 0.5 seconds takes 1 second off each craft. The boost is
    // judged once, so a frame in which it runs out counts as boosted in full.
    const float step = IsBoostNow() ? deltaTime * _boostMultiplier : deltaTime;
    for (CraftInfo& craft : _data->Craft)
        craft.RemainingTime -= step;
    if (!Craft().empty())
        _data->ChangeData();

    // The index moves on only past a place that stays filled. With A finished, B running and C
    // queued, C takes A's place and B is looked at next; with an empty queue, A is erased, B
    // slides to index 0 and the index stays. A replacement starts with its full duration, so time
    // left over from a long frame isn't carried on.
    for (std::size_t i = 0; i < Craft().size();)
    {
        // An item that the database no longer knows is removed without being announced or
        // delivered.
        const Ref<const ItemData> item = ItemsDB::Instance().TryGetItem(Craft()[i].ItemData->Id);
        if (item && Craft()[i].RemainingTime > 0)
        {
            ++i;
            continue;
        }
        if (item)
        {
            OnCraftedItem(item->Id);
            Tell(*item);
        }
        if (item && !Queue().empty())
        {
            _data->Craft[i++] = BeginningOf(*Queue().front());
            RemoveItemFromQueue(0);
        }
        else
            RemoveItemFromCraft(static_cast<int>(i));
    }
    // Fills places that are still free, as after a craft was removed from outside.
    while (static_cast<int>(Craft().size()) < CountCraftCellsAtLevel() && !Queue().empty())
    {
        _data->Craft.push_back(BeginningOf(*Queue().front()));
        RemoveItemFromQueue(0);
    }
    ProcessBoost(deltaTime);
}

void CraftModel::Tell(const ItemData& item) const
{
    using enum ActionInventoryChanged::ChangeType;
    // The messages carry the number of items that the recipe yields, while the statistics are told
    // once per finished craft.
    const int count = item.Recipe.CraftCount;
    Core::Model<ActionsLogModel>()->SendMessage(MessageInventoryCraftedData{{count, item}});
    Core::Model<ActionsLogModel>()->SendMessage(ActionInventoryChanged(item, count, Crafted, false));
    AudioSystem::Instance()->PlayOnce(AudioID::CraftEnd);
    Core::Model<StatisticsModel>()->CraftItem();
}

void CraftModel::ProcessBoost(float deltaTime)
{
    if (!IsBoostNow())
        return;
    // Runs down in plain time, without the multiplier, and stops at 0: 0.3 seconds left minus a
    // frame of 0.5 gives 0. Listeners get this last update before OnEndBoost.
    _data->WriteData([&] { _data->BoostRemainingTime = std::max(BoostRemainingTime() - deltaTime, 0.0f); });
    OnUpdateBoostRemainingTime();
    if (!IsBoostNow())
        OnEndBoost();
}

void CraftModel::Boost()
{
    // Sets the time instead of adding to it, so boosting again during a boost starts it afresh.
    _data->WriteData([this] { _data->BoostRemainingTime = _boostTime; });
    OnStartBoost();
}

void CraftModel::Upgrade()
{
    if (IsMaxLevelUpgrade())
        return;
    _data->WriteData([this] { ++_data->UpgradeLevel; });
    OnUpgrade();
}

bool CraftModel::IsUnlocked(int itemId) const
{
    return std::ranges::find(_dataImmortal->Unlocked, itemId) != _dataImmortal->Unlocked.end();
}

void CraftModel::UnlockItem(int itemId)
{
    // Appended without a search, so a repeated id is stored twice; IsUnlocked answers the same.
    _dataImmortal->WriteData([&] { _dataImmortal->Unlocked.push_back(itemId); });
    OnUnlockedItem(itemId);
}

std::vector<Ref<const ItemData>> CraftModel::GetItemsByCategory(CraftViewModel::CategoryID category) const
{
    std::vector<Ref<const ItemData>> items;
    for (const Ref<ItemCategory>& group : ItemsDB::Instance().ItemDatabase().Categories)
        for (const auto& item : group->Items)
            if (item->IsCraftable &&
                (category == CraftViewModel::CategoryID::None || item->Recipe.CategoryID == static_cast<int>(category)))
                items.emplace_back(item);
    return items;
}

void CraftModel::PushCraftCompleted(std::shared_ptr<SavableItem> item)
{
    _data->WriteData([&] { _data->CraftCompleted.push_back(std::move(item)); });
}

std::shared_ptr<SavableItem> CraftModel::PopCraftCompleted()
{
    // Takes the newest item first. The list must not be empty, so callers check CraftCompleted
    // beforehand.
    std::shared_ptr<SavableItem> item = _data->CraftCompleted.back();
    _data->WriteData([this] { _data->CraftCompleted.pop_back(); });
    return item;
}
} // namespace Game::Models
