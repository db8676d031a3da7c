/*
 * Counts the bonuses received and picks the next item's name by that count; only the count sits in
 * the data record.
 */
#include "vitals/death/BonusItemsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(BonusItemsModel, Order::Model)
REGISTER_TYPE_AS("BonusItemsModel.Data", BonusItemsModel::Data)

void BonusItemsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ReceivedBonusesCount", ReceivedBonusesCount);
}

const std::string& BonusItemsModel::GetBonusItem() const
{
    const auto index = static_cast<std::size_t>(_data->ReceivedBonusesCount);
    // With three items, the counts 0, 1 and 2 pick their own item, and 5 picks index 2. With an
    // empty list, at throws.
    return _bonusItems.at(std::min(index, _bonusItems.size() - 1));
}

void BonusItemsModel::ReceiveBonus()
{
    _data->WriteData([this] { ++_data->ReceivedBonusesCount; });
}

void BonusItemsModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_bonusItems", _bonusItems);
}
} // namespace Game::Models
