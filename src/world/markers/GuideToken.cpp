#include "world/markers/GuideToken.h"

#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game
{
void GuideToken::Show(const Ref<Component>& target)
{
    const auto tokens = Core::Model<Models::TokensModel>();
    const bool isAnother = target.Identity() != _currentTokenTarget.Identity(); // a destroyed one compares as none
    _currentTokenTarget = target;
    if (isAnother)
        tokens->HideToken(_tockenID);
    if (!target)
        return;
    const Vector3 place = target->GetTransform().Position() + Vector3(0, _height, 0);
    if (isAnother)
        tokens->ShowToken(_tockenID, _tokenConfigId, place);
    else
        tokens->UpdateToken(_tockenID, place);
}

void GuideToken::SetWords(std::string_view words) const
{
    Core::Model<Models::TokensModel>()->SetWords(_tockenID, words);
}

Ref<MinebleElement> FindNearest(
    const Models::MinebleElementsModel& elements, OutLineMinableObjectID id, const Vector3& place, bool skipsDepleted)
{
    const auto* const found = elements.Find(id);
    if (!found)
        return {};
    const auto isUsedUp = [&](const MinebleElement& element)
    {
        const auto& parts = element.MinableFractures();
        return skipsDepleted && !parts.empty() && parts.front() && parts.front()->ResourceValue() <= 0;
    };
    const auto isInSea =
        [hasSea = Core::Model<Models::CoreEnvironmentModel>()->WaterActive,
         sea = Core::Model<Models::PlayerMovementModel>()->WaterOffset()](const MinebleElement& element)
    { return hasSea && element.GetTransform().Position().y < sea; };
    const auto dry = FindNearest(
        *found, place, [&](const MinebleElement& element) { return isUsedUp(element) || isInSea(element); });
    return dry ? dry : FindNearest(*found, place, isUsedUp);
}
} // namespace Game
