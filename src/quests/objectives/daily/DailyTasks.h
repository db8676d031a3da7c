#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Switches the daily tasks on once the tutorial is complete. While this component is off, the game offers no tasks, and
// their controllers cost no time.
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
