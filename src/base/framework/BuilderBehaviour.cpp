#include "base/framework/BuilderBehaviour.h"

#include "base/framework/ConstructionModel.h"
#include "base/framework/Ground.h"
#include "base/framework/Look.h"
#include "base/framework/SocketBehaviour.h"
#include "base/framework/TerrainManager.h"
#include "base/framework/WayOut.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/audio/AudioSource.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Outline.h"
#include "engine/time/Time.h"
#include "story/tutorial/TutorialBuildingModel.h"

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

// Degrees by which the last opening in a row of walls is meant before others, if it is near.
constexpr float gapBonus = 60;
constexpr float storey = 4;        // metres above the player's feet; places there are upstairs
constexpr float aside = 25;        // degrees from the dot, within which he aims at a place that he can't have
constexpr float wallHeight = 2.8f; // metres
constexpr float someSteps = 3;     // metres that he may stand farther away than usual

bool NeedsWall(const PartBehaviour& part)
{
    return part.RequireSockets && part.Type != PartType::Wall && part.Type != PartType::Stair;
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

Vector3 PlaceAt(const SocketBehaviour& socket, const PartOffset& offset)
{
    const Transform& place = socket.GetTransform();
    return place.Position() + place.TransformVector(offset.Position);
}

bool IsFloor(const PartBehaviour& part)
{
    return part.Type == PartType::Foundation || part.Type == PartType::Floor;
}

// Floors and ceilings at whose edge the socket lies, without its own part.
int CountFloorsBeside(const SocketBehaviour& socket)
{
    constexpr float gap = 0.1f; // metres
    const Vector3 place = socket.GetTransform().Position();
    const auto isBeside = [&](const Ref<PartBehaviour>& part)
    {
        const Box& size = part->MeshBounds;
        const Vector3 away = glm::abs(part->GetTransform().InverseTransformPoint(place) - size.center) - size.extents;
        return part != socket.AttachedPart() && IsFloor(*part) && std::max({away.x, away.y, away.z}) < gap;
    };
    return int(std::ranges::count_if(BuildManager::Instance()->PartsNear({place, Vector3(1, 1, 1)}), isBeside));
}

// A doorway between two floors stands on the higher one: on the other, nobody would get through below its lintel.
bool IsDoorwayBelowFloor(const SocketBehaviour& socket, const PartBehaviour& part)
{
    constexpr float step = 0.35f, beside = 0.3f; // metres
    const PartBehaviour& own = *socket.AttachedPart();
    if (!part.HasDoorAt(part.GetTransform().Position()) || own.Type != PartType::Foundation)
        return false;
    const Vector3 outside = socket.GetTransform().Position() + socket.GetTransform().Forward() * beside;
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({outside, Vector3()}),
        [&](const Ref<PartBehaviour>& other)
        {
            return other->Type == PartType::Foundation && other->Holds(outside) &&
                   other->GetTransform().Position().y > own.GetTransform().Position().y + step;
        });
}

bool IsSloped(const PartBehaviour& part) // rather than a ceiling
{
    constexpr float flat = 0.5f; // metres
    return part.Type == PartType::Floor && part.MeshBounds.extents.y > flat;
}

bool IsFlatFloor(const PartBehaviour& part)
{
    return IsFloor(part) && !IsSloped(part);
}

Ref<PartBehaviour> FindPart(PartType type, const Vector3& place, float near = 0.1f)
{
    const auto parts = BuildManager::Instance()->PartsNear({place, Vector3(near, near, near)});
    const auto found = std::ranges::find_if(
        parts, [&](const Ref<PartBehaviour>& part)
        { return part->Type == type && Math::Distance(part->GetTransform().Position(), place) < near; });
    return found == parts.end() ? nullptr : *found;
}

// Neighbouring floors, and so their ceilings, may differ by two steps.
Ref<PartBehaviour> FindCeilingOver(const Vector3& floor)
{
    return FindPart(PartType::Floor, floor + Math::Up * wallHeight, 0.7f);
}

// Whether it would close the way up some stairs, or be steps to a wall without a doorway.
bool BlocksTheWay(const SocketBehaviour& socket, const PartBehaviour& part)
{
    const Vector3 place = PlaceAt(socket, *socket.GetOffsetPart(part.Id));
    if (part.Type == PartType::Floor && !IsSloped(part))
        return bool(FindPart(PartType::Stair, place - Math::Up * wallHeight, 0.7f));
    const auto wall =
        part.Type == PartType::Stair ? FindPart(PartType::Wall, socket.GetTransform().Position(), 0.4f) : nullptr;
    return wall && !wall->HasDoorAt(wall->GetTransform().Position());
}

bool CarriesWall(const PartBehaviour& part)
{
    return part.Type == PartType::Wall &&
           FindPart(PartType::Wall, part.GetTransform().Position() + Math::Up * wallHeight);
}

// How far away a wall would close the last opening between two others, if the sight passes through there. An opening
// into the next room is none.
std::optional<float> DistanceToGap(const Box& size, const Vector3& place, const Quaternion& rotation, const Ray& sight)
{
    constexpr float halfWidth = 1.5f, near = 0.3f, step = 0.7f; // metres; neighbouring floors may differ by two steps
    const Vector3 from = glm::inverse(rotation) * (sight.origin - place);
    const Vector3 way = glm::inverse(rotation) * sight.direction;
    const Vector3 through = from + way * (way.z == 0 ? -1 : -from.z / way.z);
    if (from.z * way.z >= 0 || std::abs(through.x) > halfWidth + near || through.y < 0 ||
        through.y > size.center.y + size.extents.y)
        return {};
    const auto parts = BuildManager::Instance()->PartsNear({place, Vector3(2 * halfWidth, step, 2 * halfWidth)});
    const auto isHeld = [&](float side)
    {
        const Vector3 corner = place + rotation * Vector3(side, 0, 0);
        return std::ranges::any_of(
            parts,
            [&](const Ref<PartBehaviour>& part)
            {
                const Vector3 away = part->GetTransform().InverseTransformPoint(corner);
                return part->Type == PartType::Wall && std::abs(away.y) < step && std::abs(away.z) < near &&
                       std::abs(std::abs(away.x) - halfWidth) < near;
            });
    };
    const auto isBehind = [&](const Ref<PartBehaviour>& part)
    {
        const Vector3 away = glm::inverse(rotation) * (part->GetTransform().Position() - place);
        return part->Type == PartType::Wall && std::abs(away.x) < halfWidth + near &&
               std::abs(away.z) > halfWidth - near && away.z * from.z < 0;
    };
    const bool isOpening = isHeld(halfWidth) && isHeld(-halfWidth) && std::ranges::count_if(parts, isBehind) < 2;
    return isOpening ? std::optional(glm::distance(from, through)) : std::nullopt;
}

