#pragma once

#include "base/framework/Box.h"
#include "engine/physics/Layers.h"
#include "engine/render/Renderer.h"
#include "ui/audio/SoundPlayer.h"

class NavMeshObstacle;

namespace Sundrift::Building
{
class BuildingHolder;
class Socket;

NAMED_ENUM(PieceState, Preview, Placed)

// The room that a piece takes up at a socket.
enum class BuildingSpace
{
    None = 0,
    Foundation = 1,
    Pillar = 2,
    Wall = 5,
    Floor = 10,
    Roof = 15,
    OuterStairs = 20,
    InnerStairs = 25,
    Door = 30,
    Window = 35,
};

// Stands at the root of everything that the player puts down from the hot bar: a campfire, a chest, a barricade.
class BuildingPiece : public Component
{
public:
    const std::string& PieceName() const { return m_PieceName; } // by which sockets know it
    int ItemId() const { return m_itemID; }                      // of the item it is put down from
    BuildingSpace NeededSpace() const { return m_NeededSpace; }
    bool RequiresSockets() const { return m_RequiresSockets; }
    const Vector3& RotationAxis() const { return m_RotationAxis; } // scaled by the angle that the player chose
    float OutOfGroundHeight() const { return m_OutOfGroundHeight; }
    bool AllowUnderTerrainMovement() const { return m_AllowUnderTerrainMovement; }
    bool RotateAccordingSlope() const { return m_RotateAccordingSlope; } // others stand upright on a slope
    const Ref<GameObject>& PlacementFX() const { return m_PlacementFX; }
    SoundPlayer& BuildAudio() { return m_BuildAudio; }

    PieceState State() const { return m_State; }
    void SetState(PieceState state);
    // The box that must be free, in the piece's own space.
    const Box& Bounds() const { return m_Bounds; }
    bool IsBlockedByTerrain() const;
    bool HasCollider(const Collider& collider) const;
    const std::vector<Ref<Renderer>>& Renderers() const { return m_Renderers; }
    const std::vector<Ref<Socket>>& Sockets();

    // Set by BuildingHolder, for pieces that are joined to a building.
    Ref<BuildingHolder> Building;
    Ref<BuildingPiece> AttachedOn;
    BuildingSpace SpaceToOccupy() const { return m_SpacesToOccupy; }
    bool IsStable() const; // rests on something, if it must

    void Describe(Fields& fields) override;

private:
    void Initialize();

    std::string m_PieceName;
    int m_itemID = 0;
    Vector3 m_RotationAxis{0, 0, 1};
    Box m_Bounds;
    std::vector<Ref<Renderer>> m_IgnoredRenderers; // keep their look in a preview
    std::vector<Ref<Collider>> m_IgnoredColliders;
    BuildingSpace m_NeededSpace = BuildingSpace::None;
    BuildingSpace m_SpacesToOccupy = BuildingSpace::None; // at the socket that it is joined to
    bool m_RequiresSockets = false;
    bool m_CheckStability = false;
    LayerMask m_StabilityCheckMask; // layers that can carry the piece
    Box m_StabilityBox;             // must touch something that carries the piece
    float m_OutOfGroundHeight = 0;  // how far above the ground it may float; 0: it keeps to the ground
    bool m_AllowUnderTerrainMovement = false;
    bool m_RotateAccordingSlope = false;
    bool m_EnableTP = false; // the terrain must not reach into m_TPBox
    Box m_TPBox;
    SoundPlayer m_BuildAudio;
    Ref<GameObject> m_PlacementFX;

    PieceState m_State = PieceState::Placed;
    bool m_Initialized = false;
    std::vector<Ref<Renderer>> m_Renderers;
    std::vector<Renderer::Materials> m_InitialMaterials; // of each renderer
    std::vector<Ref<Collider>> m_Colliders;
    std::vector<Ref<Socket>> m_Sockets;
    Ref<NavMeshObstacle> _navMeshObstacle;
};

// Where other pieces can be put against a piece.
class Socket : public Component
{
public:
    struct PieceOffset
    {
        Ref<BuildingPiece> m_Piece; // a template
        Vector3 m_PositionOffset;   // in the socket's space
        Vector3 m_RotationOffset;   // degrees
        void Describe(Fields& fields);
    };

    const Ref<BuildingPiece>& Piece() const { return m_Piece; } // the piece that the socket belongs to
    bool SupportsPiece(const BuildingPiece& piece) const;
    const PieceOffset* GetPieceOffsetByName(std::string_view name) const; // the first, or none
    void OccupySpaces(const BuildingPiece& piece) { m_OccupiedSpaces.push_back(piece.SpaceToOccupy()); }
    void UnoccupySpaces(const BuildingPiece& piece);

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    std::vector<PieceOffset> m_PieceOffsets;
    float m_Radius = 1;
    std::vector<BuildingSpace> m_OccupiedSpaces;
    Ref<BuildingPiece> m_Piece;
};
} // namespace Sundrift::Building
