/*
 * Makes and colours the previews of things. A copy is stripped to its renderers and one known
 * component, and its renderers can then be tinted or given an outline that tells whether the thing
 * fits.
 */
#include "base/framework/Look.h"

#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"

GameObject& MakeLook(const Ref<Component>& known, const Ref<Transform>& parent)
{
    // The copy stays inactive until the other components are gone, because activating it earlier
    // would wake them.
    GameObject& look = InstantiateInactive(known->GetGameObject(), parent);
    std::vector<Ref<Component>> others;
    look.ForEachComponent(
        true,
        [&](Component& component)
        {
            // Renderers of every derived kind stay, but the known component is matched by its
            // exact type. The rest is gathered first and destroyed after the loop, so that the
            // walk over the components isn't disturbed.
            if (!dynamic_cast<Renderer*>(&component) && typeid(component) != typeid(*known))
                others.emplace_back(component);
            return true;
        });
    for (const Ref<Component>& other : others)
        DestroyNow(other);
    look.SetActive(true);
    return look;
}

Ref<Material> LookMaterial()
{
    return Assets::Current().Find<Material>("Look");
}

void Tint(const std::vector<Ref<Renderer>>& renderers, const Color& color)
{
    for (const Ref<Renderer>& renderer : renderers)
        for (const Ref<Material>& material : renderer->OwnMaterials())
            if (material)
                material->color = color;
}

// Call this before SetFits, which colours just the outlines made here.
void PreviewRim::Begin(const std::vector<Ref<Renderer>>& preview, bool showsBody)
{
    _outlines.clear();
    for (const Ref<Renderer>& renderer : preview)
    {
        Outline& outline = renderer->GetGameObject().AddComponent<Outline>();
        outline.isOnTop = true;
        outline.showsBody = showsBody;
        _outlines.push_back(outline);
    }
}

void PreviewRim::SetFits(bool fits)
{
    constexpr int green = 2, red = 3;
    for (const Ref<Outline>& outline : _outlines)
        outline->color = fits ? green : red;
}
