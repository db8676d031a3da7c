#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How long messages about belongings are shown by views without animations. The game's own views have animations.
class ResourceMessagesViewModel : public Component
{
public:
    float TimeShowMessage() const { return _timeShowMessage; } // seconds
    int AcceleratedShowTimeAfterMessages() const { return _acceleratedShowTimeAfterMessages; }
    float MergedMessageShowTime() const { return static_cast<float>(_mergedMessageShowTime); } // seconds
    void Describe(Fields& fields) override;

private:
    float _timeShowMessage = 0;
    int _acceleratedShowTimeAfterMessages = 4;
    int _mergedMessageShowTime = 3;
};
} // namespace Game::Models
