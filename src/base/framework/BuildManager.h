#pragma once

#include "base/framework/PartBehaviour.h"
#include "base/framework/PartsGrid.h"
#include "base/framework/SupportType.h"
#include "core/RefList.h"
#include "engine/scene/Asset.h"

#include <deque>

namespace Framewright::Runtimes
{
// The templates of all parts that can be built.
class PartsCollection : public Asset
{
public:
    bool CheckPartsCollection() const; // whether different parts share an id
    void Describe(Fields& fields) override { fields("Parts", Parts); }

    std::vector<Ref<PartBehaviour>> Parts;
};

NAMED_ENUM(BuildMode, None, Placement, Destruction, Edition)

// The hooks and events through which the game makes parts, keeps track of them and deletes them.
class EventHandlers
{
public:
    static inline Event<BuildMode> OnBuildModeChanged;
    static inline Event<PartBehaviour&, StateType> OnChangePartState;
    static inline Event<PartBehaviour&> OnPreviewCreated;
    static inline Event<PartBehaviour&> OnPreviewCanceled;
    // Takes the part's template, its position and its angles; makes the part and returns its object.
    static inline Hook<Ref<GameObject>(PartBehaviour&, const Vector3&, const Vector3&)> OnPrePlacePart;
    static inline Event<PartBehaviour&, Ref<SocketBehaviour>> OnPlacedPart; // the socket may be none
    static inline Event<PartBehaviour&, int> OnChangedAppearance;
    static inline Event<PartBehaviour&, Ref<SocketBehaviour>> OnEditedPart;
    static inline Event<PartBehaviour&> OnDestroyedPart; // or fallen; not for parts that are unloaded with their scene

    // For code that saves parts in files of its own. The game saves them as world objects instead.
    static inline Event<> OnStorageSaving, OnStorageLoading, OnStorageDeleted;
    static inline Event<const std::vector<Ref<PartBehaviour>>&> OnStorageLoadingDone, OnStorageSavingDone;
    static inline Event<const std::string&> OnStorageFailed; // what went wrong
};

// A place with its own rules for building.
class AreaBehaviour : public Component
{
public:
    float Radius = 5;
    bool AllowPlacement = true;
    bool AllowDestruction = true;
    std::vector<Ref<PartBehaviour>> AllowPartPlacement; // empty: all
    bool Allows(const PartBehaviour& part) const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
};

// The parent of parts that were built against each other. It is destroyed with the last of them.
class GroupBehaviour : public Component
{
public:
    void OnChildrenChanged() override;
};

// Tells whether the preview of a builder may be placed where it is.
class IBuilder
{
public:
    virtual ~IBuilder() = default;
    virtual bool AllowPlacement() const = 0;
};

// Knows all parts that were built, and the rules they share. It belongs to the core scene.
class BuildManager : public Component
{
public:
    static Ref<BuildManager> Instance(); // none until the core scene is there

    // Returns the part that was built, or none.
    Ref<PartBehaviour> PlacePrefab(
        PartBehaviour& prefab, const Vector3& position, const Vector3& eulerAngles, const Vector3& scale,
        const Ref<Transform>& parent, const Ref<SocketBehaviour>& socket);

    // The template, or none.
    Ref<PartBehaviour> GetPart(int id) const;
    Ref<PartBehaviour> GetPart(std::string_view name) const;
    // The area around the place, or that reaches into a box around it, at whatever height; or none.
    Ref<AreaBehaviour> GetNearestArea(
        const Vector3& position, const Quaternion& rotation = {1, 0, 0, 0}, const Bounds& around = {}) const;

    SupportType BuildingSupport = SupportType::All; // what counts as ground
    bool UsePhysics = true;                         // parts without support fall
    StateType DefaultState = StateType::Placed;     // of a part that has just been built
    bool UseDefaultPreviewMaterial = false;         // previews are made of CustomPreviewMaterial
    Ref<Material> CustomPreviewMaterial;
    Ref<Material> PreviewMaterial() const;
    Color PreviewAllowedColor{0, 1, 0, 0.5f};
    Color PreviewDeniedColor{1, 0, 0, 0.5f};
    Ref<IBuilder> Builder;

    const std::vector<Ref<PartBehaviour>>& Parts() const { return _parts.All(); }
    std::vector<Ref<PartBehaviour>> PartsNear(const Bounds& box) const { return _grid.Near(box); }
    // The part occupies sockets, and falls if nothing holds it up. A large home takes several frames when it is loaded.
    void AddPart(const Ref<PartBehaviour>& part);
    void TakeUp(const Ref<PartBehaviour>& part) { std::erase(_new, part); } // before it is put elsewhere
    void PartMoved(const Ref<PartBehaviour>& part) { _grid.Put(part); }
    void RemovePart(const Ref<PartBehaviour>& part);
    void LeaveGap(const Bounds& place) { _gaps.push_back(place); } // parts that may have rested there are tested again
    std::vector<Ref<AreaBehaviour>> Areas;

    void Awake() override;
    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void Group(PartBehaviour& part, const Ref<SocketBehaviour>& socket) const;

    Ref<PartsCollection> _partsCollection;
    Core::RefList<PartBehaviour> _parts;
    std::deque<Ref<PartBehaviour>> _new;
    PartsGrid _grid;            // all others, by place
    float _farthestSupport = 0; // from the middle of a part to what can hold it up
    std::vector<Bounds> _gaps;  // where parts went since the last frame
};
} // namespace Framewright::Runtimes