bool IsInView(const Camera& camera, const Vector3& place)
{
    constexpr float edge = 0.1f; // of the picture
    const Vector3 seen = camera.WorldToViewport(place);
    return seen.z > 0 && std::min({seen.x, seen.y, 1 - seen.x, 1 - seen.y}) > edge;
}

bool IsOverFloor(const Vector3& place)
{
    constexpr float lowest = 1.8f, highest = 4.5f; // metres below
    const auto isBelow = [&](const Ref<PartBehaviour>& part)
    {
        const Vector3 away = part->GetTransform().InverseTransformPoint(place) - part->MeshBounds.center;
        return IsFloor(*part) && away.y > lowest && away.y < highest && std::abs(away.x) < part->MeshBounds.extents.x &&
               std::abs(away.z) < part->MeshBounds.extents.z;
    };
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({place - Math::Up * highest / 2.0f, Vector3(1, highest / 2, 1)}), isBelow);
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
    _tutorialBuildingModel = Core::Model<Game::Models::TutorialBuildingModel>();
    _constructionModel = Core::Model<Game::Models::ConstructionModel>();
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
    else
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
    if (!BuildManager::Instance()->PlacePrefab(
            *_selectedPrefab, preview.Position(), preview.EulerAngles(), preview.LocalScale(), {}, _currentSocket))
        return;
    if (_source && !_placementClips.empty())
        _source->PlayOneShot(
            _placementClips[std::size_t(Application::Current().GetRandom().Range(0, int(_placementClips.size())))]);
    _constructionModel->PlacePart(_selectedPrefab->Name);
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
    for (const Ref<Renderer>& renderer : _currentPreview->Renderers())
    {
        Outline& rim = renderer->GetGameObject().AddComponent<Outline>(); // a ceiling lies hidden behind its wall
        rim.isOnTop = true;
        _rims.push_back(rim);
    }
    _tint = BuildManager::Instance()->PreviewDeniedColor;
    EventHandlers::OnPreviewCreated(*_currentPreview);
    UpdatePreview(); // it must not be seen where it was made
}

void BuilderBehaviour::ClearPreview()
{
    _refusal = LocalizationKeyID::Why_Thing; // the next preview's, until it is judged
    _currentSocket = _aimedSocket = nullptr;
    _hindranceMark.Show({});
    if (!_currentPreview)
        return;
    EventHandlers::OnPreviewCanceled(*_currentPreview);
    _rims.clear();
    DestroyNow(_currentPreview->GetGameObject());
}

