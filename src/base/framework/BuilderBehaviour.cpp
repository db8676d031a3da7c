#include "base/framework/BuilderBehaviour.h"

#include "base/framework/builder/PartsAround.h"
#include "base/framework/builder/RoofFoot.h"
#include "base/framework/builder/SocketFinder.h"
#include "base/framework/ConstructionModel.h"
#include "base/framework/Ground.h"
#include "base/framework/Look.h"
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
    _selectedPrefab = BuildManager::Instance()->GetPart(id);
}

void BuilderBehaviour::RotatePreview(const Vector3& degrees)
{
    if (_currentPreview)
        _currentRotationOffset += degrees;
}

void BuilderBehaviour::PlacePrefab()
{
    if (!AllowPlacement())
        return;
    const Transform& preview = _currentPreview->GetTransform();
    const bool isOuterWall = _selectedPrefab->Type == PartType::Wall && _currentSocket &&
                             IsFlatFloor(*_currentSocket->AttachedPart()) && CountFloorsBeside(*_currentSocket) == 0;
    if (!BuildManager::Instance()->PlacePrefab(
            *_selectedPrefab, preview.Position(), preview.EulerAngles(), preview.LocalScale(), {}, _currentSocket))
        return;
    if (_source && !_placementClips.empty())
        _source->PlayOneShot(
            _placementClips[std::size_t(Application::Current().GetRandom().Range(0, int(_placementClips.size())))]);
    Core::Model<Game::Models::ConstructionModel>()->PlacePart(_selectedPrefab->Name);
    _hasJustPlaced = true;
    _outerWallFrom = isOuterWall ? std::optional(Ray{Reference()->Position(), GetRay().direction}) : std::nullopt;
    if (_resetModeAfterPlacement)
        ChangeMode(BuildMode::None);
    ClearPreview();
}

// ---- The preview ----

void BuilderBehaviour::CreatePreview()
{
    _currentPreview = MakeLook(_selectedPrefab).GetComponent<PartBehaviour>();
    _currentPreview->ChangeState(StateType::Preview);
    if (const Ref<Transform> plan = _currentPreview->GetTransform().Find("Plan")) // what only a preview shows
        plan->GetGameObject().SetActive(true);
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
    _currentSocket = _aimedSocket = nullptr;
    _bestLift = {};
    _currentRotationOffset = {};
    _hindranceMark.Show({});
    if (!_currentPreview)
        return;
    EventHandlers::OnPreviewCanceled(*_currentPreview);
    DestroyNow(_currentPreview->GetGameObject());
}

void BuilderBehaviour::UpdatePreview()
{
    const BuilderSight sight = GetSight();
    const SocketOffers offers(*_selectedPrefab, sight);
    FindPlace(offers);
    _hindranceMark.Show(_judge.Hindrance());
    const BuildManager& manager = *BuildManager::Instance();
    TintPreview(AllowPlacement() ? manager.PreviewAllowedColor : manager.PreviewDeniedColor);
    _rim.SetFits(AllowPlacement());
}

void BuilderBehaviour::FindPlace(const SocketOffers& offers)
{
    const SocketFinder finder(offers, _aimedSocket);
    _step = {};
    _fitsOneWay = false;
    if (const auto above = finder.FindAboveHead(); above && TrySocket(above, offers))
        return;
    _aimedSocket =
        _rayDetection == DetectionType::Line ? finder.FindOnLine(offers.sight.ray, offers.sight.reach) : finder.Find();
    if (_aimedSocket)
    {
        const bool isRoof = IsSloped(*_selectedPrefab) && _selectedPrefab->RotateOnSockets;
        const long turns = std::lround(_currentRotationOffset.y / 90);
        const RoofFoot foot = isRoof ? ChooseFoot(offers, _aimedSocket, turns) : RoofFoot{_aimedSocket};
        _fitsOneWay = isRoof && foot.ways == 1;
        TrySocket(foot.socket, offers);
        return;
    }
    MoveFreely(offers.sight);
    if (const auto beside = finder.FindBesideFloor(_currentPreview->GetTransform().Position()))
    {
        if (TrySocket(beside, offers))
            return;
        _step.isHigher = false; // but still too high, if it was: no floor leaves a gap to one that it can't join
        MoveFreely(offers.sight);
    }
    _refusal = FindRefusal(offers);
    using enum LocalizationKeyID;
    const bool isTaken = _refusal == Why_Taken || _refusal == Why_NoGable || _refusal == Why_Upstairs;
    if (const auto taken = isTaken ? offers.FindTaken() : nullptr)
        SnapTo(*taken, offers); // else it would lie on the ground behind the house
}

