#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"
#include "ui/audio/SoundPlayer.h"

class Collider;
class GameObject;
struct RaycastHit;

namespace Sundrift
{
NAMED_ENUM(SoundType, Footstep, Waterstep, BulletImpact, Chop, Hit, Jump, Land, SpearPenetration, ArrowPenetration)

// How one kind of ground, wall or wood sounds and splinters.
class SurfaceData
{
public:
    const std::string& Name() const { return m_Name; }
    bool IsPenetrable() const { return m_IsPenetrable; }
    float Difference(const Color& texture) const; // from the nearest of its own: 0 is the same, 1 black from red
    bool HasTexture(const Color& texture) const;  // or one that is a little lighter or darker

    void PlaySound(
        ItemSelectionMethod selection, SoundType type, float volumeFactor, const Ref<AudioSource>& audioSource);
    void PlaySound(ItemSelectionMethod selection, SoundType type, float volumeFactor, const Vector3& position);

    // Uses one of the templates at random; returns none if there are none.
    Ref<GameObject> CreateBulletDecal(
        const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const;
    Ref<GameObject> CreateBulletImpactFX(
        const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const;
    Ref<GameObject> CreateHitFX(
        const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const;
    Ref<GameObject> CreateChopFX(
        const Vector3& position, const Quaternion& rotation, const Ref<Transform>& parent) const;

    void Describe(Fields& fields);

private:
    using Templates = std::vector<Ref<GameObject>>;
    SoundPlayer* SoundsOf(SoundType type); // none for another value
    Ref<GameObject> Create(
        const Templates& templates, const Vector3& position, const Quaternion& rotation,
        const Ref<Transform>& parent) const;

    std::string m_Name;
    std::vector<Color> m_Textures;
    SoundPlayer m_FootstepSounds, m_JumpSounds, m_LandSounds, m_WaterstepSounds, m_BulletImpactSounds;
    Templates m_BulletDecals, m_BulletImpactFX;
    SoundPlayer m_ChopSounds, m_HitSounds;
    Templates m_ChopFX, m_HitFX;
    bool m_IsPenetrable = false;
    SoundPlayer m_SpearPenetrationSounds, m_ArrowPenetrationSounds;
    int m_LastPlayedFootstep = 0;
};

// Tells what something is made of by its colour: that of the triangle that was hit, or the one painted most on the
// ground. Colours that are far from all listed ones give the default surface.
class SurfaceDatabase : public Asset
{
public:
    SurfaceData& GetSurfaceData(const RaycastHit& hit);
    SurfaceData& GetSurfaceData(const Collider& collider, const Vector3& position, int triangleIndex);
    SurfaceData& GetSurfaceData(const Color& texture);
    SurfaceData* GetSurfaceData(const Ray& ray, float maxDistance, int mask = Layers::Visible); // none: no hit
    SurfaceData* GetWaterSurfaceData(); // the one called "Water"

    void Describe(Fields& fields) override;

private:
    SurfaceData m_DefaultSurface;
    std::vector<SurfaceData> m_Surfaces;
};

// Lends out a copy of the database, so that the state of its sounds isn't kept in the asset.
class SurfaceDatabaseModel : public Component
{
public:
    Ref<class SurfaceDatabase> SurfaceDatabase();
    void Describe(Fields& fields) override { fields("_surfaceDatabase", _surfaceDatabase); }

private:
    Ref<class SurfaceDatabase> _surfaceDatabase;
    std::shared_ptr<class SurfaceDatabase> __surfaceDatabase;
};
} // namespace Sundrift
