#pragma once

#include "base/framework/Box.h"
#include "engine/object/Enumeration.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

namespace Framewright::Runtimes
{
class PartBehaviour;

// A part that a socket accepts, and where it stands then.
struct PartOffset
{
    Ref<PartBehaviour> Part; // a template
    Vector3 Position;        // in the socket's space
    Vector3 Rotation;        // degrees, from the socket's
    bool UseCustomScale = false;
    Vector3 Scale{1, 1, 1};
    bool IsSquare = false;    // fits turned by any quarter
    std::vector<float> Steps; // how much higher it may stand where the ground rises, the lowest first
    void Describe(Fields& fields);
};

// What all sockets of one kind accept, the first choice first.
class SocketKind : public Asset
{
public:
    std::vector<PartOffset> PartOffsets;
    void Describe(Fields& fields) override { fields("PartOffsets", PartOffsets); }
};

// Socket: a point. Attachment: a place of some size, told by its AttachmentBounds.
NAMED_ENUM(SocketType, Socket, Attachment)

// Where others can be put against a part. Of each type one part at most stands there.
class SocketBehaviour : public Component
{
public:
    const Ref<PartBehaviour>& AttachedPart() const { return _attachedPart; } // whose socket it is
    const std::vector<PartOffset>& PartOffsets() const { return _kind->PartOffsets; }
    const PartOffset* GetOffsetPart(int id) const; // the first for parts of this id, or none

    // Accepts parts of this kind, and has room for one.
    bool AllowPart(const PartBehaviour& part) const;
    bool CheckOccupancy(const PartBehaviour& part) const; // no room for one of its type
    void AddOccupancy(const Ref<PartBehaviour>& part);    // unless there is no room
    void RemoveOccupancy(const PartBehaviour& part);
    const std::vector<Ref<PartBehaviour>>& BusySpaces() const { return _busySpaces; } // some may be gone

    SocketType Type = SocketType::Socket;
    Box AttachmentBounds;
    bool IsIn(const PartBehaviour& part) const; // the part stands where it is

    bool IsDisabled = false; // nothing snaps to it

    void Awake() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    Ref<SocketKind> _kind;
    bool _disableOnGroundContact = false;
    float _radius = 0.5f; // of that contact
    Ref<PartBehaviour> _attachedPart;
    std::vector<Ref<PartBehaviour>> _busySpaces;
};
} // namespace Framewright::Runtimes