void BuilderBehaviour::UpdatePreview()
{
    _isHigher = _isTooHigh = false;
    if (!TryAboveHead())
    {
        _aimedSocket = FindSocket();
        _currentSocket = _aimedSocket && IsSloped(*_selectedPrefab) && _selectedPrefab->RotateOnSockets
                             ? ChooseFoot(_aimedSocket)
                             : _aimedSocket;
        if (_currentSocket)
            SnapTo(*_currentSocket);
        else
            MoveFreely();
        if (_currentSocket || !TryNextToFloor())
            _refusal = FindRefusal();
    }
    _hindranceMark.Show(_hindrance);
    const BuildManager& manager = *BuildManager::Instance();
    TintPreview(AllowPlacement() ? manager.PreviewAllowedColor : manager.PreviewDeniedColor);
    constexpr int green = 2, red = 3;
    for (const Ref<Outline>& rim : _rims)
        rim->color = AllowPlacement() ? green : red;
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

// The reach is measured from the player, not from the camera.
Ray BuilderBehaviour::FromPlayer(const Ray& sight) const
{
    if (_cameraType != RayType::ThirdPerson)
        return sight;
    const Vector3 chest = Reference()->Position() + Math::Up;
    return {sight.At(std::max(glm::dot(chest - sight.origin, sight.direction), 0.0f)), sight.direction};
}

bool BuilderBehaviour::IsOffered(const SocketBehaviour& socket) const
{
    const PartBehaviour& part = *socket.AttachedPart();
    return !socket.IsDisabled && !part.AvoidAnchoredOnSocket && part.IsActiveAndEnabled() &&
           socket.AllowPart(*_selectedPrefab) &&
           !(IsSloped(*_selectedPrefab) &&
             (CountFloorsBeside(socket) > 1 || CarriesWall(part))) &&     // it would begin inside the house
           !(_selectedPrefab->Type == PartType::Wall && IsSloped(part) && // nothing below the high edge would carry it
             !FindPart(
                 PartType::Wall,
                 PlaceAt(socket, *socket.GetOffsetPart(_selectedPrefab->Id)) - Math::Up * wallHeight)) &&
           !BlocksTheWay(socket, *_selectedPrefab) && !IsDoorwayBelowFloor(socket, *_selectedPrefab) &&
           !IsHidden(socket) && _tutorialBuildingModel->OnCanPartSnap(part).value_or(true);
}

// Whether a roof or ceiling would hang over the ground beside the house.
bool BuilderBehaviour::IsOutside(const SocketBehaviour& socket) const
{
    if (_cameraType != RayType::ThirdPerson || _selectedPrefab->Type != PartType::Floor)
        return false;
    const PartOffset& offset = *socket.GetOffsetPart(_selectedPrefab->Id);
    const Quaternion rotation = socket.GetTransform().Rotation() * Math::FromEuler(offset.Rotation);
    return !IsOverFloor(PlaceAt(socket, offset) + rotation * _selectedPrefab->MeshBounds.center);
}

// The same, above a player who isn't on that storey.
bool BuilderBehaviour::IsAwning(const SocketBehaviour& socket) const
{
    constexpr float head = 1.5f; // metres
    return Reference()->Position().y < socket.GetTransform().Position().y - head && IsOutside(socket);
}

// Whether the house hides the place: that for a wall between two rooms from outside, that for a gable at its far end,
// or that for an awning behind it.
bool BuilderBehaviour::IsHidden(const SocketBehaviour& socket) const
{
    const bool isGable = _selectedPrefab->Type == PartType::Pillar;
    const bool isInner = _selectedPrefab->Type == PartType::Wall && CountFloorsBeside(socket) > 0;
    if (_cameraType != RayType::ThirdPerson || (!isGable && !IsOutside(socket) && (!isInner || IsPlayerOnAPart())))
        return false;
    constexpr float above = 0.3f,
                    thick = 0.4f; // metres: over the wall that carries a gable, and what may hide its foot
    const Vector3 place =
        PlaceAt(socket, *socket.GetOffsetPart(_selectedPrefab->Id)) + Math::Up * (isGable ? above : 1);
    const auto isBlocked = [&](const Vector3& from)
    {
        const float length = std::max(Math::Distance(from, place) - thick, 0.0f);
        return Physics::Raycast({from, place - from}, length, Layers::MaskOf({"Scenery"}), Triggers::Ignore);
    };
    return isBlocked(Reference()->Position() + Math::Up) && (!isGable || isBlocked(_camera->GetTransform().Position()));
}

// Whether it is on a storey above the player's, and not too far away to see what he puts there.
bool BuilderBehaviour::IsUpstairs(const SocketBehaviour& socket, float lowest) const
{
    constexpr float highest = 7; // metres above his feet, as lowest is
    const Vector3 way = socket.GetTransform().Position() - Reference()->Position();
    return _cameraType == RayType::ThirdPerson && way.y > lowest && way.y < highest &&
           glm::length(way * Vector3(1, 0, 1)) < _actionDistance;
}

// At the part that the line of sight meets, however far aside the socket is.
Ref<SocketBehaviour> BuilderBehaviour::FindSocketOnLine(const Ray& ray, float reach) const
{
    RaycastHit hit;
    if (!Physics::Raycast(ray, hit, reach, _obstacleLayers, Triggers::Ignore))
        return {};
    const Ref<PartBehaviour> part = hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
    Ref<SocketBehaviour> best;
    float bestDistance = Physics::Endless;
    if (part)
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
            if (const float distance = Math::Distance(socket->GetTransform().Position(), hit.point);
                distance < bestDistance && IsOffered(*socket))
            {
                best = socket;
                bestDistance = distance;
            }
    return best;
}

bool BuilderBehaviour::IsPlayerOnAPart() const
{
    constexpr float step = 0.5f;
    const Ray down{Reference()->Position() + Math::Up * step, -Math::Up};
    RaycastHit below;
    return Physics::Raycast(down, below, 2 * step, _obstacleLayers, Triggers::Ignore) &&
           below.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
}

// A floor that would leave a gap to another one, too narrow for a third, joins that instead, if it has room there.
bool BuilderBehaviour::TryNextToFloor()
{
    constexpr float gap = 2.2f; // metres
    if (_cameraType != RayType::ThirdPerson || _selectedPrefab->Type != PartType::Foundation)
        return false;
    const Vector3 place = _currentPreview->GetTransform().Position();
    float least = gap;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({place, Vector3(4, 1, 4)}))
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
            if (const PartOffset* const offset = socket->GetOffsetPart(_selectedPrefab->Id))
                if (const float away = Math::Distance(PlaceAt(*socket, *offset), place);
                    away < least && IsOffered(*socket))
                {
                    _currentSocket = socket;
                    least = away;
                }
    if (!_currentSocket)
        return false;
    SnapTo(*_currentSocket);
    _refusal = FindRefusal();
    if (_refusal == LocalizationKeyID::None || _refusal == LocalizationKeyID::Why_Missing)
        return true;
    _currentSocket = nullptr;
    _isHigher = false;
    MoveFreely();
    return false;
}

bool BuilderBehaviour::IsAtAWall() const
{
    RaycastHit hit;
    if (!Physics::Raycast(FromPlayer(GetRay()), hit, _actionDistance, _obstacleLayers, Triggers::Ignore))
        return false;
    const Ref<PartBehaviour> part = hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
    return part && part->Type == PartType::Wall;
}

// Whoever stands in a room means the ceiling of that room, wherever he looks, as long as it is missing and fits.
bool BuilderBehaviour::TryAboveHead()
{
    constexpr float lowest = 1.8f, highest = 3.6f; // metres above his feet; floors may differ by two steps
    const Box& size = _selectedPrefab->MeshBounds;
    if (_cameraType != RayType::ThirdPerson || _selectedPrefab->Type != PartType::Floor || IsSloped(*_selectedPrefab) ||
        !IsPlayerOnAPart())
        return false;
    const Vector3 feet = Reference()->Position();
    const Ray ray = GetRay();
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({feet + Math::Up * highest, {3, 3, 3}}))
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            const PartOffset* const offset = socket->GetOffsetPart(_selectedPrefab->Id);
            if (!offset)
                continue;
            const Quaternion rotation = socket->GetTransform().Rotation() * Math::FromEuler(offset->Rotation);
            const Vector3 away = glm::inverse(rotation) * (PlaceAt(*socket, *offset) - feet);
            const float angle = Math::Angle(ray.direction, socket->GetTransform().Position() - ray.origin);
            if (std::abs(away.x) > size.extents.x || std::abs(away.z) > size.extents.z || away.y < lowest ||
                away.y > highest || angle >= least || !IsOffered(*socket))
                continue;
            best = socket;
            least = angle;
        }
    if (!best)
        return false;
    _currentSocket = best;
    SnapTo(*best);
    _refusal = FindRefusal();
    return _refusal == LocalizationKeyID::None || _refusal == LocalizationKeyID::Why_Missing;
}

