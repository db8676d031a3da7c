/*
 * Runs the life of a building part: its looks as a preview or a placed thing, its sockets, and the
 * tests that decide where it may stand and whether it holds. Awake collects sockets, renderers and
 * materials, and Start hands every part but a preview to the BuildManager, through which parts
 * find each other. Occupying sockets links neighbouring parts both ways, so that each can be
 * tested again when the other goes. Positions in the settings are in the part's own space, and the
 * tests turn them into world space first. FreeSockets must run before a part is moved,
 * OccupySockets after it.
 */
#include "base/framework/PartBehaviour.h"

#include "base/framework/BuildManager.h"
#include "base/framework/Look.h"
#include "base/framework/SocketBehaviour.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "world/environment/Undergrowth.h"

namespace Framewright::Runtimes
{
REGISTER_TYPE(PartBehaviour)

namespace
{
// Finds the part that a collider belongs to, even if the collider sits on a child object; empty
// for things that are no part.
Ref<PartBehaviour> PartOf(const Collider& collider)
{
    return collider.GetGameObject().GetComponentInParent<PartBehaviour>();
}
} // namespace

void PartBehaviour::Awake()
{
    const GameObject& object = GetGameObject();
    _sockets = object.GetComponentsInChildren<SocketBehaviour>(true);
    _renderers = object.GetComponentsInChildren<Renderer>(true);
    // Keeps the materials in the same order as _renderers, because ChangeState puts them back by
    // index.
    for (const Ref<Renderer>& renderer : _renderers)
        _initialMaterials.push_back(renderer->SharedMaterials());
    ShowAppearance();
}

void PartBehaviour::Start()
{
    const Ref<BuildManager> manager = BuildManager::Instance();
    // A preview never registers, so its state must be set before Start runs. OnDestroy makes the
    // same test, so only parts that could register are removed and announced.
    if (CurrentState == StateType::Preview || !manager)
        return;
    manager->AddPart(this);
}

void PartBehaviour::OnDestroy()
{
    const Ref<BuildManager> manager = BuildManager::Instance();
    if (CurrentState == StateType::Preview || !manager)
        return;
    manager->RemovePart(this);
    OnGone(*this);
    EventHandlers::OnDestroyedPart(*this);
}

// ---- Looks ----

void PartBehaviour::ChangeState(StateType state)
{
    const Ref<BuildManager> manager = BuildManager::Instance();
    if (state == CurrentState || !manager || !manager->Builder)
        return;
    const bool isPlaced = state == StateType::Placed;
    // Materials are swapped before tinting, so that the tint falls on the preview material and not
    // on the real one. A placed part gets its own materials back and is not tinted.
    for (std::size_t i = 0; i < _renderers.size(); ++i)
        _renderers[i]->SetSharedMaterials(
            isPlaced ? _initialMaterials[i] : Renderer::Materials{manager->PreviewMaterial()});
    if (state == StateType::Queue)
        Tint(_renderers, {0, 0, 0, 0});
    else if (!isPlaced)
        Tint(
            _renderers, state != StateType::Remove && manager->Builder->AllowPlacement() ? manager->PreviewAllowedColor
                                                                                         : manager->PreviewDeniedColor);
    for (const Ref<GameObject>& object : _previewDisableObjects)
        if (object)
            object->SetActive(isPlaced);
    // Switches all colliders first; the designers' list below is stricter and must come after it.
    // In the Remove state, for example, all colliders go on here, and then the listed ones go off
    // again.
    for (const Ref<Collider>& collider : GetGameObject().GetComponentsInChildren<Collider>(true))
        collider->SetEnabled(state != StateType::Preview);
    for (const Ref<Component>& behaviour : _previewDisableBehaviours)
        if (behaviour)
            behaviour->SetEnabled(isPlaced);
    for (const Ref<Collider>& collider : _previewDisableColliders)
        if (collider)
            collider->SetEnabled(isPlaced);
    // A preview or a part marked for removal offers no sockets, so nothing new can be put against
    // it.
    SwitchSockets(state != StateType::Preview && state != StateType::Remove);
    LastState = std::exchange(CurrentState, state);
    EventHandlers::OnChangePartState(*this, state);
}

void PartBehaviour::SwitchColliders(bool areTriggers, bool isOn) const
{
    for (const Ref<Collider>& collider : GetGameObject().GetComponentsInChildren<Collider>(true))
        if (collider->IsTrigger() == areTriggers)
            collider->SetEnabled(isOn);
}

void PartBehaviour::SwitchSockets(bool isOn) const
{
    for (const Ref<SocketBehaviour>& socket : _sockets)
        socket->IsDisabled = !isOn;
}

void PartBehaviour::ChangeAppearance(int index)
{
    // With three appearances, 0 to 2 are accepted. Any other index, or the one already shown,
    // changes nothing and raises no event.
    if (!AdvancedFeatures || !UseAppearances || index == _appearanceIndex || index < 0 ||
        index >= int(_appearances.size()))
        return;
    _appearanceIndex = index;
    ShowAppearance();
    EventHandlers::OnChangedAppearance(*this, index);
}

void PartBehaviour::ShowAppearance()
{
    for (std::size_t i = 0; UseAppearances && i < _appearances.size() && _appearances[i]; ++i)
        _appearances[i]->SetActive(int(i) == _appearanceIndex);
}

// ---- Sockets ----

bool PartBehaviour::HasGroup() const
{
    return static_cast<bool>(GetGameObject().GetComponentInParent<GroupBehaviour>());
}

bool PartBehaviour::Holds(const Vector3& point) const
{
    if (!GetBounds().Contains(point)) // quicker, and most are far away
        return false;
    // Measured in the part's own space, so that a turned part is tested by its real box and not by
    // the wide world bounds. A point on the surface counts as inside.
    const Vector3 away = glm::abs(GetTransform().InverseTransformPoint(point) - MeshBounds.center);
    return away.x <= MeshBounds.extents.x && away.y <= MeshBounds.extents.y && away.z <= MeshBounds.extents.z;
}

bool PartBehaviour::Touches(const Transform& space, const Bounds& box) const
{
    // Brings the other box into this part's space, where this part's own edges lie along the axes
    // and only the other box is turned.
    const Matrix4 toPart = glm::inverse(GetTransform().LocalToWorld()) * space.LocalToWorld();
    const Vector3 away = Vector3(toPart * Vector4(box.center, 1)) - MeshBounds.center;
    std::array<Vector3, 3> edges; // half the edges of the other box
    for (int i = 0; i < 3; ++i)
        edges[std::size_t(i)] = Vector3(toPart[i]) * box.extents[i];
    // Two boxes are apart if they are apart along a normal to one of their faces, or to one edge of each.
    const auto isApartAlong = [&](const Vector3& axis)
    {
        // Adds up how far both boxes reach along the axis. With reaches of 2 and 1, centres 3.5
        // apart leave a gap, while centres 3 apart touch. Parallel edges give a zero axis, where 0
        // > 0 is false, so it never separates the boxes.
        float reach = glm::dot(glm::abs(axis), MeshBounds.extents);
        for (const Vector3& edge : edges)
            reach += std::abs(glm::dot(edge, axis));
        return std::abs(glm::dot(away, axis)) > reach;
    };
    // Each round tests five axes: a face normal of this box, one of the other box, and this box's
    // edge crossed with the three other edges. Three rounds make the 15 axes that two boxes need.
    for (int i = 0; i < 3; ++i)
    {
        Vector3 own{0, 0, 0};
        own[i] = 1;
        const auto index = std::size_t(i);
        if (isApartAlong(own) || isApartAlong(glm::cross(edges[index], edges[(index + 1) % 3])) ||
            std::ranges::any_of(edges, [&](const Vector3& edge) { return isApartAlong(glm::cross(own, edge)); }))
            return false;
    }
    return true;
}

Bounds PartBehaviour::GetBounds() const
{
    const Transform& transform = GetTransform();
    // Half the diagonal of the box: extents of 2, 1 and 2 give a reach of 3 in every direction.
    const float reach = glm::length(MeshBounds.extents);
    return {transform.TransformPoint(MeshBounds.center), Vector3(reach, reach, reach)};
}

void PartBehaviour::OccupySockets()
{
    const auto take = [](PartBehaviour& part, const std::vector<Ref<SocketBehaviour>>& sockets)
    {
        for (const Ref<SocketBehaviour>& socket : sockets)
            if (socket->IsIn(part) && socket->AllowPart(part))
            {
                socket->AddOccupancy(part);
                socket->AttachedPart()->LinkPart(part);
                part.LinkPart(socket->AttachedPart());
            }
    };
    // The manager must know the new place before neighbours are sought. Each pair is then tried in
    // both directions, since either part may bring the socket that the other one fills.
    BuildManager::Instance()->PartMoved(this);
    for (const Ref<PartBehaviour>& other : Neighbours())
    {
        take(*this, other->_sockets);
        take(*other, _sockets);
    }
}

// Neighbours are sought around the present position, so after a move the sockets at the old place
// would not be found and would stay occupied.
void PartBehaviour::FreeSockets()
{
    BuildManager::Instance()->TakeUp(this);
    const auto leave = [](const PartBehaviour& part, const std::vector<Ref<SocketBehaviour>>& sockets)
    {
        for (const Ref<SocketBehaviour>& socket : sockets)
            socket->RemoveOccupancy(part);
    };
    for (const Ref<PartBehaviour>& other : Neighbours())
    {
        leave(*this, other->_sockets);
        leave(*other, _sockets);
    }
    // Takes the whole list away first, then removes this part from the lists of the others. Parts
    // that are already destroyed are skipped.
    for (const Ref<PartBehaviour>& linked : std::exchange(LinkedParts, {}))
        if (linked)
            linked->UnlinkPart(*this);
}

// Parts that may have a socket within this one, or that may stand at one of its sockets.
std::vector<Ref<PartBehaviour>> PartBehaviour::Neighbours() const
{
    constexpr float farthestSocket = 1; // beyond the bounds of its part
    Bounds near = GetBounds();
    near.extents += Vector3(farthestSocket, farthestSocket, farthestSocket);
    std::vector<Ref<PartBehaviour>> parts = BuildManager::Instance()->PartsNear(near);
    // The part itself is dropped, or it could occupy its own sockets.
    std::erase_if(parts, [this](const Ref<PartBehaviour>& part) { return part.Get() == this; });
    return parts;
}

void PartBehaviour::LinkPart(const Ref<PartBehaviour>& part)
{
    // Clears out destroyed parts on the way. Two parts that share several sockets are still linked
    // only once.
    std::erase_if(LinkedParts, [](const Ref<PartBehaviour>& linked) { return !linked; });
    if (std::ranges::find(LinkedParts, part) == LinkedParts.end())
        LinkedParts.push_back(part);
}

void PartBehaviour::UnlinkPart(const PartBehaviour& part)
{
    std::erase_if(LinkedParts, [&](const Ref<PartBehaviour>& linked) { return linked.Get() == &part; });
}

// ---- What blocks its place, and what holds it up ----

std::vector<Ref<Collider>> PartBehaviour::Overlap(const Bounds& box, int mask) const
{
    // The box is given in the part's own space, with half sizes; position, scale and rotation of
    // the part are applied here.
    const Transform& transform = GetTransform();
    return Physics::OverlapBox(
        transform.TransformPoint(box.center), box.extents * transform.LossyScale(), transform.Rotation(), mask,
        Triggers::Ignore);
}

template <class Counts>
Ref<Collider> PartBehaviour::FindClipping(const Bounds& box, int mask, Counts counts) const
{
    const SupportType ground = BuildManager::Instance()->BuildingSupport;
    // Returns the first match, which need not be the nearest. What counts as support under the
    // manager's setting is passed over, and so is undergrowth.
    for (const Ref<Collider>& thing : Overlap(box, mask))
        if (!IsSupport(*thing, ground) && counts(*thing) && !Game::IsUndergrowth(thing->GetGameObject()))
            return thing;
    return {};
}

bool PartBehaviour::CheckAreas() const
{
    const Transform& place = GetTransform();
    const auto area = BuildManager::Instance()->GetNearestArea(place.Position(), place.Rotation(), MeshBounds);
    // True means that the place is refused. Where there is no area, nothing is forbidden.
    return area && !area->Allows(*this);
}

bool PartBehaviour::CheckTerrainClipping() const
{
    return AdvancedFeatures && UseTerrainPrevention &&
           std::ranges::any_of(
               Overlap(TerrainBounds, Layers::All),
               [](const Ref<Collider>& collider) { return dynamic_cast<TerrainCollider*>(collider.Get()); });
}

Ref<Collider> PartBehaviour::CheckElementsClipping(int mask) const
{
    return FindClipping(MeshBounds, mask, [](const Collider&) { return true; });
}

bool PartBehaviour::CheckEntry(int mask) const
{
    // Undergrowth is not excepted here, unlike in FindClipping.
    return std::ranges::any_of(
        Overlap(Entry, mask), [ground = BuildManager::Instance()->BuildingSupport](const Ref<Collider>& collider)
        { return !IsSupport(*collider, ground); });
}

int PartBehaviour::CarriedEaves() const
{
    return int(std::ranges::count_if(Eaves, [&](const Detection& side) { return IsSupported(side); }));
}

bool PartBehaviour::HasDoorAt(const Vector3& place) const
{
    constexpr float near = 0.1f;
    const Ref<PartBehaviour> kind = BuildManager::Instance()->GetPart(Id); // a preview has only its looks
    // The template tells whether this kind of part is a doorway, while the position compared is
    // that of this part. An Id without a template has no doorway.
    const auto doorway = kind ? kind->GetComponent<NavMeshObstacle>() : nullptr;
    return doorway && doorway->isDoorway && Math::Distance(GetTransform().Position(), place) < near;
}

// A door that fills a doorway belongs to that wall, so it is in the way of no other part, however it stands open.
bool PartBehaviour::IsDoorOfAWall(const Collider& thing) const
{
    const auto door = thing.GetGameObject().GetComponentInParent<NavMeshObstacle>();
    if (!door || !door->isGate)
        return false;
    const Vector3 place = door->GetTransform().Position();
    // This part is asked first, because a preview doesn't register itself with the manager.
    return HasDoorAt(place) || std::ranges::any_of(
                                   BuildManager::Instance()->PartsNear({place, {}}),
                                   [&](const Ref<PartBehaviour>& part) { return part->HasDoorAt(place); });
}

Ref<Collider> PartBehaviour::CheckElementsClippingOnSocket(int mask) const
{
    constexpr float core = 1 / 3.5f;
    // Things that are no part are sought in the whole box, other parts only in its core. With half
    // a width of 1.75, the core reaches 0.5 from the middle, so parts may meet and overlap at
    // their edges.
    if (const auto thing = FindClipping(
            MeshBounds, mask, [this](const Collider& thing) { return !PartOf(thing) && !IsDoorOfAWall(thing); }))
        return thing;
    return FindClipping(
        {MeshBounds.center, MeshBounds.extents * core}, mask,
        [](const Collider& thing) { return static_cast<bool>(PartOf(thing)); });
}

bool PartBehaviour::CheckStability() const
{
    if (!BuildManager::Instance()->UsePhysics || !AdvancedFeatures || !UseConditionalPhysics)
        return true;
    // An empty list would pass all_of, so it is ruled out first: a part that needs support but
    // names none is unstable.
    return !CustomDetections.empty() &&
           std::ranges::all_of(CustomDetections, [&](const Detection& detection) { return IsSupported(detection); });
}

bool PartBehaviour::IsSupported(const Detection& detection) const
{
    const bool isTerrain = BuildManager::Instance()->BuildingSupport == SupportType::Terrain;
    const SupportType ground = isTerrain ? SupportType::Terrain : SupportType::Surface;
    return std::ranges::any_of(
        Overlap({detection.Position, detection.Size * 0.5f}, PhysicsLayers),
        [&](const Ref<Collider>& collider)
        {
            const Ref<PartBehaviour> part = PartOf(*collider);
            // A part can't carry itself. States below Remove are Queue and Preview, so planned
            // parts carry nothing, while one marked for removal still does.
            if (part && (part.Get() == this || part->CurrentState < StateType::Remove))
                return false;
            if (part && part->Type == PartType::Tutorial)
                return true; // the tutorial's house carries everything
            if (!part && !IsSupport(*collider, ground))
                return false;
            // The types share their numbers, so a Wall part counts as the Wall surface, and a part
            // of type None counts as ground. Tutorial has no matching surface and is therefore
            // answered above.
            const SurfaceType surface = part ? SurfaceType(part->Type) : SurfaceType::SurfaceAndTerrain;
            return std::ranges::find(detection.RequiredSupports, surface) != detection.RequiredSupports.end();
        });
}

bool PartBehaviour::MayRestOn(const Bounds& place) const
{
    return std::ranges::any_of(
        CustomDetections,
        [&](const Detection& detection)
        {
            // Uses half the diagonal, so that the box covers the support in every rotation: a size
            // of 1 by 1 by 1 gives about 0.87. It may therefore say yes to a place that carries
            // nothing, but it doesn't miss a support.
            const float reach = glm::length(detection.Size) * 0.5f;
            return place.Intersects(
                Bounds{GetTransform().TransformPoint(detection.Position), Vector3(reach, reach, reach)});
        });
}

float PartBehaviour::FarthestSupport() const
{
    float farthest = 0;
    // Half the diagonal is added, so that the whole support box lies within the distance: a box of
    // size 1 whose middle is 2 away gives about 2.87. Without detections the result is 0.
    for (const Detection& detection : CustomDetections)
        farthest = std::max(
            farthest, glm::distance(GetTransform().TransformPoint(detection.Position), GetBounds().center) +
                          glm::length(detection.Size) * 0.5f);
    return farthest;
}

void PartBehaviour::Fall()
{
    GameObject& object = GetGameObject();
    const auto colliders = object.GetComponentsInChildren<Collider>();
    // Collisions are switched off before the Rigidbody is added, so that the part never bumps into
    // what it should fall through.
    for (const std::string& tag : PhysicsIgnoreTags)
        for (const Ref<GameObject>& ignored : SceneManager::Current().FindAllByTag(tag))
            if (const Ref<Collider> other = ignored->GetComponent<Collider>())
                for (const Ref<Collider>& collider : colliders)
                    Physics::IgnoreCollision(*collider, *other);
    object.AddComponent<Rigidbody>().SetMaxDepenetrationVelocity(15);
    Destroy(object, PhysicsLifeTime);
    // Comes last, because the lines above still read this component's settings. It leads to
    // OnDestroy, which takes the part from the manager and tells the listeners, while the object
    // itself remains until PhysicsLifeTime is over.
    DestroyNow(*this); // what is left is debris, and no part of a building
}

void PartBehaviour::Detection::Describe(Fields& fields)
{
    fields("Position", Position);
    fields("Size", Size);
    fields("RequiredSupports", RequiredSupports);
}

// Covers what designers set. The current state, the links and what Awake collects are left out, as
// they arise while the game runs.
void PartBehaviour::Describe(Fields& fields)
{
    fields("AdvancedFeatures", AdvancedFeatures);
    fields("Id", Id);
    fields("Name", Name);
    fields("Type", Type);
    fields("OccupancyParts", OccupancyParts);
    fields("FreePlacement", FreePlacement);
    fields("AvoidClipping", AvoidClipping);
    fields("AvoidClippingOnSocket", AvoidClippingOnSocket);
    fields("AvoidAnchoredOnSocket", AvoidAnchoredOnSocket);
    fields("RequireSockets", RequireSockets);
    fields("UseGroundUpper", UseGroundUpper);
    fields("GroundUpperHeight", GroundUpperHeight);
    fields("RotateOnSockets", RotateOnSockets);
    fields("RotateAccordingSlope", RotateAccordingSlope);
    fields("RotationAxis", RotationAxis);
    fields("PreviewOffset", PreviewOffset);
    fields("PreviewDisableObjects", _previewDisableObjects);
    fields("PreviewDisableBehaviours", _previewDisableBehaviours);
    fields("PreviewDisableColliders", _previewDisableColliders);
    fields("PreviewUseColorLerpTime", PreviewUseColorLerpTime);
    fields("PreviewColorLerpTime", PreviewColorLerpTime);
    fields("UseAppearances", UseAppearances);
    fields("Appearances", _appearances);
    fields("AppearanceIndex", _appearanceIndex);
    fields("ExtraProperties", ExtraProperties);
    fields("MeshBounds", MeshBounds);
    fields("Entry", Entry);
    fields("Exit", Exit);
    fields("Eaves", Eaves);
    fields("UseConditionalPhysics", UseConditionalPhysics);
    fields("PhysicsLayers", PhysicsLayers);
    fields("PhysicsLifeTime", PhysicsLifeTime);
    fields("PhysicsOnlyStablePlacement", PhysicsOnlyStablePlacement);
    fields("PhysicsIgnoreTags", PhysicsIgnoreTags);
    fields("CustomDetections", CustomDetections);
    fields("UseTerrainPrevention", UseTerrainPrevention);
    fields("TerrainBounds", TerrainBounds);
}
} // namespace Framewright::Runtimes
