#pragma once

#include "engine/render/Renderer.h"

// A coloured rim around the renderers of its object, which shows that the player can use it.
class Outline : public Component
{
public:
    // An index into the colours of Drawing.
    int color = 0;
    bool isOnTop = false;   // also shows where something other than the ground hides it
    bool showsBody = false; // and its tinted body, within the rim

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("color", color); }
};
