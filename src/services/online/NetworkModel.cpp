/*
 * Keeps the latest result of a check and reports it only if it differs from the one before.
 */
#include "services/online/NetworkModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(NetworkModel, Order::Model)

void NetworkModel::SetIsHasConnection(bool isHasConnection)
{
    if (isHasConnection == _isHasConnection)
        return;
    // Stored before the event, so that listeners already read the new state.
    _isHasConnection = isHasConnection;
    OnInternetConnectionStateChange();
}
} // namespace Game::Models
