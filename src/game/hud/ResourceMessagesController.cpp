/*
 * Ties the resource messages view to its config id, with all behaviour inherited from
 * AliveHudController.
 */
#include "core/ids/ViewConfigID.h"
#include "ui/messages/ResourceMessageViews.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
{
class ResourceMessagesController
    : public AliveHudController<Views::ResourceMessagesView, ViewConfigID::ResourceMessages>
{
};
REGISTER_TYPE(ResourceMessagesController)
} // namespace Game::Controllers
