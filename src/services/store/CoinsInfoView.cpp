/*
 * Draws the two counters and plays the pulse of the coin. A rise in coins sets the remaining pulse
 * time to its full length, and Update counts it down, taking the glow and the size of the icon
 * from a curve.
 */
#include "services/store/CoinsInfoView.h"

#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(CoinsInfoView)

void CoinsInfoView::SetDisplayedCoinsValue(int coins)
{
    _coinsValue->SetText(std::to_string(coins));
    // The exchange stores the new value and yields the old one: 50 to 80 pulses, 80 to 30 doesn't.
    // The stored value begins at 0, so the first positive amount pulses too.
    if (coins > std::exchange(_displayedCoins, coins))
        AnimateIncrement();
}

void CoinsInfoView::SetTextCitizensValue(std::string_view text)
{
    _citizensValue->SetText(text);
}

void CoinsInfoView::SetCitizensActive(bool isActive)
{
    constexpr float room = 152; // the width of the citizens' part
    GameObject& citizens = _citizensValue->GetGameObject();
    // The panel's width is changed by a difference, so without this test a repeated call would
    // widen or narrow it again.
    if (citizens.IsActiveSelf() == isActive)
        return;
    citizens.SetActive(isActive);
    const auto panel = GetComponent<RectTransform>();
    panel->SetSizeDelta(panel->SizeDelta() + Vector2(isActive ? room : -room, 0));
}

void CoinsInfoView::Start()
{
    _initialScale = _iconGlowGroup->LocalScale();
}

void CoinsInfoView::Update()
{
    if (_pulseTime <= 0)
        return;
    _pulseTime = std::max(_pulseTime - Time::SmoothDeltaTime(), 0.0f);
    // With 0.2 of 0.5 seconds left the curve is read at 0.6. A curve value of 1 scales the icon to
    // 1.2 times its initial size, which is kept apart so that frames don't multiply up.
    const float pulse = _pulseAnimation.Evaluate(1 - _pulseTime / _pulseAnimationDuration);
    _glowImage->SetAlpha(pulse);
    _iconGlowGroup->SetLocalScale(_initialScale * (1 + 0.2f * pulse));
}

void CoinsInfoView::Describe(Fields& fields)
{
    fields("_coinsValue", _coinsValue);
    fields("_citizensValue", _citizensValue);
    fields("_pulseAnimation", _pulseAnimation);
    fields("_pulseAnimationDuration", _pulseAnimationDuration);
    fields("_glowImage", _glowImage);
    fields("_iconGlowGroup", _iconGlowGroup);
}

void CoinsInfoView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionAddCoins", &CoinsInfoView::OnAddCoins);
}
} // namespace Game::Views