// Returns whether the part may stand there, once the player can pay for it.
bool BuilderBehaviour::TrySocket(const Ref<SocketBehaviour>& socket, const SocketOffers& offers)
{
    _currentSocket = socket;
    SnapTo(*socket, offers);
    _refusal = FindRefusal(offers);
    return _refusal == LocalizationKeyID::None || _refusal == LocalizationKeyID::Why_Missing;
}

LocalizationKeyID BuilderBehaviour::FindRefusal(const SocketOffers& offers)
{
    return _judge.FindRefusal(
        {.part = *_currentPreview,
         .socket = _currentSocket,
         .lift = _lift,
         .isTooHigh = _step.isTooHigh,
         .mustBeInReach = _outOfRangeDistance != 0},
        offers);
}

void BuilderBehaviour::TintPreview(const Color& target)
{
    const float speed =
        _selectedPrefab->PreviewUseColorLerpTime ? _selectedPrefab->PreviewColorLerpTime : Physics::Endless;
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

bool BuilderBehaviour::ClosesWalls() const
{
    constexpr float turn = 8, pace = 0.5f; // degrees, metres
    return _outerWallFrom && Math::Angle(_outerWallFrom->direction, GetRay().direction) < turn &&
           Math::Distance(_outerWallFrom->origin, Reference()->Position()) < pace;
}

BuilderSight BuilderBehaviour::GetSight() const
{
    constexpr float someSteps = 3; // metres
    BuilderSight sight{
        .camera = *_camera,
        .isThirdPerson = _cameraType == RayType::ThirdPerson,
        .ray = GetRay(),
        .feet = Reference()->Position(),
        .reach = _actionDistance,
        .extraReach = someSteps,
        .width = _overlapAngles,
        .obstacles = _obstacleLayers,
        .ground = _freeLayers,
        .closesWalls = ClosesWalls(),
    };
    if (_cameraType == RayType::TopDown)
    {
        RaycastHit hit;
        sight.reach = Physics::Raycast(sight.ray, hit) ? _snapThreshold : 0;
        sight.extraReach = 0;
        sight.feet = hit.point;
    }
    sight.FindDot();
    return sight;
}

void BuilderBehaviour::SnapTo(const SocketBehaviour& socket, const SocketOffers& offers)
{
    const PartOffset& offset = *socket.GetOffsetPart(_selectedPrefab->Id);
    const bool isTurned = _currentPreview->RotateOnSockets && !IsSloped(*_currentPreview); // ChooseFoot turns roofs
    const Vector3 turn = isTurned ? _currentRotationOffset : Vector3();
    Transform& preview = _currentPreview->GetTransform();
    Quaternion rotation = socket.GetTransform().Rotation() * Math::FromEuler(offset.Rotation + turn);
    if (offset.IsSquare)
        rotation = AlongPlanks(rotation, socket.AttachedPart()->GetTransform().Forward());
    preview.SetPositionAndRotation(PlaceAt(socket, *_selectedPrefab).position, rotation);
    if (_currentPreview->Entry.extents != Vector3() || !_currentPreview->Eaves.empty())
    {
        if (turn == Vector3())
            TurnToFit(offers);
        preview.SetRotation(rotation * Math::FromEuler(0, _fittingTurn, 0));
    }
    preview.SetLocalScale(offset.UseCustomScale ? offset.Scale : _selectedPrefab->GetTransform().LocalScale());
    _step = offset.Steps.empty() ? FloorStep() : StepOverGround(*_currentPreview, offset.Steps);
    preview.SetPosition(preview.Position() + Math::Up * _step.height);
}

// Finds the turn by which a new part fits its socket: stairs rise away from the player, if possible with a free way to
// their foot, to a place indoors, and past no room's way out; the corner of a roof or half a gable slopes down to the
// walls. The player's own turns are added to that.
void BuilderBehaviour::TurnToFit(const SocketOffers& offers)
{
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
        turns.emplace_back(-std::lround(100 * worth()), turn);
    }
    std::ranges::sort(turns);
    const auto fits = [&](const std::pair<int, float>& turn)
    {
        preview.SetRotation(start * Math::FromEuler(0, turn.second, 0));
        return !_judge.BlocksTheWayOut(*_currentPreview, offers);
    };
    const auto best = std::ranges::find_if(turns, fits);
    _fittingTurn = (best == turns.end() ? turns.front() : *best).second;
}

