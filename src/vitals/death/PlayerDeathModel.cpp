#include "vitals/death/PlayerDeathModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerDeathModel, Order::Model)

void PlayerDeathModel::Revival()
{
    OnPreRevival();
    OnRevival();
}

void PlayerDeathModel::PrelimRevival()
{
    OnPreRevival();
    OnRevivalPrelim();
}
} // namespace Game::Models
