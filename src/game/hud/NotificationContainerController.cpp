/*
 * Ties the notification container view to its config id and leaves all behaviour to the
 * AliveHudController base.
 */
#include "core/ids/ViewConfigID.h"
#include "ui/messages/NotificationViews.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
{
class NotificationContainerController
    : public AliveHudController<Views::NotificationContainerView, ViewConfigID::NotificationContainer>
{
};
REGISTER_TYPE(NotificationContainerController)
} // namespace Game::Controllers
