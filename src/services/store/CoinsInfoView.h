#pragma once

#include "engine/math/Curve.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// The HUD's counters for coins, with a button to the store, and for citizens. The coin pulses when coins are added.
class CoinsInfoView : public ViewBase
{
public:
    Event<> OnAddCoins;

    int DisplayedCoinsValue() const { return _displayedCoins; }
    void SetDisplayedCoinsValue(int coins);
    void SetTextCitizensValue(std::string_view text);
    void SetCitizensActive(bool isActive);
    void AnimateIncrement() { _pulseTime = _pulseAnimationDuration; }

    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _coinsValue;
    Ref<Label> _citizensValue;
    Curve _pulseAnimation;
    float _pulseAnimationDuration = 0.5f;
    Ref<Image> _glowImage;
    Ref<Transform> _iconGlowGroup;

    int _displayedCoins = 0;
    float _pulseTime = 0; // remaining seconds
    Vector3 _initialScale{1, 1, 1};
};
} // namespace Game::Views
