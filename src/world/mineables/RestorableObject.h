#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

class IHealth;

NAMED_ENUM(RestorableID, None, Wood, Stone, Metal)

// Marks what can be repaired, by what it is made of, and knows its health.
class RestorableObject : public Component
{
public:
    RestorableID ID() const { return _id; }
    AudioID AudioIDRestorable() const { return _audioIDRestorable; }
    Ref<IHealth> Health(); // of its object or one above it; may be none
    void Restore(float healValue);
    void Describe(Fields& fields) override;

private:
    RestorableID _id{};
    AudioID _audioIDRestorable{};
    Ref<IHealth> _health;
};