// Whoever stands beside a floor means its near edge for his walls, above all if he looks over it. Returns by how much
// more than on the floor, where he means the edge that the dot is nearest to.
float BuilderBehaviour::DegreesPerMetre(const Ray& ray) const
{
    constexpr float reach = 4.5f; // metres
    constexpr float ifDotIsOnIt = 1.5f, ifNot = 6;
    if (_selectedPrefab->Type != PartType::Wall || IsPlayerOnAPart())
        return 0;
    return Physics::Raycast(FromPlayer(ray), reach, _obstacleLayers | _freeLayers, Triggers::Ignore) ? ifDotIsOnIt
                                                                                                     : ifNot;
}

// Whether a wall would stand on another one, while the player looks at that, and more than so many metres below its
// top.
bool BuilderBehaviour::IsOverTheDot(const SocketBehaviour& socket, float top) const
{
    constexpr float gable = 2; // metres; lower walls are gables, which belong on others
    if (_cameraType != RayType::ThirdPerson || _selectedPrefab->Type != PartType::Wall ||
        IsFlatFloor(*socket.AttachedPart()) || _selectedPrefab->MeshBounds.extents.y * 2 <= gable)
        return false;
    const Ray ray = GetRay();
    const Vector3 place = PlaceAt(socket, *socket.GetOffsetPart(_selectedPrefab->Id));
    const Vector3 way = ray.direction * Vector3(1, 0, 1);
    return ray.At(glm::dot(place - ray.origin, way) / glm::dot(way, way)).y < place.y - top;
}

// The degrees by which the player must look nearer to this socket than to others before it is chosen. Whoever puts part
// after part without looking elsewhere means to close the walls around his floor and the ceiling over his room. An
// upper storey, or a ceiling in the air beside the house, is for those who look there. On a floor, the dot tells which
// edges are meant, above all the outer ones, and from outside hardly any others; but whoever looks out through the last
// gap in his walls means that.
float BuilderBehaviour::DegreesAside(const SocketBehaviour& socket, const Ray& ray, const RaycastHit& floor) const
{
    constexpr float top = 1;       // metres of a wall; whoever stands before it can't look much higher
    constexpr float near = 0.7f;   // metres from the line of sight to the middle of a ceiling
    constexpr float onEdge = 0.6f; // metres from the dot
    constexpr float otherFloor = 12, inner = 8, perMetre = 15;
    const bool isWall = _selectedPrefab->Type == PartType::Wall;
    if (_cameraType != RayType::ThirdPerson || (!isWall && _selectedPrefab->Type != PartType::Floor))
        return 0;
    const Box& size = _selectedPrefab->MeshBounds;
    const PartOffset& offset = *socket.GetOffsetPart(_selectedPrefab->Id);
    const Quaternion rotation = socket.GetTransform().Rotation() * Math::FromEuler(offset.Rotation);
    const Vector3 place = PlaceAt(socket, offset), middle = place + rotation * size.center;
    const bool isElsewhere =
        isWall ? IsOverTheDot(socket, top)
               : IsAwning(socket) ||
                     (!IsOverFloor(middle) && glm::length(glm::cross(middle - ray.origin, ray.direction)) > near);
    if (isElsewhere)
        return _overlapAngles;
    const Vector3 chest = Reference()->Position() + Math::Up;
    const Ray ahead{chest, ray.direction}; // the dot is beside him, and may be on the next wall
    if (const auto away = isWall ? DistanceToGap(size, place, rotation, ahead) : std::nullopt;
        away && IsPlayerOnAPart())
        return std::min(*away * perMetre - gapBonus, 0.0f);
    if (!isWall)
        return 0;
    const bool isInner = CountFloorsBeside(socket) > 0;
    if (isInner && !IsPlayerOnAPart())
        return _overlapAngles;
    if (!floor.collider) // he looks through the house
        return isInner ? _overlapAngles : 0;
    if (floor.collider->GetGameObject().GetComponentInParent<PartBehaviour>() != socket.AttachedPart())
        return otherFloor;
    const float away = std::abs((glm::inverse(rotation) * (floor.point - middle)).z);
    return isInner && away > onEdge ? inner : 0;
}

Ref<SocketBehaviour> BuilderBehaviour::FindSocket() const
{
    if (_rayDetection == DetectionType::Line)
        return FindSocketOnLine(GetRay(), _actionDistance);
    constexpr float high = 0.6f; // metres below the top of a wall
    const Ref<SocketBehaviour> near = FindSocketWithin(_actionDistance);
    const bool isFartherMeant = near && (_selectedPrefab->Type == PartType::Foundation || IsAwning(*near));
    const float reach = isFartherMeant ? _actionDistance + someSteps : near ? 0 : Reach();
    const Ref<SocketBehaviour> found = reach > _actionDistance ? FindSocketWithin(reach) : near;
    const bool isMeant = !found || !(IsAwning(*found) || (GetRay().direction.y < 0 && IsOverTheDot(*found, high)));
    return isMeant || !IsOpenElsewhere(*found) ? found : nullptr;
}

