/*
 * Keeps the meshes in graphics memory, derives the camera values of each picture and draws
 * instances with the program that a pass hands over. Begin must run before ChooseLamps, which
 * reads the eye and view projection it sets. SetLight puts a program in use and fills in its
 * common values; Submit then uploads instances and draws them. The mesh kind and lamps set last
 * are remembered, so that a run of similar draws skips setting them again.
 */
#include "engine/render/passes/WorldView.h"

#include "engine/render/Shapes.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace Render
{
namespace
{
constexpr size_t builtIns = size_t(MeshId::FirstOwn);
} // namespace

WorldView::WorldView() : meshes(builtIns)
{
    // A built-in mesh sits at the index equal to its MeshId, so Submit and Around can index by
    // instance.mesh directly.
    for (size_t i = 0; i < builtIns; ++i)
        Load(meshes[i], MakeShape(MeshId(i)));
}

WorldView::~WorldView()
{
    for (GpuMesh& mesh : meshes)
        Free(mesh);
}

void WorldView::Begin(const World& world, const Meshes& own)
{
    // The last column of the inverse view matrix is the camera's place in the world. Sight needs
    // it on the next line.
    eye = Vector3(glm::inverse(world.camera.view)[3]);
    sight = Sight(world.camera, eye);
    viewProjection = world.camera.projection * world.camera.view;
    LoadMeshes(own);
}

void WorldView::LoadMeshes(const Meshes& own)
{
    const auto& entries = own.Entries();
    // Own mesh i sits at builtIns + i. Growing can move the array, so a reference into meshes must
    // not be kept across Begin.
    if (meshes.size() < builtIns + entries.size())
        meshes.resize(builtIns + entries.size());
    for (size_t i = 0; i < entries.size(); ++i)
        if (GpuMesh& mesh = meshes[builtIns + i]; mesh.revision != entries[i].revision)
        {
            Load(mesh, entries[i].data);
            mesh.revision = entries[i].revision;
            mesh.far = entries[i].far;
        }
}

void WorldView::ChooseLamps(std::span<const PointLight> lights, const Fog& fog)
{
    _lamps.Choose(lights, fog, viewProjection, eye);
    // After a new choice the same value from Reaching may stand for other lamps, so the next lit
    // draw has to upload them again.
    _lit = {};
}

void WorldView::SetLight(const ShaderProgram& program, const World& world) const
{
    program.Use();
    program.Set("viewProjection", viewProjection);
    program.Set("eye", eye);
    program.Set("toSun", toSun);
    program.Set("sunColor", sunColor);
    program.Set("skyTop", Rgb(world.sky.top));
    program.Set("skyHorizon", Rgb(world.sky.horizon));
    program.Set("fogColor", Rgb(world.fog.color));
    const float length = world.fog.end - world.fog.start;
    // Holds the start and the inverse length: fog from 20 to 120 gives (20, 0.01). An empty or
    // reversed range gives zeros, which avoids dividing by zero.
    program.Set("fogRange", length > 0 ? Vector2(world.fog.start, 1 / length) : Vector2());
    // Wrapping keeps the float small enough for fine steps: 10003.5 becomes 3.5.
    program.Set("time", std::fmod(world.time, 10000.f));
    program.Set("noise", 0);
    program.Set("shadowMap", 1);
}

// Sets the kind of mesh that comes next, unless it is the same as before, as it mostly is.
void WorldView::Tell(const ShaderProgram& program, bool isCapsule, bool isFlatShaded)
{
    // Uniform values belong to a program, so its id is part of the comparison.
    if (_told == std::tuple(program.Id(), isCapsule, isFlatShaded))
        return;
    program.Set("capsule", int(isCapsule));
    program.Set("flatShaded", int(isFlatShaded));
    _told = {program.Id(), isCapsule, isFlatShaded};
}

// Sets the lamps that reach the coming instances: each lamp takes time at every pixel.
void WorldView::Light(const ShaderProgram& program, const GpuMesh& mesh, const GpuInstance* instances, size_t count)
{
    Bounds box;
    for (size_t i = 0; i < count; ++i)
    {
        // The absolute axes, weighted by the extents, give the world box of a turned mesh: extents
        // (1, 2, 3) after a quarter turn about y become (3, 2, 1).
        const Matrix4& matrix = instances[i].matrix;
        const Bounds own{
            Vector3(matrix * Vector4(mesh.center, 1)), glm::abs(Vector3(matrix[0])) * mesh.extents.x +
                                                           glm::abs(Vector3(matrix[1])) * mesh.extents.y +
                                                           glm::abs(Vector3(matrix[2])) * mesh.extents.z};
        if (i == 0)
            box = own;
        else
            box.Encapsulate(own);
    }
    const std::pair now(program.Id(), _lamps.Reaching(box));
    if (_lit == now)
        return;
    _lit = now;
    const Lamps::Lit picked = _lamps.Pick(now.second);
    program.Set("lightCount", picked.count);
    glUniform4fv(program.PlaceOf("lightPlaces"), std::max(picked.count, 1), glm::value_ptr(picked.places[0]));
    glUniform3fv(program.PlaceOf("lightColors"), std::max(picked.count, 1), glm::value_ptr(picked.colors[0]));
}

void WorldView::Submit(const ShaderProgram& program, size_t index, const GpuInstance* instances, size_t count)
{
    const GpuMesh& mesh = meshes[index];
    // Also protects Light, whose box stays unset without instances.
    if (count == 0 || mesh.indexCount == 0)
        return;
    // A program without this uniform has no use for lamps, which saves computing the box.
    if (program.PlaceOf("lightCount") >= 0)
        Light(program, mesh, instances, count);
    Tell(program, index == size_t(MeshId::Capsule), mesh.flatShaded);
    glBindVertexArray(mesh.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[2]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(GpuInstance)), instances, GL_STREAM_DRAW);
    // These two are flat, so culling would hide them from behind. Culling is on again after the
    // draw, as the other meshes expect.
    const bool bothSides = index == size_t(MeshId::Plane) || index == size_t(MeshId::Quad);
    if (bothSides)
        glDisable(GL_CULL_FACE);
    glDrawElementsInstanced(GL_TRIANGLES, mesh.indexCount, GL_UNSIGNED_INT, nullptr, int(count));
    if (bothSides)
        glEnable(GL_CULL_FACE);
}

void WorldView::Submit(const ShaderProgram& program, const Instance& instance)
{
    const GpuInstance one = ToGpu(instance);
    Submit(program, size_t(instance.mesh), &one, 1);
}

GpuInstance WorldView::ToGpu(const Instance& instance)
{
    GpuInstance result{instance.matrix, instance.color, instance.glow};
    if (glm::determinant(glm::mat3(instance.matrix)) < 0) // a mirrored instance would show its inside
        result.matrix[0] = -result.matrix[0];
    return result;
}

Ball WorldView::Around(const Instance& instance) const
{
    const GpuMesh& mesh = meshes[size_t(instance.mesh)];
    const Matrix4& matrix = instance.matrix;
    // The longest axis decides, so the ball still covers an unevenly scaled mesh: radius 0.5 at
    // scale (1, 3, 2) becomes 1.5.
    const float scale = std::sqrt(
        std::max({glm::dot(matrix[0], matrix[0]), glm::dot(matrix[1], matrix[1]), glm::dot(matrix[2], matrix[2])}));
    return {Vector3(matrix * Vector4(mesh.center, 1)), mesh.radius * scale};
}

} // namespace Render
