#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The items that the player gets on top when they pay coins around a death: each in turn, and then always the last.
class BonusItemsModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int ReceivedBonusesCount = 0;
        void Describe(Fields& fields) override;
    };

    const std::string& GetBonusItem() const; // the name of the next one
    void ReceiveBonus();                     // moves on to the next item

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<std::string> _bonusItems;
};
} // namespace Game::Models
