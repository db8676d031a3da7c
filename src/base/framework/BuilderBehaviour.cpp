/*
 * In Placement mode, makes a preview of the selected template, moves it to where the player aims,
 * and judges and colours it there. UpdatePreview gathers a BuilderSight, looks for a socket, then
 * snaps the preview to it or moves it freely, and stores the judge's answer in _refusal.
 * PlacePrefab builds from the state of the last update: the preview's transform and
 * _currentSocket. The steps that move the preview need both _currentPreview and _selectedPrefab,
 * and Start needs a BuildManager that is already awake.
 */
#include "base/framework/BuilderBehaviour.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/MeantSocket.h"
#include "base/framework/builder/PartsAround.h"
#include "base/framework/ConstructionModel.h"
#include "base/framework/Ground.h"
#include "base/framework/Look.h"
#include "base/framework/SocketBehaviour.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/audio/AudioSource.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/time/Time.h"

namespace Framewright::Runtimes
{
REGISTER_TYPE(BuilderBehaviour)

namespace
{
Ref<BuilderBehaviour>& Builder()
{
    static Ref<BuilderBehaviour> builder;
    return builder;
}

// A square part fits in four ways. Returns the one in which it continues the planks next to it.
Quaternion AlongPlanks(const Quaternion& rotation, const Vector3& planks)
{
    // The margin of 0.01 keeps the earlier turn when two are about equally good. For a part that
    // starts at right angles to the planks the product is 0; the half turn gives 0 again, and the
    // quarter turn that gives 1 wins.
    Quaternion best = rotation;
    for (const float turn : {90.0f, 180.0f, 270.0f})
        if (const Quaternion turned = rotation * Math::FromEuler(0, turn, 0);
            glm::dot(turned * Math::Forward, planks) > glm::dot(best * Math::Forward, planks) + 0.01f)
            best = turned;
    return best;
}
} // namespace

Ref<BuilderBehaviour> BuilderBehaviour::Instance()
{
    return Builder();
}

void BuilderBehaviour::Start()
{
    Builder() = this;
    BuildManager::Instance()->Builder = this;
    if (_previewCamera)
        _previewCamera->SetEnabled(_usePreviewCamera);
    if (!_camera)
        Log::Error("<b><color=cyan>[Framewright]</color></b> : No camera for the Builder Behaviour component.");
}

void BuilderBehaviour::Update()
{
    if (_currentMode != BuildMode::Placement || !_selectedPrefab)
        return;
    if (_currentPreview)
        UpdatePreview();
    else if (!std::exchange(_hasJustPlaced, false)) // the new part offers its sockets from the next frame on
        CreatePreview();
}

// ---- Requests of the game ----

void BuilderBehaviour::ChangeMode(BuildMode mode)
{
    // A mode that is switched off in the settings is ignored, while None always passes, so each
    // mode can be left.
    const bool isAllowed = mode == BuildMode::Placement     ? _usePlacementMode
                           : mode == BuildMode::Destruction ? _useDestructionMode
                           : mode == BuildMode::Edition     ? _useEditionMode
                                                            : true;
    if (mode == _currentMode || !isAllowed)
        return;
    ClearPreview();
    _currentMode = mode;
    EventHandlers::OnBuildModeChanged(mode);
}

void BuilderBehaviour::SelectPrefab(const Ref<PartBehaviour>& prefab)
{
    if (prefab)
        SelectPrefab(prefab->Id);
}

void BuilderBehaviour::SelectPrefab(int id)
{
    // The template comes from the collection, so a built part passed to the other overload selects
    // its template by id. An unknown id leaves nothing selected.
    _selectedPrefab = BuildManager::Instance()->GetPart(id);
}

void BuilderBehaviour::RotatePreview(const Vector3& degrees)
{
    // Turns add up, 45 and 45 to 90 degrees, and outlast a cleared preview; only PlacePrefab
    // resets them.
    if (_currentPreview)
        _currentRotationOffset += degrees;
}

void BuilderBehaviour::PlacePrefab()
{
    if (!AllowPlacement())
        return;
    const Transform& preview = _currentPreview->GetTransform();
    // With no parent given, the manager groups the part by its socket. If nothing was built, the
    // preview and the mode stay as they are.
    if (!BuildManager::Instance()->PlacePrefab(
            *_selectedPrefab, preview.Position(), preview.EulerAngles(), preview.LocalScale(), {}, _currentSocket))
        return;
    if (_source && !_placementClips.empty())
        _source->PlayOneShot(
            _placementClips[std::size_t(Application::Current().GetRandom().Range(0, int(_placementClips.size())))]);
    Core::Model<Game::Models::ConstructionModel>()->PlacePart(_selectedPrefab->Name);
    _hasJustPlaced = true;
    _currentRotationOffset = {};
    if (_resetModeAfterPlacement)
        ChangeMode(BuildMode::None);
    ClearPreview();
}

// ---- The preview ----

void BuilderBehaviour::CreatePreview()
{
    _currentPreview = MakeLook(_selectedPrefab).GetComponent<PartBehaviour>();
    _currentPreview->ChangeState(StateType::Preview);
    if (_usePreviewCamera && _previewCamera)
        for (const Ref<Renderer>& renderer : _currentPreview->Renderers())
            renderer->GetGameObject().SetLayer(_previewLayer);
    _rim.Begin(_currentPreview->Renderers());
    _tint = BuildManager::Instance()->PreviewDeniedColor;
    EventHandlers::OnPreviewCreated(*_currentPreview);
    UpdatePreview(); // it must not be seen where it was made
}

void BuilderBehaviour::ClearPreview()
{
    _refusal = LocalizationKeyID::Why_Thing; // the next preview's, until it is judged
    _currentSocket = nullptr;
    if (!_currentPreview)
        return;
    // Handlers still get the whole preview, which is destroyed right after. _currentPreview is not
    // reset here: Update relies on it counting as none once its object is gone, and then makes the
    // next one.
    EventHandlers::OnPreviewCanceled(*_currentPreview);
    DestroyNow(_currentPreview->GetGameObject());
}

void BuilderBehaviour::UpdatePreview()
{
    // GetSight hands on _currentSocket as the one shown so far, so it has to run before the search
    // below replaces it.
    const BuilderSight sight = GetSight();
    _currentSocket =
        _rayDetection == DetectionType::Line ? FindSocketOnLine(sight) : FindMeantSocket(*_selectedPrefab, sight);
    // A part that needs a socket but finds no free one is shown at a taken one. _currentSocket
    // stays empty then, and the judge learns of it through isTaken.
    const bool mayBeTaken = !_currentSocket && _selectedPrefab->RequireSockets;
    const auto taken = mayBeTaken ? FindMeantSocket(*_selectedPrefab, sight, true) : nullptr;
    if (const auto socket = _currentSocket ? _currentSocket : taken)
        SnapTo(*socket, sight);
    else
        MoveFreely(sight);
    // The preview must be in its final place before it is judged, and judged before it is tinted,
    // as AllowPlacement reads _refusal.
    _refusal = _judge.FindRefusal(
        {.part = *_currentPreview,
         .socket = _currentSocket,
         .isTaken = bool(taken),
         .lift = _lift,
         .mustBeInReach = _outOfRangeDistance != 0},
        sight);
    const BuildManager& manager = *BuildManager::Instance();
    TintPreview(AllowPlacement() ? manager.PreviewAllowedColor : manager.PreviewDeniedColor);
    _rim.SetFits(AllowPlacement());
}

void BuilderBehaviour::TintPreview(const Color& target)
{
    const float speed =
        _selectedPrefab->PreviewUseColorLerpTime ? _selectedPrefab->PreviewColorLerpTime : Physics::Endless;
    // An endless speed takes the target colour at once. Otherwise each frame covers a share of the
    // remaining way: a speed of 5 and a frame of 0.02 seconds give a tenth.
    _tint = Math::Lerp(_tint, target, speed == Physics::Endless ? 1 : Time::DeltaTime() * speed);
    Tint(_currentPreview->Renderers(), _tint);
}

Ref<Transform> BuilderBehaviour::Reference() const
{
    const Ref<Transform> anchor = _cameraType == RayType::TopDown ? _raycastAnchor : GetTransform().Parent();
    return anchor ? anchor : Ref<Transform>(_camera->GetTransform());
}

Ray BuilderBehaviour::GetRay() const
{
    const Vector3 ahead = _camera->GetTransform().Forward();
    switch (_cameraType)
    {
    case RayType::FirstPerson:
        return {_camera->ViewportToWorld({0.5f, 0.5f, _raycastOffset}), ahead};
    case RayType::TopDown:
        return _camera->ScreenRay(Input::Current().PointerPosition());
    default:
        return {_raycastOrigin->Position(), ahead};
    }
}

BuilderSight BuilderBehaviour::GetSight() const
{
    constexpr float someSteps =
        4; // metres; nobody steps back for the far end of his house, but a floor can stand alone
    BuilderSight sight{
        .ray = GetRay(),
        .feet = Reference()->Position(),
        .reach = _actionDistance + (_selectedPrefab->RequireSockets ? someSteps : 0),
        .width = _overlapAngles,
        .obstacles = _obstacleLayers,
        .ground = _freeLayers,
        .shown = _currentSocket,
    };
    RaycastHit hit;
    if (_cameraType == RayType::TopDown)
    {
        // From above, distances are measured from the point under the pointer. If the pointer
        // meets nothing, the reach is 0.
        sight.reach = Physics::Raycast(sight.ray, hit) ? _snapThreshold : 0;
        sight.feet = hit.point;
    }
    const Ray& ray = sight.ray;
    // The stretch before the player is skipped: start is where the ray passes nearest to a point
    // one unit above the feet, but never behind its origin. With the player 4 ahead on a level ray
    // and a reach of 6, the sight runs from 4 to 10, or to 6.5 if something is hit after 2.5.
    sight.start = std::max(glm::dot(sight.feet + Math::Up - ray.origin, ray.direction), 0.0f);
    const bool hits = Physics::Raycast(
        {ray.At(sight.start), ray.direction}, hit, sight.reach, sight.obstacles | sight.ground, Triggers::Ignore);
    sight.end = sight.start + (hits ? hit.distance : sight.reach);
    return sight;
}

// The last one of the part that is aimed at.
Ref<SocketBehaviour> BuilderBehaviour::FindSocketOnLine(const BuilderSight& sight) const
{
    RaycastHit hit;
    if (!Physics::Raycast(sight.ray, hit, _actionDistance, sight.obstacles, Triggers::Ignore))
        return {};
    const Ref<PartBehaviour> part = hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
    Ref<SocketBehaviour> last;
    if (part && !part->AvoidAnchoredOnSocket)
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
            if (!socket->IsDisabled && socket->AllowPart(*_selectedPrefab))
                last = socket;
    return last;
}

void BuilderBehaviour::SnapTo(const SocketBehaviour& socket, const BuilderSight& sight)
{
    const PartOffset& offset = *socket.GetOffsetPart(_selectedPrefab->Id);
    const Vector3 turn = _currentPreview->RotateOnSockets ? _currentRotationOffset : Vector3();
    Transform& preview = _currentPreview->GetTransform();
    const Vector3 level = PlaceAt(socket, *_selectedPrefab).position;
    Quaternion rotation = socket.GetTransform().Rotation() * Math::FromEuler(offset.Rotation + turn);
    if (offset.IsSquare)
        rotation = AlongPlanks(rotation, socket.AttachedPart()->GetTransform().Forward());
    preview.SetPositionAndRotation(level, rotation);
    if (_currentPreview->Entry.extents != Vector3() || !_currentPreview->Eaves.empty())
    {
        // Once the player turns the part, the last fitting turn is kept and theirs is added, so
        // the preview does not jump to another fit.
        if (turn == Vector3())
            TurnToFit(sight);
        // TurnToFit tries its turns on the preview itself, so the rotation is set anew from its
        // result.
        preview.SetRotation(rotation * Math::FromEuler(0, _fittingTurn, 0));
    }
    preview.SetLocalScale(offset.UseCustomScale ? offset.Scale : _selectedPrefab->GetTransform().LocalScale());
    // Each step is a height above level, not above the step before. With steps of 0.5 and 1 the
    // preview is tested at level, then at 0.5, and ends at 1 without another test.
    for (std::size_t i = 0; i < offset.Steps.size() && _currentPreview->CheckTerrainClipping(); ++i)
        preview.SetPosition(level + Math::Up * offset.Steps[i]);
}

// Finds the turn by which a new part fits its socket: stairs rise away from the player, if possible with a free way to
// their foot, to a place indoors, and past no room's way out; the corner of a roof or half a gable slopes down to the
// walls. The player's own turns are added to that.
void BuilderBehaviour::TurnToFit(const BuilderSight& sight)
{
    // Direction alone gives only -1 to 1, so these weights decide first. Facing away from the
    // player but blocked is worth 1 - 10 = -9; facing the player with no floor at the exit is -1 -
    // 5 = -6 and wins. Parts with eaves count the carried ones instead.
    constexpr float blocked = 10, outdoors = 5;
    Transform& preview = _currentPreview->GetTransform();
    const Quaternion start = preview.Rotation();
    const auto worth = [&]
    {
        if (!_currentPreview->Eaves.empty())
            return float(_currentPreview->CarriedEaves());
        return glm::dot(preview.Forward(), Reference()->Forward()) -
               (_currentPreview->CheckEntry(_obstacleLayers) ? blocked : 0) -
               (IsOverFloor(preview.TransformPoint(_currentPreview->Exit)) ? 0 : outdoors);
    };
    std::vector<std::pair<int, float>> turns; // by how little they are worth, in hundredths
    for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f})
    {
        preview.SetRotation(start * Math::FromEuler(0, turn, 0));
        // Rounding to hundredths makes turns of nearly equal worth tie, and the sort then puts the
        // smaller turn first, so tiny differences do not decide. The minus sign brings the best to
        // the front: 0.7071 becomes -71.
        turns.emplace_back(-std::lround(100 * worth()), turn);
    }
    std::ranges::sort(turns);
    const auto fits = [&](const std::pair<int, float>& turn)
    {
        preview.SetRotation(start * Math::FromEuler(0, turn.second, 0));
        return !_judge.BlocksTheWayOut(*_currentPreview, sight);
    };
    const auto best = std::ranges::find_if(turns, fits);
    // If every turn blocks the way out, the one worth most is taken all the same.
    _fittingTurn = (best == turns.end() ? turns.front() : *best).second;
}

