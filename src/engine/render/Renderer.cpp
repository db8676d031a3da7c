/*
 * Turns an object's shape or mesh, its materials and its colour into one instance of the picture.
 * Show starts from Body, which gives place and fading, and then adds what the first material says.
 * Bounds are found in the object's own space and cached for meshes; GetBounds carries them into
 * the world.
 */
#include "engine/render/Renderer.h"

#include "engine/camera/Camera.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Drawing.h"
#include "engine/render/GivingWay.h"

#include <glm/gtc/matrix_transform.hpp>

REGISTER_TYPE(Renderer)
REGISTER_TYPE(MeshRenderer)

void Renderer::SetSharedMaterials(Materials materials)
{
    _materials = std::move(materials);
}

// Replaces each shared material in the list with a copy, which `_own` remembers, so a second call
// finds its own copies and makes no more. Empty entries stay empty, and a material that is listed
// twice gets two copies.
const Renderer::Materials& Renderer::OwnMaterials()
{
    bool isChanged = false;
    for (Ref<Material>& material : _materials)
    {
        const bool isOwn =
            std::any_of(_own.begin(), _own.end(), [&](const auto& own) { return own.get() == material.Get(); });
        if (isOwn || !material)
            continue;
        _own.push_back(material->MakeCopy());
        material = _own.back();
        isChanged = true;
    }
    // Keeps older copies that are still in a list which a caller wants to restore.
    if (isChanged)
        std::erase_if(_own, [](const auto& own) { return own->GetLife()->refs == 1; });
    return _materials;
}

// Gives the upright box around the turned one. Each world axis gathers the absolute share of all
// three local extents: after a turn of 45 degrees about y, extents of 1 become 1.41 in x and z.
Bounds Renderer::GetBounds() const
{
    const Bounds local = LocalBounds();
    const Matrix4& world = GetTransform().LocalToWorld();
    const Vector3 extents = glm::abs(Vector3(world[0])) * local.extents.x +
                            glm::abs(Vector3(world[1])) * local.extents.y +
                            glm::abs(Vector3(world[2])) * local.extents.z;
    return {Vector3(world * Vector4(local.center, 1)), extents};
}

// Only the first material counts. Alphas multiply too: 0.5 and 0.5 show as 0.25.
Color Renderer::ShownColor() const
{
    const Ref<Material> material = SharedMaterial();
    if (!material)
        return _color;
    const Color& own = material->color;
    return {own.r * _color.r, own.g * _color.g, own.b * _color.b, own.a * _color.a};
}

void Renderer::Describe(Fields& fields)
{
    fields("materials", _materials);
    fields("color", _color);
    fields("castsShadow", _castsShadow);
}

void MeshRenderer::SetMesh(Ref<Mesh> mesh)
{
    _mesh = std::move(mesh);
    // Another mesh may have the same revision as the last one, whose bounds would then be kept.
    _measured = 0;
}

void MeshRenderer::SetShape(Shape shape, const Vector3& size, const Vector3& offset)
{
    // Show and LocalBounds prefer a mesh to the shape, so it has to go.
    _mesh = nullptr;
    _shape = shape;
    _size = size;
    _offset = offset;
}

Bounds MeshRenderer::LocalBounds() const
{
    const Mesh* const mesh = _mesh.Get();
    if (!mesh)
        return {_offset, _size * 0.5f};
    // The added 1 keeps 0 free for "not measured", even for a mesh at revision 0.
    if (_measured != mesh->Revision() + 1)
    {
        _measured = mesh->Revision() + 1;
        const auto& positions = mesh->Data().positions;
        // Starts at a real corner, since a box that started at the origin would always include it.
        // A mesh without corners gets an empty box.
        _meshBounds = {positions.empty() ? Vector3() : positions.front(), {}};
        for (const Vector3& position : positions)
            _meshBounds.Encapsulate(position);
    }
    // A negative size mirrors the mesh, but extents must stay positive.
    return {_offset + _meshBounds.center * _size, glm::abs(_meshBounds.extents * _size)};
}

namespace
{
// Makes vanishing objects transparent, and shining ones visible in the dark.
void ShowValues(const ShaderValues& values, Render::Instance& instance)
{
    // A cutoff of 0.25 turns an alpha of 0.6 into 0.45.
    instance.color.a *= 1 - std::clamp(values.GetFloat("_cutoff"), 0.0f, 1.0f);
    const Color shine = values.GetColor("_EmissionColor");
    instance.color.r += shine.r;
    instance.color.g += shine.g;
    instance.color.b += shine.b;
    instance.glow = std::max({instance.glow, shine.r, shine.g, shine.b});
}
} // namespace

Render::Instance MeshRenderer::Body() const
{
    Render::Instance body;
    body.matrix = GetTransform().LocalToWorld();
    // Shifting before scaling in the matrix means that points are scaled first, so the offset
    // isn't multiplied by the size. LocalBounds counts on the same order.
    if (_offset != Vector3())
        body.matrix = glm::translate(body.matrix, _offset);
    if (_size != Vector3(1, 1, 1))
        body.matrix = glm::scale(body.matrix, _size);
    body.fades = _fades;
    body.isClosed = _isClosed;
    body.vanished = Vanished();
    body.widestHole = _widestHole;
    body.isMassive = _isMassive;
    return body;
}

void MeshRenderer::Show(Drawing& drawing, Render::World& world)
{
    Render::Instance& instance = world.instances.emplace_back(Body());
    // The cast needs Shape to list its values in the order of MeshId.
    instance.mesh = _mesh ? drawing.IdOf(_mesh) : Render::MeshId(_shape);
    instance.color = ShownColor();
    instance.castsShadow = CastsShadow();
    if (const Ref<Material> material = SharedMaterial())
    {
        drawing.Lean(instance.matrix, drawing.SwayOf(material));
        // Must precede ShowValues, which only raises the glow: 0.2 with a strongest shine of 0.5
        // becomes 0.5.
        instance.glow = material->glow;
        if (!material->values.IsEmpty())
            ShowValues(material->values, instance);
        instance.surface = drawing.SurfaceOf(material);
        // The world has one such direction, so the water shown last decides.
        if (instance.surface == Render::Surface::Water)
            world.water.toGlitter = material->values.GetVector("_LightDirection");
    }
}

void MeshRenderer::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("mesh", _mesh);
    fields("shape", _shape);
    fields("size", _size);
    fields("offset", _offset);
    fields("fades", _fades);
    fields("widestHole", _widestHole);
    fields("isMassive", _isMassive);
    // The fields may just have been read, and with them another mesh.
    _measured = 0;
}
