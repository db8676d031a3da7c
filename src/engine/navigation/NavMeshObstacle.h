#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

struct NavMeshCut;

// Cuts a hole into the navigation mesh while it is enabled, so that agents go round it. It may be moved.
class NavMeshObstacle : public Component
{
public:
    enum class Shape
    {
        Box,
        Cylinder,
    };
    Shape shape = Shape::Box;
    Vector3 center;        // in the object's own space
    Vector3 size{1, 1, 1}; // a cylinder's width is its x
    // A gate stands across its z and may be narrower than agents need. While it is shut, only those that open gates get
    // through.
    bool isGate = false;
    bool isOpen = false;
    // A doorway is a wall across its z, with an opening in its middle that is 1.2 m wide and never shut.
    bool isDoorway = false;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    friend class Navigation;
    NavMeshCut Cut() const;
    void Follow(class NavMesh& mesh);

    std::shared_ptr<NavMeshCut> _cut; // the hole that the mesh currently has for it
};
