#pragma once

#include "control/player/PlayerLocation.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells every few minutes where the player is.
class AnalyticsPlayerLocationModel : public Component
{
public:
    float SendEventIntervalTime() const { return sendEventIntervalTime; }
    void SendEvent(LocationId location) { OnSendPlayerLocationEvent(location); }
    Event<LocationId> OnSendPlayerLocationEvent;
    void Describe(Fields& fields) override { fields("sendEventIntervalTime", sendEventIntervalTime); }

private:
    float sendEventIntervalTime = 180; // seconds
};

// Tells whether the player made the lesson's pickaxe faster.
class TutorialCraftBoostAnaliticsModel : public Component
{
public:
    void SetItemCrafted(bool boostUsed) { OnItemCrafted(boostUsed); }
    Event<bool> OnItemCrafted;
};
} // namespace Game::Models
