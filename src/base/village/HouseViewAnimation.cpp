/*
 * Moves a part of a house between its hidden and its shown position, at once or as a tween. Both
 * ways go through Put, so a new move or placement ends the one before.
 */
#include "base/village/HouseViewAnimation.h"

#include "engine/tween/Tween.h"

namespace Game
{
REGISTER_TYPE(HouseViewAnimation)

Tween& HouseViewAnimation::PlayerShowAnimantion()
{
    return Move(_hidenPosition, _showedPosition, _showAniamtionDuration);
}

Tween& HouseViewAnimation::PlayerHideAnimation()
{
    return Move(_showedPosition, _hidenPosition, _hideAniamtionDuration);
}

void HouseViewAnimation::Put(const Vector3& position)
{
    // A tween that went on running would overwrite the position set below.
    if (_tween)
        _tween->Kill();
    _animatedTransform->SetLocalPosition(position);
}

Tween& HouseViewAnimation::Move(const Vector3& from, const Vector3& to, float seconds)
{
    // Starts at the given end, even if an earlier move was stopped halfway.
    Put(from);
    _tween = Tween::LocalMove(*_animatedTransform, to, seconds);
    return *_tween;
}

void HouseViewAnimation::Describe(Fields& fields)
{
    fields("animatedTransform", _animatedTransform);
    fields("hidenPosition", _hidenPosition);
    fields("showedPosition", _showedPosition);
    fields("showAniamtionDuration", _showAniamtionDuration);
    fields("hideAniamtionDuration", _hideAniamtionDuration);
}
} // namespace Game
