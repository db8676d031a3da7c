#include "control/combat/SparedWall.h"

#include "control/input/PressDispatcher.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"

bool IsBattered(const GameObject& thing)
{
    const Ref<IHealth> health = Game::IsBuilt(thing) ? thing.GetComponentInParent<IHealth>() : nullptr;
    return health && health->Health() < health->HealthMax();
}

bool SparedWall::Warn(const Ref<GameObject>& wall)
{
    constexpr double readable = 3, recent = 10; // seconds since a warning
    constexpr int enough = 2;
    const int press = Core::Model<Game::Models::PressDispatcher>()->PressCount();
    const double since = Time::Now() - _warnedAt;
    if (std::exchange(_wall, wall) != wall || since > recent)
        _warnings = 0;
    if (std::exchange(_warnedPress, press) != press || since >= readable)
    {
        ++_warnings;
        _warnedAt = Time::Now();
    }
    return _warnings <= enough;
}