void BuilderBehaviour::MoveFreely(const BuilderSight& sight)
{
    const PartBehaviour& part = *_currentPreview;
    const float reach = _outOfRangeDistance != 0 ? _outOfRangeDistance : _actionDistance;
    Ray ray = sight.ray;
    if (_cameraType == RayType::ThirdPerson) // the reach is measured from the player, not from the camera
        ray.origin = ray.At(sight.start);
    RaycastHit hit;
    if (Physics::Raycast(ray, hit, reach, _freeLayers, Triggers::Ignore))
    {
        MoveTo(hit.point + part.PreviewOffset);
        _currentPreview->GetTransform().SetRotation(
            part.RotateAccordingSlope && dynamic_cast<TerrainCollider*>(hit.collider.Get()) ? SlopeRotation(hit)
                                                                                            : FlatRotation());
        return LiftFoundation();
    }
    // Nothing was hit, so the end of the ray needs a sensible height. With UseGroundUpper it stays
    // near the player's: 8 to 12 for a player at 10 and a GroundUpperHeight of 2.
    Vector3 target = ray.At(reach);
    const float height = Reference()->Position().y;
    if (part.UseGroundUpper)
        target.y = Math::Clamp(target.y, height - part.GroundUpperHeight, height + part.GroundUpperHeight);
    else if (part.FreePlacement)
        target.y = height;
    else
    {
        bool hasGround = false;
        // The way keeps the shortened horizontal part of the direction, so a steeper look brings
        // the part nearer: at 45 degrees a reach of 6 becomes about 4.2.
        const Vector3 start(ray.origin.x, height, ray.origin.z), way(ray.direction.x, 0, ray.direction.z);
        target = WalkOverGround(start, way * reach, _freeLayers, hasGround) + part.PreviewOffset;
    }
    MoveTo(target);
    _currentPreview->GetTransform().SetRotation(FlatRotation());
    LiftFoundation();
}

