#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the player runs, and whether running is switched on for good.
class PlayerRunModel : public Component
{
public:
    bool IsRun() const { return _isRun; }
    bool IsRunToggle() const { return _isRunToggle; }
    void RunStart() { SetRun(true); }
    void RunStop() { SetRun(false); }
    void RunToggleActive() { SetRunToggle(true); }
    void RunTogglePassive() { SetRunToggle(false); }

    Event<> OnChangeIsRun;
    Event<> OnChangeIsRunToggle; // raised even if nothing changes

private:
    void SetRun(bool isRun);
    void SetRunToggle(bool isRunToggle);

    bool _isRun = false;
    bool _isRunToggle = false;
};
} // namespace Game::Models
