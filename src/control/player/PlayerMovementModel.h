#pragma once

#include "core/Blockers.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
NAMED_ENUM(PlayerMovementID, None, Ground, Water)

// Whether the player is on the ground or in the water, and whether something holds them.
class PlayerMovementModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        enum PlayerMovementID PlayerMovementID = PlayerMovementID::None; // until it is first determined
        float WaterOffset = 0;
        void Describe(Fields& fields) override;
    };

    PlayerMovementID MovementID() const { return _data->PlayerMovementID; }
    void SetMevementID(PlayerMovementID id);
    Event<> OnChangeMovementID; // at the start, too
    Event<> OnInitializeData;

    // The height of the sea's surface.
    float InitWaterLevel() const { return _waterLevel; }
    float WaterLevel() const { return _waterLevel + _data->WaterOffset; }
    float WaterOffset() const { return _data->WaterOffset; }
    void ChangeWaterOffset(float offset);

    // While anybody blocks it, the player's input reads as nothing.
    bool BlockPlayerMovement() const { return _blockers.IsAny(); }
    void SetBlockPlayerMovement(const Ref<Object>& who, bool block);
    Event<bool> OnBlockPlayerMovement;

    bool IgnoreSlopes() const { return _ignoreSlopes; }
    void SetIgnoreSlopes(bool ignore) { _ignoreSlopes = ignore; }

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _waterLevel = 0;
    Core::Blockers _blockers;
    bool _ignoreSlopes = false;
};
} // namespace Game::Models
