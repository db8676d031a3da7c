/*
 * Keeps a single stored flag that is false until SetAnyPurchaseComplited changes it.
 */
#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Whether the player has ever bought something in the store.
class PurchaseComplitedModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool _anyPurchaseComplited = false;
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("_anyPurchaseComplited", _anyPurchaseComplited);
        }
    };

    bool AnyPurchaseComplited() const { return _data->_anyPurchaseComplited; }
    void SetAnyPurchaseComplited(bool value)
    {
        // The field is public within Data, but change it through here, so that the write goes
        // through WriteData.
        _data->WriteData([&] { _data->_anyPurchaseComplited = value; });
    }
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    // Gives the storage base the same object that the accessors use, so both work on one copy of
    // the flag.
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
