/*
 * Keeps the balances of coins and blueprints in stored records and announces changes. The Set
 * methods write without an event, Adjust writes and then announces, and AdjustLater changes the
 * number in memory and asks for a deferred save. Coins set aside as a deposit or lying in the
 * world come back to the balance in OnEnable.
 */
#include "items/service/Currencies.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CoinsModel, Order::Model)
REGISTER_TYPE_AS("CoinsModel.Data", CoinsModel::Data)
REGISTER_TYPE(BluePrintsModel, Order::Model)
REGISTER_TYPE_AS("BluePrintsModel.Data", BluePrintsModel::Data)

void CoinsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Coins", Coins);
    fields("Deposit", Deposit);
    fields("IsFirstStart", IsFirstStart);
    fields("Transactions", Transactions);
    fields("Scattered", Scattered);
}

void CoinsModel::Describe(Fields& fields)
{
    fields("_data", _data);
}

void CoinsModel::OnEnable()
{
    // IsFirstStart keeps its default of true unless a record was loaded.
    if (Core::Storage::LoadRecord(_data))
        SetIsFirstStart(false);
    // Scattered coins join the deposit first, so one return covers both: with 100 coins, a deposit
    // of 20 and 5 scattered, the balance becomes 125.
    _data->Deposit += std::exchange(_data->Scattered, 0);
    ReturnDeposit();
}

void CoinsModel::SetCoins(int coins)
{
    _data->WriteData([&] { _data->Coins = coins; });
}

void CoinsModel::Adjust(int delta)
{
    SetCoins(Coins() + delta);
    OnChange();
}

void CoinsModel::AdjustLater(int delta)
{
    _data->Coins += delta;
    _data->OnDataChanged(*_data, Core::Storage::DataBase::SaveTime::Deffered);
    OnChange();
}

void CoinsModel::HoldDeposit(int coins)
{
    // Replaces the earlier deposit instead of adding to it, and leaves the balance alone; the
    // payment itself is a separate call.
    _data->Deposit = coins;
    _data->OnDataChanged(*_data, Core::Storage::DataBase::SaveTime::Deffered);
}

void CoinsModel::SetScattered(int coins)
{
    _data->Scattered = coins;
    _data->OnDataChanged(*_data, Core::Storage::DataBase::SaveTime::Deffered);
}

int CoinsModel::ReturnDeposit()
{
    // Cleared before Adjust, so the same write stores the empty deposit and the higher balance,
    // and a second call returns 0.
    const int coins = std::exchange(_data->Deposit, 0);
    if (coins != 0)
        Adjust(coins);
    return coins;
}

bool CoinsModel::AddBought(int coins, const std::string& transaction)
{
    const bool isNew = std::ranges::find(_data->Transactions, transaction) == _data->Transactions.end();
    if (isNew)
    {
        _data->Transactions.push_back(transaction);
        _data->Coins += coins;
        OnChange();
    }
    _data->ChangeData(); // also for a known number: the disk may have been full the first time
    return isNew;
}

void CoinsModel::SetIsFirstStart(bool isFirstStart)
{
    _data->WriteData([&] { _data->IsFirstStart = isFirstStart; });
}

void BluePrintsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("BluePrints", BluePrints);
}

void BluePrintsModel::Describe(Fields& fields)
{
    fields("_data", _data);
}

void BluePrintsModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void BluePrintsModel::SetBluePrints(int bluePrints)
{
    // An unchanged number causes no write.
    if (bluePrints != BluePrints())
        _data->WriteData([&] { _data->BluePrints = bluePrints; });
}

void BluePrintsModel::Adjust(int delta)
{
    SetBluePrints(BluePrints() + delta);
    Tell(delta);
}

void BluePrintsModel::AdjustLater(int delta)
{
    _data->BluePrints += delta;
    _data->OnDataChanged(*_data, Core::Storage::DataBase::SaveTime::Deffered);
    Tell(delta);
}

void BluePrintsModel::Tell(int delta)
{
    OnChange();
    // A loss or a change of 0 raises OnChange alone.
    if (delta > 0)
        OnAdd(delta);
}
} // namespace Game::Models
