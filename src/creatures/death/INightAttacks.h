#pragma once

namespace Game
{
// Implemented by the component that sends skeletons by night. Gives the hours of the attacks.
class INightAttacks
{
public:
    virtual ~INightAttacks() = default;
    virtual float FirstWaveHour() const = 0; // of the first schedule
    virtual float LastHour() const = 0;      // after this hour no skeleton should be left
};

// A creature that crumbles in the morning, unless StayByDay is called.
class INightCreature
{
public:
    virtual ~INightCreature() = default;
    virtual void StayByDay() = 0;
};
} // namespace Game
