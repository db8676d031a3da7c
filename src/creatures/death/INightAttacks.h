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

// Who crumbles in the morning, unless he is told that he may stay.
class INightCreature
{
public:
    virtual ~INightCreature() = default;
    virtual void StayByDay() = 0;
};
} // namespace Game
