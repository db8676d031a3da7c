#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells others how far the player has got in the story, by named events.
class QuestsLifecycleModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(
        QuestEvent, WaterfallAvaliable = 10, ChurchKeyAqquired = 20, NoUpgradesLeft = 30, AfterScrollPickup = 40,
        AfterWolfJump = 50)

    // While there is no story, it holds nobody back from the waterfall.
    bool EventOccured(QuestEvent event) const { return event == QuestEvent::WaterfallAvaliable; }
};
} // namespace Game::Models
