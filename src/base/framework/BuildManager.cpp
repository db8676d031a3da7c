/*
 * Keeps the built parts, the areas and the part templates, and lets parts fall that have lost
 * their support. PlacePrefab has a part made through the OnPrePlacePart hook, gives it a parent,
 * announces it and sets its state. AddPart queues a part, and RemovePart records the place it
 * leaves as a gap; Update works through the queue first and then the gaps. Awake has to run before
 * areas are enabled, because they enter themselves through Instance().
 */
#include "base/framework/BuildManager.h"

#include "base/framework/Look.h"
#include "base/framework/SocketBehaviour.h"
#include "base/framework/TerrainManager.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Terrain.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace Framewright::Runtimes
{
REGISTER_TYPE(PartsCollection)
REGISTER_TYPE(AreaBehaviour)
REGISTER_TYPE(GroupBehaviour)
REGISTER_TYPE(BuildManager, Order::Model)

namespace
{
Ref<BuildManager>& Manager()
{
    static Ref<BuildManager> manager;
    return manager;
}
} // namespace

bool PartsCollection::CheckPartsCollection() const
{
    // emplace keeps the first name seen for an id and returns it, so later parts are compared with
    // that one. Id 3 as "Wall" and again as "Floor" gives true; the same id twice under one name
    // does not.
    std::map<int, std::string_view> names;
    return std::ranges::any_of(
        Parts,
        [&](const Ref<PartBehaviour>& part) {
            return names.emplace(part->Id, part->GetGameObject().Name()).first->second != part->GetGameObject().Name();
        });
}

// ---- Areas and groups ----

bool AreaBehaviour::Allows(const PartBehaviour& part) const
{
    // AllowPlacement overrules the list. Ids are compared, not references, so any part with a
    // listed id matches.
    return AllowPlacement &&
           (AllowPartPlacement.empty() ||
            std::ranges::any_of(
                AllowPartPlacement, [&](const Ref<PartBehaviour>& allowed) { return allowed->Id == part.Id; }));
}

void AreaBehaviour::OnEnable()
{
    BuildManager::Instance()->Areas.emplace_back(this);
}

void AreaBehaviour::OnDisable()
{
    if (const Ref<BuildManager> manager = BuildManager::Instance())
        std::erase(manager->Areas, Ref<AreaBehaviour>(this));
}

void AreaBehaviour::Describe(Fields& fields)
{
    fields("Radius", Radius);
    fields("AllowPlacement", AllowPlacement);
    fields("AllowDestruction", AllowDestruction);
    fields("AllowPartPlacement", AllowPartPlacement);
}

void GroupBehaviour::OnChildrenChanged()
{
    if (GetTransform().ChildCount() == 0)
        Destroy(GetGameObject());
}

// ---- The manager ----

Ref<BuildManager> BuildManager::Instance()
{
    return Manager();
}

void BuildManager::Awake()
{
    Manager() = this;
}

void BuildManager::Start()
{
    if (!SceneManager::Current().FindObjectOfType<Terrain>())
        return;
    if (BuildingSupport != SupportType::Terrain)
        Log::Warning(
            "<b><color=yellow>[Framewright]</color></b> : A terrain was detected but the Build Manager did not "
            "consider the Placement Support Type.");
    else if (!TerrainManager::Instance())
        GameObject::Make("Terrain Manager", GetTransform()).AddComponent<TerrainManager>();
}

Ref<Material> BuildManager::PreviewMaterial() const
{
    return UseDefaultPreviewMaterial ? CustomPreviewMaterial : LookMaterial();
}

Ref<PartBehaviour> BuildManager::PlacePrefab(
    PartBehaviour& prefab, const Vector3& position, const Vector3& eulerAngles, const Vector3& scale,
    const Ref<Transform>& parent, const Ref<SocketBehaviour>& socket)
{
    const Ref<GameObject> object = EventHandlers::OnPrePlacePart(prefab, position, eulerAngles).value_or(nullptr);
    const Ref<PartBehaviour> part = object ? object->GetComponent<PartBehaviour>() : nullptr;
    // Nothing is built if the hook yields no object, or one without a PartBehaviour.
    if (!part)
        return {};
    object->GetTransform().SetLocalScale(scale);
    if (parent)
        object->GetTransform().SetParent(parent);
    else
        Group(*part, socket);
    // Handlers of OnPlacedPart find the parent and the id set, but the state not yet changed to
    // DefaultState.
    part->EntityInstanceId = part->InstanceId();
    EventHandlers::OnPlacedPart(*part, socket);
    part->ChangeState(DefaultState);
    return part;
}

void BuildManager::Group(PartBehaviour& part, const Ref<SocketBehaviour>& socket) const
{
    Transform& transform = part.GetTransform();
    // A part on a socket joins the group above that socket, or keeps its parent if there is none;
    // it never starts a group.
    if (socket)
    {
        const Ref<GroupBehaviour> group = socket->GetGameObject().GetComponentInParent<GroupBehaviour>();
        if (group)
            transform.SetParent(group->GetTransform());
        return;
    }
    GameObject& group = GameObject::Make("Group (" + std::to_string(part.InstanceId()) + ")", transform.Parent());
    transform.SetParent(group.GetTransform());
    group.AddComponent<GroupBehaviour>();
}

Ref<PartBehaviour> BuildManager::GetPart(int id) const
{
    // The first match wins, so a second template with the same id is not found here.
    const auto found = std::ranges::find(_partsCollection->Parts, id, [](const auto& part) { return part->Id; });
    return found == _partsCollection->Parts.end() ? nullptr : *found;
}

Ref<PartBehaviour> BuildManager::GetPart(std::string_view name) const
{
    // This compares the part's Name field, not the name of its game object, which
    // CheckPartsCollection uses.
    const auto found =
        std::ranges::find(_partsCollection->Parts, name, [](const auto& part) { return std::string_view(part->Name); });
    return found == _partsCollection->Parts.end() ? nullptr : *found;
}

Ref<AreaBehaviour> BuildManager::GetNearestArea(
    const Vector3& position, const Quaternion& rotation, const Bounds& around) const
{
    const auto reaches = [&](const Ref<AreaBehaviour>& area)
    {
        // In the box's own axes the nearest point of the box is a plain clamp, and height is then
        // dropped. With half extents of 2, an area 6 away along x and a Radius of 5, the gap is 4,
        // so the area reaches the box.
        const Vector3 middle = glm::inverse(rotation) * (area->GetTransform().Position() - position);
        const Vector3 nearest = glm::clamp(middle, around.center - around.extents, around.center + around.extents);
        return glm::length((middle - nearest) * Vector3(1, 0, 1)) <= area->Radius;
    };
    // The first area in the list that reaches wins, not the closest.
    const auto found = std::ranges::find_if(Areas, reaches);
    return found == Areas.end() ? nullptr : *found;
}

void BuildManager::AddPart(const Ref<PartBehaviour>& part)
{
    _parts.Add(part);
    _new.push_back(part);
    // This only grows, so after a removal the search in Update may be wider than needed.
    _farthestSupport = std::max(_farthestSupport, part->FarthestSupport());
}

void BuildManager::RemovePart(const Ref<PartBehaviour>& part)
{
    if (!_parts.Remove(part))
        return;
    _grid.Remove(part);
    LeaveGap(part->GetBounds());
    for (const Ref<PartBehaviour>& linked : part->LinkedParts)
        if (linked)
            LeaveGap(linked->GetBounds());
}

// A part that has lost its support falls one frame after the part below it, and so on upwards.
void BuildManager::Update()
{
    constexpr int newOnesAFrame = 100;
    for (int i = 0; i < newOnesAFrame && !_new.empty(); ++i)
    {
        // An emptied Ref is dropped, yet counts towards the 100; 450 new parts take five frames.
        const Ref<PartBehaviour> part = _new.front();
        _new.pop_front();
        if (!part)
            continue;
        part->OccupySockets();
        if (!part->CheckStability())
            part->Fall();
    }
    if (_gaps.empty())
        return;
    std::unordered_set<Life*> tested;
    // The list is taken out first, so gaps that are left during the loop go into the next frame's
    // list, not into the one being walked through.
    for (const Bounds& gap : std::exchange(_gaps, {}))
    {
        // What holds a part up may be this far from its middle, so the search box grows by it:
        // extents of 1 and a distance of 3 give 4. A part is marked as tested only once MayRestOn
        // accepts it, so another gap can still bring it in.
        const Vector3 reach(_farthestSupport, _farthestSupport, _farthestSupport);
        for (const Ref<PartBehaviour>& part : _grid.Near({gap.center, gap.extents + reach}))
            if (part && part->MayRestOn(gap) && tested.insert(part.Identity()).second && !part->CheckStability())
                part->Fall();
    }
}

void BuildManager::Describe(Fields& fields)
{
    fields("BuildingSupport", BuildingSupport);
    fields("UsePhysics", UsePhysics);
    fields("PartsCollection", _partsCollection);
    fields("DefaultState", DefaultState);
    fields("UseDefaultPreviewMaterial", UseDefaultPreviewMaterial);
    fields("CustomPreviewMaterial", CustomPreviewMaterial);
    fields("PreviewAllowedColor", PreviewAllowedColor);
    fields("PreviewDeniedColor", PreviewDeniedColor);
}
} // namespace Framewright::Runtimes
