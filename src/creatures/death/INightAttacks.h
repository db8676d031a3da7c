#pragma once

namespace Game
{
// Whoever sends skeletons by night tells when they come and go.
class INightAttacks
{
public:
    virtual ~INightAttacks() = default;
    virtual float FirstWaveHour() const = 0; // of the first schedule
    virtual float LastHour() const = 0;      // after it none should be left
};
} // namespace Game
