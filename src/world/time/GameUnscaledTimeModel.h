#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// The time for things that go on while the game stands still. A long frame counts only in part.
class GameUnscaledTimeModel : public Component
{
public:
    float DeltaTime() const;
    float MaxDeltaTime() const { return _maxDeltaTime; }
    void Describe(Fields& fields) override { fields("maxDeltaTime", _maxDeltaTime); }

private:
    float _maxDeltaTime = 1;
};
} // namespace Game::Models
