#pragma once

#include "engine/scene/Component.h"

class Drawing;

namespace Render
{
struct World;
}

// The base of all visible components: shapes, lines, particles, lights. While it is enabled, Show is called for each
// picture, and only then; without a window it costs nothing.
class Shown : public Component
{
public:
    virtual void Show(Drawing& drawing, Render::World& world) = 0; // adds its visible parts

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Drawing;
    std::size_t _place = 0; // in the list of Drawing
};
