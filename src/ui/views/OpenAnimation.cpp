/*
 * Plays the opening each time the component is enabled. Awake records the resting scale, OnEnable
 * ends what an earlier opening left running, and Open sets the start values and then tweens back
 * to the recorded scale and full alpha.
 */
#include "ui/views/OpenAnimation.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace Game::Views
{
REGISTER_TYPE(OpenAnimation)

void OpenAnimation::Awake()
{
    // Only x is kept and used for the whole vector, so the object's scale has to be uniform.
    _originalScale = GetTransform().LocalScale().x;
    if (!_group)
        _group = GetComponent<CanvasGroup>();
}

void OpenAnimation::OnEnable()
{
    // A waiting routine or a running tween of the last opening would write the same scale and
    // alpha as the new one.
    StopAllRoutines();
    for (const Ref<Tween>& tween : {_scaling, _fading})
        if (tween)
            tween->Kill();
    StartRoutine(Open());
}

Routine OpenAnimation::Open()
{
    GetTransform().SetLocalScale(Vector3(_originalScale * _startScale));
    _group->SetAlpha(_startAlpha);
    co_await EndOfFrame();
    _scaling =
        Tween::Scale(GetTransform(), Vector3(_originalScale), _aniamtionDuration).SetEase(_easeType).SetUnscaled();
    _fading = Tween::To(*_group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, _aniamtionDuration)
                  .SetEase(_easeType)
                  .SetUnscaled();
}

void OpenAnimation::Describe(Fields& fields)
{
    fields("startScale", _startScale);
    fields("startAlpha", _startAlpha);
    fields("aniamtionDuration", _aniamtionDuration);
    fields("easeType", _easeType);
    fields("group", _group);
}
} // namespace Game::Views
