#pragma once

#include "engine/scene/Component.h"

NAMED_ENUM(
    TargetID, None, Player,
    Main,     // the shelter
    Obstacle, // what stands in the way to it
    Enemy)    // a creature, which other attackers spare

namespace Game
{
// Marks what creatures can aim at, and tells what it is.
class Target : public Component
{
public:
    TargetID ID() const { return _targetID; }
    void Describe(Fields& fields) override { fields("_targetID", _targetID); }

private:
    TargetID _targetID = TargetID::None;
};
} // namespace Game
