#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

// Turns its part of the figure to where `target` looks, which faces the figure, and adds the pose of the animation.
class AimRig : public Component
{
public:
    void OnEnable() override { _strength = 0; }
    void LateUpdate() override
    {
        constexpr float strengthPerSecond = 5;
        _strength = Math::MoveTowards(_strength, 1, strengthPerSecond * Time::DeltaTime());
        const Vector3 look = target->EulerAngles();
        const Quaternion wanted =
            Math::FromEuler(xOverride - look.x, look.y + yOverride, 0) * GetTransform().LocalRotation();
        GetTransform().SetRotation(Math::Slerp(GetTransform().Rotation(), wanted, _strength));
    }
    void Describe(Fields& fields) override
    {
        fields("target", target);
        fields("xOverride", xOverride);
        fields("yOverride", yOverride);
    }

private:
    Ref<Transform> target;
    float xOverride = 0, yOverride = 0; // degrees on top
    float _strength = 0;                // grows gradually, so that the part doesn't jerk into place
};
REGISTER_TYPE(AimRig, Order::CharacterAiming) // before components that follow the hands
