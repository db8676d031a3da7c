/*
 * Builds a picture out of whatever has registered itself and hands it to the viewer. Draw calls
 * Look, which clears the last picture, drops meshes that are gone, shows the top camera's view and
 * then paints the UI. While Show runs, the registered components append their instances and can
 * call back into IdOf, SurfaceOf, SwayOf and Lean, so the camera, surroundings and time are set
 * before they are visited. Meshes are loaded on demand, within a time limit shared by the whole
 * picture.
 */
#include "engine/render/Drawing.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Gizmos.h"
#include "engine/render/LODGroup.h"
#include "engine/render/Outline.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "engine/ui/Ui.h"

namespace
{
// Swings between -1 and 1, once for each whole number; far cheaper than a sine.
float Wave(float at)
{
    // At 0.25 the part is -0.5 and the result -1; at 0.5 both are 0; at 0.75 the part is 0.5 and
    // the result 1.
    const float part = 2 * (at - std::floor(at)) - 1;
    return 4 * part * (1 - std::abs(part));
}
// Recolours the sky in place, so the world's sky and fog must be set before. A "_FogFill" of 0
// keeps the exposed colour, 1 leaves only the fog's.
void ShowSkybox(const ShaderValues& values, Render::World& world)
{
    const float exposure = values.Has("_Exposure") ? values.GetFloat("_Exposure") : 1,
                fogFill = Math::Clamp01(values.GetFloat("_FogFill"));
    const Color added = values.GetColor("_AdditiveColor");
    for (Color* const color : {&world.sky.top, &world.sky.horizon})
    {
        const Color seen{
            color->r * exposure + added.r, color->g * exposure + added.g, color->b * exposure + added.b, 1};
        *color = Math::Lerp(seen, world.fog.color, fogFill);
    }
}
} // namespace

Drawing::Drawing() : outlineColors{{1, 1, 1, 1}, {1, 0.8f, 0.25f, 1}, {0.35f, 0.9f, 0.4f, 1}, {0.95f, 0.3f, 0.25f, 1}}
{
}

void Drawing::Draw()
{
    if (!_viewer)
        return;
    Look();
    _viewer(_picture, _meshes);
}

const Render::Picture& Drawing::Look()
{
    _picture.Clear();
    // The time limit belongs to one picture; the first mesh that has to wait for loading starts it
    // anew.
    _loadsUntil.reset();
    ForgetMeshes();
    const Ref<Camera> camera = Camera::Top();
    _picture.world.visible = bool(camera);
    if (camera)
        Show(*camera);
    Ui::Current().Paint(_picture.ui);
    return _picture;
}

