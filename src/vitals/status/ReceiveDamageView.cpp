#include "vitals/status/ReceiveDamageView.h"

#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace Game::Views
{
REGISTER_TYPE(ReceiveDamageView)

void ReceiveDamageView::Awake()
{
    _margin = _image->GetComponent<RectTransform>()->SizeDelta();
}

void ReceiveDamageView::SetSide(Vector2 side)
{
    constexpr float outside = 200; // pixels by which the other edges leave the screen
    const float most = std::max(std::abs(side.x), std::abs(side.y));
    RectTransform& frame = *_image->GetComponent<RectTransform>();
    frame.SetSizeDelta(_margin + (most > 0 ? Vector2(2 * outside) : Vector2()));
    frame.SetAnchoredPosition(most > 0 ? side * (-outside / most) : Vector2());
}

Routine ReceiveDamageView::Fade(Color from, Color to, float time)
{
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
