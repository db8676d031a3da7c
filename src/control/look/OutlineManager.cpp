/*
 * Keeps an entry for each registered target, with its renderers and their outlines, and switches
 * these outlines on and off. SetOutline hides the previous target, registers the new one if need
 * be, and then enables what the main camera sees. A target's event leads to UpdateRendererList,
 * which drops the entry and builds it anew.
 */
#include "control/look/OutlineManager.h"

#include "engine/camera/Camera.h"
#include "engine/render/Outline.h"

REGISTER_TYPE(OutlineManager)

OutlineManager::Registered* OutlineManager::Find(const Ref<IOutlineTarget>& target)
{
    // The result points into _registered, so it holds only until an entry is added or erased. A
    // null target gives null.
    const auto found = std::ranges::find(_registered, target, &Registered::target);
    return target && found != _registered.end() ? &*found : nullptr;
}

namespace
{
// The object may have outlines of derived types, too, which belong to other code.
Ref<Outline> FindOwn(const Renderer& renderer)
{
    for (const Ref<Outline>& outline : renderer.GetGameObject().GetComponents<Outline>())
        if (typeid(*outline) == typeid(Outline))
            return outline;
    return {};
}
} // namespace

void OutlineManager::RegisterObject(Ref<IOutlineTarget> target)
{
    if (Find(target))
        return;
    std::erase_if(_registered, [](const Registered& entry) { return !entry.target; }); // the target is gone
    std::vector<OutlinedRenderer> renderers;
    for (const Ref<Renderer>& renderer : target->GetRenderers())
    {
        if (!renderer)
            continue;
        // An outline left from an earlier registration is used again, so that registering anew
        // doesn't pile up components.
        Ref<Outline> outline = FindOwn(*renderer);
        if (!outline)
            outline = renderer->GetGameObject().AddComponent<Outline>();
        outline->color = target->GetColor();
        outline->SetEnabled(false);
        renderers.push_back({renderer, outline});
    }
    _registered.push_back({target, std::move(renderers)});
    target->OnUpdateRendererList.Add(this, &OutlineManager::UpdateRendererList);
}

void OutlineManager::UnRegisterObject(Ref<IOutlineTarget> target)
{
    if (!Find(target))
        return;
    target->OnUpdateRendererList.Remove(this, &OutlineManager::UpdateRendererList);
    std::erase_if(_registered, [&](const Registered& entry) { return entry.target == target; });
}

void OutlineManager::UpdateRendererList(Ref<IOutlineTarget> target)
{
    // RegisterObject ignores a target that it already knows, so the old entry has to go first.
    UnRegisterObject(target);
    RegisterObject(target);
}

void OutlineManager::Hide(const Ref<IOutlineTarget>& target)
{
    const Registered* const entry = Find(target);
    if (!entry)
        return;
    for (const OutlinedRenderer& outlined : entry->renderers)
    {
        if (!outlined.outline)
        {
            UpdateRendererList(target); // its outlines are made anew, switched off
            // The loop can't go on, since the entry that it runs over has just been erased.
            return;
        }
        outlined.outline->SetEnabled(false);
    }
}

void OutlineManager::SetOutline(const Ref<IOutlineTarget>& target)
{
    if (target != _wasTarget)
        Hide(_wasTarget);
    _wasTarget = target;
    if (!target)
        return;
    RegisterObject(target);
    const Ref<Camera> camera = Camera::Main();
    // RegisterObject has made sure that there is an entry, so Find isn't null here. Without a
    // camera or a renderer to test, the outline is shown.
    for (const auto& [renderer, outline] : Find(target)->renderers)
        if (outline)
            outline->SetEnabled(!renderer || !camera || camera->Sees(renderer->GetBounds()));
}
