#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Event.h"
#include "engine/render/Material.h"
#include "engine/render/Shown.h"
#include "engine/scene/GameObject.h"

class Camera;
class Mesh;
namespace Render
{
struct Instance;
}

// Makes an object visible. While it is disabled, the object still exists but can't be seen.
class Renderer : public Shown
{
public:
    using Materials = std::vector<Ref<Material>>;

    // Other renderers may use these too. Keep the list to restore it later.
    const Materials& SharedMaterials() const { return _materials; }
    Ref<Material> SharedMaterial() const { return _materials.empty() ? Ref<Material>() : _materials.front(); }
    void SetSharedMaterials(Materials materials);
    // The same list, but as copies that only this renderer uses; made on first use. Change these to tint it.
    const Materials& OwnMaterials();
    // Values for this renderer alone, which override those of its materials.
    ShaderValues& Values() { return _values; }
    const Color& GetColor() const { return _color; } // multiplies that of the material
    void SetColor(const Color& color) { _color = color; }
    // How far the whole object has vanished, 0..1; its shadow stays.
    float Vanished() const { return _vanished; }
    void SetVanished(float vanished) { _vanished = vanished; }

    Bounds GetBounds() const; // in the world
    virtual Bounds LocalBounds() const = 0;

    // Raised before a camera shows it.
    Event<Camera&> OnWillRender;

    void Describe(Fields& fields) override;

protected:
    bool CastsShadow() const { return _castsShadow; }
    Color ShownColor() const;

private:
    friend class LODGroup;
    friend class Drawing;

    Materials _materials;
    std::vector<std::shared_ptr<Material>> _own;
    ShaderValues _values;
    Color _color;
    float _vanished = 0;
    bool _castsShadow = true;
    bool _isLeftOut = false; // another level of detail shows
};

// Shows a simple shape, or the mesh if it has one.
class MeshRenderer : public Renderer
{
public:
    NAMED_ENUM_IN_CLASS(Shape, Box, Sphere, Capsule, Cylinder, Cone, Plane, Quad)

    Ref<Mesh> GetMesh() const { return _mesh; }
    void SetMesh(Ref<Mesh> mesh);
    // Whether it fades where it hides the player or is close to the camera. Small objects always do.
    bool Fades() const { return _fades; }
    void SetFades(bool fades) { _fades = fades; }
    // Whether its inside mustn't show. Then it fades only as wide as the player.
    bool IsClosed() const { return _isClosed; }
    void SetClosed(bool isClosed) { _isClosed = isClosed; }
    void SetShape(Shape shape, const Vector3& size = {1, 1, 1}, const Vector3& offset = {});

    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;

private:
    Render::Instance Body() const; // where it is, and how it gives way

    Ref<Mesh> _mesh;
    Shape _shape = Shape::Box;
    Vector3 _size{1, 1, 1};
    Vector3 _offset;
    bool _fades = false, _isClosed = false;
    bool _isMassive = false; // crowns and rocks, which would fall apart if the player saw into them
    float _widestHole = 4;   // metres: wide for crowns and rooms, which open as a whole; small for closed hollow ones
    mutable Bounds _meshBounds;
    mutable std::uint32_t _measured = 0; // 1 + the revision of the mesh that _meshBounds belongs to
};