void Drawing::Show(Camera& camera)
{
    Render::World& world = _picture.world;
    const Color& back = camera.backgroundColor;
    world.camera = {
        .view = camera.WorldToCamera(),
        .projection = camera.Projection(),
        .viewport = {camera.viewport.x, camera.viewport.y, camera.viewport.width, camera.viewport.height},
        .background = camera.clear == Camera::Clear::Sky ? Render::Background::Sky : Render::Background::Color,
        .backgroundColor = back,
        .seesDepth = camera.depthTextureMode == Camera::DepthMode::Depth,
        .hasSubject = camera.subject.has_value(),
        .subject = camera.subject.value_or(Vector3()),
    };
    world.sun.intensity = 0; // unless a sun shines
    world.sun.shadowDistance = quality.shadowDistance;
    world.ambientSky = surroundings.ambientSky;
    world.ambientGround = surroundings.ambientGround;
    world.fog = surroundings.fog;
    world.sky = surroundings.sky;
    if (surroundings.skybox)
        ShowSkybox(surroundings.skybox->values, world);
    // Must come before the components are shown, since SetReflection writes into the water while
    // they are.
    world.water = {};
    if (globalValues.Has("Ocean_ColorBase"))
        world.water.color = globalValues.GetColor("Ocean_ColorBase");
    if (globalValues.Has("Ocean_ColorReflection"))
        world.water.mirroredColor = globalValues.GetColor("Ocean_ColorReflection");
    world.detailDistance = 42 * quality.detailBias;
    world.resolution = quality.resolution;
    // Starting over each hour keeps the float precise. Lean's waves don't jump then: 3600 * 0.11 =
    // 396 and 3600 * 0.47 = 1692 are whole numbers, where Wave repeats.
    world.time = _time = static_cast<float>(std::fmod(Time::Now(), 3600));
    world.grayscale = grayscale;
    world.screenColor = screenColor;

    const Vector3 eye = camera.GetTransform().Position();
    for (const Ref<LODGroup>& group : _groups)
        group->Choose(eye);
    // The index stays valid when the vector grows and moves its contents; an iterator would not.
    for (std::size_t i = 0; i < _shown.size(); ++i) // a listener may add some
    {
        Shown& shown = *_shown[i];
        if (!Layers::Contains(camera.cullingMask, shown.GetGameObject().Layer()))
            continue;
        if (auto* const renderer = dynamic_cast<Renderer*>(&shown))
        {
            if (renderer->_isLeftOut)
                continue;
            renderer->OnWillRender(camera);
        }
        // Show appends to the instances, so those from this index on belong to this component and
        // get its layer and outline.
        const std::size_t first = world.instances.size();
        shown.Show(*this, world);
        for (std::size_t k = first; k < world.instances.size(); ++k)
            world.instances[k].layer = static_cast<std::uint8_t>(shown.GetGameObject().Layer());
        // With several outlines on one object, the colour of the one enabled last wins, while the
        // two flags add up.
        for (const Ref<Outline>& outline : _outlines)
            if (&outline->GetGameObject() == &shown.GetGameObject())
                for (std::size_t k = first; k < world.instances.size(); ++k)
                {
                    world.instances[k].outline = ColorOf(*outline);
                    world.instances[k].isOutlineOnTop |= outline->isOnTop;
                    world.instances[k].showsBodyOnTop |= outline->showsBody;
                }
    }
    if (showsGizmos)
        for (const Ref<IDrawsGizmos>& drawer : SceneManager::Current().FindObjectsOfType<IDrawsGizmos>())
        {
            Gizmos gizmos(world.lines);
            drawer->OnDrawGizmos(gizmos);
        }
}

int Quality::DetailOf(std::string_view shader) const
{
    // A shader without an entry has no limit. With an entry of 1 it stays below fine and loses its
    // surface and sway; with 2 it keeps them.
    const auto found = detailOfShaders.find(shader);
    return found == detailOfShaders.end() ? std::numeric_limits<int>::max() : found->second;
}

namespace
{
constexpr int fine = 2; // from this detail of a shader on, plants move, the ground has a grain, and metal shines
}

Render::Surface Drawing::SurfaceOf(const Ref<Material>& material) const
{
    // Water is exempt from the quality setting; other surfaces turn solid below the fine detail.
    const bool isPlain = !material || material->surface == Material::Surface::Solid ||
                         (material->surface != Material::Surface::Water && quality.DetailOf(material->shader) < fine);
    // The cast keeps the number, so both enums must give the same values to the same surfaces.
    return isPlain ? Render::Surface::Solid : static_cast<Render::Surface>(material->surface);
}

float Drawing::SwayOf(const Ref<Material>& material) const
{
    return material && material->sway > 0 && quality.DetailOf(material->shader) >= fine ? material->sway : 0;
}

void Drawing::Lean(Matrix4& matrix, float sway) const
{
    if (sway <= 0)
        return;
    const Vector4& place = matrix[3];
    // Gusts move over the land, and each plant trembles in its own rhythm.
    const float gust = Wave(_time * 0.11f - place.x * 0.008f - place.z * 0.005f),
                tremble = Wave(_time * 0.47f + place.x * 0.37f + place.z * 0.23f);
    // The factor of sway lies between -0.7 and 1.3, so plants lean downwind more than against it.
    // With a sway of 0.1 and both waves at 1, lean is 0.13: a point 2 above the root moves 0.26
    // along x and 0.13 along z.
    const float lean = sway * (0.6f * gust + 0.4f * tremble + 0.3f);
    // The fourth column, the position, is left alone, so the root stays in place.
    for (int column = 0; column < 3; ++column) // the higher above the root, the farther it leans
    {
        matrix[column].x += matrix[column].y * lean;
        matrix[column].z += matrix[column].y * lean * 0.5f;
    }
}

