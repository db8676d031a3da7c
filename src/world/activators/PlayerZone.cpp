#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/SceneEvent.h"

namespace Game
{
// Calls the methods that designers bind to it whenever the player enters or leaves its trigger.
class PlayerZone : public Component
{
public:
    void OnTriggerEnter(Collider& other) override
    {
        if (IsPlayer(other))
            _onEnter();
    }
    void OnTriggerExit(Collider& other) override
    {
        if (IsPlayer(other))
            _onExit();
    }
    void Describe(Fields& fields) override
    {
        fields("_onEnter", _onEnter);
        fields("_onExit", _onExit);
    }

private:
    static bool IsPlayer(const Collider& other)
    {
        const auto target = other.GetComponent<Target>();
        return target && target->ID() == TargetID::Player;
    }

    SceneEvent _onEnter, _onExit;
};
REGISTER_TYPE(PlayerZone)
} // namespace Game
