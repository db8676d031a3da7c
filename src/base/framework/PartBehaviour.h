#pragma once

#include "base/framework/Box.h"
#include "engine/physics/Layers.h"
#include "engine/render/Renderer.h"

namespace Framewright::Runtimes
{
class SocketBehaviour;

// Tutorial: part of the house that the tutorial builds.
NAMED_ENUM(PartType, None, Foundation, Pillar, Wall, Floor, Stair, Door, Window, Tutorial)
NAMED_ENUM(StateType, Queue, Preview, Remove, Edit, Placed)
// What can hold a part up: the ground, or a part of the type of the same number.
NAMED_ENUM(SurfaceType, SurfaceAndTerrain, Foundation, Pillar, Wall, Floor, Stair, Door, Window)

// A foundation, wall or roof. This component is at the root of its template, its preview and each part that was built.
//
// The sockets below a part tell where other parts can be put against it. A part occupies every socket that lies within
// its MeshBounds, whichever of the two was built first; nothing of that is saved.
class PartBehaviour : public Component
{
public:
    // A box that must hold something which carries the part.
    struct Detection
    {
        Vector3 Position;
        Vector3 Size{1, 1, 1};
        std::vector<SurfaceType> RequiredSupports;
        void Describe(Fields& fields);
    };

    // Set by designers.
    int Id = 0; // the same as "BuildingIdx" of the item that builds it
    std::string Name;
    PartType Type = PartType::None;
    std::vector<PartType> OccupancyParts; // types that find no room at a socket where this part stands
    bool AdvancedFeatures = false;        // switches on the settings marked with *
    bool FreePlacement = false;           // may float
    bool AvoidClipping = false;           // must not reach into other things
    bool AvoidClippingOnSocket = false;   // the same at a socket
    bool AvoidAnchoredOnSocket = false;   // its sockets accept nothing
    bool RequireSockets = false;          // can't stand alone
    bool UseGroundUpper = false;          // may stand GroundUpperHeight above the ground, instead of 0.3
    float GroundUpperHeight = 1;
    bool RotateOnSockets = false;
    bool RotateAccordingSlope = false;
    Vector3 RotationAxis{0, 90, 0};     // how a free part is turned
    Vector3 PreviewOffset{0, 0.03f, 0}; // from the ground that is aimed at
    bool PreviewUseColorLerpTime = false;
    float PreviewColorLerpTime = 15;
    Box MeshBounds;
    Box Entry;    // where the player steps onto it, if it has any size: previews are turned so that this is free
    Vector3 Exit; // where he then steps off upstairs: previews are turned so that this is indoors
    std::vector<Detection> Eaves;      // its low sides: previews are turned so that most of them are carried
    bool UseAppearances = false;       // * one of its Appearances is seen
    bool UseTerrainPrevention = false; // * the ground may not reach into TerrainBounds
    Box TerrainBounds;
    bool UseConditionalPhysics = false; // * falls unless every one of CustomDetections is satisfied
    bool PhysicsOnlyStablePlacement = false;
    float PhysicsLifeTime = 5; // seconds that a fallen part lies about
    LayerMask PhysicsLayers;
    std::vector<std::string> PhysicsIgnoreTags; // what it falls through
    std::vector<Detection> CustomDetections;

    StateType CurrentState = StateType::Placed;
    StateType LastState = StateType::Placed;
    std::int32_t EntityInstanceId = 0;
    // Parts that are tested again when this one goes, wherever they stand. Parts at each other's sockets are linked.
    std::vector<Ref<PartBehaviour>> LinkedParts;
    void LinkPart(const Ref<PartBehaviour>& part);
    void UnlinkPart(const PartBehaviour& part);
    const std::vector<Ref<SocketBehaviour>>& Sockets() const { return _sockets; }
    const std::vector<Ref<Renderer>>& Renderers() const { return _renderers; }
    bool CanRotate() const { return FreePlacement || RotateOnSockets || !RequireSockets; }

    bool HasGroup() const;                    // stands below a GroupBehaviour
    std::vector<std::string> ExtraProperties; // whatever designers want to note

    // All colliders of this part and its children.
    void EnableAllColliders() { SwitchColliders(false, true); }
    void DisableAllColliders() { SwitchColliders(false, false); }
    void ActiveAllTriggers() { SwitchColliders(true, true); }
    void DisableAllTriggers() { SwitchColliders(true, false); }
    void EnableAllSockets() { SwitchSockets(true); }
    void DisableAllSockets() { SwitchSockets(false); }

    // Shows it as a preview, or as it really looks. Nothing happens while there is no builder.
    void ChangeState(StateType state);
    void ChangeAppearance(int index); // * one of several looks
    int AppearanceIndex() const { return _appearanceIndex; }

    bool CheckStability() const;
    bool MayRestOn(const Bounds& place) const;  // losing what stood there may make this part fall
    float FarthestSupport() const;              // distance from the middle of its bounds to the farthest support
    bool HasDoorAt(const Vector3& place) const; // whether a door at this place stands in its doorway
    bool CheckAreas() const;                    // an area forbids it here
    bool CheckTerrainClipping() const;
    // Something other than ground that is in its place, or none. On a socket, parts may touch it, and only its core
    // must be free.
    Ref<Collider> CheckElementsClipping(int mask) const;
    Ref<Collider> CheckElementsClippingOnSocket(int mask) const;
    bool CheckEntry(int mask) const; // something other than ground stands there
    int CarriedEaves() const;
    bool Holds(const Vector3& point) const; // in its MeshBounds
    bool Touches(const Transform& space, const Bounds& box) const;
    Bounds GetBounds() const; // in world space, and large enough for every rotation

    // Occupies the sockets where this part stands, and lets other parts occupy the sockets that it brings. A part that
    // is destroyed or has fallen frees its sockets by itself.
    void OccupySockets();
    void FreeSockets(); // before it is put elsewhere
    void Fall();
    Event<PartBehaviour&> OnGone; // destroyed or fallen; for components on its object, in place of OnDestroyedPart

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    void Describe(Fields& fields) override;

private:
    void SwitchColliders(bool areTriggers, bool isOn) const;
    void SwitchSockets(bool isOn) const;
    std::vector<Ref<PartBehaviour>> Neighbours() const;
    bool IsSupported(const Detection& detection) const;
    bool IsDoorOfAWall(const Collider& thing) const;
    std::vector<Ref<Collider>> Overlap(const Bounds& box, int mask) const;
    template <class Counts>
    Ref<Collider> FindClipping(const Bounds& box, int mask, Counts counts) const;
    void ShowAppearance();

    // Switched off in a preview.
    std::vector<Ref<GameObject>> _previewDisableObjects;
    std::vector<Ref<Component>> _previewDisableBehaviours;
    std::vector<Ref<Collider>> _previewDisableColliders;
    std::vector<Ref<GameObject>> _appearances;
    int _appearanceIndex = 0;

    std::vector<Ref<SocketBehaviour>> _sockets;
    std::vector<Ref<Renderer>> _renderers;
    std::vector<Renderer::Materials> _initialMaterials;
};
} // namespace Framewright::Runtimes
