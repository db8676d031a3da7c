#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Items that come on top of what is paid with coins around a death: one after the other, then always the last.
class BonusItemsModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int ReceivedBonusesCount = 0;
        void Describe(Fields& fields) override;
    };

    const std::string& GetBonusItem() const; // the next one's name
    void ReceiveBonus();                     // it was given

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<std::string> _bonusItems;
};
} // namespace Game::Models
