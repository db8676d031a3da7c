#pragma once

#include "base/framework/Look.h"
#include "base/placement/BuildingPiece.h"
#include "core/ids/Ids.h"
#include "engine/physics/Layers.h"

class NavMeshObstacle;
namespace Game
{
class WorldObjectCreator;
}

namespace Sundrift::Building
{
class PieceFitter;

// Moves the preview of a piece to where the player aims, finds out whether it may stand there, and puts it down. Part
// of PlayerBuilder.
class BuildingHelpers
{
public:
    void Initialize(const Ref<Transform>& player);
    void SpawnPreview(const Ref<GameObject>& prefab);
    void ClearPreview();
    bool IsPreviewExists() const { return static_cast<bool>(m_CurrentPreview); }

    // Called in each frame, one after the other: move the preview, then find out whether it may stand there.
    void LookForSnaps();
    void ManagePreview();
    // Makes the real piece. Throws if that fails; then nothing is changed.
    void PlacePiece(Game::WorldObjectCreator& creator);

    Ref<BuildingPiece> CurrentPreviewPiece;
    bool HasSocket = false;      // the preview stands at one in this frame
    LocalizationKeyID Refusal{}; // the text that says why the preview is red, or none
    bool PlacementAllowed() const { return Refusal == LocalizationKeyID{}; }
    float RotationOffset = 0; // degrees, chosen by the player

    void Describe(Fields& fields);

private:
    // One fade from one alpha to another.
    struct Pulse
    {
        float from = 0, to = 0, elapsed = 0;
        bool isRunning = false;
    };

    Ref<Socket> FindSocket(const std::vector<Ref<Collider>>& colliders) const;
    bool IsGate() const; // or a door
    PieceFitter Fitter() const;
    bool RaycastAndPlace();
    void HandleFreePreview();
    void PutPreview(const Vector3& position);
    bool IsOnPlot() const;
    LocalizationKeyID FindRefusal();
    void ManageCollision();
    void ApplyPulse();

    LayerMask m_BuildingPieceMask = 0;
    LayerMask m_FreePlacementMask;
    LayerMask buildingBlockersMask;
    int m_BuildRange = 5;
    bool m_UsePulseEffect = true;
    bool m_PulseWhenSnapped = true;
    float m_PulseEffectDuration = 2;
    float m_PulseMin = 0.4f;
    float m_PulseMax = 0.9f;

    Ref<GameObject> m_CurrentPreview;
    Ref<BuildingPiece> m_CurrentPrefab;
    Ref<Socket> m_LastValidSocket;
    Ref<NavMeshObstacle> m_Doorway; // in which the previewed gate stands
    Ref<Transform> m_Transform;     // of the player
    Pulse m_Pulse;
    Color _previewColor;
    PreviewRim _rim;
    bool _snapped = false; // a preview without a socket has found ground
};
} // namespace Sundrift::Building
