#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// Whether the dead man's chest is there: after a completed run of a dungeon, until the player has emptied it.
class DeadManLootChestModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool Unlock = false;
        bool NeedResetItems = false; // when it is opened next, other things lie in it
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
