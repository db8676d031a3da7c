/*
 * Moves one marker from target to target, and picks the nearest resource that is worth marking.
 * Show compares the target with the last one, so it can be called again and again: the same target
 * only moves the marker, another one replaces it.
 */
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
    // The old marker goes even if a new one follows, since the new one is shown afresh under the
    // same key.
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

Ref<MinebleElement> FindNearest(
    const Models::MinebleElementsModel& elements, OutLineMinableObjectID id, const Vector3& place, bool skipsDepleted)
{
    const auto* const found = elements.Find(id);
    const bool hasSea = Core::Model<Models::CoreEnvironmentModel>()->WaterActive;
    const float sea = Core::Model<Models::PlayerMovementModel>()->WaterOffset();
    const auto isOfNoUse = [&](const MinebleElement& element)
    {
        const auto& parts = element.MinableFractures();
        // Only the first part is judged. An element without parts, or whose first part is gone,
        // doesn't count as depleted.
        const bool isDepleted = !parts.empty() && parts.front() && parts.front()->ResourceValue() <= 0;
        // With the sea at 10, an element at 9.9 is skipped and one at exactly 10 is kept.
        return (skipsDepleted && isDepleted) || (hasSea && element.GetTransform().Position().y < sea);
    };
    // Calls the template from the header, not itself. A kind that isn't listed gives none.
    return found ? FindNearest(*found, place, isOfNoUse) : nullptr;
}
} // namespace Game
