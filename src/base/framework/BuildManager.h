#pragma once

#include "base/framework/PartBehaviour.h"
#include "base/framework/PartsGrid.h"
#include "base/framework/SupportType.h"
#include "core/RefList.h"
#include "engine/scene/Asset.h"

namespace Framewright::Runtimes
{
// All parts that can be built; the templates.
class PartsCollection : public Asset
{
public:
    bool CheckPartsCollection() const; // two that differ share an id
    void Describe(Fields& fields) override { fields("Parts", Parts); }

    std::vector<Ref<PartBehaviour>> Parts;
};

NAMED_ENUM(BuildMode, None, Placement, Destruction, Edition)

// Through these the game makes, follows and forgets the parts.
class EventHandlers
{
public:
    static inline Event<BuildMode> OnBuildModeChanged;
    static inline Event<PartBehaviour&, StateType> OnChangePartState;
    static inline Event<PartBehaviour&> OnPreviewCreated;
    static inline Event<PartBehaviour&> OnPreviewCanceled;
    // The part's template, its position and its angles: makes the part and gives its object.
    static inline Hook<Ref<GameObject>(PartBehaviour&, const Vector3&, const Vector3&)> OnPrePlacePart;
    static inline Event<PartBehaviour&, Ref<SocketBehaviour>> OnPlacedPart; // the socket may be none
    static inline Event<PartBehaviour&, int> OnChangedAppearance;
    static inline Event<PartBehaviour&, Ref<SocketBehaviour>> OnEditedPart;
    static inline Event<PartBehaviour&> OnDestroyedPart; // or fallen; not those that go with their scene

    // For who keeps parts in files of their own. The game saves them as world objects.
    static inline Event<> OnStorageSaving, OnStorageLoading, OnStorageDeleted;
    static inline Event<const std::vector<Ref<PartBehaviour>>&> OnStorageLoadingDone, OnStorageSavingDone;
    static inline Event<const std::string&> OnStorageFailed; // what went wrong
};

// A place with rules of its own.
class AreaBehaviour : public Component
{
public:
    float Radius = 5;
    bool AllowPlacement = true;
    bool AllowDestruction = true;
    std::vector<Ref<PartBehaviour>> AllowPartPlacement; // none: all
    bool Allows(const PartBehaviour& part) const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
};

// Above parts that were built one against the other. It goes with the last of them.
class GroupBehaviour : public Component
{
public:
    void OnChildrenChanged() override;
};

// What a builder thinks of the present place of its preview.
class IBuilder
{
public:
    virtual ~IBuilder() = default;
    virtual bool AllowPlacement() const = 0;
};

// Knows all parts that stand, and the rules they share. It stands in the core scene.
class BuildManager : public Component
{
public:
    static Ref<BuildManager> Instance(); // none until the core scene is there

    // Gives the part that stands now, or none.
    Ref<PartBehaviour> PlacePrefab(
        PartBehaviour& prefab, const Vector3& position, const Vector3& eulerAngles, const Vector3& scale,
        const Ref<Transform>& parent, const Ref<SocketBehaviour>& socket);

    // The template, or none.
    Ref<PartBehaviour> GetPart(int id) const;
    Ref<PartBehaviour> GetPart(std::string_view name) const;
    Ref<AreaBehaviour> GetNearestArea(const Vector3& position) const;

    SupportType BuildingSupport = SupportType::All; // what counts as ground
    bool UsePhysics = true;                         // parts without support fall
    StateType DefaultState = StateType::Placed;     // of what has just been built
    bool UseDefaultPreviewMaterial = false;         // previews are made of CustomPreviewMaterial
    Ref<Material> CustomPreviewMaterial;
    Ref<Material> PreviewMaterial() const;
    Color PreviewAllowedColor{0, 1, 0, 0.5f};
    Color PreviewDeniedColor{1, 0, 0, 0.5f};
    Ref<IBuilder> Builder;

    const std::vector<Ref<PartBehaviour>>& Parts() const { return _parts.All(); }
    std::vector<Ref<PartBehaviour>> PartsNear(const Bounds& box) const { return _grid.Near(box); }
    void AddPart(const Ref<PartBehaviour>& part);
    void PartMoved(const Ref<PartBehaviour>& part) { _grid.Put(part); }
    void RemovePart(const Ref<PartBehaviour>& part);
    void LeaveGap(const Bounds& place) { _gaps.push_back(place); } // what rested there is tested again
    std::vector<Ref<AreaBehaviour>> Areas;

    void Awake() override;
    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void Group(PartBehaviour& part, const Ref<SocketBehaviour>& socket) const;

    Ref<PartsCollection> _partsCollection;
    Core::RefList<PartBehaviour> _parts;
    PartsGrid _grid;            // the same parts
    float _farthestSupport = 0; // from the middle of a part to what can hold it up
    std::vector<Bounds> _gaps;  // where parts went since the last frame
};
} // namespace Framewright::Runtimes