// A foundation lies as low as it can without the ground coming through. In shallow water it stands on its poles.
void BuilderBehaviour::LiftFoundation()
{
    constexpr float step = 0.05f, highest = 1, freeboard = 0.1f; // metres; nobody climbs higher
    _lift = 0;
    if (_currentPreview->Type != PartType::Foundation)
        return;
    Transform& preview = _currentPreview->GetTransform();
    const Vector3 ground = preview.Position();
    const float depth = DepthUnderSea(_currentPreview->Renderers());
    // In water the first try already includes the freeboard: a depth of 0.4 starts at 0.5 and goes
    // on by 0.05. From a start of 1 or more there is no try at all.
    for (_lift = depth > 0 ? depth + freeboard : 0; _lift < highest; _lift += step)
    {
        preview.SetPosition(ground + Math::Up * _lift);
        if (!_currentPreview->CheckTerrainClipping())
            return;
    }
    // No tried height was free of the ground. The preview goes back down, but _lift stays at 1 or
    // more, and this is what the judge gets.
    preview.SetPosition(ground);
}

Quaternion BuilderBehaviour::FlatRotation() const
{
    const Quaternion turn = Math::FromEuler(_currentPreview->RotationAxis + _currentRotationOffset);
    return _lockRotation ? Reference()->Rotation() * _selectedPrefab->GetTransform().LocalRotation() * turn : turn;
}

