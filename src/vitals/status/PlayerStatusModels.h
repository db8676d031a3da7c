#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class RectTransform;

namespace Game::Models
{
// Tells the column of status icons whether the environment clock runs; in some places it is stopped.
class PlayerStatusViewModel : public Component
{
public:
    void EnableEnviroTime() { OnEnableEnviroTime(); }
    void DisableEnviroTime() { OnDisableEnviroTime(); }
    Event<> OnEnableEnviroTime;
    Event<> OnDisableEnviroTime;

    bool IsShowingAttackDelayView = false; // shown once the environment clock runs
    Ref<RectTransform> Column;             // as high as its icons; none until it is shown
};

// Announces that enemies will attack in the night.
class AttackDelayStatusViewModel : public Component
{
public:
    void StartWaitAttack() { OnStartWaitAttack(); }
    void EndWaitAttack() { OnEndWaitAttack(); }
    Event<> OnStartWaitAttack;
    Event<> OnEndWaitAttack;

    float TargetTime = 0;    // time of day of the first wave
    int AnnouncedNight = -1; // the last one of which the player was told
};
} // namespace Game::Models
