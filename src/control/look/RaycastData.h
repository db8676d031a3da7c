#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Event.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

class Renderer;

// Marks objects that the player can use. Derived classes tell how.
class InteractableObject : public Component
{
};

namespace Sundrift
{
// The thing that the player looks at.
class RaycastData : public Object
{
public:
    bool ObjectIsInteractable() const { return static_cast<bool>(_interactableObject); }
    const Ray& CameraRay() const { return _cameraRay; }
    const RaycastHit& HitInfo() const { return _hitInfo; }
    Ref<GameObject> HitObject() const { return _hitObject; }
    Ref<class InteractableObject> InteractableObject() const { return _interactableObject; } // a disabled one is none

    void SetData(const RaycastHit& hitInfo, const Ray& ray);

private:
    Ray _cameraRay;
    RaycastHit _hitInfo;
    Ref<GameObject> _hitObject;
    Ref<::InteractableObject> _interactableObject;
};
} // namespace Sundrift

// An object that gets an outline while the player looks at it.
class IOutlineTarget
{
public:
    virtual ~IOutlineTarget() = default;
    virtual int GetColor() const = 0; // its number in the palette of outlines
    virtual bool IsUseWeaponRange() const = 0;
    virtual const std::vector<Ref<Renderer>>& GetRenderers() = 0;
    Event<Ref<IOutlineTarget>> OnUpdateRendererList;
};

class OutlineTarget : public Component, public IOutlineTarget
{
public:
    int GetColor() const override { return _color; }
    bool IsUseWeaponRange() const override { return _isUseWeaponRange; }
    const std::vector<Ref<Renderer>>& GetRenderers() override;
    void Describe(Fields& fields) override;

private:
    int _color = 0;
    std::vector<Ref<Renderer>> _renderers; // if none are given, its own and those below it
    bool _isUseWeaponRange = false;
};
