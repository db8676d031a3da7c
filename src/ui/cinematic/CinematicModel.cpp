/*
 * Stores the cinematic flag before raising its event, on every write, changed or not.
 */
#include "ui/cinematic/CinematicModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CinematicModel, Order::Model)

void CinematicModel::SetCinematicStarted(bool isStarted)
{
    _cinematicStarted = isStarted;
    OnCinematicActiveStateChanged();
}
} // namespace Game::Models
