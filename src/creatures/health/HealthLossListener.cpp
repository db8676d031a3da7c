#include "creatures/health/EnemyHealthModel.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Time.h"

namespace Game
{
// Lets designers bind calls to each loss of health of its creature. The health of a house around it doesn't count.
class HealthLossListener : public Component
{
public:
    void OnEnable() override
    {
        _health = GetGameObject().GetComponentInParent<Models::EnemyHealthModel>();
        if (!_health)
            return; // it has no creature that could be hurt
        _last = _health->Health();
        _bornAt = Time::Now();
        Listen(_health->OnChangeHealth, &HealthLossListener::OnChangeHealth);
    }
    void Describe(Fields& fields) override { fields("_onLoss", _onLoss); }

private:
    void OnChangeHealth()
    {
        const bool isLess = _health->Health() < std::exchange(_last, _health->Health());
        if (isLess && Time::Now() != _bornAt) // some creatures appear hurt
            _onLoss();
    }

    SceneEvent _onLoss;
    Ref<Models::EnemyHealthModel> _health;
    float _last = 0;
    double _bornAt = 0;
};
REGISTER_TYPE(HealthLossListener)
} // namespace Game
