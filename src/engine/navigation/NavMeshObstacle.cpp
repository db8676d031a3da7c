/*
 * Keeps the hole of an obstacle in the mesh in step with its transform and settings. Enabling
 * registers it with the current Navigation and cuts at once, and disabling undoes both. Follow
 * compares the wanted cut with the last one, so repeated calls cost little.
 */
#include "engine/navigation/NavMeshObstacle.h"

#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMesh.h"

REGISTER_TYPE(NavMeshObstacle)

void NavMeshObstacle::OnEnable()
{
    Navigation& navigation = Navigation::Current();
    navigation._obstacles.emplace_back(*this);
    Follow(*navigation._mesh);
}

void NavMeshObstacle::OnDisable()
{
    Navigation& navigation = Navigation::Current();
    std::erase(navigation._obstacles, Ref(this));
    navigation._mesh->RemoveCut(InstanceId());
    // Otherwise Follow would find the old cut unchanged after enabling again, and add nothing.
    _cut.reset();
}

void NavMeshObstacle::Describe(Fields& fields)
{
    fields("shape", shape);
    fields("center", center);
    fields("size", size);
    fields("isGate", isGate);
    fields("isOpen", isOpen);
    fields("isDoorway", isDoorway);
}

NavMeshCut NavMeshObstacle::Cut() const
{
    const Transform& transform = GetTransform();
    // Mirrored scales are negative, but sizes mustn't be.
    const Vector3 halfSize = glm::abs(transform.LossyScale() * size) * 0.5f;
    const Vector3 forward = transform.Forward();
    // Only the turn about the vertical counts; forward along x gives a quarter turn.
    const float yaw = std::atan2(forward.x, forward.z);
    using enum NavMeshCut::Gate;
    // A doorway takes precedence over a gate, and isOpen matters only for gates.
    const auto gate = isDoorway ? Doorway : !isGate ? None : isOpen ? Open : Shut;
    return {transform.TransformPoint(center), halfSize, yaw, shape == Shape::Cylinder ? halfSize.x : 0, gate};
}

void NavMeshObstacle::Follow(NavMesh& mesh)
{
    const NavMeshCut cut = Cut();
    if (_cut && *_cut == cut)
        return;
    _cut = std::make_shared<NavMeshCut>(cut);
    mesh.AddCut(InstanceId(), cut);
}
