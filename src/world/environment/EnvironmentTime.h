#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether it is day around the player.
class EnvironmentTimeModel : public Component
{
public:
    Event<> OnDayTimeChanged;
    bool IsDayTime() const { return isDayTime; }
    void SetDay(bool isDay);
    // In other scenes the sun stands still.
    bool PassesIn(EnvironmentSceneID scene) const;
    void Describe(Fields& fields) override;

private:
    bool isDayTime = false;
    std::vector<EnvironmentSceneID> _scenesWithTime;
};
} // namespace Game::Models
