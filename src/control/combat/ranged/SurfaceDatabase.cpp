/*
 * Finds out what a hit thing is made of by comparing colours. Each lookup ends in a single colour,
 * taken from the terrain's paint or the mesh, and the listed surface nearest to it wins if it is
 * near enough; otherwise the default surface is used. The surface found then plays its own sounds
 * and creates its effects. Callers get references into the database, not copies, so what a sound
 * player remembers is shared by all who use that surface.
 */
#include "control/combat/ranged/SurfaceDatabase.h"

#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"

#include <limits>
#include <optional>

namespace Sundrift
{
REGISTER_TYPE(SurfaceDatabase)
REGISTER_TYPE(SurfaceDatabaseModel)

namespace
{
std::optional<Color> TextureOf(const Terrain& terrain, const Vector3& position)
{
    const Ref<TerrainData> data = terrain.Data();
    if (!data || data->surfaces.empty())
        return {};
    // SurfaceAt is asked for a place relative to the terrain's own position. Only the shift is
    // taken off, not a turn or a scale.
    const Vector3 place = position - terrain.GetTransform().Position();
    std::size_t most = 0;
    float share = 0;
    // Finds the largest share. Shares of 0.2, 0.5 and 0.3 give the second surface; of equal shares
    // the earlier wins, and if all are 0 the first one stays.
    for (std::size_t i = 0; i < data->surfaces.size(); ++i)
        if (const float own = data->SurfaceAt(place.x, place.z, static_cast<int>(i)); own > share)
        {
            share = own;
            most = i;
        }
    return data->surfaces[most];
}

std::optional<Color> TextureOf(const Collider& collider, int triangleIndex)
{
    const auto renderer = collider.GetComponent<MeshRenderer>();
    if (!renderer)
        return {};
    const Ref<Mesh> mesh = renderer->GetMesh();
    // Without colours in the mesh, the whole thing has the renderer's one colour. This check also
    // makes sure that colors.front() below exists.
    if (!mesh || mesh->Data().colors.empty())
        return renderer->GetColor();
    const Render::MeshData& data = mesh->Data();
    // Three indices make a triangle, so triangle 4 begins at index 12, and the colour of its first
    // corner stands for all of it. A negative number counts as triangle 0, and one past the end
    // gives the mesh's first colour.
    const auto corner = static_cast<std::size_t>(std::max(triangleIndex, 0)) * 3;
    return corner < data.indices.size() ? data.colors[data.indices[corner]] : data.colors.front();
}
} // namespace

float SurfaceData::Difference(const Color& texture) const
{
    // A surface that lists no colours stays infinitely far from everything, so it is never
    // matched.
    float least = std::numeric_limits<float>::infinity();
    for (const Color& own : m_Textures)
        least = std::min(least, glm::distance(Vector3(own.r, own.g, own.b), Vector3(texture.r, texture.g, texture.b)));
    return least;
}

bool SurfaceData::HasTexture(const Color& texture) const
{
    // The distance is over red, green and blue together. Grey 0.5 against grey 0.55 is about 0.087
    // apart and matches; against 0.56 it is about 0.104 and doesn't.
    constexpr float shade = 0.1f; // most things have parts a little lighter or darker than the rest
    return Difference(texture) <= shade;
}

// The pointer leads into this surface, so it must not outlive it. For none, both forms of
// PlaySound stay silent.
SoundPlayer* SurfaceData::SoundsOf(SoundType type)
{
    switch (type)
    {
    case SoundType::Footstep:
        return &m_FootstepSounds;
    case SoundType::Waterstep:
        return &m_WaterstepSounds;
    case SoundType::BulletImpact:
        return &m_BulletImpactSounds;
    case SoundType::Chop:
        return &m_ChopSounds;
    case SoundType::Hit:
        return &m_HitSounds;
    case SoundType::Jump:
        return &m_JumpSounds;
    case SoundType::Land:
        return &m_LandSounds;
    case SoundType::SpearPenetration:
        return &m_SpearPenetrationSounds;
    case SoundType::ArrowPenetration:
        return &m_ArrowPenetrationSounds;
    }
    return nullptr;
}

void SurfaceData::PlaySound(
    ItemSelectionMethod selection, SoundType type, float volumeFactor, const Ref<AudioSource>& audioSource)
{
    if (SoundPlayer* const sounds = SoundsOf(type))
        sounds->Play(selection, audioSource, volumeFactor);
}

void SurfaceData::PlaySound(ItemSelectionMethod selection, SoundType type, float volumeFactor, const Vector3& position)
{
    if (SoundPlayer* const sounds = SoundsOf(type))
        sounds->PlayAtPosition(selection, position, volumeFactor);
}

Ref<GameObject> SurfaceData::Create(
    const Templates& templates, const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const
{
    // An empty list is a normal setting and passes without a word, while an empty entry in a list
    // is logged when it is drawn. Callers must expect none in both cases.
    if (templates.empty())
        return {};
    const Ref<GameObject>& chosen = Application::Current().GetRandom().Element(templates);
    if (!chosen)
    {
        Log::Warning("An effect of the surface " + m_Name + " is missing");
        return {};
    }
    GameObject& made = Instantiate(*chosen, position, rotation);
    made.GetTransform().SetParent(parent);
    return made;
}

Ref<GameObject> SurfaceData::CreateBulletDecal(
    const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const
{
    return Create(m_BulletDecals, position, rotation, parent);
}

Ref<GameObject> SurfaceData::CreateBulletImpactFX(
    const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const
{
    return Create(m_BulletImpactFX, position, rotation, parent);
}

Ref<GameObject> SurfaceData::CreateHitFX(
    const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const
{
    return Create(m_HitFX, position, rotation, parent);
}

Ref<GameObject> SurfaceData::CreateChopFX(
    const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const
{
    return Create(m_ChopFX, position, rotation, parent);
}

void SurfaceData::Describe(Fields& fields)
{
    fields("m_Name", m_Name);
    fields("m_Textures", m_Textures);
    fields("m_FootstepSounds", m_FootstepSounds);
    fields("m_JumpSounds", m_JumpSounds);
    fields("m_LandSounds", m_LandSounds);
    fields("m_WaterstepSounds", m_WaterstepSounds);
    fields("m_BulletImpactSounds", m_BulletImpactSounds);
    fields("m_BulletDecals", m_BulletDecals);
    fields("m_BulletImpactFX", m_BulletImpactFX);
    fields("m_ChopSounds", m_ChopSounds);
    fields("m_HitSounds", m_HitSounds);
    fields("m_ChopFX", m_ChopFX);
    fields("m_HitFX", m_HitFX);
    fields("m_IsPenetrable", m_IsPenetrable);
    fields("m_SpearPenetrationSounds", m_SpearPenetrationSounds);
    fields("m_ArrowPenetrationSounds", m_ArrowPenetrationSounds);
    fields("m_LastPlayedFootstep", m_LastPlayedFootstep);
}

SurfaceData& SurfaceDatabase::GetSurfaceData(const RaycastHit& hit)
{
    return GetSurfaceData(*hit.collider, hit.point, hit.triangleIndex);
}

// A Terrain component decides which way is used: the position matters only for terrain, the
// triangle only for other things. If neither way finds a colour, the default surface is returned.
SurfaceData& SurfaceDatabase::GetSurfaceData(const Collider& collider, const Vector3& position, int triangleIndex)
{
    const auto terrain = collider.GetComponent<Terrain>();
    const std::optional<Color> texture = terrain ? TextureOf(*terrain, position) : TextureOf(collider, triangleIndex);
    return texture ? GetSurfaceData(*texture) : m_DefaultSurface;
}

SurfaceData& SurfaceDatabase::GetSurfaceData(const Color& texture)
{
    // Takes the nearest surface, not the first that is near enough: differences of 0.3, 0.08 and
    // 0.05 give the third. With an empty list the result is the end, which has to be tested before
    // HasTexture looks at it.
    const auto found = std::ranges::min_element(
        m_Surfaces, {}, [&](const SurfaceData& surface) { return surface.Difference(texture); });
    return found == m_Surfaces.end() || !found->HasTexture(texture) ? m_DefaultSurface : *found;
}

SurfaceData* SurfaceDatabase::GetSurfaceData(const Ray& ray, float maxDistance, int mask)
{
    RaycastHit hit;
    // None means that the ray met nothing. A hit on something unlisted still gives the default
    // surface.
    return Physics::Raycast(ray, hit, maxDistance, mask) ? &GetSurfaceData(hit) : nullptr;
}

SurfaceData* SurfaceDatabase::GetWaterSurfaceData()
{
    // The name must match exactly, capitals included, so renaming that surface in the asset makes
    // this return none.
    const auto found = std::ranges::find(m_Surfaces, "Water", &SurfaceData::Name);
    return found == m_Surfaces.end() ? nullptr : &*found;
}

void SurfaceDatabase::Describe(Fields& fields)
{
    fields("m_DefaultSurface", m_DefaultSurface);
    fields("m_Surfaces", m_Surfaces);
}

Ref<SurfaceDatabase> SurfaceDatabaseModel::SurfaceDatabase()
{
    // The copy is made at the first call and kept, so later changes to the asset don't reach it.
    // Without an asset the result is none, and the next call tries again.
    if (!__surfaceDatabase && _surfaceDatabase)
    {
        // The word "class" is needed, as inside this class the plain name means the method.
        __surfaceDatabase = Share<class SurfaceDatabase>();
        CopySettings(*_surfaceDatabase, *__surfaceDatabase);
    }
    return __surfaceDatabase.get();
}
} // namespace Sundrift
