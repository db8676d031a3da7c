/*
 * Polls the player's state and ends once death, cinematics and pursuit have all been absent for a
 * short rest.
 */
#include "creatures/enemies/QuietMomentModel.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Models
{
REGISTER_TYPE(QuietMomentModel, Order::Model)

Routine QuietMomentModel::Await()
{
    constexpr double patience = 20, rest = 1.5; // seconds
    const double begin = Time::Now();
    // Lies so far back that a first check which finds nothing ends the wait at once: at time 0 the
    // difference is already 100.
    double busyAt = -100; // when he last was
    const auto isBusy = [begin]
    {
        // Patience limits pursuit alone. After 20 seconds it no longer counts, so a lasting chase
        // delays the end to about 21.5 seconds, while death and cinematics count for as long as
        // they last.
        return Core::Model<PlayerHealthModel>()->IsDead() || Core::Model<CinematicModel>()->CinematicStarted() ||
               (Time::Now() - begin < patience &&
                IsPursued(*Core::Model<Sundrift::PlayerEventHandler>()->GetComponent<Target>()));
    };
    while (true)
    {
        if (isBusy())
            busyAt = Time::Now();
        if (Time::Now() - busyAt >= rest)
            co_return;
        co_await Seconds(0.1f);
    }
}
} // namespace Game::Models