// Whether the house still needs the part: a wall at the edge of a floor below this place, or a roof on a storey above.
bool BuilderBehaviour::IsOpenElsewhere(const SocketBehaviour& place) const
{
    constexpr float far = 9, highest = 7, storey = 1; // metres
    const Vector3 feet = Reference()->Position();
    const auto isOpen = [&](const Ref<SocketBehaviour>& socket)
    {
        const float higher = socket->GetTransform().Position().y - place.GetTransform().Position().y;
        if (_selectedPrefab->Type == PartType::Wall)
            return higher < -storey && IsFlatFloor(*socket->AttachedPart()) && IsOffered(*socket) &&
                   CountFloorsBeside(*socket) == 0;
        return higher > storey && socket->GetTransform().Position().y < feet.y + highest && IsOffered(*socket) &&
               !IsOutside(*socket);
    };
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({feet, Vector3(far, highest, far)}),
        [&](const Ref<PartBehaviour>& part) { return std::ranges::any_of(part->Sockets(), isOpen); });
}

// Whoever has the dot on a house may stand some steps farther away.
float BuilderBehaviour::Reach() const
{
    RaycastHit hit;
    const bool isOnPart =
        _cameraType == RayType::ThirdPerson &&
        Physics::Raycast(
            FromPlayer(GetRay()), hit, _actionDistance + someSteps, _obstacleLayers | _freeLayers, Triggers::Ignore) &&
        hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
    return _actionDistance + (isOnPart ? someSteps : 0);
}

Ref<SocketBehaviour> BuilderBehaviour::FindSocketWithin(float reach) const
{
    const Ray ray = GetRay();
    Vector3 center = Reference()->Position();
    if (_cameraType == RayType::TopDown)
    {
        RaycastHit hit;
        if (!Physics::Raycast(ray, hit))
            return {};
        center = hit.point;
        reach = _snapThreshold;
    }
    constexpr float behind = -0.5f;
    constexpr float steady = 5; // degrees that half a step may turn the view without moving a roof to the next wall
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    const float perMetre = DegreesPerMetre(ray);
    const bool isFromOutside = _selectedPrefab->Type == PartType::Floor && !IsPlayerOnAPart();
    RaycastHit floor; // that the dot is on
    if (Physics::Raycast(FromPlayer(ray), floor, reach, _obstacleLayers | _freeLayers, Triggers::Ignore))
        if (const auto part = floor.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
            !part || !IsFloor(*part))
            floor.collider = nullptr;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->Parts())
    {
        constexpr float farthestSocket = 1; // beyond the bounds of its part
        const Bounds bounds = part->GetBounds();
        const float near = reach + bounds.extents.x + farthestSocket;
        if (Math::SqrMagnitude(bounds.center - center) > near * near)
            continue;
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            const Vector3 position = socket->GetTransform().Position();
            const float away = Math::Distance(position, center);
            if (away >= std::min(reach, _actionDistance) &&
                !((away < reach || IsUpstairs(*socket, storey)) && IsInView(*_camera, position)))
                continue;
            if (_cameraType == RayType::ThirdPerson && glm::dot(position - center, ray.direction) < behind)
                continue; // it is between the camera and the player
            const float angle = Math::Angle(ray.direction, position - ray.origin);
            float effort = angle + perMetre * glm::length((position - center) * Vector3(1, 0, 1));
            if (socket == _aimedSocket && _selectedPrefab->Type == PartType::Floor)
                effort -= steady;
            if (angle >= _overlapAngles || effort - gapBonus >= least || !IsOffered(*socket))
                continue;
            if (_cameraType == RayType::ThirdPerson &&
                (isFromOutside || (_selectedPrefab->Type == PartType::Wall && !IsFlatFloor(*part))) &&
                !IsInView(*_camera, position))
                continue; // he wouldn't see the ceiling over a room, or the wall that he puts on another one
            effort += DegreesAside(*socket, ray, floor);
            if (effort >= least)
                continue;
            best = socket;
            least = effort;
        }
    }
    if (best)
        return best;
    if (_selectedPrefab->Type == PartType::Stair && _cameraType == RayType::ThirdPerson)
    {
        const Vector3 knee = Reference()->Position() + Math::Up * 0.5f;
        const Ref<SocketBehaviour> below = FindSocketOnLine({knee, -Math::Up}, reach); // on the floor where he stands
        const auto isInMiddle = [](const Vector3& socket)
        { return std::max(std::abs(socket.x), std::abs(socket.z)) < 1; };
        const bool isSeen = below && (isInMiddle(below->GetTransform().LocalPosition()) ||
                                      IsInView(*_camera, below->GetTransform().Position()));
        return isSeen ? below : nullptr;
    }
    return NeedsWall(*_selectedPrefab) ? FindSocketOnLine(FromPlayer(ray), reach) : nullptr;
}

// A roof may rest on any wall around its room. Returns the place from which it goes on best from the roofs beside it,
// or, of equal ones, that which is aimed at. Each turn by the player leads to the next wall.
Ref<SocketBehaviour> BuilderBehaviour::ChooseFoot(const Ref<SocketBehaviour>& aimed) const
{
    constexpr float near = 0.3f, storey = 2.5f; // metres; a roof may begin at the ridge of another
    struct Foot
    {
        Ref<SocketBehaviour> socket;
        Vector3 place;
        int met;
    };
    const Vector3 center = _selectedPrefab->MeshBounds.center;
    const auto rotationAt = [&](const SocketBehaviour& socket)
    { return socket.GetTransform().Rotation() * Math::FromEuler(socket.GetOffsetPart(_selectedPrefab->Id)->Rotation); };
    const auto placeAt = [&](const SocketBehaviour& socket)
    { return PlaceAt(socket, *socket.GetOffsetPart(_selectedPrefab->Id)); };
    const Quaternion start = rotationAt(*aimed);
    const Vector3 room = placeAt(*aimed) + start * center;
    std::array<Foot, 4> feet; // one for each side
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({room, Vector3(3, 3, 3)}))
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            if (!socket->GetOffsetPart(_selectedPrefab->Id) || !IsOffered(*socket))
                continue;
            const Quaternion rotation = rotationAt(*socket);
            const Vector3 place = placeAt(*socket), away = place + rotation * center - room;
            if (glm::length(away * Vector3(1, 0, 1)) > near || std::abs(away.y) > storey)
                continue;
            const Vector3 ahead = glm::inverse(start) * (rotation * Math::Forward);
            const float turn = glm::degrees(std::atan2(ahead.x, ahead.z));
            Foot& foot = feet[std::size_t(int(std::lround(turn / 90)) + 4) % 4];
            if (!foot.socket || place.y < foot.place.y)
                foot = {socket, place, CountRoofsMet(place, rotation)};
        }
    const auto isBetter = [](const Foot& one, const Foot& other)
    {
        return one.socket &&
               (!other.socket || one.met > other.met || (one.met == other.met && one.place.y < other.place.y - near));
    };
    std::size_t best = 0;
    for (std::size_t i = 1; i < feet.size(); ++i)
        if (isBetter(feet[i], feet[best]))
            best = i;
    const auto ways = std::ranges::count_if(feet, [](const Foot& foot) { return bool(foot.socket); });
    for (long turns = std::lround(_currentRotationOffset.y / 90) % std::max<long>(ways, 1); turns > 0; --turns)
        do
            best = (best + 1) % feet.size();
        while (!feet[best].socket);
    return feet[best].socket ? feet[best].socket : aimed;
}

