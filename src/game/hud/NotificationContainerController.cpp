#include "ui/messages/NotificationViews.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
