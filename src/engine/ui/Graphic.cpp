/*
 * Keeps what drawn elements share: a colour, a tint that can fade, and the element's rectangle,
 * looked up once found. FadeTint notes the start, end and length of a fade and hands the graphic
 * to the Ui; AdvanceFade then moves the tint on until it returns false.
 */
#include "engine/ui/Graphic.h"

#include "engine/math/Math.h"

REGISTER_TYPE(Graphic)
REGISTER_TYPE(Mask)

RectTransform& Graphic::Rect() const
{
    if (!_rect)
        _rect = GetComponent<RectTransform>();
    return _rect ? *_rect : GetGameObject().AddComponent<RectTransform>();
}

void Graphic::Awake()
{
    Rect();
}

void Graphic::MarkLayout()
{
    if (IsActiveAndEnabled())
        Ui::MarkLayout(Rect());
}

void Graphic::FadeTint(const Color& tint, float seconds)
{
    _fadeFrom = _tint;
    _fadeTo = tint;
    _fadeTime = 0;
    _fadeLength = seconds;
    // Without a length the tint jumps at once. Should an earlier fade still be advanced,
    // AdvanceFade takes length 0 as a share of 1 and keeps this tint.
    if (seconds <= 0)
        _tint = tint;
    else if (!(_tint == tint))
        Ui::Current().AddFade(*this);
}

void Graphic::FadeAlpha(float alpha, float seconds)
{
    FadeTint({_tint.r, _tint.g, _tint.b, alpha}, seconds);
}

bool Graphic::AdvanceFade(float seconds)
{
    _fadeTime += seconds;
    const float share = _fadeLength > 0 ? std::min(_fadeTime / _fadeLength, 1.f) : 1;
    _tint = Math::Lerp(_fadeFrom, _fadeTo, share);
    return share < 1;
}

void Graphic::Describe(Fields& fields)
{
    fields("color", _color);
    fields("raycastTarget", _raycastTarget);
}

void Graphic::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetAlpha", &Graphic::SetAlpha);
    list("SetRaycastTarget", &Graphic::SetRaycastTarget);
}
