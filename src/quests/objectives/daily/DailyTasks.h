#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Switches the tasks of the day on. They begin once the tutorial is complete. While this is off nothing offers them,
// and nothing about them costs anything.
class DailyTasks : public Component
{
public:
    bool IsRunning() const { return _hasBegun; }
    void Start() override;
    void TurnOn();
    void Describe(Fields& fields) override { fields("isOn", _isOn); }

private:
    void BeginSoon();
    Routine Begin();
    void ConnectTasks();
    void ConnectClock();
    void ConnectConditions();
    void ConnectButton();

    bool _isOn = false;
    bool _hasBegun = false;
};
} // namespace Game
