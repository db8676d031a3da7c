#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/CharacterController.h"
#include "engine/time/Time.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
// The invisible walls below its object, at the end of a scene. They tell the player that it goes no further, as long as
// he runs or swims against one.
class Boundary : public Component
{
public:
    void OnEnable() override
    {
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        if (const auto body = player ? player->GetComponent<CharacterController>() : nullptr)
            Listen(body->OnControllerHit, &Boundary::OnHit);
    }

private:
    void OnHit(const ControllerHit& hit)
    {
        if (!hit.collider->GetTransform().IsChildOf(GetTransform()))
            return;
        constexpr double pause = 0.5; // seconds
        if (Time::Now() - _toldAt < pause)
            return;
        _toldAt = Time::Now();
        Core::Model<Models::SpesialMessagesModel>()->Refuse("warning", LocalizationKeyID::Text_NoFurther);
    }

    double _toldAt = -1e9;
};
REGISTER_TYPE(Boundary)
} // namespace Game
