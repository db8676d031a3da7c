#include "tutorial/Marking.h"

#include "world/markers/TokenTarget.h"
#include "world/mineables/MinebleElementsModel.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game::Tutorial
{
REGISTER_TYPE(GuideOutline)

void GiveMarker(GameObject& object, int tokenConfigId)
{
    const auto found = object.GetComponent<TokenTarget>();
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

void ResourceOutline::Show(const Ref<MinebleElement>& resource)
{
    if (resource.Identity() == _resource.Identity())
        return;
    for (const Ref<Outline>& outline : std::exchange(_outlines, {}))
        if (outline)
            Destroy(*outline);
    _resource = resource;
    if (!resource || resource->MinableFractures().empty() || !resource->MinableFractures().front())
        return;
    // If there are several renderers, the first shows the whole resource, and the others its pieces.
    std::vector<Ref<Renderer>> renderers = resource->MinableFractures().front()->GetRenderers();
    if (renderers.size() > 2)
        renderers.erase(renderers.begin());
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer)
        {
            _outlines.emplace_back(renderer->GetGameObject().AddComponent<GuideOutline>());
            _outlines.back()->color = guideColor;
        }
}
} // namespace Game::Tutorial
