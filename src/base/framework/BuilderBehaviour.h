#pragma once

#include "base/framework/builder/PlaceJudge.h"
#include "base/framework/BuildManager.h"
#include "base/framework/Look.h"
#include "core/ids/Ids.h"

class AudioClip;
class AudioSource;
class Camera;
struct RaycastHit;

namespace Framewright::Runtimes
{
struct BuilderSight;

// Shows a preview of the selected part where the player aims, and puts the part there. In Placement mode it looks in
// every frame for the free socket that the player means, or else for ground; the preview is green where it can stand,
// and red elsewhere. Its object is a child of the player's. The game uses it through BuildingProcessModel.
class BuilderBehaviour : public Component, public IBuilder
{
public:
    NAMED_ENUM_IN_CLASS(DetectionType, Line, Overlap) // sockets of the part that is aimed at, or of all within reach
    NAMED_ENUM_IN_CLASS(RayType, FirstPerson, TopDown, ThirdPerson)
    NAMED_ENUM_IN_CLASS(MovementType, Normal, Smooth, Grid)

    static Ref<BuilderBehaviour> Instance(); // the one in the scene

    void ChangeMode(BuildMode mode);
    BuildMode CurrentMode() const { return _currentMode; }
    // The selected part appears with the next preview.
    void SelectPrefab(const Ref<PartBehaviour>& prefab);
    void SelectPrefab(int id);
    const Ref<PartBehaviour>& SelectedPrefab() const { return _selectedPrefab; }
    void RotatePreview(const Vector3& degrees);
    void PlacePrefab();

    bool PreviewExists() const { return static_cast<bool>(_currentPreview); }
    const Ref<PartBehaviour>& CurrentPreview() const { return _currentPreview; }
    bool AllowPlacement() const override { return _currentPreview && _refusal == LocalizationKeyID{}; }
    LocalizationKeyID WhyNot() const { return _refusal; } // the text that says why the preview is red
    bool HasSocket() const { return static_cast<bool>(_currentSocket); }
    const Ref<SocketBehaviour>& CurrentSocket() const { return _currentSocket; }

    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Ref<Transform> Reference() const; // the player
    Ray GetRay() const;
    BuilderSight GetSight() const;
    void CreatePreview();
    void ClearPreview();
    void UpdatePreview();
    Ref<SocketBehaviour> FindSocketOnLine(const BuilderSight& sight) const;
    void SnapTo(const SocketBehaviour& socket, const BuilderSight& sight);
    void TurnToFit(const BuilderSight& sight);
    void MoveFreely(const BuilderSight& sight);
    void LiftFoundation();
    Quaternion FlatRotation() const;
    Quaternion SlopeRotation(const RaycastHit& hit) const;
    void MoveTo(const Vector3& target);
    void TintPreview(const Color& target);

    Ref<Camera> _camera;
    Ref<Transform> _raycastOrigin; // of the third-person ray
    Ref<Transform> _raycastAnchor; // distances are measured from it if the camera looks from above
    float _actionDistance = 6;
    float _snapThreshold = 5;      // the reach around the pointer if the camera looks from above
    float _outOfRangeDistance = 0; // if not 0: how far the aim finds ground; _actionDistance still applies
    float _overlapAngles = 35;
    bool _lockRotation = false; // a free preview turns with the player
    LayerMask _freeLayers;      // the ground that a free preview is put on
    LayerMask _obstacleLayers;  // things that must not be in the part's place
    DetectionType _rayDetection = DetectionType::Overlap;
    RayType _cameraType = RayType::ThirdPerson;
    float _raycastOffset = 1;
    MovementType _previewMovementType = MovementType::Normal;
    float _previewGridSize = 1, _previewGridOffset = 0;
    float _previewSmoothTime = 5;
    bool _usePreviewCamera = false;
    Ref<Camera> _previewCamera; // draws previews alone, on their own layer
    int _previewLayer = 0;
    bool _usePlacementMode = true, _useDestructionMode = false, _useEditionMode = false;
    bool _resetModeAfterPlacement = false;
    Ref<AudioSource> _source;
    std::vector<Ref<AudioClip>> _placementClips;

    BuildMode _currentMode = BuildMode::None;
    Ref<PartBehaviour> _selectedPrefab;
    Ref<PartBehaviour> _currentPreview;
    Ref<SocketBehaviour> _currentSocket; // where the preview stands
    Vector3 _currentRotationOffset;      // chosen by the player, for one part
    bool _hasJustPlaced = false;         // in this frame
    float _fittingTurn = 0;              // degrees by which TurnToFit has turned it
    float _lift = 0;                     // by how much a foundation stands higher than the ground that is aimed at
    PlaceJudge _judge;
    LocalizationKeyID _refusal{}; // none while the part may stand there
    PreviewRim _rim;
    Color _tint;
};
} // namespace Framewright::Runtimes
