/*
 * Moves a preview of the chosen piece to where it would be built, tells why it can't stand there,
 * and creates the real piece. Initialize and SpawnPreview must come first, as the rest uses the
 * player's transform and the preview. LookForSnaps then places the preview and leaves behind
 * whether it has a socket, ground or doorway; ManagePreview judges that place and colours the
 * preview accordingly. PlacePiece takes over the position and rotation at which the preview
 * stands.
 */
#include "base/placement/BuildingHelpers.h"

#include "base/framework/Ground.h"
#include "base/framework/Hindrance.h"
#include "base/framework/Look.h"
#include "base/placement/PieceFitter.h"
#include "base/placement/Room.h"
#include "base/village/HouseBuilding.h"
#include "control/look/AimRay.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "world/objects/WorldObjectCreator.h"

namespace Sundrift::Building
{
namespace
{
// Degrees between the aim and the direction to a socket. It is where FindSocket starts its search,
// so a socket at exactly 35 is already too far aside.
constexpr float largestSnapAngle = 35;
// A new preview waits here until LookForSnaps has found a place for it.
constexpr Vector3 outOfSight{10000, 10000, 10000};
} // namespace

void BuildingHelpers::Initialize(const Ref<Transform>& player)
{
    m_Transform = player;
    // Starting at the minimum makes the first pulse rise.
    _previewColor.a = m_PulseMin;
}

void BuildingHelpers::SpawnPreview(const Ref<GameObject>& prefab)
{
    m_CurrentPrefab = prefab->GetComponent<BuildingPiece>();
    m_CurrentPreview = MakeLook(m_CurrentPrefab); // not a part of the player, whose next step would move it
    SceneManager::Current().MoveToScene(*m_CurrentPreview, *m_Transform->GetGameObject().GetScene());
    m_CurrentPreview->GetTransform().SetPosition(outOfSight);
    CurrentPreviewPiece = m_CurrentPreview->GetComponent<BuildingPiece>();
    CurrentPreviewPiece->SetState(PieceState::Preview);
    _rim.Begin(CurrentPreviewPiece->Renderers(), true); // nobody takes a rim on a wall for a box in the room behind it
}

void BuildingHelpers::ClearPreview()
{
    if (m_CurrentPreview)
        DestroyNow(m_CurrentPreview);
    HasSocket = false;
}

// Tries a socket first, then the floor of the room that is meant, then the ground that is aimed
// at, and at last a place in front of the player.
void BuildingHelpers::LookForSnaps()
{
    // The camera is dereferenced further down and in HandleFreePreview.
    if (!Camera::Main())
        return;
    const auto colliders =
        Physics::OverlapSphere(m_Transform->Position(), float(m_BuildRange), m_BuildingPieceMask, Triggers::Ignore);
    m_LastValidSocket = FindSocket(colliders);
    if (m_LastValidSocket)
    {
        // The offset is used unchecked, so a socket that supports a piece must have an offset
        // under that piece's name.
        const Socket::PieceOffset& offset = *m_LastValidSocket->GetPieceOffsetByName(m_CurrentPrefab->PieceName());
        const Transform& socket = m_LastValidSocket->GetTransform();
        // The offsets are in the socket's own space, so they turn with it. The player's
        // RotationOffset has no effect here.
        m_CurrentPreview->GetTransform().SetPositionAndRotation(
            socket.Position() + socket.TransformVector(offset.m_PositionOffset),
            socket.Rotation() * Math::FromEuler(offset.m_RotationOffset));
        HasSocket = true;
    }
    else
    {
        // A gate skips the room, as it looks for a doorway below.
        const std::optional<Room> room = IsGate() ? std::nullopt : Room::MeantBy(*m_Transform, m_FreePlacementMask);
        const std::optional<Vector3> place =
            room ? room->FloorUnder(Camera::Main()->ViewportRay({0.5f, 0.5f})) : std::nullopt;
        if (place)
        {
            PutPreview(*place);
            room->KeepInside(
                m_CurrentPreview->GetTransform(), CurrentPreviewPiece->Bounds()); // on its side of a doorway
        }
        // If the room gave a place, RaycastAndPlace isn't called, as it would move the preview
        // away again.
        if (place || RaycastAndPlace())
            _snapped = true;
        else
            HandleFreePreview();
        m_Doorway = IsGate() ? Fitter().FindDoorway(AimRay(*m_Transform)) : nullptr;
        if (m_Doorway)
        {
            Fitter().Fill(*m_Doorway);
            _snapped = true;
        }
        else
            Fitter().Fit();
        // Fitting may have pushed the piece out of the room, so it is kept inside once more. A
        // place is only found with a room, so room is set here.
        if (place)
        {
            room->KeepInside(m_CurrentPreview->GetTransform(), CurrentPreviewPiece->Bounds());
            room->KeepOffOthers(*CurrentPreviewPiece, buildingBlockersMask);
        }
    }
}

// The smallest angle to the aim wins, not the nearest socket: after one at 20 degrees, one at 12
// replaces it, and another at 12 doesn't. Returns null if none suits.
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
            // The distance is checked for each socket, since a long piece may touch the sphere
            // while some of its sockets lie beyond it.
            if (angle >= bestAngle || !socket->SupportsPiece(*CurrentPreviewPiece) ||
                Math::SqrMagnitude(position - m_Transform->Position()) >= range * range)
                continue;
            best = socket;
            bestAngle = angle;
        }
    }
    return best;
}

