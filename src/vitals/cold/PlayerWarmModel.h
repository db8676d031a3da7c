/*
 * Holds the player's warmth, whether they are cold, and which zones they are in. Only the warmth
 * is part of the saved data; the cold state and the zones start as false and are worked out again
 * by controllers and triggers.
 */
#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// How warm the player is. Zones report at each physics step that the player is inside.
class PlayerWarmModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float warm = 100;
        void Describe(Fields& fields) override;
    };

    float Warm() const { return _data->warm; }
    float MaxWarm() const { return _maxWarm; }
    float ColdPerSecond() const { return _coldPerSecond; }
    float WarmPerSecond() const { return _warmPerSecond; }
    float WarmToFreeze() const { return _warmToFreeze; } // the player is cold below this value
    void AdjustWarm(float value);

    bool IsColding() const { return _isColding; }
    void StartColding();
    void StopColding();

    bool IsInColdZone() const { return _coldZone.isIn; }
    bool IsInWarmZone() const { return _warmZone.isIn; }
    // The first flag makes the report count at once, the second carries it over the next step.
    void SetInColdZone() { _coldZone = {true, true}; }
    void SetInWarmZone() { _warmZone = {true, true}; }

    Event<> OnChangeWarm;
    Event<> OnStartColding;
    Event<> OnStopColding;

    void FixedUpdate() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    struct Zone
    {
        bool isIn = false;
        bool isUpdated = false; // since the last physics step
        // A report gives {true, true}. The next step makes it {true, false}, and without a new
        // report the step after that makes it {false, false}, so nobody has to report that the
        // player left.
        void Step() { isIn = std::exchange(isUpdated, false); }
    };

    std::shared_ptr<Data> _data = Share<Data>();
    float _maxWarm = 100;
    float _coldPerSecond = 1;
    float _warmPerSecond = 2;
    // With these defaults, full warmth falls from 100 to this limit in 70 seconds of cold and
    // takes 35 seconds to return.
    float _warmToFreeze = 30;
    bool _isColding = false;
    Zone _coldZone;
    Zone _warmZone;
};
} // namespace Game::Models