// The corners of a roof at which another one goes on at the same height.
int BuilderBehaviour::CountRoofsMet(const Vector3& place, const Quaternion& rotation) const
{
    constexpr float beside = 0.15f, alike = 0.5f, above = 3; // metres
    const Box& size = _selectedPrefab->MeshBounds;
    const Vector3 edge = size.extents;
    const auto isMet = [&](float x, float z)
    {
        const float foot = size.center.z + edge.z; // where it is lowest
        const float height = (foot - z) / (2 * edge.z) * (size.center.y + edge.y);
        RaycastHit hit;
        if (!Physics::Raycast(
                {place + rotation * Vector3(x, height + above, z), -Math::Up}, hit, above + alike, _obstacleLayers,
                Triggers::Ignore))
            return false;
        const Ref<PartBehaviour> part = hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
        return part && IsSloped(*part) && hit.distance > above - alike;
    };
    int count = 0;
    for (const float first : {-1.0f, 1.0f})
        for (const float second : {-1.0f, 1.0f})
        {
            const float inside = 0.85f;
            count += isMet(first * (edge.x + beside), size.center.z + second * edge.z * inside);
            count += isMet(second * edge.x * inside, size.center.z + first * (edge.z + beside));
        }
    return count;
}

void BuilderBehaviour::SnapTo(const SocketBehaviour& socket)
{
    const PartOffset& offset = *socket.GetOffsetPart(_selectedPrefab->Id);
    const Transform& place = socket.GetTransform();
    const bool isTurned = _currentPreview->RotateOnSockets && !IsSloped(*_currentPreview); // ChooseFoot turns roofs
    const Vector3 turn = isTurned ? _currentRotationOffset : Vector3();
    Transform& preview = _currentPreview->GetTransform();
    const Vector3 level = PlaceAt(socket, offset);
    Quaternion rotation = place.Rotation() * Math::FromEuler(offset.Rotation + turn);
    if (offset.IsSquare)
        rotation = AlongPlanks(rotation, socket.AttachedPart()->GetTransform().Forward());
    preview.SetPositionAndRotation(level, rotation);
    if (_currentPreview->Entry.extents != Vector3() || !_currentPreview->Eaves.empty())
        TurnToFit(turn == Vector3());
    preview.SetLocalScale(offset.UseCustomScale ? offset.Scale : _selectedPrefab->GetTransform().LocalScale());
    if (!offset.Steps.empty())
        StepOver(offset.Steps);
}

// Where the ground doesn't leave room for a floor that is level with the one it joins, it goes higher. It is level with
// as many floors around it as possible, and no more than the highest step from any.
void BuilderBehaviour::StepOver(const std::vector<float>& steps)
{
    constexpr float same = 0.05f, differs = 1, tooHigh = 100;
    Transform& preview = _currentPreview->GetTransform();
    const Vector3 level = preview.Position();
    std::vector<float> heights{0}, floors; // above that level
    heights.insert(heights.end(), steps.begin(), steps.end());
    for (const float floor : FloorsBeside())
    {
        floors.push_back(floor - level.y);
        if (std::abs(floors.back()) < steps.back() + same)
            heights.push_back(floors.back());
    }
    float best = 0, least = Physics::Endless;
    for (const float height : heights)
    {
        float effort = std::abs(height);
        for (const float floor : floors)
            effort += std::abs(floor - height) < same                  ? 0
                      : std::abs(floor - height) < steps.back() + same ? differs
                                                                       : tooHigh;
        if (effort >= least)
            continue;
        preview.SetPosition(level + Math::Up * height);
        if (_currentPreview->CheckTerrainClipping())
            continue;
        least = effort;
        best = height;
    }
    preview.SetPosition(level + Math::Up * best);
    _isHigher = best > same;
    _isTooHigh = least >= tooHigh;
}

// The heights of the floors that the preview would join, however high they are.
std::vector<float> BuilderBehaviour::FloorsBeside() const
{
    const Transform& preview = _currentPreview->GetTransform();
    const Box& size = _currentPreview->MeshBounds;
    const auto joins = [&](const Ref<SocketBehaviour>& socket)
    {
        const Vector3 away = preview.InverseTransformPoint(socket->GetTransform().Position()) - size.center;
        const PartOffset* const offset = socket->GetOffsetPart(_selectedPrefab->Id);
        return offset && !offset->Steps.empty() && std::abs(away.x) < size.extents.x &&
               std::abs(away.z) < size.extents.z;
    };
    std::vector<float> heights;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({preview.Position(), Vector3(2, 3, 2)}))
        if (part->Type == PartType::Foundation && std::ranges::any_of(part->Sockets(), joins))
            heights.push_back(part->GetTransform().Position().y);
    return heights;
}

