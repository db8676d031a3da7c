/*
 * Holds a marker in TokensModel for as long as the component is enabled. OnEnable makes a fresh
 * key, shows the marker and, for a target that moves, starts a routine that passes its position on
 * each frame; OnDisable stops the routine and hides the marker under the same key.
 */
#include "world/markers/TokenTarget.h"

#include "core/ModelsSystem.h"
#include "core/update/CoroutineModel.h"
#include "engine/scene/Transform.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/markers/TokensModel.h"

namespace Game
{
using Models::TokensModel;

REGISTER_TYPE(TokenTarget)

void TokenTarget::OnEnable()
{
    // Shared by all targets and never set back, so that two of them don't get the same key:
    // ShowToken would turn the second away.
    static int tockenCounter = 1;
    tockenID = "Token" + std::to_string(tockenCounter++);
    const auto death = Core::Model<Models::PlayerDeathModel>();
    Listen(death->OnRevival, &TokenTarget::OnPlayerRevival);
    Listen(death->OnRevivalPrelim, &TokenTarget::OnPlayerRevival);
    Show();
    if (Repaint)
        corutineID = Core::Model<Models::CoroutineModel>()->InitCoroutine(Follow());
}

void TokenTarget::OnDisable()
{
    const auto routines = Core::Model<Models::CoroutineModel>();
    if (!routines) // there is none when the game closes
        return;
    // The id is 0 if no routine was started, and is set back to 0 so that an old one isn't used
    // again.
    routines->BreakeCoroutine(std::exchange(corutineID, 0));
    Hide();
}

void TokenTarget::Show()
{
    Core::Model<TokensModel>()->ShowToken(
        tockenID, TokenConfigId, Position(), GetGameObject().GetComponentInParent<ISideTask>());
}

void TokenTarget::Hide()
{
    Core::Model<TokensModel>()->HideToken(tockenID);
}

Vector3 TokenTarget::Position() const
{
    return (itself || !target ? GetTransform() : *target).Position();
}

void TokenTarget::OnPlayerRevival()
{
    // Must come first, as ShowToken ignores a key that is still shown.
    Hide();
    Show();
}

Routine TokenTarget::Follow()
{
    for (;;)
    {
        // Waits first, since Show has just given the present position.
        co_await NextFrame();
        Core::Model<TokensModel>()->UpdateToken(tockenID, Position());
    }
}

void TokenTarget::Describe(Fields& fields)
{
    fields("tokenConfigId", TokenConfigId);
    fields("repaint", Repaint);
    fields("itself", itself);
    fields("target", target);
}
} // namespace Game
