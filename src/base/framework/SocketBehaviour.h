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
    bool IsSquare = false;    // fits at any quarter turn
    std::vector<float> Steps; // how much higher it may stand where the ground rises, the lowest first
    void Describe(Fields& fields);
};

// The parts that all sockets of one kind accept, in order of preference.
class SocketKind : public Asset
{
public:
    std::vector<PartOffset> PartOffsets;
    void Describe(Fields& fields) override { fields("PartOffsets", PartOffsets); }
};

// Socket: a point. Attachment: a place of some size, told by its AttachmentBounds.
NAMED_ENUM(SocketType, Socket, Attachment)

// A place where other parts can be put against a part. It holds at most one part of each type.
class SocketBehaviour : public Component
{
public:
    const Ref<PartBehaviour>& AttachedPart() const { return _attachedPart; } // the part that the socket belongs to
    const std::vector<PartOffset>& PartOffsets() const { return _kind->PartOffsets; }
    const PartOffset* GetOffsetPart(int id) const; // the first for parts of this id, or none

    // Whether the socket accepts parts of this kind, and has room for one.
    bool AllowPart(const PartBehaviour& part) const;
    bool CheckOccupancy(const PartBehaviour& part) const; // whether there is no room for a part of its type
    void AddOccupancy(const Ref<PartBehaviour>& part);    // unless there is no room
    void RemoveOccupancy(const PartBehaviour& part);
    const std::vector<Ref<PartBehaviour>>& BusySpaces() const { return _busySpaces; } // some may be gone

    SocketType Type = SocketType::Socket;
    Box AttachmentBounds;
    bool IsIn(const PartBehaviour& part) const; // whether the part covers the socket

    bool IsDisabled = false; // nothing snaps to it

    void Awake() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    Ref<SocketKind> _kind;
    bool _disableOnGroundContact = false;
    float _radius = 0.5f; // how near the ground must be for that
    Ref<PartBehaviour> _attachedPart;
    std::vector<Ref<PartBehaviour>> _busySpaces;
};
} // namespace Framewright::Runtimes
