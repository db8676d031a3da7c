#include "engine/render/WorldPainter.h"
#include "engine/render/GivingWay.h"
#include "engine/render/GpuMesh.h"
#include "engine/render/Lamps.h"
#include "engine/render/OpenGl.h"
#include "engine/render/Shapes.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace Render
{
namespace
{

constexpr int shadowSize = 1024;
constexpr float horizonDistance = 125; // metres; small objects aren't drawn farther away,
constexpr float smallest = 0.012f;     // nor in mirrors: an object's radius for one metre of distance
constexpr float leastMirror = 0.005f;  // the share of the picture that is water; with less, water mirrors only the sky
constexpr size_t builtIns = size_t(MeshId::FirstOwn);

// Bits of the stencil.
constexpr int outlineBit = 1, skinBit = 2;

// The uniforms of all shaders.
constexpr const char* uniforms[] = {
    "ahead",      "ambientGround", "ambientSky", "capsule",     "cloudColor",  "clouds",         "depths",
    "depthTerms", "eye",           "feet",       "flatShaded",  "foamColor",   "fogColor",       "fogRange",
    "fromClip",   "holeRadius",    "wholeGives", "lightColors", "lightCount",  "lightPlaces",    "mirror",
    "moon",       "nearness",      "noise",      "plainColor",  "shadowMap",   "shift",          "sight",
    "skyHorizon", "skyTop",        "stars",      "strength",    "subjectAway", "sunColor",       "sunDisk",
    "time",       "toGlitter",     "toMirror",   "toShadow",    "toSun",       "viewProjection", "waterColor",
    "left",       "onSkin"};

// A uniform's index in that list. An unknown name doesn't compile.
struct Uniform
{
    size_t index = 0;

    consteval Uniform(const char* name)
    {
        while (std::string_view(uniforms[index]) != name)
            ++index;
    }
};

// A shader program with the places of its uniforms.
struct Program
{
    unsigned id = 0;
    std::array<int, std::size(uniforms)> places = {};

    Program() = default;
    Program(const char* vertexShader, const char* fragmentShader, const char* shared = "")
        : id(MakeProgram(vertexShader, fragmentShader, shared))
    {
        for (size_t i = 0; i < places.size(); ++i)
            places[i] = glGetUniformLocation(id, uniforms[i]);
    }

    int PlaceOf(Uniform uniform) const { return places[uniform.index]; }
    operator unsigned() const { return id; }
};

// A picture that surfaces can show, or the depth of everything in one.
struct TextureTarget
{
    unsigned frameBuffer = 0, texture = 0, depthBuffer = 0;
    int width = 0, height = 0;

    // True if the size has changed; 0 frees the texture.
    bool SetSize(int newWidth, int newHeight, bool isDepth = false)
    {
        if (newWidth == width && newHeight == height)
            return false;
        Free();
        width = newWidth;
        height = newHeight;
        if (width <= 0 || height <= 0)
            return true;
        glGenFramebuffers(1, &frameBuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
        glGenTextures(1, &texture);
        int bound = 0; // the texture bound before
        glGetIntegerv(GL_TEXTURE_BINDING_2D, &bound);
        glBindTexture(GL_TEXTURE_2D, texture);
        if (isDepth)
            glTexImage2D(
                GL_TEXTURE_2D, 0, GL_DEPTH24_STENCIL8, width, height, 0, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                nullptr);
        else
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        const int filter = isDepth ? GL_NEAREST : GL_LINEAR;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glFramebufferTexture2D(
            GL_FRAMEBUFFER, isDepth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glBindTexture(GL_TEXTURE_2D, unsigned(bound));
        if (isDepth)
        {
            glDrawBuffer(GL_NONE);
            return true;
        }
        glGenRenderbuffers(1, &depthBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depthBuffer);
        return true;
    }

    void Free()
    {
        glDeleteFramebuffers(1, &frameBuffer);
        glDeleteTextures(1, &texture);
        glDeleteRenderbuffers(1, &depthBuffer);
        frameBuffer = texture = depthBuffer = 0;
    }
};

struct Spot
{
    Vector4 position;
    Vector2 place;
    uint8_t color[4];
};

} // namespace

struct WorldPainter::Parts
{
    std::vector<GpuMesh> meshes = std::vector<GpuMesh>(builtIns);
    std::array<Program, 12> solids;                   // with and without shadows and holes, by surface
    std::array<Program, 4> waters;                    // with and without reflection and depth
    const Program *solid = nullptr, *water = nullptr; // the ones used in this frame
    Program sky, plain, shadow, spots, gray, screen;
    unsigned shadowMap = 0, shadowBuffer = 0, noise = 0, copy = 0;
    int copyWidth = 0, copyHeight = 0;
    TextureTarget mirror, depth; // for water
    Matrix4 toMirror = {};       // of the current mirror image
    unsigned waterQuery = 0;     // counts the visible pixels of water
    Vector3 lastMirroredEye;
    bool waterWasSeen = true, isMirrorNew = false;
    unsigned spotArray = 0, spotBuffer = 0, emptyArray = 0;
    std::vector<Spot> spotList;
    std::tuple<unsigned, bool, bool> told = {};       // the last values that Tell set
    std::optional<std::pair<unsigned, uint32_t>> lit; // the program and lamps that Light set last

    struct Far
    {
        float away;
        uint32_t index;
    };
    std::vector<Far> clear;         // transparent instances and water, the farthest first
    std::vector<Far> kinds;         // visible meshes, the nearest first, so that the pixels they hide aren't shaded
    std::vector<uint32_t> outlined; // instances

    struct Opened
    {
        uint32_t instance;
        Opening opening;
    };
    std::vector<Opened> opened; // instances in the way with their own hole, as large or aimed at

    // Values of this frame.
    Vector3 eye = {}, toSun = {}, sunColor = {};
    Sight sight;
    Lamps lamps;
    Matrix4 viewProjection = {}, shadowProjection = {};
    bool shadows = false;

    static void Set(const Program& program, Uniform uniform, const Vector3& value)
    {
        glUniform3fv(program.PlaceOf(uniform), 1, glm::value_ptr(value));
    }
    static void Set(const Program& program, Uniform uniform, float value)
    {
        glUniform1f(program.PlaceOf(uniform), value);
    }
    static void Set(const Program& program, Uniform uniform, int value)
    {
        glUniform1i(program.PlaceOf(uniform), value);
    }
    static void Set(const Program& program, Uniform uniform, const Matrix4& value)
    {
        glUniformMatrix4fv(program.PlaceOf(uniform), 1, GL_FALSE, glm::value_ptr(value));
    }
    static void Set(const Program& program, Uniform uniform, const Vector2& value)
    {
        glUniform2fv(program.PlaceOf(uniform), 1, glm::value_ptr(value));
    }
    static void Set(const Program& program, Uniform uniform, const Color& value)
    {
        glUniform4fv(program.PlaceOf(uniform), 1, &value.r);
    }

    void SetLight(const Program& program, const World& world) const
    {
        glUseProgram(program);
        Set(program, "viewProjection", viewProjection);
        Set(program, "eye", eye);
        Set(program, "toSun", toSun);
        Set(program, "sunColor", sunColor);
        Set(program, "skyTop", Rgb(world.sky.top));
        Set(program, "skyHorizon", Rgb(world.sky.horizon));
        Set(program, "fogColor", Rgb(world.fog.color));
        const float length = world.fog.end - world.fog.start;
        Set(program, "fogRange", length > 0 ? Vector2(world.fog.start, 1 / length) : Vector2());
        Set(program, "time", std::fmod(world.time, 10000.f));
        Set(program, "noise", 0);
        Set(program, "shadowMap", 1);
    }

    static const Program& Build(Program& program, const char* fragmentShader, const std::string& settings)
    {
        if (program == 0)
            program = Program(instanceVertexShader, fragmentShader, settings.c_str());
        return program;
    }
    static std::string Define(const char* name, int value)
    {
        return "#define " + std::string(name) + " " + std::to_string(value) + "\n";
    }

    const Program& SetSolid(const World& world, Surface surface, bool hasHoles)
    {
        const Program& solid = Build(
            solids[size_t((int(surface) * 2 + shadows) * 2 + hasHoles)], solidFragmentShader,
            Define("SHADOWS", shadows) + Define("HOLES", hasHoles) + Define("GRAIN", surface == Surface::Ground) +
                Define("SHINE", surface == Surface::Metal) + "#define TEXEL " + std::to_string(1.f / shadowSize) +
                "\n" + (hasHoles ? solidnessFunction : ""));
        SetLight(solid, world);
        const Vector3 above = Rgb(world.ambientSky), below = Rgb(world.ambientGround);
        Set(solid, "ambientSky", above * above);
        Set(solid, "ambientGround", below * below);
        const Matrix4 toTexture = glm::scale(glm::translate(Matrix4(1), Vector3(0.5f)), Vector3(0.5f));
        Set(solid, "toShadow", toTexture * shadowProjection);
        lit = {};
        return solid;
    }

    // Draws objects that may hide the subject or are close to the eye.
    void DrawHoled(const World& world)
    {
        const auto isHoled = [](const GpuMesh& mesh) { return !mesh.holed.empty(); };
        if (opened.empty() && std::none_of(meshes.begin(), meshes.end(), isHoled))
            return;
        const Program& holed = SetSolid(world, Surface::Solid, true);
        Set(holed, "sight", sight.Direction());
        Set(holed, "ahead", sight.Ahead());
        Set(holed, "feet", sight.ToSubject().y - Sight::middle);
        const auto set = [&](const Opening& opening)
        {
            constexpr float barely = 0.01f;
            const float start = opening.nearby * Opening::gone, end = std::max(opening.nearby, barely);
            Set(holed, "nearness", Vector2(1, start) / (end - start));
            Set(holed, "holeRadius", opening.hole);
            Set(holed, "wholeGives", opening.whole);
            Set(holed, "left", opening.left);
            Set(holed, "subjectAway", sight.Length() - opening.figure);
        };
        set(Sight::smallThing);
        for (size_t i = 0; i < meshes.size(); ++i)
            SubmitSolid(holed, i, meshes[i].holed.data(), meshes[i].holed.size());
        for (const Opened& one : opened)
        {
            const Instance& instance = world.instances[one.instance];
            const GpuInstance gpuInstance = ToGpu(instance);
            set(one.opening);
            SubmitSolid(holed, size_t(instance.mesh), &gpuInstance, 1);
            if (!instance.isMassive)
                continue;
            glCullFace(GL_FRONT); // the inside comes second, as most of it is hidden
            SubmitSolid(holed, size_t(instance.mesh), &gpuInstance, 1);
            glCullFace(GL_BACK);
        }
    }

    // Sets the kind of mesh that comes next, unless it is the same as before, as it mostly is.
    void Tell(const Program& program, bool isCapsule, bool isFlatShaded)
    {
        if (told == std::tuple(program.id, isCapsule, isFlatShaded))
            return;
        Set(program, "capsule", int(isCapsule));
        Set(program, "flatShaded", int(isFlatShaded));
        told = {program.id, isCapsule, isFlatShaded};
    }

    // Sets the lamps that reach the coming instances: each lamp takes time at every pixel.
    void Light(const Program& program, const GpuMesh& mesh, const GpuInstance* instances, size_t count)
    {
        Bounds box;
        for (size_t i = 0; i < count; ++i)
        {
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
        const std::pair now(program.id, lamps.Reaching(box));
        if (lit == now)
            return;
        lit = now;
        const Lamps::Lit picked = lamps.Pick(now.second);
        Set(program, "lightCount", picked.count);
        glUniform4fv(program.PlaceOf("lightPlaces"), std::max(picked.count, 1), glm::value_ptr(picked.places[0]));
        glUniform3fv(program.PlaceOf("lightColors"), std::max(picked.count, 1), glm::value_ptr(picked.colors[0]));
    }

    void Submit(const Program& program, size_t index, const GpuInstance* instances, size_t count)
    {
        const GpuMesh& mesh = meshes[index];
        if (count == 0 || mesh.indexCount == 0)
            return;
        if (program.PlaceOf("lightCount") >= 0)
            Light(program, mesh, instances, count);
        Tell(program, index == size_t(MeshId::Capsule), mesh.flatShaded);
        glBindVertexArray(mesh.vertexArray);
        glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[2]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(GpuInstance)), instances, GL_STREAM_DRAW);
        const bool bothSides = index == size_t(MeshId::Plane) || index == size_t(MeshId::Quad);
        if (bothSides)
            glDisable(GL_CULL_FACE);
        glDrawElementsInstanced(GL_TRIANGLES, mesh.indexCount, GL_UNSIGNED_INT, nullptr, int(count));
        if (bothSides)
            glEnable(GL_CULL_FACE);
    }

    // Marks pixels of skin, on which water has no foam.
    void SubmitSolid(const Program& program, size_t index, const GpuInstance* instances, size_t count)
    {
        glStencilFunc(GL_ALWAYS, meshes[index].isSkin ? skinBit : 0, skinBit);
        Submit(program, index, instances, count);
    }

    static GpuInstance ToGpu(const Instance& instance)
    {
        GpuInstance result{instance.matrix, instance.color, instance.glow};
        if (glm::determinant(glm::mat3(instance.matrix)) < 0) // a mirrored instance would show its inside
            result.matrix[0] = -result.matrix[0];
        return result;
    }

    void LoadMeshes(const Meshes& own)
    {
        const auto& entries = own.Entries();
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

    void PrepareSun(const World& world)
    {
        const float length = glm::length(world.sun.direction);
        toSun = length > 1e-5f ? -world.sun.direction / length : Vector3(0, 1, 0);
        sunColor = Rgb(world.sun.color) * Rgb(world.sun.color) * world.sun.intensity;
        const float reach = world.sun.shadowDistance;
        shadows = reach > 0 && world.sun.intensity > 0 && toSun.y > 0.02f;
        if (!shadows)
            return;
        const Matrix4 toWorld = glm::inverse(world.camera.view);
        const Vector3 center = eye + Vector3(toWorld[2]) * reach * 0.7f;
        const Vector3 up = std::abs(toSun.y) > 0.99f ? Vector3(0, 0, 1) : Vector3(0, 1, 0);
        const Matrix4 turn = glm::lookAt(Vector3(0), -toSun, up);
        // Moves in whole texels, or the edges of shadows would crawl.
        const float texel = 2 * reach / shadowSize;
        Vector3 middle = Vector3(turn * Vector4(center, 1));
        middle.x = std::round(middle.x / texel) * texel;
        middle.y = std::round(middle.y / texel) * texel;
        const float depth = reach * 2;
        shadowProjection = glm::ortho(
                               middle.x - reach, middle.x + reach, middle.y - reach, middle.y + reach, middle.z - depth,
                               middle.z + depth) *
                           turn;
    }

    Ball Around(const Instance& instance) const
    {
        const GpuMesh& mesh = meshes[size_t(instance.mesh)];
        const Matrix4& matrix = instance.matrix;
        const float scale = std::sqrt(
            std::max({glm::dot(matrix[0], matrix[0]), glm::dot(matrix[1], matrix[1]), glm::dot(matrix[2], matrix[2])}));
        return {Vector3(matrix * Vector4(mesh.center, 1)), mesh.radius * scale};
    }
    GpuMesh& FarMesh(GpuMesh& mesh) { return size_t(mesh.far) < meshes.size() ? meshes[size_t(mesh.far)] : mesh; }

    void Sort(const World& world)
    {
        for (GpuMesh& mesh : meshes)
        {
            mesh.seen.clear();
            mesh.shading.clear();
            mesh.holed.clear();
        }
        clear.clear();
        outlined.clear();
        opened.clear();
        const Frustum view(viewProjection), sun(shadows ? shadowProjection : viewProjection);
        const float fartherDistance = world.detailDistance * 2.3f;
        for (size_t i = 0; i < world.instances.size(); ++i)
        {
            const Instance& instance = world.instances[i];
            if (size_t(instance.mesh) >= meshes.size() || instance.color.a <= 0)
                continue;
            const auto [center, radius] = Around(instance);
            const float away = glm::distance(center, eye);
            if (!std::isfinite(away + radius))
                continue; // an instance with a broken matrix can't be seen or sorted
            GpuMesh& own = meshes[size_t(instance.mesh)];
            const bool isFar = away - radius > world.detailDistance, isFarther = away - radius > fartherDistance;
            GpuMesh& mesh = isFarther ? FarMesh(FarMesh(own)) : isFar ? FarMesh(own) : own;
            const bool solidLook = instance.color.a >= 1 && instance.surface != Surface::Water;
            if (shadows && solidLook && instance.castsShadow && sun.Touches(center, radius))
                mesh.shading.push_back(ToGpu(instance));
            if (instance.vanished >= 1 || !view.Touches(center, radius) ||
                (away > horizonDistance && radius < smallest * away))
                continue;
            if (solidLook)
            {
                mesh.surface = instance.surface;
                const std::optional<Opening> opening =
                    sight.Open(instance, {center, radius}, {own.center, own.extents});
                if (opening && opening != Sight::smallThing)
                    opened.push_back({uint32_t(i), *opening});
                else
                    (opening ? mesh.holed : mesh.seen).push_back(ToGpu(instance));
            }
            else // water is drawn before all other transparent objects
                clear.push_back({instance.surface == Surface::Water ? 1e30f : away, uint32_t(i)});
            if (instance.outline.a > 0)
                outlined.push_back(uint32_t(i));
        }
        std::sort(
            clear.begin(), clear.end(),
            [](const Far& a, const Far& b) { return a.away != b.away ? a.away > b.away : a.index < b.index; });
        SortSeen();
    }

    void SortSeen()
    {
        kinds.clear();
        const auto isNearer = [this](const GpuInstance& a, const GpuInstance& b)
        { return glm::distance(Vector3(a.matrix[3]), eye) < glm::distance(Vector3(b.matrix[3]), eye); };
        for (size_t i = 0; i < meshes.size(); ++i)
        {
            GpuMesh& mesh = meshes[i];
            if (mesh.seen.empty())
                continue;
            if (mesh.radius > small) // small objects hide little, so their order doesn't matter
                std::sort(mesh.seen.begin(), mesh.seen.end(), isNearer);
            const Vector3 nearest(mesh.seen.front().matrix * Vector4(mesh.center, 1));
            kinds.push_back({glm::distance(nearest, eye), uint32_t(i)});
        }
        std::sort(kinds.begin(), kinds.end(), [](const Far& a, const Far& b) { return a.away < b.away; });
    }

    void DrawShadows()
    {
        glBindFramebuffer(GL_FRAMEBUFFER, shadowBuffer);
        glViewport(0, 0, shadowSize, shadowSize);
        glClear(GL_DEPTH_BUFFER_BIT);
        glEnable(GL_POLYGON_OFFSET_FILL);
        glUseProgram(shadow);
        Set(shadow, "viewProjection", shadowProjection);
        glPolygonOffset(1.5f, 2);
        for (size_t i = 0; i < meshes.size(); ++i)
            Submit(shadow, i, meshes[i].shading.data(), meshes[i].shading.size());
        glDisable(GL_POLYGON_OFFSET_FILL);
        // The far sides of figures need no offset, so that shadows begin at their feet.
        glCullFace(GL_FRONT);
        for (size_t i = 0; i < meshes.size(); ++i)
            if (meshes[i].isSkin)
                Submit(shadow, i, meshes[i].shading.data(), meshes[i].shading.size());
        glCullFace(GL_BACK);
    }

    void DrawSky(const World& world, const Matrix4& seen)
    {
        if (world.camera.background != Background::Sky)
            return;
        SetLight(sky, world);
        Set(sky, "fromClip", glm::inverse(seen));
        Set(sky, "clouds", world.sky.clouds);
        Set(sky, "cloudColor", Rgb(world.sky.cloudColor));
        Set(sky, "stars", world.sky.stars);
        Set(sky, "moon", world.sky.moon);
        Set(sky, "sunDisk", int(world.sky.sunDisk));
        glBindVertexArray(emptyArray);
        glDisable(GL_CULL_FACE);
        glDrawArrays(GL_TRIANGLES, 0, 3);
        glEnable(GL_CULL_FACE);
    }

    // Drawn only if water was seen in the last picture, and then only every other time: waves hide the delay.
    void DrawMirror(const World& world)
    {
        const Reflection& reflection = world.water.reflection;
        const bool isOther = mirror.SetSize(reflection.size, reflection.size);
        const Vector3 mirroredEye(glm::inverse(reflection.view)[3]);
        const bool isElsewhere = glm::distance(mirroredEye, lastMirroredEye) > 1;
        isMirrorNew = reflection.size > 0 && waterWasSeen && (isOther || isElsewhere || !isMirrorNew);
        if (!isMirrorNew)
            return;
        lastMirroredEye = mirroredEye;
        const Vector3 ownEye = std::exchange(eye, mirroredEye);
        const Matrix4 ownView = std::exchange(viewProjection, reflection.projection * reflection.view);
        const bool ownShadows = std::exchange(shadows, false);
        toMirror = viewProjection;

        const Frustum view(viewProjection);
        for (GpuMesh& mesh : meshes)
            mesh.mirrored.clear();
        for (const Instance& instance : world.instances)
        {
            if (size_t(instance.mesh) >= meshes.size() || instance.color.a < 1 || instance.surface == Surface::Water ||
                (unsigned(reflection.layers) >> instance.layer & 1) == 0)
                continue;
            const auto [center, radius] = Around(instance);
            if (radius > smallest * glm::distance(center, eye) && view.Touches(center, radius))
                FarMesh(FarMesh(meshes[size_t(instance.mesh)])).mirrored.push_back(ToGpu(instance));
        }

        glBindFramebuffer(GL_FRAMEBUFFER, mirror.frameBuffer);
        glViewport(0, 0, mirror.width, mirror.height);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        glFrontFace(GL_CCW); // a mirror image reverses all triangles
        lamps.Choose(
            reflection.hasLamps ? std::span<const PointLight>(world.lights) : std::span<const PointLight>(), world.fog,
            viewProjection, eye);
        const Program& program = SetSolid(world, Surface::Solid, false);
        for (size_t i = 0; i < meshes.size(); ++i)
            Submit(program, i, meshes[i].mirrored.data(), meshes[i].mirrored.size());
        DrawSky(world, world.camera.projection * reflection.view);
        glFrontFace(GL_CW);
        eye = ownEye;
        viewProjection = ownView;
        shadows = ownShadows;
    }

    void SetWater(const World& world, unsigned frameBuffer, int width, int height)
    {
        const bool hasMirror = world.water.reflection.size > 0 && waterWasSeen, hasDepth = world.camera.seesDepth;
        const Program& program = Build(
            waters[size_t(hasMirror * 2 + hasDepth)], waterFragmentShader,
            Define("MIRROR", hasMirror) + Define("DEPTH", hasDepth) + skyFunction);
        water = &program;
        SetLight(program, world);
        const Vector3 above = Rgb(world.ambientSky);
        Set(program, "waterColor", Rgb(world.water.color));
        Set(program, "foamColor", glm::sqrt(above * above + sunColor * std::max(toSun.y, 0.f)));
        Set(program, "toGlitter", world.water.toGlitter);
        Set(program, "toMirror", toMirror);
        Set(program, "mirror", 2);
        Set(program, "depths", 3);
        glActiveTexture(GL_TEXTURE3); // so that a new texture is bound to the right unit
        if (hasDepth)
        {
            depth.SetSize(width, height, true);
            glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
            glBindFramebuffer(GL_DRAW_FRAMEBUFFER, depth.frameBuffer);
            glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
            glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
        }
        glBindTexture(GL_TEXTURE_2D, depth.texture);
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_2D, mirror.texture);
        glActiveTexture(GL_TEXTURE0);
        const Matrix4& projection = world.camera.projection;
        Set(program, "depthTerms", Vector2(projection[2][2], projection[3][2]));
    }

    void DrawClear(const World& world, Vector2 size)
    {
        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        glDepthMask(GL_FALSE);
        int isReady = 0;
        if (waterQuery != 0)
            glGetQueryObjectiv(waterQuery, GL_QUERY_RESULT_AVAILABLE, &isReady);
        else
            glGenQueries(1, &waterQuery);
        if (isReady)
        {
            int wasSeen = 0;
            glGetQueryObjectiv(waterQuery, GL_QUERY_RESULT, &wasSeen);
            waterWasSeen = float(wasSeen) > leastMirror * size.x * size.y;
        }
        const auto draw = [&](const Far& far, const Program& program)
        {
            const Instance& instance = world.instances[far.index];
            glUseProgram(program);
            const GpuInstance one = ToGpu(instance);
            Submit(program, size_t(instance.mesh), &one, 1);
        };
        const auto isWater = [&](const Far& far) { return world.instances[far.index].surface == Surface::Water; };
        const auto firstOther = std::find_if_not(clear.begin(), clear.end(), isWater);
        glBeginQuery(GL_SAMPLES_PASSED, waterQuery);
        glEnable(GL_STENCIL_TEST);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        for (const int skin : {0, skinBit})
        {
            glStencilFunc(GL_EQUAL, skin, skinBit);
            glUseProgram(*water);
            Set(*water, "onSkin", skin);
            std::for_each(clear.begin(), firstOther, [&](const Far& far) { draw(far, *water); });
        }
        glDisable(GL_STENCIL_TEST);
        glEndQuery(GL_SAMPLES_PASSED);
        std::for_each(firstOther, clear.end(), [&](const Far& far) { draw(far, *solid); });
    }

    // Draws a rim around the shape: eight copies, each shifted a little, with its silhouette left out.
    void DrawOutlines(const World& world, Vector2 pixel)
    {
        if (outlined.empty())
            return;
        glUseProgram(plain);
        Set(plain, "viewProjection", viewProjection);
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(GL_ALWAYS, outlineBit, outlineBit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glDisable(GL_DEPTH_TEST);
        for (const uint32_t index : outlined)
        {
            const GpuInstance one = ToGpu(world.instances[index]);
            Submit(plain, size_t(world.instances[index].mesh), &one, 1);
        }
        glStencilFunc(GL_NOTEQUAL, outlineBit, outlineBit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glEnable(GL_DEPTH_TEST);
        for (const uint32_t index : outlined)
        {
            const Instance& instance = world.instances[index];
            const GpuInstance one = ToGpu(instance);
            Set(plain, "plainColor", instance.outline);
            for (int i = 0; i < 8; ++i)
            {
                const float angle = float(i) * 0.7853982f;
                Set(plain, "shift", Vector2(std::cos(angle), std::sin(angle)) * pixel * 2.5f);
                Submit(plain, size_t(instance.mesh), &one, 1);
            }
        }
        Set(plain, "shift", Vector2());
        glDisable(GL_STENCIL_TEST);
    }

    void AddSpot(
        const Vector4 (&corners)[4], const Vector2 (&places)[4], const Vector3& color, float alpha, bool glowing)
    {
        for (const int corner : {0, 1, 2, 2, 1, 3})
            spotList.push_back(
                {corners[corner],
                 places[corner],
                 {ToByte(color.r * alpha), ToByte(color.g * alpha), ToByte(color.b * alpha),
                  glowing ? uint8_t(0) : ToByte(alpha)}});
    }

    void DrawSpots(const World& world, Vector2 pixel)
    {
        spotList.clear();
        for (const Line& line : world.lines)
        {
            constexpr float nearest = 0.02f;
            Vector4 from = viewProjection * Vector4(line.from, 1), to = viewProjection * Vector4(line.to, 1);
            if (from.w < nearest && to.w < nearest)
                continue;
            if (from.w < nearest)
                from = glm::mix(from, to, (nearest - from.w) / (to.w - from.w));
            else if (to.w < nearest)
                to = glm::mix(to, from, (nearest - to.w) / (from.w - to.w));
            const Vector2 way = (Vector2(to) / to.w - Vector2(from) / from.w) / pixel;
            const float length = glm::length(way);
            const Vector2 side =
                (length > 0 ? Vector2(-way.y, way.x) / length : Vector2(0, 1)) * pixel * line.width * 0.5f;
            const Vector4 atFrom(side * from.w, 0, 0), atTo(side * to.w, 0, 0);
            AddSpot(
                {from - atFrom, from + atFrom, to - atTo, to + atTo}, {{0, 0}, {0, 0}, {0, 0}, {0, 0}}, Rgb(line.color),
                line.color.a, false);
        }
        const Matrix4& projection = world.camera.projection;
        const float fogLength = world.fog.end - world.fog.start;
        for (const Particle& particle : world.particles)
        {
            const Vector4 center = viewProjection * Vector4(particle.position, 1);
            if (center.w <= 0)
                continue;
            const float x = projection[0][0] * particle.size * 0.5f, y = projection[1][1] * particle.size * 0.5f;
            const float away = glm::distance(particle.position, eye);
            const float fog = fogLength > 0 ? std::clamp((away - world.fog.start) / fogLength, 0.f, 1.f) : 0;
            const Vector3 color = glm::mix(Rgb(particle.color), Rgb(world.fog.color), particle.glowing ? 0 : fog);
            AddSpot(
                {center + Vector4(-x, -y, 0, 0), center + Vector4(-x, y, 0, 0), center + Vector4(x, -y, 0, 0),
                 center + Vector4(x, y, 0, 0)},
                {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}}, color,
                particle.color.a * sight.Thickness(particle) * (particle.glowing ? 1 - fog : 1), particle.glowing);
        }
        if (spotList.empty())
            return;
        glUseProgram(spots);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glDisable(GL_CULL_FACE);
        glBindVertexArray(spotArray);
        glBindBuffer(GL_ARRAY_BUFFER, spotBuffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(spotList.size() * sizeof(Spot)), spotList.data(), GL_STREAM_DRAW);
        glDrawArrays(GL_TRIANGLES, 0, int(spotList.size()));
    }
};

WorldPainter::WorldPainter() : _parts(std::make_unique<Parts>())
{
    Parts& parts = *_parts;
    parts.sky = Program(skyVertexShader, skyFragmentShader, skyFunction);
    parts.plain = Program(instanceVertexShader, plainFragmentShader);
    parts.shadow = Program(instanceVertexShader, "void main() {}");
    parts.spots = Program(spotVertexShader, spotFragmentShader);
    parts.gray = Program(screenVertexShader, grayFragmentShader);
    parts.screen = Program(screenVertexShader, plainFragmentShader);
    for (size_t i = 0; i < builtIns; ++i)
        Load(parts.meshes[i], MakeShape(MeshId(i)));

    glGenTextures(1, &parts.shadowMap);
    glBindTexture(GL_TEXTURE_2D, parts.shadowMap);
    glTexImage2D(
        GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, shadowSize, shadowSize, 0, GL_DEPTH_COMPONENT, GL_FLOAT, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &parts.shadowBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, parts.shadowBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, parts.shadowMap, 0);
    glDrawBuffer(GL_NONE);

    constexpr int noiseSize = 256;
    glGenTextures(1, &parts.noise);
    glBindTexture(GL_TEXTURE_2D, parts.noise);
    glTexImage2D(
        GL_TEXTURE_2D, 0, GL_RG8, noiseSize, noiseSize, 0, GL_RG, GL_UNSIGNED_BYTE, MakeNoise(noiseSize).data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);

    glGenVertexArrays(1, &parts.emptyArray);
    glGenVertexArrays(1, &parts.spotArray);
    glGenBuffers(1, &parts.spotBuffer);
    glBindVertexArray(parts.spotArray);
    glBindBuffer(GL_ARRAY_BUFFER, parts.spotBuffer);
    SetAttribute(0, 4, sizeof(Spot), offsetof(Spot, position));
    SetAttribute(1, 2, sizeof(Spot), offsetof(Spot, place));
    SetByteColor(2, sizeof(Spot), offsetof(Spot, color));
}

WorldPainter::~WorldPainter()
{
    Parts& parts = *_parts;
    for (GpuMesh& mesh : parts.meshes)
        Free(mesh);
    for (const unsigned program :
         {parts.waters[0], parts.waters[1], parts.waters[2], parts.waters[3], parts.sky, parts.plain, parts.shadow,
          parts.spots, parts.gray, parts.screen})
        glDeleteProgram(program);
    for (const Program& program : parts.solids)
        glDeleteProgram(program);
    const unsigned textures[] = {parts.shadowMap, parts.noise, parts.copy};
    glDeleteTextures(3, textures);
    glDeleteFramebuffers(1, &parts.shadowBuffer);
    glDeleteQueries(1, &parts.waterQuery);
    parts.mirror.Free();
    parts.depth.Free();
    const unsigned arrays[] = {parts.spotArray, parts.emptyArray};
    glDeleteVertexArrays(2, arrays);
    glDeleteBuffers(1, &parts.spotBuffer);
}

void WorldPainter::Draw(const World& world, const Meshes& meshes, unsigned frameBuffer, int width, int height)
{
    Parts& parts = *_parts;
    const Color& back = world.camera.backgroundColor;
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glClearColor(back.r, back.g, back.b, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    if (!world.visible)
        return;

    parts.eye = Vector3(glm::inverse(world.camera.view)[3]);
    parts.sight = Sight(world.camera, parts.eye);
    parts.viewProjection = world.camera.projection * world.camera.view;
    parts.LoadMeshes(meshes);
    parts.PrepareSun(world);
    parts.Sort(world);

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, parts.noise);
    parts.DrawMirror(world);
    parts.lamps.Choose(world.lights, world.fog, parts.viewProjection, parts.eye);
    if (parts.shadows)
        parts.DrawShadows();

    const Vector4& share = world.camera.viewport;
    const Vector2 size(float(width) * share.z, float(height) * share.w);
    const Vector2 pixel = 2.f / glm::max(size, Vector2(1));
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glViewport(int(float(width) * share.x), int(float(height) * share.y), int(size.x), int(size.y));
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, parts.shadowMap);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, parts.noise);

    // Builds shaders only when they are first needed.
    const auto isSeen = [&](Surface surface)
    {
        return std::any_of(
            parts.meshes.begin(), parts.meshes.end(),
            [&](const GpuMesh& mesh) { return mesh.surface == surface && !mesh.seen.empty(); });
    };
    glEnable(GL_STENCIL_TEST);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    parts.DrawHoled(world);
    for (const Surface surface : {Surface::Metal, Surface::Ground, Surface::Solid})
    {
        if (surface != Surface::Solid && !isSeen(surface))
            continue;
        parts.solid = &parts.SetSolid(world, surface, false);
        for (const Parts::Far& kind : parts.kinds)
            if (const GpuMesh& mesh = parts.meshes[kind.index]; mesh.surface == surface)
                parts.SubmitSolid(*parts.solid, kind.index, mesh.seen.data(), mesh.seen.size());
    }
    glDisable(GL_STENCIL_TEST);

    parts.DrawSky(world, parts.viewProjection);
    parts.SetWater(world, frameBuffer, width, height);
    parts.DrawClear(world, size);
    parts.DrawOutlines(world, pixel);
    parts.DrawSpots(world, pixel);

    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
}

void WorldPainter::DrawFilters(const World& world, int width, int height)
{
    Parts& parts = *_parts;
    glViewport(0, 0, width, height);
    glBindVertexArray(parts.emptyArray);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    if (world.visible && world.grayscale > 0)
    {
        if (parts.copy == 0)
            glGenTextures(1, &parts.copy);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, parts.copy);
        if (parts.copyWidth != width || parts.copyHeight != height)
        {
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
            parts.copyWidth = width;
            parts.copyHeight = height;
        }
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
        glUseProgram(parts.gray);
        Parts::Set(parts.gray, "strength", std::min(world.grayscale, 1.f));
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    if (world.screenColor.a > 0)
    {
        glUseProgram(parts.screen);
        Parts::Set(parts.screen, "plainColor", world.screenColor);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    glDisable(GL_BLEND);
}

} // namespace Render
