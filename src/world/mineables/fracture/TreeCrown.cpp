#include "engine/math/Math.h"
#include "world/mineables/fracture/FracturePieceBehaviour.h"

namespace Game
{
// The upper part of a tree. No single blow breaks it off. In the end it tips over about the foot of the tree, away from
// the player. Physics alone would let it roll anywhere, even over the player.
class TreeCrown : public FracturePieceBehaviour
{
public:
    bool Raycast(const Ray&, RaycastHit&) const override { return false; }

    void Break(const Ray& ray) override
    {
        _hinge = Math::Normalize(glm::cross(Math::Up, ray.direction));
        _rotation = GetTransform().Rotation();
        FracturePieceBehaviour::Break(ray);
    }

    void Update() override
    {
        FracturePieceBehaviour::Update();
        if (State() != State::BrokenSimulating)
            return;
        static constexpr float seconds = 1.4f, degrees = 84;
        const float progress = std::min(StateTime() / seconds, 1.0f);
        const Quaternion turn = Math::AngleAxis(degrees * progress * progress * progress, _hinge);
        const Vector3 foot = GetTransform().Parent()->Position();
        GetTransform().SetPositionAndRotation(foot + turn * (StateStartPosition() - foot), turn * _rotation);
    }

private:
    Vector3 _hinge;
    Quaternion _rotation;
};
REGISTER_TYPE(TreeCrown)
} // namespace Game