bool BuildingHelpers::IsGate() const
{
    const auto gate = m_CurrentPrefab->GetComponent<NavMeshObstacle>();
    return gate && gate->isGate;
}

PieceFitter BuildingHelpers::Fitter() const
{
    return {*CurrentPreviewPiece, m_FreePlacementMask, buildingBlockersMask};
}

// Puts the preview on the ground that is aimed at, or at the foot of a wall. Returns false if there is no ground.
bool BuildingHelpers::RaycastAndPlace()
{
    constexpr float gap = 0.05f, highest = 4;
    constexpr float thickness = 0.3f; // of a wall that stands where the reach ends
    const float range = float(m_BuildRange);
    const Ray aim = AimRay(*m_Transform);
    RaycastHit hit;
    // Beyond the range only something steep counts. With a range of 5, a wall at 5.2 is taken, but
    // flat ground at 5.2 is not.
    if (!Fitter().FindWallAhead(aim, hit, range) &&
        (!Physics::Raycast(aim, hit, range + thickness, m_FreePlacementMask, Triggers::Ignore) ||
         (hit.distance > range && !IsSteep(hit.normal))))
        return false;
    if (IsSteep(hit.normal))
    {
        // Starts slightly in front of the wall, as a ray straight down from the hit would run
        // along its face. The ground has to be within 4 below the hit.
        const Ray down{hit.point + Flat(hit.normal) * gap, -Math::Up};
        if (!Physics::Raycast(down, hit, highest, m_FreePlacementMask, Triggers::Ignore) || IsSteep(hit.normal))
            return false;
    }
    PutPreview(hit.point);
    return true;
}

void BuildingHelpers::HandleFreePreview()
{
    const float band = CurrentPreviewPiece->OutOfGroundHeight();
    // A piece without a band belongs on the ground, so it is walked forward from the player's
    // height. Others may hover in front of the camera.
    if (band == 0)
    {
        Vector3 start = AimRay(*m_Transform).origin; // beside the player, whose back would hide the preview
        start.y = m_Transform->Position().y;
        PutPreview(WalkOverGround(start, m_Transform->Forward() * float(m_BuildRange), m_FreePlacementMask, _snapped));
        return;
    }
    const Transform& eye = Camera::Main()->GetTransform();
    const float height = m_Transform->Position().y;
    // With the player at height 3 and a band of 2, a piece that may go under the terrain stays
    // between 1 and 5, any other between 0 and 5.
    const float lowest = CurrentPreviewPiece->AllowUnderTerrainMovement() ? height - band : 0;
    Vector3 target = eye.Position() + eye.Forward() * float(m_BuildRange);
    target.y = Math::Clamp(target.y, lowest, height + band);
    _snapped = true;
    PutPreview(target);
}

