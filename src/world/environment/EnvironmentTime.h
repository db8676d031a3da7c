#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Which part of the day it is around the player. The sky is dark from 20 to 5 o'clock; people get up at 8.
class EnvironmentTimeModel : public Component
{
public:
    Event<> OnDayTimeChanged;
    bool IsDayTime() const { return isDayTime; } // for people, and for the sounds of the island
    bool IsNight() const;                        // for creatures and lamps: the sky is dark
    void SetDay(bool isDay);
    // In other scenes the sun stands still.
    bool PassesIn(EnvironmentSceneID scene) const;
    void Describe(Fields& fields) override;

private:
    bool isDayTime = false;
    std::vector<EnvironmentSceneID> _scenesWithTime;
};
} // namespace Game::Models
