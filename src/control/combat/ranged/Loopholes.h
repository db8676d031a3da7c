#pragma once

#include "base/framework/Box.h"
#include "engine/scene/Component.h"

class Collider;

// Openings that let shots pass, from both sides, but nobody's body or blow: a window, the gaps of a barricade. To
// everything else the BoxCollider beside it is solid.
class Loopholes : public Component
{
public:
    // Whether a shot on this way flies through an opening of the thing, or past it.
    static bool LetPass(const Collider& thing, const Ray& shot);

    void Describe(Fields& fields) override { fields("_openings", _openings); }

private:
    std::vector<Box> _openings; // in the object's space; they reach through the whole collider
};