Quaternion BuilderBehaviour::SlopeRotation(const RaycastHit& hit) const
{
    const Ref<Transform> player = Reference();
    // The product applies from right to left: the part's own turns, the template's rotation, the
    // player's rotation, and last the tilt from the player's up to the slope's normal. It follows
    // the player whatever _lockRotation says.
    return Math::FromToRotation(player->Up(), hit.normal) * player->Rotation() *
           _selectedPrefab->GetTransform().LocalRotation() *
           Math::FromEuler(_currentPreview->RotationAxis + _currentRotationOffset);
}

void BuilderBehaviour::MoveTo(const Vector3& target)
{
    Transform& preview = _currentPreview->GetTransform();
    // SnapTo may have left a socket's own scale on the preview.
    preview.SetLocalScale(_selectedPrefab->GetTransform().LocalScale());
    switch (_previewMovementType)
    {
    case MovementType::Smooth:
        return preview.SetPosition(Math::Lerp(preview.Position(), target, _previewSmoothTime * Time::DeltaTime()));
    case MovementType::Grid:
    {
        // The grid size must not be 0. With a size of 2 and an offset of 0.5, a value of 4 is 1.75
        // cells, rounds to 2 and lands on 4.5.
        const auto snap = [&](float value)
        {
            return _previewGridOffset +
                   _previewGridSize * Math::RoundHalfToEven((value - _previewGridOffset) / _previewGridSize);
        };
        return preview.SetPosition({snap(target.x), snap(target.y), snap(target.z)});
    }
    default:
        return preview.SetPosition(target);
    }
}

