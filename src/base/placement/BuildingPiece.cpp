/*
 * Switches a piece between preview and placed, and lets sockets decide which pieces fit them. The
 * first call of SetState or Sockets gathers the parts below the piece, and later calls work on
 * those lists. HasCollider reads the same lists without filling them, so one of the two has to
 * come first. A socket matches pieces by name and keeps a list of the spaces already taken.
 */
#include "base/placement/BuildingPiece.h"

#include "base/framework/Look.h"
#include "engine/log/Log.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace Sundrift::Building
{
REGISTER_TYPE(BuildingPiece)
REGISTER_TYPE(Socket)

void BuildingPiece::Initialize()
{
    // Runs once. A second run after a preview would record the preview's look as the initial
    // materials, and the real ones would be lost.
    if (std::exchange(m_Initialized, true))
        return;
    const GameObject& object = GetGameObject();
    const auto isIgnored = [](const auto& ignored)
    { return [&](const auto& part) { return std::ranges::find(ignored, part) != ignored.end(); }; };
    m_Renderers = object.GetComponentsInChildren<Renderer>(true);
    // Must come before the materials are recorded, because SetState pairs both lists by index.
    std::erase_if(m_Renderers, isIgnored(m_IgnoredRenderers));
    for (const Ref<Renderer>& renderer : m_Renderers)
        m_InitialMaterials.push_back(renderer->SharedMaterials());
    m_Colliders = object.GetComponentsInChildren<Collider>(true);
    std::erase_if(m_Colliders, isIgnored(m_IgnoredColliders));
    m_Sockets = object.GetComponentsInChildren<Socket>(true);
    _navMeshObstacle = object.GetComponentInChildren<NavMeshObstacle>(true);
}

const std::vector<Ref<Socket>>& BuildingPiece::Sockets()
{
    Initialize();
    return m_Sockets;
}

void BuildingPiece::SetState(PieceState state)
{
    Initialize();
    m_State = state;
    const bool isPlaced = state == PieceState::Placed;
    // A preview renderer gets the look material once for each material it had, and at least once:
    // three stay three, none becomes one.
    for (std::size_t i = 0; i < m_Renderers.size(); ++i)
        m_Renderers[i]->SetSharedMaterials(
            isPlaced ? m_InitialMaterials[i]
                     : Renderer::Materials(std::max<std::size_t>(m_InitialMaterials[i].size(), 1), LookMaterial()));
    if (_navMeshObstacle)
        _navMeshObstacle->SetEnabled(isPlaced);
    // An entry can be null if its collider was destroyed after it was gathered; the others are
    // still switched.
    for (const Ref<Collider>& collider : m_Colliders)
        if (collider)
            collider->SetEnabled(isPlaced);
        else
            Log::Error("A collider was found null in the collider list!");
    for (const Ref<Socket>& socket : m_Sockets)
        socket->GetGameObject().SetActive(isPlaced);
}

bool BuildingPiece::IsBlockedByTerrain() const
{
    if (!m_EnableTP)
        return false;
    const Transform& transform = GetTransform();
    // Asks for all layers and then picks out terrain by type, so it counts whatever layer it is
    // on. The box follows the piece's position and rotation, but not its scale.
    const auto touched = Physics::OverlapBox(
        transform.Position() + transform.Rotation() * m_TPBox.center, m_TPBox.extents, transform.Rotation(),
        Layers::All, Triggers::Ignore);
    return std::ranges::any_of(
        touched, [](const Ref<Collider>& collider) { return dynamic_cast<TerrainCollider*>(collider.Get()); });
}

bool BuildingPiece::HasCollider(const Collider& collider) const
{
    return std::ranges::any_of(m_Colliders, [&](const Ref<Collider>& own) { return own.Get() == &collider; });
}

void BuildingPiece::Describe(Fields& fields)
{
    fields("m_PieceName", m_PieceName);
    fields("m_itemID", m_itemID);
    fields("m_RotationAxis", m_RotationAxis);
    fields("m_RotateAccordingSlope", m_RotateAccordingSlope);
    fields("m_Bounds", m_Bounds);
    fields("m_IgnoredRenderers", m_IgnoredRenderers);
    fields("m_IgnoredColliders", m_IgnoredColliders);
    fields("m_NeededSpace", m_NeededSpace);
    fields("m_RequiresSockets", m_RequiresSockets);
    fields("m_OutOfGroundHeight", m_OutOfGroundHeight);
    fields("m_AllowUnderTerrainMovement", m_AllowUnderTerrainMovement);
    fields("m_SpacesToOccupy", m_SpacesToOccupy);
    fields("m_CheckStability", m_CheckStability);
    fields("m_StabilityCheckMask", m_StabilityCheckMask);
    fields("m_StabilityBox", m_StabilityBox);
    fields("m_EnableTP", m_EnableTP);
    fields("m_TPBox", m_TPBox);
    fields("m_BuildAudio", m_BuildAudio);
    fields("m_PlacementFX", m_PlacementFX);
}

void Socket::PieceOffset::Describe(Fields& fields)
{
    fields("m_Piece", m_Piece);
    fields("m_PositionOffset", m_PositionOffset);
    fields("m_RotationOffset", m_RotationOffset);
}

void Socket::Awake()
{
    // Piece() is empty until this has run.
    m_Piece = GetGameObject().GetComponentInParent<BuildingPiece>();
    auto& trigger = GetGameObject().AddComponent<SphereCollider>();
    trigger.SetTrigger(true);
    trigger.SetRadius(m_Radius);
}

// Compares the space a piece needs, while OccupySpaces records the one it takes up; the two may
// differ. With Wall in the list, a piece that needs Wall is refused. None is compared like the
// rest, so a listed None refuses pieces that need None.
bool Socket::SupportsPiece(const BuildingPiece& piece) const
{
    return GetPieceOffsetByName(piece.PieceName()) &&
           std::ranges::find(m_OccupiedSpaces, piece.NeededSpace()) == m_OccupiedSpaces.end();
}

// Goes by name because the entries hold templates, not the piece being placed. The result points
// into m_PieceOffsets and is good only while that list is unchanged.
const Socket::PieceOffset* Socket::GetPieceOffsetByName(std::string_view name) const
{
    const auto found = std::ranges::find_if(
        m_PieceOffsets, [&](const PieceOffset& offset) { return offset.m_Piece->PieceName() == name; });
    return found == m_PieceOffsets.end() ? nullptr : &*found;
}

void Socket::Describe(Fields& fields)
{
    fields("m_PieceOffsets", m_PieceOffsets);
    fields("m_Radius", m_Radius);
    // Spaces can thus be taken from the start, before a piece is joined here.
    fields("m_OccupiedSpaces", m_OccupiedSpaces);
}
} // namespace Sundrift::Building