// The preview turns with the player. The prefab's own rotation comes next, and the chosen turn is
// applied last, so it is about the piece's own axis.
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
    // The height of the box's centre is left out, so the search lies around the foot of the piece,
    // 1.5 up and 1.5 down.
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

// Returns the first reason that applies, so the order decides what the player is told. None means
// that nothing stands against it.
LocalizationKeyID BuildingHelpers::FindRefusal()
{
    using enum LocalizationKeyID;
    if (!HasSocket && !_snapped)
        return Why_NoGround;
    if (!HasSocket && CurrentPreviewPiece->RequiresSockets())
        return Why_NoFloor;
    if (CurrentPreviewPiece->IsBlockedByTerrain())
        return Why_Steep;
    if (DepthUnderSea(CurrentPreviewPiece->Renderers()) > 0)
        return Why_Deep;
    if (IsOnPlot())
        return Why_Plot;
    const Transform& transform = m_CurrentPreview->GetTransform();
    const Box& box = CurrentPreviewPiece->Bounds();
    for (const Ref<Collider>& collider : Physics::OverlapBox(
             transform.Position() + transform.Rotation() * box.center, Fitter().FreeRoom(), transform.Rotation(),
             buildingBlockersMask, Triggers::Ignore))
    {
        // Passes over the preview itself, the doorway that a gate is to fill, and whatever is on
        // the layers of building pieces.
        if (CurrentPreviewPiece->HasCollider(*collider) ||
            (m_Doorway && &collider->GetGameObject() == &m_Doorway->GetGameObject()) ||
            Layers::Contains(m_BuildingPieceMask, collider->GetGameObject().Layer()))
            continue;
        if (!HasSocket || !collider->GetComponent<BuildingPiece>()) // pieces at sockets stand close together
            return WhyInTheWay(*collider);
    }
    return None;
}

void BuildingHelpers::ManageCollision()
{
    Refusal = FindRefusal();
    // Changes only the colour and keeps alpha, which belongs to ApplyPulse.
    _previewColor = PlacementAllowed() ? Color(0, 1, 0, _previewColor.a) : Color(1, 0, 0, _previewColor.a);
}

// Moves alpha to one end, then back to the other. From 0.2 to 0.8 it is at 0.5 after half the
// duration.
void BuildingHelpers::ApplyPulse()
{
    if (HasSocket && !m_PulseWhenSnapped)
    {
        // The pulse itself is left as it is, so one under way goes on from there once the socket
        // is lost.
        _previewColor.a = 1;
        return;
    }
    float& alpha = _previewColor.a;
    if (!m_Pulse.isRunning)
        m_Pulse = {alpha, alpha >= m_PulseMax ? m_PulseMin : m_PulseMax, 0, true};
    m_Pulse.elapsed += Time::DeltaTime();
    alpha = Math::Lerp(m_Pulse.from, m_Pulse.to, m_Pulse.elapsed / m_PulseEffectDuration);
    // The pulse ends only when alpha equals its goal, so this relies on Lerp stopping exactly
    // there.
    m_Pulse.isRunning = alpha != m_Pulse.to;
}

void BuildingHelpers::ManagePreview()
{
    ManageCollision();
    if (m_UsePulseEffect)
        ApplyPulse();
    // Comes after both steps that change the colour, or the preview would show that of the frame
    // before.
    Tint(CurrentPreviewPiece->Renderers(), _previewColor);
    _rim.SetFits(PlacementAllowed());
}

// Doesn't look at Refusal itself, so the caller has to ask whether placement is allowed. The
// preview remains until ClearPreview.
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
    // The next piece starts without this one's socket and turn.
    m_LastValidSocket = nullptr;
    RotationOffset = 0;
    HasSocket = false;
}

void BuildingHelpers::Describe(Fields& fields)
{
    // The first mask finds pieces with sockets, the second what a preview can stand on, and the
    // third what may be in its way.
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
