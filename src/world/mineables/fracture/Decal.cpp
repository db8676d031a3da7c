/*
 * Lays a small mesh onto a struck surface, fades it and keeps it for reuse. DecalProvider::Get
 * takes a decal from the pool or builds one; Project then places it, shapes it to the collider and
 * switches it on. Update runs the fade. Finish, reached when the time is over, when it is forced
 * or when the object is disabled, switches the decal off, returns it to the pool and tells the
 * listeners.
 */
#include "world/mineables/fracture/Decal.h"

#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(Decal)

namespace
{
constexpr float PositionRange = 0.1f; // how far it may lie from the point of the blow
constexpr float ScaleRange = 1.4f;
constexpr float RotationRange = 10; // degrees
constexpr float MaxAlpha = 0.7f;
constexpr float DepthOffset = 0.005f; // above the surface
constexpr float Duration = 6;         // seconds
} // namespace

Ref<Decal> Decal::Build(const Ref<GameObject>& prefab)
{
    const Ref<Decal> decal = Instantiate(prefab).GetComponent<Decal>();
    // Return needs the template again as the key of the pool.
    decal->_associatedPrefab = prefab;
    return decal;
}

void Decal::Initialize()
{
    // A decal from the pool is projected again and again. A second run would take the reshaped
    // mesh and the enlarged scale for the originals.
    if (std::exchange(mInitialized, true))
        return;
    mMeshRenderer = GetComponent<MeshRenderer>();
    mOriginalMesh = mMeshRenderer->GetMesh();
    mMeshRenderer->SetMesh(mMesh);
    mOriginalScale = GetTransform().LocalScale();
}

void Decal::Project(const RaycastHit& hitInfo, const Collider& collider, float decalScale)
{
    Initialize();
    Random& random = Application::Current().GetRandom();
    Transform& place = GetTransform();
    // The z axis points along the normal, so the random shift in x and y runs along the surface.
    place.SetPositionAndRotation(hitInfo.point + hitInfo.normal * DepthOffset, Math::LookRotation(hitInfo.normal));
    const float right = random.Range(-PositionRange, PositionRange), up = random.Range(-PositionRange, PositionRange);
    place.Translate({right, up, 0});
    const Vector3 angles = place.EulerAngles();
    place.SetEulerAngles({angles.x, angles.y, random.Range(-RotationRange, RotationRange)});
    // Starts from the original scale, so that the random factors don't build up from use to use.
    place.SetLocalScale(mOriginalScale * random.Range(1.0f, ScaleRange) * decalScale);
    // Comes after the placing, since the corners are cast from the final position, rotation and
    // scale.
    Reshape(collider);
    SetActive(true);
}

// Moves each corner onto the surface. Corners that miss it, past an edge, are drawn in to the middle.
void Decal::Reshape(const Collider& collider)
{
    const Transform& place = GetTransform();
    const Render::MeshData& original = mOriginalMesh->Data();
    Render::MeshData shaped = original;
    shaped.colors.assign(original.positions.size(), {0, 0, 0, 1});
    for (std::size_t i = 0; i < original.positions.size(); ++i)
    {
        // The ray starts 0.5 above the corner and is 1 long, so it finds the surface up to 0.5
        // above or below.
        static constexpr float above = 0.5f, reach = 1;
        const Vector3 corner = place.Position() + place.TransformVector(original.positions[i]);
        const Vector3 normal = Math::Normalize(
            place.TransformDirection(i < original.normals.size() ? original.normals[i] : Vector3(0, 0, 1)));
        RaycastHit hit;
        // Each corner counts as a miss at first, in the middle and with the colour set above; a
        // hit replaces both.
        shaped.positions[i] = {};
        if (!collider.Raycast({corner + normal * above, -normal}, hit, reach))
            continue;
        shaped.positions[i] =
            place.InverseTransformPoint(hit.point) + place.InverseTransformDirection(hit.normal) * DepthOffset;
        shaped.colors[i] = {};
    }
    mMesh.SetData(std::move(shaped));
}

void Decal::SetActive(bool isActive)
{
    // The state changes before the object is switched off. An OnDisable that follows from it finds
    // the decal inactive and doesn't finish it a second time.
    if (std::exchange(mActive, isActive) == isActive)
        return;
    if (isActive)
    {
        mActiveTime = 0;
        SetAlpha(1);
        markForForcedFinish = false;
    }
    GetGameObject().SetActive(isActive);
}

void Decal::SetAlpha(float alpha)
{
    mAlpha = alpha;
    Color color = mMeshRenderer->GetColor();
    color.a = alpha;
    mMeshRenderer->SetColor(color);
}

void Decal::Update()
{
    // Steady for 85% of the duration, 5.1 of 6 seconds, then down to 0 at the end.
    static const Curve alphaCurve{{0, MaxAlpha}, {0.85f, MaxAlpha}, {1, 0}};
    if (!mActive)
        return;
    mActiveTime += Time::DeltaTime();
    SetAlpha(alphaCurve.Evaluate(mActiveTime / Duration));
    if (mActiveTime >= Duration || markForForcedFinish)
        Finish();
}

// The object that carries the decal was switched off and may be used again elsewhere, without this decal.
void Decal::OnDisable()
{
    if (mActive)
        Finish();
}

void Decal::Finish()
{
    SetActive(false);
    DecalProvider::Current().Return(this);
    Finished(this);
    markForForcedFinish = false;
}

Ref<Decal> DecalProvider::Get(const Ref<GameObject>& prefab, const Ref<Transform>& caller)
{
    std::vector<Ref<Decal>>& pool = _pools[prefab];
    Ref<Decal> decal;
    while (!decal && !pool.empty()) // a decal may have been destroyed with the object that carried it
    {
        decal = pool.back();
        pool.pop_back();
    }
    if (!decal)
        decal = Decal::Build(prefab);
    decal->GetTransform().SetParent(caller);
    return decal;
}

void DecalProvider::Return(const Ref<Decal>& decal)
{
    _pools[decal->associatedPrefab()].push_back(decal);
    // Under a carrier that is switched off the decal stays where it is, though it is already in
    // the pool. It may be destroyed there, which is why Get skips empty references.
    if (decal->GetTransform().Parent() && decal->GetTransform().Parent()->GetGameObject().IsActiveInHierarchy())
        decal->GetTransform().SetParent(_pools.Root());
}
} // namespace Game
