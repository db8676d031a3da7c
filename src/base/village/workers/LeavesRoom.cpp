#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/time/Time.h"

namespace Game
{
// The figure of a neighbour. People here have no bodies that could shut the player in, so when their way leads through
// him, or he walks through them, the figure steps aside and lets him pass. Whoever sits stays on his bench, which has a
// body.
class LeavesRoom : public Component
{
public:
    void OnEnable() override { _wayBefore = Vector3(0); }
    void LateUpdate() override
    {
        constexpr float room = 0.75f, tall = 1.8f, returns = 1.5f; // metres, and metres a second
        const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
        const Vector3 apart = GetTransform().Parent()->Position() - player.Position();
        const Vector3 way = apart * Vector3(1, 0, 1);
        if (std::abs(apart.y) < tall && glm::length(way) < room && !IsSitting())
        {
            if (!std::exchange(_isInWay, true))
                ChooseSide(way, player);
            const float side = glm::dot(way, _side), past = glm::length(way - side * _side);
            _aside = std::sqrt(room * room - past * past) - side;
        }
        else
        {
            _isInWay = false;
            _aside = std::max(_aside - returns * Time::DeltaTime(), 0.0f);
        }
        _wayBefore = way;
        const Vector3 place = GetTransform().Parent()->Position() + _side * _aside;
        GetTransform().SetPosition({place.x, GetTransform().Position().y, place.z});
    }

private:
    bool IsSitting() const
    {
        const auto animator = GetComponent<Animator>();
        return animator && animator->GetCurrentState().IsName("Sit");
    }
    // Across the way on which they meet, on the side where he is already.
    void ChooseSide(const Vector3& way, const Transform& player)
    {
        const Vector3 step = way - _wayBefore;
        const float length = glm::length(step);
        const bool isWalking = length > 0.001f && length < 0.5f; // otherwise he has just appeared there
        _side = isWalking ? Vector3(step.z, 0, -step.x) / length : player.Right();
        if (glm::dot(way, _side) < 0)
            _side = -_side;
    }

    Vector3 _side{0}, _wayBefore{0};
    float _aside = 0; // metres
    bool _isInWay = false;
};
REGISTER_TYPE(LeavesRoom)
} // namespace Game
