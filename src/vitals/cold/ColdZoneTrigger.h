#pragma once

#include "engine/object/Enumeration.h"
#include "engine/scene/Component.h"

// A zone that chills the player, or a warm place inside one. It needs a trigger collider.
class ColdZoneTrigger : public Component
{
public:
    NAMED_ENUM_IN_CLASS(ZoneType, Cold, Warm)

    ZoneType Type() const { return _type; }
    void OnTriggerStay(Collider& other) override;
    void Describe(Fields& fields) override { fields("zoneType", _type); }

private:
    ZoneType _type = ZoneType::Cold;
};
