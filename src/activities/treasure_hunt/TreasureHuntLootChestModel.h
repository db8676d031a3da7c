#pragma once

#include "world/treasure/TreasureFilling.h"
#include "world/treasure/TreasureLootModel.h"

namespace Game::Models
{
// The items of the treasure that was dug up, until the player takes them.
class TreasureHuntLootChestModel : public Component
{
public:
    class Data : public TreasureFilling
    {
    };

    enum TreasureID TreasureID() const { return _treasureID; }
    std::shared_ptr<TreasureFilling> Filling() const { return _data; }
    const std::vector<TreasureFilling::Item>& LootItems() const { return _data->LootItems; }
    void SetLootItems(const std::vector<TreasureFilling::Item>& items);

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    enum TreasureID _treasureID = TreasureID::TreasureChest;
};
} // namespace Game::Models
