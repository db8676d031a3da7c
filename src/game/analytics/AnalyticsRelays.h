#pragma once

#include "control/player/PlayerLocation.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Reports the player's position every few minutes.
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

// Reports whether the player sped up the crafting of the lesson's pickaxe.
class TutorialCraftBoostAnaliticsModel : public Component
{
public:
    void SetItemCrafted(bool boostUsed) { OnItemCrafted(boostUsed); }
    Event<bool> OnItemCrafted;
};
} // namespace Game::Models
