/*
 * Puts a decal where a blow lands on a mined object. Each Hit event picks the collider that is
 * currently visible, casts the ray against it and projects a random decal there. Shown decals stay
 * in a list until they report Finished, and depletion tells those still listed to end early.
 */
#include "engine/log/Log.h"
#include "engine/physics/Collider.h"
#include "world/mineables/fracture/Decal.h"
#include "world/mineables/fracture/FracturedStructureBehaviour.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game
{
// Shows marks where a resource was hit.
class MineableDecalSurface : public Component
{
public:
    void OnEnable() override
    {
        // Without the object there are no events to listen to, so no marks appear.
        if (!mMinebleObject)
            return Log::Error("MineableDecalSurface: No MinableObject assigned!");
        mCollider = GetComponent<Collider>();
        Listen(mMinebleObject->Hit, &MineableDecalSurface::CastDecal);
        Listen(mMinebleObject->Depleted, &MineableDecalSurface::ForceFinish);
    }
    void Describe(Fields& fields) override
    {
        fields("mMinebleObject", mMinebleObject);
        fields("mDecalPrefabs", mDecalPrefabs);
        fields("mDecalScale", mDecalScale);
    }

private:
    void CastDecal(const RaycastHit&, const Ray& ray)
    {
        static constexpr float reach = 100;
        if (mDecalPrefabs.empty())
            return;
        const Ref<Collider> surface = SurfaceAt(ray);
        RaycastHit hit;
        // The ray is cast again because the hit in the event need not belong to the chosen
        // surface; a miss leaves no mark.
        if (!surface || !surface->Raycast(ray, hit, reach))
            return;
        const Ref<GameObject>& prefab = Application::Current().GetRandom().Element(mDecalPrefabs);
        const Ref<Decal> decal = DecalProvider::Current().Get(prefab, surface->GetTransform());
        // Listening and listing come before Project, so even a decal that finished during that
        // call would be taken off the list.
        decal->Finished.Add(this, &MineableDecalSurface::OnFinished);
        mDecalList.push_back(decal);
        decal->Project(hit, *surface, mDecalScale);
    }

    // The piece that the ray hits, if some have already broken off; else the whole resource.
    Ref<Collider> SurfaceAt(const Ray& ray) const
    {
        const auto structure = mMinebleObject->GetComponent<FracturedStructureBehaviour>();
        // The structure itself chooses Fractured only while it holds a pack, so the pack can be
        // used below. A ray that passes between the pieces yields no surface.
        if (!structure || structure->displayMode() != FracturedStructureBehaviour::DisplayMode::Fractured)
            return mCollider;
        const Ref<FracturePieceBehaviour> piece = structure->fracturePack()->RaycastPieces(ray);
        return piece ? piece->GetComponent<Collider>() : nullptr;
    }

    void ForceFinish(const RaycastHit&, const Ray&)
    {
        // Decals are only flagged here; each leaves the list through OnFinished, so the loop does
        // not change what it walks over.
        for (const Ref<Decal>& decal : mDecalList)
            if (decal)
                decal->markForForcedFinish = true;
    }
    void OnFinished(Ref<Decal> decal)
    {
        // If the provider hands out the same decal again, a listener left behind would be called
        // twice.
        decal->Finished.Remove(this, &MineableDecalSurface::OnFinished);
        std::erase(mDecalList, decal);
    }

    Ref<MinebleFractureObject> mMinebleObject;
    std::vector<Ref<GameObject>> mDecalPrefabs;
    float mDecalScale = 1;
    Ref<Collider> mCollider;
    std::vector<Ref<Decal>> mDecalList; // those that are shown
};
REGISTER_TYPE(MineableDecalSurface)
} // namespace Game
