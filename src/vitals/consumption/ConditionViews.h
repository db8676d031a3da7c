#pragma once

#include "ui/views/ViewBase.h"

class Image;

namespace Game::Views
{
// The icons of the conditions that weaken the player.
class ColdStatusView : public ViewBase
{
};
class ThirstStatusView : public ViewBase
{
};
class HungerStatusView : public ViewBase
{
};
class BleedingView : public ViewBase
{
};
class PoisoningView : public ViewBase
{
};

// Blood around the edge of the screen: the less health is left, the more blood.
class BloodEffectView : public ViewBase
{
public:
    void SetAlpha(float alpha);
    void Describe(Fields& fields) override { fields("_image", _image); }

private:
    Ref<Image> _image;
};
} // namespace Game::Views
