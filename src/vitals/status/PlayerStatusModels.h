#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// What the row of status icons needs to know of the clock of the environment, which stands in some places.
class PlayerStatusViewModel : public Component
{
public:
    void EnableEnviroTime() { OnEnableEnviroTime(); }
    void DisableEnviroTime() { OnDisableEnviroTime(); }
    Event<> OnEnableEnviroTime;
    Event<> OnDisableEnviroTime;

    bool IsShowingAttackDelayView = false; // as soon as that clock runs
};

// Tells that enemies will attack in the night.
class AttackDelayStatusViewModel : public Component
{
public:
    void StartWaitAttack() { OnStartWaitAttack(); }
    void EndWaitAttack() { OnEndWaitAttack(); }
    Event<> OnStartWaitAttack;
    Event<> OnEndWaitAttack;

    float TargetTime = 0; // of the day, when the first wave comes
};
} // namespace Game::Models
