/*
 * Gathers the renderers that make up a thing's look, and the box around them. Both functions take
 * any component of the thing, and SeenBounds turns to SeenParts only if there is no solid collider
 * to go by.
 */
#include "control/look/SeenParts.h"

#include "base/village/workers/NPCTask.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

namespace Game
{
std::vector<Ref<Renderer>> SeenParts(const Component& thing)
{
    const auto body = thing.GetComponent<Collider>();
    const Vector3 place = body ? body->GetBounds().center : thing.GetTransform().Position();
    Ref<Transform> whole = thing.GetTransform();
    // Climbs only until something below has a renderer. If even the topmost parent has none, the
    // list stays empty.
    while (whole->Parent() && !whole->GetGameObject().GetComponentInChildren<Renderer>())
        whole = whole->Parent();
    std::vector<Ref<Renderer>> parts = whole->GetGameObject().GetComponentsInChildren<Renderer>();
    std::erase_if(
        parts,
        [&](const Ref<Renderer>& part)
        {
            constexpr float widest = 15; // metres; else the parent holds things from all over the island
            const auto other = part->GetGameObject().GetComponentInParent<AI::Arborix::NPCContext>();
            const bool isOther = other && !whole->IsChildOf(other->GetTransform()); // a neighbour at his house, say
            // With a shared parent, a part 4 metres from the thing stays and one 40 metres away is
            // dropped. The distance goes to the part's origin, not to its edge.
            return isOther || Math::Distance(part->GetTransform().Position(), place) > widest;
        });
    return parts;
}

Bounds SeenBounds(const Component& thing)
{
    const auto body = thing.GetComponent<Collider>();
    if (body && !body->IsTrigger())
        return body->GetBounds();
    const std::vector<Ref<Renderer>> parts = SeenParts(thing);
    // With nothing to see, the trigger's box has to do, or else a box without size at the thing's
    // place.
    if (parts.empty())
        return body ? body->GetBounds() : Bounds{thing.GetTransform().Position(), {}};
    Bounds all = parts.front()->GetBounds();
    for (const Ref<Renderer>& part : parts)
        all.Encapsulate(part->GetBounds());
    return all;
}
} // namespace Game
