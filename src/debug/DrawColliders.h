#pragma once

#include "engine/render/Gizmos.h"
#include "engine/scene/Component.h"

// Draws the colliders of its object, such as walls and zones that are invisible in play. F9 shows and hides them.
class DrawColliders : public Component, public IDrawsGizmos
{
public:
    bool AlwaysShowCollider = true;
    bool IncludeCollidersInChildren = true;
    Color GizmoColor{1, 0, 0, 1};

    void OnDrawGizmos(Gizmos& gizmos) override;
    void Describe(Fields& fields) override;
};