// Turns a new part to fit its socket: stairs rise away from the player, if possible with a free way to their foot, and
// the corner of a roof or half a gable slopes down to the walls. The player's own turns are added to that.
void BuilderBehaviour::TurnToFit(bool isNew)
{
    Transform& preview = _currentPreview->GetTransform();
    const Quaternion start = preview.Rotation();
    if (isNew)
    {
        const Vector3 ahead = Reference()->Forward();
        constexpr float blocked = 10;
        const auto worth = [&]
        {
            if (!_currentPreview->Eaves.empty())
                return float(_currentPreview->CarriedEaves());
            return glm::dot(preview.Forward(), ahead) - (_currentPreview->CheckEntry(_obstacleLayers) ? blocked : 0);
        };
        float best = -Physics::Endless;
        for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f})
        {
            preview.SetRotation(start * Math::FromEuler(0, turn, 0));
            if (const float now = worth(); now > best + 0.01f)
            {
                best = now;
                _fittingTurn = turn;
            }
        }
    }
    preview.SetRotation(start * Math::FromEuler(0, _fittingTurn, 0));
}

void BuilderBehaviour::MoveFreely()
{
    const PartBehaviour& part = *_currentPreview;
    const Ref<Transform> player = Reference();
    const float reach = _outOfRangeDistance != 0 ? _outOfRangeDistance : _actionDistance;
    const Ray ray = FromPlayer(GetRay());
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
    const float height = player->Position().y;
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

// A slope may reach into a foundation, and in shallow water it stands on its poles. On a slope it stands higher than it
// must, so that the floors which are built on to it can be level with it, as long as the player can climb its sides.
void BuilderBehaviour::LiftFoundation()
{
    constexpr float least = 0.15f, step = 0.05f;
    constexpr float poles = 1, freeboard = 0.1f;
    constexpr float perNeighbour = 0.3f, perFloorBehind = 0.1f; // metres that a level floor there is worth
    _lift = 0;
    if (_currentPreview->Type != PartType::Foundation)
        return;
    const float depth = DepthUnderSea(_currentPreview->Renderers());
    if (depth > 0 && depth + freeboard < poles)
        _lift = depth + freeboard;
    else if (_currentPreview->CheckTerrainClipping())
        _lift = least;
    Transform& preview = _currentPreview->GetTransform();
    const Vector3 ground = preview.Position();
    std::vector<float> worth; // of each height
    for (float height = _lift; height <= std::max(HighestLift(), _lift) + 0.001f; height += step)
        worth.push_back(-height);
    constexpr int around = 2; // floors
    for (int x = -around; x <= around; ++x)
        for (int z = -around; z <= around; ++z)
        {
            const auto isFree = [&](int i)
            {
                constexpr float width = 3;
                const Vector3 place = ground + preview.Rotation() * (Vector3(x, 0, z) * width);
                preview.SetPosition(place + Math::Up * (_lift + float(i) * step));
                return !_currentPreview->CheckTerrainClipping();
            };
            const int count = int(worth.size());
            int first = isFree(0) ? 0 : isFree(count - 1) ? count - 1 : count;
            for (int taken = 0; first < count && first - taken > 1;)
                (isFree((taken + first) / 2) ? first : taken) = (taken + first) / 2;
            const int away = std::max(std::abs(x), std::abs(z));
            for (int i = first; i < count; ++i)
                worth[std::size_t(i)] += away == 0 ? 100 : away == 1 ? perNeighbour : perFloorBehind;
        }
    _lift += step * float(std::ranges::max_element(worth) - worth.begin());
    preview.SetPosition(ground + Math::Up * _lift);
}

// The lift up to which the player climbs every side of a foundation that he could climb without it. The lowest of them
// may be a little higher, as the others and some steps lead up, too.
float BuilderBehaviour::HighestLift() const
{
    constexpr float climb = 0.95f, extra = 0.25f; // metres; a little less than he can
    constexpr float beside = 1.8f, top = 0.3f, above = 2, deepest = 4;
    const Transform& preview = _currentPreview->GetTransform();
    std::vector<float> highest{climb, climb}; // for each side
    for (const Vector3& side : {Math::Forward, -Math::Forward, Math::Right, -Math::Right})
    {
        RaycastHit hit;
        const Vector3 place = preview.Position() + preview.Rotation() * side * beside;
        if (!Physics::Raycast({place + Math::Up * above, -Math::Up}, hit, deepest, _freeLayers, Triggers::Ignore))
            continue;
        if (const float lift = climb - (preview.Position().y + top - hit.point.y); lift >= _lift)
            highest.push_back(lift);
    }
    std::ranges::sort(highest);
    return std::min(highest[0] + extra, highest[1]);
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

// ---- May it stand there? ----

// Whether the places that the player aims at would suit the part, if they weren't built up.
bool BuilderBehaviour::IsTaken() const
{
    const Ray ray = GetRay();
    const float reach = Reach();
    const Vector3 center = Reference()->Position();
    const auto isTaken = [&](const Ref<SocketBehaviour>& socket)
    {
        const Vector3 place = socket->GetTransform().Position();
        return socket->GetOffsetPart(_selectedPrefab->Id) &&
               (socket->CheckOccupancy(*_selectedPrefab) || BlocksTheWay(*socket, *_selectedPrefab)) &&
               Math::Distance(place, center) < reach && Math::Angle(ray.direction, place - ray.origin) < aside;
    };
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({center, Vector3(reach, reach, reach)}),
        [&](const Ref<PartBehaviour>& part) { return std::ranges::any_of(part->Sockets(), isTaken); });
}

// Whether he has to look up, or go upstairs, as nothing is free on his storey.
bool BuilderBehaviour::IsFreeUpstairs() const
{
    const Bounds near{Reference()->Position(), Vector3(_actionDistance, 2 * _actionDistance, _actionDistance)};
    constexpr float overhead = 2.5f; // metres: the top of a wall
    constexpr float step = 2;        // metres; neighbouring floors may be some steps higher
    bool isFree = false;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear(near))
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            const float height = socket->GetTransform().Position().y - Reference()->Position().y;
            const bool isHere = IsFlatFloor(*part) && std::abs(height) < step;
            const bool isUp = IsUpstairs(*socket, storey) ||
                              (IsUpstairs(*socket, overhead) && !IsInView(*_camera, socket->GetTransform().Position()));
            if ((!isHere && !isUp) || !IsOffered(*socket))
                continue;
            if (isHere)
                return false;
            isFree = true;
        }
    return isFree;
}

