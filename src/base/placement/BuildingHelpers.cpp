#include "base/placement/BuildingHelpers.h"

#include "base/framework/Ground.h"
#include "base/framework/Look.h"
#include "base/village/HouseBuilding.h"
#include "control/look/AimRay.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "world/objects/WorldObjectCreator.h"

namespace Sundrift::Building
{
namespace
{
constexpr float largestSnapAngle = 35;
constexpr Vector3 outOfSight{10000, 10000, 10000};

bool IsSteep(const Vector3& normal)
{
    return normal.y < 0.6f;
}

Vector3 Flat(const Vector3& normal)
{
    return Math::Normalize(Vector3(normal.x, 0, normal.z));
}

float Heading(const Vector3& way)
{
    return glm::degrees(std::atan2(way.x, way.z));
}
} // namespace

void BuildingHelpers::Initialize(const Ref<Transform>& player)
{
    m_Transform = player;
    _previewColor.a = m_PulseMin;
}

void BuildingHelpers::SpawnPreview(const Ref<GameObject>& prefab)
{
    m_CurrentPrefab = prefab->GetComponent<BuildingPiece>();
    m_CurrentPreview = MakeLook(m_CurrentPrefab, m_Transform);
    m_CurrentPreview->GetTransform().SetPosition(outOfSight);
    CurrentPreviewPiece = m_CurrentPreview->GetComponent<BuildingPiece>();
    CurrentPreviewPiece->SetState(PieceState::Preview);
}

void BuildingHelpers::ClearPreview()
{
    if (m_CurrentPreview)
        DestroyNow(m_CurrentPreview);
    HasSocket = false;
}

void BuildingHelpers::LookForSnaps()
{
    if (!Camera::Main())
        return;
    const auto colliders =
        Physics::OverlapSphere(m_Transform->Position(), float(m_BuildRange), m_BuildingPieceMask, Triggers::Ignore);
    m_LastValidSocket = FindSocket(colliders);
    if (m_LastValidSocket)
    {
        const Socket::PieceOffset& offset = *m_LastValidSocket->GetPieceOffsetByName(m_CurrentPrefab->PieceName());
        const Transform& socket = m_LastValidSocket->GetTransform();
        m_CurrentPreview->GetTransform().SetPositionAndRotation(
            socket.Position() + socket.TransformVector(offset.m_PositionOffset),
            socket.Rotation() * Math::FromEuler(offset.m_RotationOffset));
        HasSocket = true;
    }
    else
    {
        if (RaycastAndPlace())
            _snapped = true;
        else
            HandleFreePreview();
        TurnToWall();
        KeepOffWalls();
        if (CurrentPreviewPiece->RotateAccordingSlope())
            LeanOnSlope();
    }
}

Ref<Socket> BuildingHelpers::FindSocket(const std::vector<Ref<Collider>>& colliders) const
{
    const Ray aim = AimRay(*m_Transform);
    const float range = float(m_BuildRange);
    Ref<Socket> best;
    float bestAngle = largestSnapAngle;
    for (const Ref<Collider>& collider : colliders)
    {
        const Ref<BuildingPiece> piece = collider->GetComponent<BuildingPiece>();
        if (!piece)
            continue;
        for (const Ref<Socket>& socket : piece->Sockets())
        {
            const Vector3 position = socket->GetTransform().Position();
            const float angle = Math::Angle(aim.direction, position - aim.origin);
            if (angle >= bestAngle || !socket->SupportsPiece(*CurrentPreviewPiece) ||
                Math::SqrMagnitude(position - m_Transform->Position()) >= range * range)
                continue;
            best = socket;
            bestAngle = angle;
        }
    }
    return best;
}

// Puts the preview on the ground that is aimed at, or at the foot of a wall. Returns false if there is no ground.
bool BuildingHelpers::RaycastAndPlace()
{
    constexpr float gap = 0.05f, highest = 4;
    constexpr float thickness = 0.3f; // of a wall that stands where the reach ends
    const float range = float(m_BuildRange);
    const Ray aim = AimRay(*m_Transform);
    RaycastHit hit;
    const bool isAtWall = FindFlatWall(aim, range) && FindWall(aim, hit, range) && !IsSameKind(*hit.collider);
    if (!isAtWall && (!Physics::Raycast(aim, hit, range + thickness, m_FreePlacementMask, Triggers::Ignore) ||
                      (hit.distance > range && !IsSteep(hit.normal))))
        return false;
    if (IsSteep(hit.normal))
    {
        const Ray down{hit.point + Flat(hit.normal) * gap, -Math::Up};
        if (!Physics::Raycast(down, hit, highest, m_FreePlacementMask, Triggers::Ignore) || IsSteep(hit.normal))
            return false;
    }
    PutPreview(hit.point);
    return true;
}

// What the player has put down is a wall, too.
bool BuildingHelpers::FindWall(const Ray& ahead, RaycastHit& wall, float reach) const
{
    return Physics::Raycast(ahead, wall, reach, m_FreePlacementMask | buildingBlockersMask, Triggers::Ignore);
}

// Such a piece isn't a wall to put another one before: the second of two quick clicks would do so.
bool BuildingHelpers::IsSameKind(const Collider& other) const
{
    const auto piece = other.GetGameObject().GetComponentInParent<BuildingPiece>();
    return piece && piece->ItemId() == CurrentPreviewPiece->ItemId();
}

// The direction away from a flat wall ahead, or none. Trunks and rocks have no side to stand straight at.
std::optional<Vector3> BuildingHelpers::FindFlatWall(const Ray& ahead, float reach) const
{
    constexpr float aside = 0.25f, uneven = 0.02f;
    RaycastHit wall, beside;
    if (!Physics::Raycast(ahead, wall, reach, buildingBlockersMask, Triggers::Ignore) || !IsSteep(wall.normal))
        return {};
    const Vector3 away = Flat(wall.normal);
    for (const Vector3& step : {glm::cross(away, Math::Up) * aside, glm::cross(Math::Up, away) * aside})
        if (Physics::Raycast(
                {ahead.origin + step, ahead.direction}, beside, reach + aside, buildingBlockersMask,
                Triggers::Ignore) &&
            std::abs(glm::dot(beside.point - wall.point, away)) < uneven)
            return away;
    return {};
}

// Sets the preview straight to a wall beside it, if it nearly stands so. Turns by hand are quarters, and stay.
void BuildingHelpers::TurnToWall()
{
    constexpr float reach = 0.3f, largest = 15, quarter = 90; // metres beyond the preview, degrees
    Transform& preview = m_CurrentPreview->GetTransform();
    const Box& room = CurrentPreviewPiece->Bounds();
    const Vector3 middle = preview.TransformPoint(room.center);
    const float farthest = std::hypot(room.extents.x, room.extents.z) + reach;
    float turn = quarter;
    for (const Vector3& way : {preview.Forward(), -preview.Forward(), preview.Right(), -preview.Right()})
        if (const std::optional<Vector3> away = FindFlatWall({middle, way}, farthest))
        {
            const float off = std::remainder(Heading(*away) - Heading(way), quarter);
            turn = std::abs(off) < std::abs(turn) ? off : turn;
        }
    if (std::abs(turn) <= largest)
        preview.SetRotation(Math::FromEuler(0, turn, 0) * preview.Rotation());
}

// Moves the preview out of walls that it would reach into, also in a corner.
void BuildingHelpers::KeepOffWalls()
{
    constexpr float gap = 0.05f, step = 0.5f;
    Transform& preview = m_CurrentPreview->GetTransform();
    const Box& room = CurrentPreviewPiece->Bounds();
    const Vector3 start = preview.Position();
    for (const Vector3& way : {preview.Forward(), -preview.Forward(), preview.Right(), -preview.Right()})
    {
        const Vector3 middle = preview.TransformPoint(room.center);
        RaycastHit wall;
        if (!FindWall({middle, way}, wall, std::hypot(room.extents.x, room.extents.z) + gap) || !IsSteep(wall.normal))
            continue;
        const Vector3 away = Flat(wall.normal);
        const float depth = glm::dot(glm::abs(glm::conjugate(preview.Rotation()) * away), room.extents) + gap;
        preview.SetPosition(preview.Position() + away * std::max(depth - glm::dot(middle - wall.point, away), 0.0f));
    }
    RaycastHit ground;
    const Ray down{preview.Position() + Math::Up * step, -Math::Up};
    if (preview.Position() != start && Physics::Raycast(down, ground, 2 * step, m_FreePlacementMask, Triggers::Ignore))
        preview.SetPosition(ground.point);
}

// Lays the preview along the ground, so that no side of it hangs in the air.
void BuildingHelpers::LeanOnSlope()
{
    Transform& preview = m_CurrentPreview->GetTransform();
    const Vector3& reach = CurrentPreviewPiece->Bounds().extents;
    constexpr float steepest = 0.5f;
    const auto rise = [&](const Vector3& way, float length) // for each metre; 0 at the edge of a floor
    {
        std::array<float, 2> heights;
        for (const int end : {0, 1})
        {
            const Vector3 above = preview.Position() + way * (end == 0 ? -length : length) + Math::Up * length;
            RaycastHit ground;
            if (!Physics::Raycast({above, -Math::Up}, ground, 2 * length, m_FreePlacementMask, Triggers::Ignore) ||
                ground.collider->GetGameObject().Layer() != Layers::Terrain)
                return 0.0f;
            heights[std::size_t(end)] = ground.point.y;
        }
        return (heights[1] - heights[0]) / (2 * length);
    };
    const Vector3 right = preview.Right(), forward = preview.Forward();
    const Vector3 lean = right * rise(right, reach.x) + forward * rise(forward, reach.z);
    const float share = steepest / std::max(glm::length(lean), steepest);
    preview.SetRotation(Math::FromToRotation(Math::Up, Math::Up - lean * share) * preview.Rotation());
}

void BuildingHelpers::HandleFreePreview()
{
    const float band = CurrentPreviewPiece->OutOfGroundHeight();
    if (band == 0)
    {
        Vector3 start = AimRay(*m_Transform).origin; // beside the player, whose back would hide the preview
        start.y = m_Transform->Position().y;
        PutPreview(WalkOverGround(start, m_Transform->Forward() * float(m_BuildRange), m_FreePlacementMask, _snapped));
        return;
    }
    const Transform& eye = Camera::Main()->GetTransform();
    const float height = m_Transform->Position().y;
    const float lowest = CurrentPreviewPiece->AllowUnderTerrainMovement() ? height - band : 0;
    Vector3 target = eye.Position() + eye.Forward() * float(m_BuildRange);
    target.y = Math::Clamp(target.y, lowest, height + band);
    _snapped = true;
    PutPreview(target);
}

void BuildingHelpers::PutPreview(const Vector3& position)
{
    m_CurrentPreview->GetTransform().SetPositionAndRotation(
        position, m_Transform->Rotation() * m_CurrentPrefab->GetTransform().LocalRotation() *
                      Math::FromEuler(CurrentPreviewPiece->RotationAxis() * RotationOffset));
}

// Whether a house is to be built there. Its plot is as flat as the ground, so it is in nobody's way.
bool BuildingHelpers::IsOnPlot() const
{
    constexpr float slope = 1.5f; // how far the ground may rise or fall on a plot
    const Transform& transform = m_CurrentPreview->GetTransform();
    const Box& box = CurrentPreviewPiece->Bounds();
    const Vector3 foot(box.center.x, 0, box.center.z);
    return std::ranges::any_of(
        Physics::OverlapBox(
            transform.Position() + transform.Rotation() * foot, {box.extents.x, slope, box.extents.z},
            transform.Rotation(), buildingBlockersMask, Triggers::Ignore),
        [](const Ref<Collider>& collider)
        {
            const auto house = collider->GetGameObject().GetComponentInParent<Game::HouseBuilding>();
            return house && house->Level() == 0;
        });
}

bool BuildingHelpers::IsBlocked() const
{
    if (CurrentPreviewPiece->IsBlockedByTerrain() || DepthUnderSea(CurrentPreviewPiece->Renderers()) > 0 || IsOnPlot())
        return true;
    const Transform& transform = m_CurrentPreview->GetTransform();
    const Box& box = CurrentPreviewPiece->Bounds();
    const auto touched = Physics::OverlapBox(
        transform.Position() + transform.Rotation() * box.center, box.extents, transform.Rotation(),
        buildingBlockersMask, Triggers::Ignore);
    return std::ranges::any_of(
        touched,
        [&](const Ref<Collider>& collider)
        {
            if (CurrentPreviewPiece->HasCollider(*collider) ||
                Layers::Contains(m_BuildingPieceMask, collider->GetGameObject().Layer()))
                return false;
            return !HasSocket || !collider->GetComponent<BuildingPiece>(); // pieces at sockets stand close together
        });
}

void BuildingHelpers::ManageCollision()
{
    PlacementAllowed = !IsBlocked() && (HasSocket || (_snapped && !CurrentPreviewPiece->RequiresSockets()));
    _previewColor = PlacementAllowed ? Color(0, 1, 0, _previewColor.a) : Color(1, 0, 0, _previewColor.a);
}

void BuildingHelpers::ApplyPulse()
{
    if (HasSocket && !m_PulseWhenSnapped)
    {
        _previewColor.a = 1;
        return;
    }
    float& alpha = _previewColor.a;
    if (!m_Pulse.isRunning)
        m_Pulse = {alpha, alpha >= m_PulseMax ? m_PulseMin : m_PulseMax, 0, true};
    m_Pulse.elapsed += Time::DeltaTime();
    alpha = Math::Lerp(m_Pulse.from, m_Pulse.to, m_Pulse.elapsed / m_PulseEffectDuration);
    m_Pulse.isRunning = alpha != m_Pulse.to;
}

void BuildingHelpers::ManagePreview()
{
    ManageCollision();
    if (m_UsePulseEffect)
        ApplyPulse();
    Tint(CurrentPreviewPiece->Renderers(), _previewColor);
}

void BuildingHelpers::PlacePiece(Game::WorldObjectCreator& creator)
{
    const Transform& preview = m_CurrentPreview->GetTransform();
    const Game::WorldObjectModel& placed = creator.Create(
        m_CurrentPrefab->GetComponent<Game::WorldObjectModel>()->WorldObjectID(), preview.Position(),
        preview.Rotation());
    const Ref<BuildingPiece> piece = placed.GetComponent<BuildingPiece>();
    piece->SetState(PieceState::Placed);
    if (piece->PlacementFX())
        Instantiate(piece->PlacementFX(), preview.Position(), preview.Rotation());
    m_LastValidSocket = nullptr;
    RotationOffset = 0;
    HasSocket = false;
}

void BuildingHelpers::Describe(Fields& fields)
{
    fields("m_BuildingPieceMask", m_BuildingPieceMask);
    fields("m_FreePlacementMask", m_FreePlacementMask);
    fields("buildingBlockersMask", buildingBlockersMask);
    fields("m_BuildRange", m_BuildRange);
    fields("m_UsePulseEffect", m_UsePulseEffect);
    fields("m_PulseWhenSnapped", m_PulseWhenSnapped);
    fields("m_PulseEffectDuration", m_PulseEffectDuration);
    fields("m_PulseMin", m_PulseMin);
    fields("m_PulseMax", m_PulseMax);
}
} // namespace Sundrift::Building
