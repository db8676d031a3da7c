#include "core/ids/ViewConfigID.h"
#include "ui/hud/AliveHudController.h"
#include "ui/messages/ResourceMessageViews.h"

namespace Game::Controllers
{
class ResourceMessagesController
    : public AliveHudController<Views::ResourceMessagesView, ViewConfigID::ResourceMessages>
{
};
REGISTER_TYPE(ResourceMessagesController)
} // namespace Game::Controllers
