#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/render/Shown.h"

// The sun, or a lamp. The sun shines along its object's forward direction, a lamp all round.
class Light : public Shown
{
public:
    NAMED_ENUM_IN_CLASS(Kind, Sun, Lamp)

    Kind kind = Kind::Lamp;
    Color color{1, 0.93f, 0.78f, 1};
    float intensity = 1;
    float range = 10;
    float halo = 0; // the size of the glow seen around a lamp

    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;
};
