#pragma once

#include "ui/views/ViewBase.h"

class Image;

namespace Game::Views
{
// The red flash round the edge of the screen when the player is hit.
class ReceiveDamageView : public ViewBase
{
public:
    const Color& ColorFrom() const { return _colorFrom; }
    const Color& ColorTo() const { return _colorTo; }
    float DurationIn() const { return _durationIn; }
    float DurationOut() const { return _durationOut; }

    // Flashes only on the side from which the hit comes: left is -x, from behind is -y. With (0, 0) on all.
    void SetSide(Vector2 side);

    // Fades even while time is stopped.
    Routine Fade(Color from, Color to, float time);
    Routine FadeTo(Color to, float time); // from the present colour

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    Vector2 _margin{0, 0}; // by which the frame is larger than the screen, at both ends together
    Ref<Image> _image;
    Color _colorFrom{0.7f, 0, 0, 0};
    Color _colorTo{0.7f, 0, 0, 0.4f};
    float _durationIn = 0.1f;
    float _durationOut = 0.4f;
};
} // namespace Game::Views