// Whether he aims at a free place beyond his reach.
bool BuilderBehaviour::IsFreeFartherAway() const
{
    const Ray ray = GetRay();
    const float far = 3 * _actionDistance;
    const auto isFree = [&](const Ref<SocketBehaviour>& socket)
    {
        const Vector3 place = socket->GetTransform().Position();
        return Math::Distance(place, Reference()->Position()) >= _actionDistance &&
               Math::Angle(ray.direction, place - ray.origin) < aside && IsOffered(*socket);
    };
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({Reference()->Position(), Vector3(far, far, far)}),
        [&](const Ref<PartBehaviour>& part) { return std::ranges::any_of(part->Sockets(), isFree); });
}

LocalizationKeyID BuilderBehaviour::FindRefusal()
{
    using enum LocalizationKeyID;
    _hindrance = nullptr;
    const PartBehaviour& part = *_currentPreview;
    const bool isFree = !_currentSocket;
    if (isFree && part.RequireSockets)
    {
        const bool isTaken = IsTaken();
        if (isTaken && IsFreeUpstairs())
            return Why_Upstairs;
        // From outside, roofs behind a roof have no room, and whoever stands before a wall can't step closer to the
        // next.
        if ((!isTaken || (part.Type == PartType::Wall && !IsAtAWall()) || IsPlayerOnAPart()) && IsFreeFartherAway())
            return Why_TooFar;
        return isTaken ? Why_Taken : !NeedsWall(part) ? Why_NoFloor : IsAtAWall() ? Why_Loose : Why_NoWall;
    }
    if (DepthUnderSea(part.Renderers()) > 0)
        return Why_Deep;
    _hindrance = isFree ? part.AvoidClipping ? part.CheckElementsClipping(_obstacleLayers) : nullptr
                 : part.AvoidClippingOnSocket ? part.CheckElementsClippingOnSocket(_obstacleLayers)
                                              : nullptr;
    if (const auto ceiling =
            !isFree && part.Type == PartType::Stair ? FindCeilingOver(part.GetTransform().Position()) : nullptr)
        _hindrance = ceiling->GetComponent<Collider>(); // nobody would get through
    const LocalizationKeyID inTheWay = _hindrance ? WhyInTheWay(*_hindrance) : None;
    if (inTheWay != Why_Built && (_isTooHigh || part.CheckTerrainClipping())) // no tree has to go for that
    {
        _hindrance = nullptr;
        return Why_Steep;
    }
    if (_hindrance)
        return inTheWay;
    if (!isFree && IsSunkenSteps())
        return Why_NoSteps;
    if (!isFree && BlocksTheWayOut())
        return Why_BlocksWay;
    if (part.CheckAreas())
        return Why_Gangway; // the only place where nothing may be built
    // A socket was near enough when it was found, even if the part itself stands farther away.
    if (isFree && _outOfRangeDistance != 0 &&
        Math::Distance(part.GetTransform().Position(), Reference()->Position()) >= _actionDistance)
        return Why_TooFar;
    if (isFree && part.Type == PartType::Foundation && !part.FreePlacement && !StandsOnGround())
        return Why_NoGround;
    if (part.PhysicsOnlyStablePlacement && !part.CheckStability())
        return isFree ? Why_NoGround : Why_Loose;
    if (!_tutorialBuildingModel->OnIsPlacementAllowed(_currentSocket).value_or(true))
        return Why_NoFloor;
    return _constructionModel->OnCanPay().value_or(true) ? None : Why_Missing;
}

// Whether the ground is so high that it would cover steps to a floor.
bool BuilderBehaviour::IsSunkenSteps() const
{
    constexpr float lowest = 0.25f, above = 0.5f, beside = 0.4f; // metres
    const PartBehaviour& part = *_currentPreview;
    if (part.Type != PartType::Stair || part.Entry.extents != Vector3())
        return false;
    const Ray down{part.GetTransform().TransformPoint({0, above, beside}), -Math::Up};
    return Physics::Raycast(down, above + lowest, _freeLayers, Triggers::Ignore);
}

// Looks again only when the stairs, or the house, have changed.
bool BuilderBehaviour::BlocksTheWayOut()
{
    const PartBehaviour& part = *_currentPreview;
    if (part.Type != PartType::Stair || part.Entry.extents == Vector3())
        return false;
    const Transform& place = part.GetTransform();
    const WayJudgement now{part.Id, place.Position(), place.Rotation(), BuildManager::Instance()->Parts().size()};
    if (std::exchange(_judged, now) != now)
        _blocksWayOut = BlocksWayOut(part, Reference()->Position(), _obstacleLayers);
    return _blocksWayOut;
}

bool BuilderBehaviour::StandsOnGround() const
{
    const PartBehaviour& part = *_currentPreview;
    const Ray down{part.GetTransform().Position() + Math::Up * 0.1f, -Math::Up};
    const float length = (part.UseGroundUpper ? part.GroundUpperHeight : 0.3f) + _lift;
    const SupportType ground = BuildManager::Instance()->BuildingSupport;
    const Ref<TerrainManager> terrains = TerrainManager::Instance();
    const bool isPicky =
        ground == SupportType::Terrain ? terrains && terrains->ActiveTerrain : ground != SupportType::All;
    RaycastHit hit;
    return Physics::Raycast(down, hit, length, _freeLayers, Triggers::Ignore) &&
           (!isPicky || IsSupport(*hit.collider, ground));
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
