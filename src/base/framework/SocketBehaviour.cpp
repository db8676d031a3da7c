/*
 * Decides which parts a socket accepts and remembers which ones occupy it. The accepted parts come
 * from the SocketKind, which sockets share, while the occupancy belongs to each socket. AllowPart
 * joins both questions, and AddOccupancy asks the second again before it stores a part. Awake
 * finds the part that the socket belongs to, and Start may disable the socket where it touches the
 * ground.
 */
#include "base/framework/SocketBehaviour.h"

#include "base/framework/PartBehaviour.h"
#include "engine/physics/Collider.h"
#include "engine/physics/GroundMarkers.h"
#include "engine/physics/Physics.h"

namespace Framewright::Runtimes
{
REGISTER_TYPE(SocketKind)
REGISTER_TYPE(SocketBehaviour)

void PartOffset::Describe(Fields& fields)
{
    fields("Part", Part);
    fields("Position", Position);
    fields("Rotation", Rotation);
    fields("UseCustomScale", UseCustomScale);
    fields("Scale", Scale);
    fields("IsSquare", IsSquare);
    fields("Steps", Steps);
}

// The result points into the list of the shared kind, so it holds only as long as that list stays
// unchanged.
const PartOffset* SocketBehaviour::GetOffsetPart(int id) const
{
    const auto found = std::ranges::find_if(
        PartOffsets(), [&](const PartOffset& offset) { return offset.Part && offset.Part->Id == id; });
    return found == PartOffsets().end() ? nullptr : &*found;
}

bool SocketBehaviour::AllowPart(const PartBehaviour& part) const
{
    return GetOffsetPart(part.Id) && !CheckOccupancy(part);
}

// A part is kept out by one of its own type, or by one whose OccupancyParts names its type. The
// newcomer's own OccupancyParts isn't consulted.
bool SocketBehaviour::CheckOccupancy(const PartBehaviour& part) const
{
    return std::ranges::any_of(
        _busySpaces,
        [&](const Ref<PartBehaviour>& busy)
        {
            return busy && (busy->Type == part.Type ||
                            std::ranges::find(busy->OccupancyParts, part.Type) != busy->OccupancyParts.end());
        });
}

void SocketBehaviour::AddOccupancy(const Ref<PartBehaviour>& part)
{
    // The socket's own part never takes up room in it, and adding a part twice changes nothing, as
    // its type is already there.
    if (part == _attachedPart || CheckOccupancy(*part))
        return;
    // References to parts that are gone stay in the list until the next successful add; the other
    // methods have to skip them.
    std::erase_if(_busySpaces, [](const Ref<PartBehaviour>& busy) { return !busy; });
    _busySpaces.push_back(part);
}

void SocketBehaviour::RemoveOccupancy(const PartBehaviour& part)
{
    // Compares identity, not type, so removing a preview can't free the place of another part.
    std::erase_if(_busySpaces, [&](const Ref<PartBehaviour>& busy) { return busy.Get() == &part; });
}

bool SocketBehaviour::IsIn(const PartBehaviour& part) const
{
    return Type == SocketType::Socket ? part.Holds(GetTransform().Position())
                                      : part.Touches(GetTransform(), AttachmentBounds);
}

void SocketBehaviour::Awake()
{
    _attachedPart = GetGameObject().GetComponentInParent<PartBehaviour>();
}

void SocketBehaviour::Start()
{
    if (!_disableOnGroundContact)
        return;
    // This runs once, so ground that changes later doesn't alter IsDisabled.
    const auto touched = Physics::OverlapSphere(GetTransform().Position(), _radius, Layers::All, Triggers::Ignore);
    IsDisabled = std::ranges::any_of(
        touched,
        [](const Ref<Collider>& collider)
        {
            return dynamic_cast<TerrainCollider*>(collider.Get()) ||
                   collider->GetGameObject().GetComponentInParent<VoxelTerrainMarker>();
        });
}

void SocketBehaviour::Describe(Fields& fields)
{
    fields("Kind", _kind);
    fields("Type", Type);
    fields("AttachmentBounds", AttachmentBounds);
    fields("DisableOnGroundContact", _disableOnGroundContact);
    fields("Radius", _radius);
}
} // namespace Framewright::Runtimes