Color Drawing::ColorOf(const Outline& outline) const
{
    // A negative value turns into a huge index here, so it gets the default colour too.
    const auto index = static_cast<std::size_t>(outline.color);
    return index < outlineColors.size() ? outlineColors[index] : Color();
}

// The mesh must not be none. Only a mesh that was never loaded has to wait for time; a known one
// whose revision has changed is loaded again at once.
Render::MeshId Drawing::IdOf(const Ref<Mesh>& mesh)
{
    const auto known = _loadedMeshes.find(mesh.Identity());
    if (known == _loadedMeshes.end())
        return HasTimeToLoad() ? Load(mesh) : Render::MeshId::None;
    return known->second.revision == mesh->Revision() ? known->second.id : Load(mesh);
}

// Loads the far mesh first, because Add needs its id, and does so without asking for time. A far
// mesh that several meshes share is added once, as its later visits end at the revision check.
Render::MeshId Drawing::Load(const Ref<Mesh>& mesh)
{
    const auto [found, isNew] = _loadedMeshes.try_emplace(mesh.Identity());
    // This reference survives the recursive call below: an unordered_map may rehash when it grows,
    // but its elements don't move.
    LoadedMesh& loaded = found->second;
    if (!isNew && loaded.revision == mesh->Revision())
        return loaded.id;
    const Render::MeshId farId = mesh->far ? Load(mesh->far) : Render::MeshId::None;
    if (isNew)
        loaded = {mesh, mesh->Revision(), _meshes.Add(mesh->Data(), farId)};
    else
    {
        // The id stays the same, so whatever already refers to it shows the new data.
        loaded.revision = mesh->Revision();
        _meshes.Replace(loaded.id, mesh->Data());
    }
    return loaded.id;
}

// If all meshes of a new scene were loaded in one frame, the loading screen would freeze.
bool Drawing::HasTimeToLoad()
{
    using namespace std::chrono;
    if (Application::Current().Settings().isStepped)
        return true;
    const auto now = steady_clock::now();
    // The limit starts at the first question, not with the picture, so at least one mesh is loaded
    // each time. The time is checked only before a load, so a long one may overrun it.
    if (!_loadsUntil)
        _loadsUntil = now + 16ms;
    return now < *_loadsUntil;
}

// An entry whose Ref has become empty gives its id back. Without this, data of meshes from past
// scenes would pile up.
void Drawing::ForgetMeshes()
{
    std::erase_if(
        _loadedMeshes,
        [this](const auto& entry)
        {
            if (entry.second.mesh)
                return false;
            _meshes.Remove(entry.second.id);
            return true;
        });
}

void Drawing::Add(Shown& shown)
{
    shown._place = _shown.size();
    _shown.emplace_back(shown);
}

void Drawing::Remove(Shown& shown)
{
    // Fills the gap with the last element, without a search. Removing B from A, B, C, D gives D
    // the place 1 and leaves A, D, C, so the order isn't kept. The component must be registered,
    // or its place is meaningless.
    _shown.back()->_place = shown._place;
    std::swap(_shown[shown._place], _shown.back());
    _shown.pop_back();
}

void Drawing::Add(LODGroup& group)
{
    _groups.emplace_back(group);
}

void Drawing::Remove(LODGroup& group)
{
    std::erase_if(_groups, [&](const auto& known) { return known.Get() == &group; });
}

void Drawing::Add(Outline& outline)
{
    _outlines.emplace_back(outline);
}

void Drawing::Remove(Outline& outline)
{
    // Unlike the removal of a Shown, this keeps the order, which Outlines promises and which
    // decides between colours.
    std::erase_if(_outlines, [&](const auto& known) { return known.Get() == &outline; });
}

void Shown::OnEnable()
{
    Drawing::Current().Add(*this);
}

void Shown::OnDisable()
{
    Drawing::Current().Remove(*this);
}
