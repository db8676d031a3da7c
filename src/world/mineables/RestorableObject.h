#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

class IHealth;

NAMED_ENUM(RestorableID, None, Wood, Stone, Metal)

// Marks an object that can be repaired, and tells its material and its health.
class RestorableObject : public Component
{
public:
    RestorableID ID() const { return _id; }
    AudioID AudioIDRestorable() const { return _audioIDRestorable; }
    Ref<IHealth> Health(); // on the same object or on a parent; may be none
    void Restore(float healValue);
    void Describe(Fields& fields) override;

private:
    RestorableID _id{};
    AudioID _audioIDRestorable{};
    Ref<IHealth> _health;
};
