#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/CharacterController.h"
#include "engine/time/Time.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
// The invisible walls below its object, at the end of a scene. It tells the player who runs into one that it goes no
// further; not again before he has left them alone for a while.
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
        constexpr double pause = 15; // seconds
        if (Time::Now() - std::exchange(_lastHit, Time::Now()) < pause)
            return;
        Core::Model<Models::SpesialMessagesModel>()->Hint(
            "warning", Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Text_NoFurther));
    }

    double _lastHit = -1e9;
};
REGISTER_TYPE(Boundary)
} // namespace Game
