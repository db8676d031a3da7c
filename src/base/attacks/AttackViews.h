#pragma once

#include "ui/popups/PopupViews.h"

class Image;
class Label;
class Slider;

namespace Game::Views
{
// The panel of an attack: the health of the building that is attacked, the number of enemies left, and the time until
// the morning.
class ObjectiveAttackProcessView : public ViewBase
{
public:
    void SetShelterHPText(std::string_view text);
    void SetTimeText(std::string_view text);
    void SetZombiesAliveText(std::string_view text);
    void SetFillAmount(float amount);
    void SetSliderValue(float value);

    void PlayMoveFirst();  // to its usual place
    void PlayMoveSecond(); // below a notification, or another attack's panel
    void PlayMoveThird();  // below both
    void PlayStay();
    void PlayShow();
    void PlayHide();
    void Describe(Fields& fields) override;

private:
    Ref<Label> _shelterHPText, _timeText, _zombiesAliveText;
    Ref<Slider> _slider; // or none
    Ref<Image> _fillImage;
    Ref<Animator> _animator;
};

// Asks whether the player is ready for an attack.
class AttackWarningPopupView : public QuestionPopupView
{
};
} // namespace Game::Views
