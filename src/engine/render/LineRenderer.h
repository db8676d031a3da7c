#pragma once

#include "engine/render/Renderer.h"

// A line through some points: a fishing line, a rope, the path of an arrow.
class LineRenderer : public Renderer
{
public:
    std::vector<Vector3> points;
    bool usesWorldSpace = true;
    bool isLoop = false;
    float width = 2; // pixels

    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;
};
