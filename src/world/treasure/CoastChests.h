#pragma once

#include "world/treasure/TreasureLootObject.h"

namespace Game
{
namespace Models
{
// The contents of the chests on the shore. All chests share them, so when the player empties one, all are empty.
class CoastLootChestModel : public Component
{
public:
    class Data : public TreasureFilling
    {
    };

    float DurationRespawnSec() const { return _durationRespawnSec; } // real seconds until the chests are filled again
    const std::shared_ptr<Data>& Filling() const { return _data; }
    void OnChestOpen() { ChestOpen(); }
    Event<> ChestOpen;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    float _durationRespawnSec = 0;
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Models

// One of the chests on the shore.
class CoastLootObject : public TreasureLootObject
{
public:
    std::shared_ptr<TreasureFilling> Filling() const override;
    float RespawnSec() const override;
    Game::Uniques Uniques() const override { return {}; }

protected:
    void InitializeData() override {}
};
} // namespace Game
