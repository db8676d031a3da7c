#pragma once

#include "engine/Application.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/render/Shown.h"

class Camera;
class LODGroup;
class Mesh;
class Outline;

// How detailed the graphics may be.
struct Quality
{
    std::map<std::string, int, std::less<>> detailOfShaders; // the highest detail that materials of a shader show
    float detailBias = 1;                                    // scales the distance up to which objects keep detail
    int maximumDetail = 0;                                   // the first level of detail that is used
    float shadowDistance = 40;                               // 0: no shadows
    int resolution = 0; // pixels of the world's short side; 0: those of the window. The UI always has the window's.
    bool waitsForScreen = true;
    int targetFrameRate = 120;

    int DetailOf(std::string_view shader) const;
};

// The light and air of the whole world.
struct Surroundings
{
    Color ambientSky{0.52f, 0.60f, 0.70f, 1}, ambientGround{0.30f, 0.27f, 0.22f, 1};
    Render::Sky sky;
    Render::Fog fog;
    Ref<Material> skybox; // may be none. Its "_Exposure", "_AdditiveColor" and "_FogFill" change how the sky looks
};

// Turns the visible contents of the scenes, and the UI over them, into a picture, but only for a viewer: a window or a
// screenshot. The picture shows the view of the enabled camera with the highest depth.
class Drawing : public System
{
public:
    static constexpr int Order = 100;
    static Drawing& Current() { return Application::Current().Get<Drawing>(); }

    Quality quality;
    Surroundings surroundings;
    ShaderValues globalValues;        // for all materials
    float grayscale = 0;              // 0..1
    Color screenColor{0, 0, 0, 0};    // laid over the world, under the UI
    std::vector<Color> outlineColors; // see Outline::color
    bool showsGizmos = false;         // guide lines; see Gizmos

    Drawing();

    // Gets each frame's picture. Without a viewer no pictures are made.
    using Viewer = std::function<void(const Render::Picture&, const Render::Meshes&)>;
    void SetViewer(Viewer viewer) { _viewer = std::move(viewer); }
    // Makes a picture of the present moment.
    const Render::Picture& Look();
    // Called while a picture is made, when it contains water that mirrors the world.
    void SetReflection(const Render::Reflection& reflection) { _picture.world.water.reflection = reflection; }
    const Render::Meshes& Meshes() const { return _meshes; }
    void Draw() override;

    // The enabled outlines, in the order in which they were enabled.
    const std::vector<Ref<Outline>>& Outlines() const { return _outlines; }

    // Visible components register themselves here.
    void Add(Shown& shown);
    void Remove(Shown& shown);
    void Add(LODGroup& group);
    void Remove(LODGroup& group);
    void Add(Outline& outline);
    void Remove(Outline& outline);
    // None if there was no time to load it yet.
    Render::MeshId IdOf(const Ref<Mesh>& mesh);
    // The surface in as much detail as the quality allows; the material may be none.
    Render::Surface SurfaceOf(const Ref<Material>& material) const;
    // How far objects of this material lean in the wind; the material may be none.
    float SwayOf(const Ref<Material>& material) const;
    void Lean(Matrix4& matrix, float sway) const;

private:
    struct LoadedMesh
    {
        Ref<Mesh> mesh;
        std::uint32_t revision;
        Render::MeshId id;
    };
    void Show(Camera& camera);
    Color ColorOf(const Outline& outline) const;
    Render::MeshId Load(const Ref<Mesh>& mesh);
    bool HasTimeToLoad();
    void ForgetMeshes();

    Viewer _viewer;
    Render::Picture _picture;
    float _time = 0; // of the current picture
    Render::Meshes _meshes;
    std::unordered_map<Life*, LoadedMesh> _loadedMeshes;
    std::optional<std::chrono::steady_clock::time_point> _loadsUntil; // for this picture; none until one is loaded
    std::vector<Ref<Shown>> _shown;
    std::vector<Ref<LODGroup>> _groups;
    std::vector<Ref<Outline>> _outlines;
};
