#pragma once

#include "ui/views/ViewBase.h"

class Image;

namespace Game::Views
{
// The red flash over the screen when the player is hit.
class ReceiveDamageView : public ViewBase
{
public:
    const Color& ColorFrom() const { return _colorFrom; }
    const Color& ColorTo() const { return _colorTo; }
    float DurationIn() const { return _durationIn; }
    float DurationOut() const { return _durationOut; }

    // Fades even while time is stopped.
    Routine Fade(Color from, Color to, float time);
    Routine FadeTo(Color to, float time); // from the present colour

    void Describe(Fields& fields) override;

private:
    Ref<Image> _image;
    Color _colorFrom{0.7f, 0, 0, 0};
    Color _colorTo{0.7f, 0, 0, 0.4f};
    float _durationIn = 0.1f;
    float _durationOut = 0.4f;
};
} // namespace Game::Views
