#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
// Reports the colliders that touch the trigger on its object.
class ColliderTriggerModel : public Component
{
public:
    Event<Collider&> OnEnteredTrigger;
    Event<Collider&> OnExitedTrigger;
    Event<Collider&> OnStayingTrigger; // in each physics step

    void OnTriggerEnter(Collider& other) override { OnEnteredTrigger(other); }
    void OnTriggerExit(Collider& other) override { OnExitedTrigger(other); }
    void OnTriggerStay(Collider& other) override { OnStayingTrigger(other); }
};
} // namespace Game
