/*
 * Keeps a building's list of pieces in step with the sockets they are joined at, and tests whether
 * a piece rests on something besides itself. Joining sets the piece's links and takes room at the
 * socket; parting undoes both. The stability tests change nothing and can be asked apart from
 * that.
 */
#include "base/placement/BuildingHolder.h"

#include "base/placement/BuildingPiece.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

namespace Sundrift::Building
{
REGISTER_TYPE(BuildingHolder)

bool StabilityPoint::IsStable(const BuildingPiece& piece, int mask) const
{
    const Transform& space = piece.GetTransform();
    const Ray ray{space.TransformPoint(m_Position), space.Rotation() * m_Direction};
    // Hits on the piece's own colliders don't count. They are known only after SetState or Sockets
    // has gathered them; before that, a piece could seem to carry itself.
    return std::ranges::any_of(
        Physics::RaycastAll(ray, m_Distance, mask, Triggers::Ignore),
        [&](const RaycastHit& hit) { return !piece.HasCollider(*hit.collider); });
}

bool BuildingPiece::IsStable() const
{
    const Transform& space = GetTransform();
    return !m_CheckStability || std::ranges::any_of(
                                    Physics::OverlapBox(
                                        space.TransformPoint(m_StabilityBox.center), m_StabilityBox.extents,
                                        space.Rotation(), m_StabilityCheckMask, Triggers::Ignore),
                                    [this](const Ref<Collider>& collider) { return !HasCollider(*collider); });
}

void Socket::UnoccupySpaces(const BuildingPiece& piece)
{
    // Takes out a single entry: if Wall is listed twice, one stays and the space is still taken.
    if (const auto space = std::ranges::find(m_OccupiedSpaces, piece.SpaceToOccupy()); space != m_OccupiedSpaces.end())
        m_OccupiedSpaces.erase(space);
}

void BuildingHolder::AddPiece(const Ref<BuildingPiece>& piece, const Ref<Socket>& socket)
{
    _pieces.push_back(piece);
    piece->Building = this;
    if (!socket)
        return;
    piece->AttachedOn = socket->Piece();
    socket->OccupySpaces(*piece);
}

// The socket must be the one given to AddPiece, as it isn't remembered here; with another, the old
// space stays taken.
void BuildingHolder::RemovePiece(const Ref<BuildingPiece>& piece, const Ref<Socket>& socket)
{
    std::erase(_pieces, piece);
    piece->Building = nullptr;
    piece->AttachedOn = nullptr;
    if (socket)
        socket->UnoccupySpaces(*piece);
}
} // namespace Sundrift::Building
