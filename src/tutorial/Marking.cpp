/*
 * Turns an object's TokenTarget marker on and off, keeping the component when it is off so that
 * GiveMarker can reuse it.
 */
#include "tutorial/Marking.h"

#include "world/markers/TokenTarget.h"

namespace Game::Tutorial
{
void GiveMarker(GameObject& object, int tokenConfigId)
{
    const auto found = object.GetComponent<TokenTarget>();
    // An enabled marker keeps its old TokenConfigId, even if a different one is asked for.
    if (found && found->IsEnabled())
        return;
    TokenTarget& marker = found ? *found : object.AddComponent<TokenTarget>();
    marker.SetEnabled(false); // so that the new settings apply when it is enabled
    marker.Repaint = true;
    marker.TokenConfigId = tokenConfigId;
    marker.SetEnabled(true);
}

void RemoveMarker(GameObject& object)
{
    if (const auto marker = object.GetComponent<TokenTarget>())
        marker->SetEnabled(false);
}
} // namespace Game::Tutorial
