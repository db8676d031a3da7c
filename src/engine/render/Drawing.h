#pragma once

#include "engine/Application.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/render/Shown.h"

class Camera;
class LODGroup;
class Mesh;
class Outline;

// How much of its looks the game may spend.
struct Quality
{
    std::map<std::string, int, std::less<>> detailOfShaders; // the most that materials of this shader show
    float detailBias = 1;                                    // how far away things keep their detail
    int maximumDetail = 0;                                   // the first level of detail that is used
    float shadowDistance = 40;                               // 0: no shadows
    int resolution = 0; // pixels of the world's short side; 0: those of the window. The UI always has all.
    bool waitsForScreen = true;
    int targetFrameRate = 120;

    int DetailOf(std::string_view shader) const;
};

// The air and light around everything.
struct Surroundings
{
    Color ambientSky{0.52f, 0.60f, 0.70f, 1}, ambientGround{0.30f, 0.27f, 0.22f, 1};
    Render::Sky sky;
    Render::Fog fog;
    Ref<Material> skybox; // may be none. Its "_Exposure" and "_FogFill" change how the sky looks
};

// Turns what the scenes hold, and the UI over them, into a picture, but only for a viewer: a window, or a screenshot.
// The enabled camera of the highest depth shows it.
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

    // Gets each frame's picture. None: nothing is gathered.
    using Viewer = std::function<void(const Render::Picture&, const Render::Meshes&)>;
    void SetViewer(Viewer viewer) { _viewer = std::move(viewer); }
    // What is to be seen now.
    const Render::Picture& Look();
    // For the picture that is being made: a water was found in it that mirrors the world.
    void SetReflection(const Render::Reflection& reflection) { _picture.world.water.reflection = reflection; }
    const Render::Meshes& Meshes() const { return _meshes; }
    void Draw() override;

    // Those that are switched on, in the order in which they were.
    const std::vector<Ref<Outline>>& Outlines() const { return _outlines; }

    // For components that are seen.
    void Add(Shown& shown);
    void Remove(Shown& shown);
    void Add(LODGroup& group);
    void Remove(LODGroup& group);
    void Add(Outline& outline);
    void Remove(Outline& outline);
    // None while there was no time yet to load it.
    Render::MeshId IdOf(const Ref<Mesh>& mesh);
    // As fine as the graphics allow; the material may be none.
    Render::Surface SurfaceOf(const Ref<Material>& material) const;
    // How far what wears it leans in the wind; the material may be none.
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
    float _time = 0; // of the picture
    Render::Meshes _meshes;
    std::unordered_map<Life*, LoadedMesh> _loadedMeshes;
    std::optional<std::chrono::steady_clock::time_point> _loadsUntil; // in this picture; none before the first new one
    std::vector<Ref<Shown>> _shown;
    std::vector<Ref<LODGroup>> _groups;
    std::vector<Ref<Outline>> _outlines;
};
