/*
 * Blends the colour of an image from one value to another over time, as a coroutine that takes one
 * step per frame.
 */
#include "vitals/status/ReceiveDamageView.h"

#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"

namespace Game::Views
{
REGISTER_TYPE(ReceiveDamageView)

Routine ReceiveDamageView::Fade(Color from, Color to, float time)
{
    // A time of zero skips the loop, so the division below never has a zero divisor.
    for (float elapsed = 0; elapsed < time; elapsed += Time::UnscaledDeltaTime())
    {
        _image->SetColor(Math::Lerp(from, to, elapsed / time));
        co_await NextFrame();
    }
}

Routine ReceiveDamageView::FadeTo(Color to, float time)
{
    return Fade(_image->GetColor(), to, time);
}

void ReceiveDamageView::Describe(Fields& fields)
{
    fields("_image", _image);
    fields("_colorFrom", _colorFrom);
    fields("_colorTo", _colorTo);
    fields("_durationIn", _durationIn);
    fields("_durationOut", _durationOut);
}
} // namespace Game::Views
