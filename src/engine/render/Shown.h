#pragma once

#include "engine/scene/Component.h"

class Drawing;

namespace Render
{
struct World;
}

// The base of all components that are seen: shapes, lines, particles, lights. While it is switched on, Show is called
// for each picture, and only then: what it costs nobody pays without a window.
class Shown : public Component
{
public:
    virtual void Show(Drawing& drawing, Render::World& world) = 0; // adds what is seen of it

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Drawing;
    std::size_t _place = 0; // in the list of Drawing
};