void BuilderBehaviour::MoveFreely(const BuilderSight& sight)
{
    _currentSocket = nullptr;
    const PartBehaviour& part = *_currentPreview;
    const float reach = _outOfRangeDistance != 0 ? _outOfRangeDistance : _actionDistance;
    const Ray& ray = sight.rayFromPlayer;
    RaycastHit hit;
    if (Physics::Raycast(ray, hit, reach, _freeLayers, Triggers::Ignore))
    {
        MoveTo(hit.point + part.PreviewOffset);
        _currentPreview->GetTransform().SetRotation(
            part.RotateAccordingSlope && dynamic_cast<TerrainCollider*>(hit.collider.Get()) ? SlopeRotation(hit)
                                                                                            : FlatRotation());
        return LiftFoundation();
    }
    Vector3 target = ray.At(reach);
    const float height = Reference()->Position().y;
    if (part.UseGroundUpper)
        target.y = Math::Clamp(target.y, height - part.GroundUpperHeight, height + part.GroundUpperHeight);
    else if (part.FreePlacement)
        target.y = height;
    else
    {
        bool hasGround = false;
        const Vector3 start(ray.origin.x, height, ray.origin.z), way(ray.direction.x, 0, ray.direction.z);
        target = WalkOverGround(start, way * reach, _freeLayers, hasGround) + part.PreviewOffset;
    }
    MoveTo(target);
    _currentPreview->GetTransform().SetRotation(FlatRotation());
    LiftFoundation();
}

void BuilderBehaviour::LiftFoundation()
{
    _lift = 0;
    if (_currentPreview->Type != PartType::Foundation)
        return;
    Transform& preview = _currentPreview->GetTransform();
    const float least = LeastLift(*_currentPreview);
    _lift = _bestLift.Get(
        {preview.Position(), preview.Rotation(), least},
        [&] { return BestLift(*_currentPreview, least, _freeLayers); });
    preview.SetPosition(preview.Position() + Math::Up * _lift);
}

Quaternion BuilderBehaviour::FlatRotation() const
{
    const Quaternion turn = Math::FromEuler(_currentPreview->RotationAxis + _currentRotationOffset);
    return _lockRotation ? Reference()->Rotation() * _selectedPrefab->GetTransform().LocalRotation() * turn : turn;
}

Quaternion BuilderBehaviour::SlopeRotation(const RaycastHit& hit) const
{
    const Ref<Transform> player = Reference();
    return Math::FromToRotation(player->Up(), hit.normal) * player->Rotation() *
           _selectedPrefab->GetTransform().LocalRotation() *
           Math::FromEuler(_currentPreview->RotationAxis + _currentRotationOffset);
}

void BuilderBehaviour::MoveTo(const Vector3& target)
{
    Transform& preview = _currentPreview->GetTransform();
    preview.SetLocalScale(_selectedPrefab->GetTransform().LocalScale());
    switch (_previewMovementType)
    {
    case MovementType::Smooth:
        return preview.SetPosition(Math::Lerp(preview.Position(), target, _previewSmoothTime * Time::DeltaTime()));
    case MovementType::Grid:
    {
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
