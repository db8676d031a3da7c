#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How long news about belongings stand, for views without animations. Those of today take their times from theirs.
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
