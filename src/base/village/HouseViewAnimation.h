#pragma once

#include "engine/scene/Component.h"

class Tween;

namespace Game
{
// Lets a part of a house rise from the ground and sink again.
class HouseViewAnimation : public Component
{
public:
    // Callers can wait for the end of the tween.
    Tween& PlayerShowAnimantion();
    Tween& PlayerHideAnimation();
    void SetShowedPosition() { Put(_showedPosition); }
    void SetHidenPosition() { Put(_hidenPosition); }
    void Describe(Fields& fields) override;

private:
    void Put(const Vector3& position);
    Tween& Move(const Vector3& from, const Vector3& to, float seconds);

    Ref<Transform> _animatedTransform;
    Vector3 _hidenPosition{};
    Vector3 _showedPosition{};
    float _showAniamtionDuration = 1;
    float _hideAniamtionDuration = 1;
    Ref<Tween> _tween;
};
} // namespace Game
