#include "tutorial/Marking.h"

#include "world/markers/TokenTarget.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game::Tutorial
{
void GiveMarker(GameObject& object, int tokenConfigId)
{
    const auto found = object.GetComponent<TokenTarget>();
    if (found && found->IsEnabled())
        return;
    TokenTarget& marker = found ? *found : object.AddComponent<TokenTarget>();
    marker.SetEnabled(false); // it is shown as it is when it is enabled
    marker.Repaint = true;
    marker.TokenConfigId = tokenConfigId;
    marker.SetEnabled(true);
}

void RemoveMarker(GameObject& object)
{
    if (const auto marker = object.GetComponent<TokenTarget>())
        marker->SetEnabled(false);
}

Ref<MinebleElement> FindNearest(
    const Models::MinebleElementsModel& elements, OutLineMinableObjectID id, const Vector3& place, bool skipsDepleted)
{
    const auto* const found = elements.Find(id);
    return found
               ? FindNearest(
                     *found, place,
                     [&](const MinebleElement& element)
                     {
                         const auto& parts = element.MinableFractures();
                         return skipsDepleted && !parts.empty() && parts.front() && parts.front()->ResourceValue() <= 0;
                     })
               : nullptr;
}
} // namespace Game::Tutorial
