#pragma once

#include "engine/math/Easing.h"
#include "engine/scene/Component.h"

class CanvasGroup;
class Tween;

namespace Game::Views
{
// Makes its object grow and fade in each time it is shown, also while the game's time stands still. Windows and popups
// have one on their root.
class OpenAnimation : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Routine Open();

    float _startScale = 0.8f;
    float _startAlpha = 0.8f;
    float _aniamtionDuration = 0.3f; // seconds
    Ease _easeType = Ease::InOutCubic;
    float _originalScale = 1;
    Ref<CanvasGroup> _group;
    Ref<Tween> _scaling, _fading;
};
} // namespace Game::Views
