#pragma once

#include "engine/render/Gizmos.h"
#include "engine/scene/Component.h"

// Shows where the colliders of its object are, such as the walls and zones that nobody sees in play. F9 shows them.
class DrawColliders : public Component, public IDrawsGizmos
{
public:
    bool AlwaysShowCollider = true;
    bool IncludeCollidersInChildren = true;
    Color GizmoColor{1, 0, 0, 1};

    void OnDrawGizmos(Gizmos& gizmos) override;
    void Describe(Fields& fields) override;
};
