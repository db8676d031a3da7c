/*
 * Holds the state of the starter pack offer and announces its changes. Status, end time, the
 * repeat mark and the known transactions are changed inside WriteData; the remaining seconds and
 * the mark for this session live in memory alone. Methods that change the status do so before they
 * raise their event, so listeners read the new state.
 */
#include "services/offers/StarterPackModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(StarterPackModel, Order::Model)
REGISTER_TYPE_AS("StarterPackModel.Data", StarterPackModel::Data)

void StarterPackModel::ItemSettings::Describe(Fields& fields)
{
    fields("itemName", itemName);
    fields("count", count);
}

void StarterPackModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("OfferStatus", OfferStatus);
    fields("EndOfferTime", EndOfferTime);
    fields("HasRepeatedShown", HasRepeatedShown);
    fields("Transactions", Transactions);
}

void StarterPackModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_offerDuration", _offerDuration);
    fields("_repeatedOfferDay", _repeatedOfferDay);
    fields("_beforeEndTimeSec", _beforeEndTimeSec);
    fields("_survivalItems", _survivalItems);
    fields("_dominationItems", _dominationItems);
    fields("_canShowOverViews", _canShowOverViews);
}

void StarterPackModel::SetStatus(OfferStatus status)
{
    _data->WriteData([&] { _data->OfferStatus = status; });
}

void StarterPackModel::SetEndOfferTime(std::int64_t ticks)
{
    _data->WriteData([&] { _data->EndOfferTime = ticks; });
}

void StarterPackModel::UpdateTime(float deltaTime)
{
    // At or below zero, every further call ends the offer again, so the caller has to stop
    // counting on OnOfferEnded.
    _remainOfferTime -= deltaTime;
    if (_remainOfferTime <= 0)
        OfferEnded();
}

void StarterPackModel::OfferEnded()
{
    SetStatus(OfferStatus::Expired);
    OnOfferEnded();
}

void StarterPackModel::BuyPack()
{
    SetStatus(OfferStatus::Bought);
    OnPackBought();
}

bool StarterPackModel::IsKnown(const std::string& transaction) const
{
    return std::ranges::find(_data->Transactions, transaction) != _data->Transactions.end();
}

void StarterPackModel::AddTransaction(const std::string& transaction)
{
    // Appends without looking for duplicates; IsKnown has to be asked first.
    _data->WriteData([&] { _data->Transactions.push_back(transaction); });
}

void StarterPackModel::ShowStarterPackPopupFirstTime()
{
    SetStatus(OfferStatus::Available);
    OnShowStarterPackPopupFirstTime();
}

void StarterPackModel::ShowStarterPackPopupSecondTime()
{
    _data->WriteData([&] { _data->HasRepeatedShown = true; });
    OnShowStarterPackPopupSecondTime();
}

void StarterPackModel::ShowStarterPackPopupNextSession()
{
    // Raises the same event as the second popup but leaves HasRepeatedShown alone, so the repeat
    // on a later day is still to come.
    _nextSessionShown = true;
    OnShowStarterPackPopupSecondTime();
}
} // namespace Game::Models