void BuilderBehaviour::Describe(Fields& fields)
{
    // Only settings are listed; the mode, the selection and the preview belong to the running game
    // and start empty.
    fields("BuilderCamera", _camera);
    fields("RaycastOriginTransform", _raycastOrigin);
    fields("RaycastAnchorTransform", _raycastAnchor);
    fields("ActionDistance", _actionDistance);
    fields("SnapThreshold", _snapThreshold);
    fields("OutOfRangeDistance", _outOfRangeDistance);
    fields("OverlapAngles", _overlapAngles);
    fields("LockRotation", _lockRotation);
    fields("FreeLayers", _freeLayers);
    fields("ObstacleLayers", _obstacleLayers);
    fields("RayDetection", _rayDetection);
    fields("CameraType", _cameraType);
    fields("UsePreviewCamera", _usePreviewCamera);
    fields("PreviewCamera", _previewCamera);
    fields("PreviewLayer", _previewLayer);
    fields("RaycastOffset", _raycastOffset);
    fields("PreviewMovementType", _previewMovementType);
    fields("PreviewGridSize", _previewGridSize);
    fields("PreviewGridOffset", _previewGridOffset);
    fields("PreviewSmoothTime", _previewSmoothTime);
    fields("UsePlacementMode", _usePlacementMode);
    fields("UseDestructionMode", _useDestructionMode);
    fields("UseEditionMode", _useEditionMode);
    fields("ResetModeAfterPlacement", _resetModeAfterPlacement);
    fields("Source", _source);
    fields("PlacementClips", _placementClips);
}
} // namespace Framewright::Runtimes
