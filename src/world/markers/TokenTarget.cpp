#include "world/markers/TokenTarget.h"

#include "core/ModelsSystem.h"
#include "core/update/CoroutineModel.h"
#include "engine/scene/Transform.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/markers/TokensModel.h"

namespace Game
{
using Core::ModelsSystem;
using Models::TokensModel;

REGISTER_TYPE(TokenTarget)

void TokenTarget::OnEnable()
{
    static int tockenCounter = 1;
    tockenID = "Token" + std::to_string(tockenCounter++);
    const auto death = ModelsSystem::Instance()->Get<Models::PlayerDeathModel>();
    Listen(death->OnRevival, &TokenTarget::OnPlayerRevival);
    Listen(death->OnRevivalPrelim, &TokenTarget::OnPlayerRevival);
    Show();
    if (Repaint)
        corutineID = ModelsSystem::Instance()->Get<Models::CoroutineModel>()->InitCoroutine(Follow());
}

void TokenTarget::OnDisable()
{
    const auto models = ModelsSystem::Instance();
    if (!models) // all ends
        return;
    models->Get<Models::CoroutineModel>()->BreakeCoroutine(std::exchange(corutineID, 0));
    Hide();
}

void TokenTarget::Show()
{
    ModelsSystem::Instance()->Get<TokensModel>()->ShowToken(tockenID, TokenConfigId, Position());
}

void TokenTarget::Hide()
{
    ModelsSystem::Instance()->Get<TokensModel>()->HideToken(tockenID);
}

Vector3 TokenTarget::Position() const
{
    return (itself || !target ? GetTransform() : *target).Position();
}

void TokenTarget::OnPlayerRevival()
{
    Hide();
    Show();
}

Routine TokenTarget::Follow()
{
    for (;;)
    {
        co_await NextFrame();
        ModelsSystem::Instance()->Get<TokensModel>()->UpdateToken(tockenID, Position());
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
