#pragma once

#include "control/look/RaycastData.h"
#include "world/objects/IData.h"
#include "world/treasure/TreasureFilling.h"
#include "world/treasure/TreasureLootModel.h"

namespace Game
{
// A chest whose items are drawn by wheels. The table of treasures lists what it may hold, and TreasureLootPopup shows
// the items.
class TreasureLootObject : public InteractableObject, public IData, public IOutlineTarget
{
public:
    class Data : public TreasureFilling
    {
    };

    enum TreasureID TreasureID() const { return _treasureID; }
    // The saved state. Some kinds of chests keep it elsewhere.
    virtual std::shared_ptr<TreasureFilling> Filling() const { return _data; }
    virtual float RespawnSec() const { return _respawnSec; } // real seconds for which the chest stays empty

    const std::vector<TreasureFilling::Item>& LootItems() const { return Filling()->LootItems; }
    bool DoubleUsed() const { return Filling()->DoubleUsed; }
    bool Spined() const { return Filling()->Spined; }
    std::int64_t TimeSpawnTicks() const;
    void GenerateItems(); // draws new items

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }
    void Describe(Fields& fields) override;

protected:
    virtual void InitializeData();

private:
    std::shared_ptr<Data> _data = Share<Data>();
    enum TreasureID _treasureID = TreasureID::None;
    std::vector<Ref<Renderer>> _renderers;
    float _respawnSec = 0;
};
} // namespace Game
