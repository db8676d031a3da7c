#include "core/Order.h"
#include "creatures/states/Movement.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"

namespace Game::AI
{
// Tells the animator how fast the creature gets on and turns, so that its feet stay where it sets them down, and its
// legs stand still whenever the creature does, whatever its mind wants. It has the last word, after the states.
class MoveSpeedAnimation : public Component
{
public:
    void OnEnable() override
    {
        _last = Place();
        _facing = Facing();
        speed = _turn = 0;
        const Ref<Transform> figure = _animator ? _animator->GetTransform().Find("Figure") : nullptr;
        _scale = figure ? figure->LossyScale().z : 1;
    }
    void Update() override
    {
        const float time = Time::DeltaTime();
        if (time <= 0)
            return;
        const Vector3 place = Place();
        const Vector3 way = place - std::exchange(_last, place);
        const float fullSpeed = _movement ? _movement->SpeedRun() : _fullSpeed;
        float now = std::hypot(way.x, way.z) / (time * fullSpeed);
        if (now > fastest)
            now = 0; // it was put elsewhere
        // Changes smoothly, as a body doesn't go from standing to running in one frame.
        const float change = 1 - std::exp(-time * 9);
        speed = Math::Lerp(speed, std::min(now, 1.0f), change);
        if (speed < 0.001f)
            speed = 0;
        _turn = Math::Lerp(_turn, Math::Clamp(Turned() / time, -fastestTurn, fastestTurn), change);
        if (std::abs(_turn) < 1)
            _turn = 0;
        _animator->SetFloat(AnimatorPropertyIdSpeedMove, speed);
        // The faster it walks, the less its legs show of a turn.
        const float ahead = speed * std::max(now, 1.0f) * fullSpeed / _scale;
        const float round = glm::radians(std::abs(_turn)) * Animator::FootRadius;
        const float share = round > 0 ? round / (round + ahead) : 0;
        _animator->SetFloat(turnId, Math::Clamp(_turn / fullTurn, -1, 1) * share);
        _animator->SetProgress(ahead, _turn);
    }
    void Describe(Fields& fields) override
    {
        fields("_navMeshAgent", _navMeshAgent);
        fields("_animator", _animator);
        fields("_movement", _movement);
        fields("_fullSpeed", _fullSpeed);
    }

private:
    static constexpr float fastest = 4;       // times its full speed: nobody goes as fast as that
    static constexpr float fullTurn = 60;     // degrees a second that are 1 for the animator
    static constexpr float fastestTurn = 720; // degrees a second; more is seen where it is put elsewhere
    Vector3 Place() const { return _navMeshAgent->GetTransform().Position(); }
    Quaternion Facing() const { return _navMeshAgent->GetTransform().Rotation(); }
    // Degrees since the last frame.
    float Turned()
    {
        const Quaternion now = Facing(), last = std::exchange(_facing, now);
        if (now == last)
            return 0;
        const Vector3 ahead = glm::inverse(last) * (now * Math::Forward);
        return glm::degrees(std::atan2(ahead.x, ahead.z));
    }

    inline static const AnimatorId AnimatorPropertyIdSpeedMove{"Speed"}, turnId{"Turn"};
    Ref<NavMeshAgent> _navMeshAgent;
    Ref<Animator> _animator;
    Ref<StateMachine::Movement> _movement; // gives the full speed, if there is one
    float _fullSpeed = 1;                  // metres a second that are 1 for the animator
    float speed = 0;
    float _turn = 0;  // degrees a second to the right
    float _scale = 1; // of the figure, whose steps are as long as it is large
    Vector3 _last;
    Quaternion _facing;
};
REGISTER_TYPE(MoveSpeedAnimation, Order::GameUpdate + 1)
} // namespace Game::AI
