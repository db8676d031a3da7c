#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// Whether the dead man's chest is there: from a completed run of a dungeon until the player has emptied the chest.
class DeadManLootChestModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool Unlock = false;
        bool NeedResetItems = false; // the next opening draws new items
        void Describe(Fields& fields) override;
    };

    bool Unlock() const { return _data->Unlock; }
    void SetUnlock(bool isUnlocked);
    bool NeedResetItems() const { return _data->NeedResetItems; }
    void SetNeedResetItems(bool isNeeded);
    void OnChestOpen() { ChestOpen(); }

    Event<> ChestOpen;
    Event<> OnUnlockChanged;

    void OnEnable() override { Core::Storage::LoadRecord(_data); }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
