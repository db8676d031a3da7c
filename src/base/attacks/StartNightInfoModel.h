#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells other systems when nights start and end.
class StartNightInfoModel : public Component
{
public:
    float TimeShowEnd() const { return _timeShowEnd; } // hour of the morning after which the night's skeletons die
    void StartNight() { OnStartNight(); }
    void EndNight() { OnEndNight(); }
    Event<> OnStartNight;
    Event<> OnEndNight;
    void Describe(Fields& fields) override { fields("TimeShowEnd", _timeShowEnd); }

private:
    float _timeShowEnd = 7.5f;
};
} // namespace Game::Models
