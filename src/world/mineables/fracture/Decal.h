#pragma once

#include "core/pools/TemplatePool.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace Game
{
// The mark of a blow: a small mesh that is laid onto a surface and fades.
class Decal : public Component
{
public:
    static Ref<Decal> Build(const Ref<GameObject>& prefab);

    // Lays the decal onto the collider at the point of the hit, and shows it.
    void Project(const RaycastHit& hitInfo, const Collider& collider, float decalScale);

    bool active() const { return mActive; }
    float alpha() const { return mAlpha; }
    bool markForForcedFinish = false; // it disappears in the next frame
    const Ref<GameObject>& associatedPrefab() const { return _associatedPrefab; }
    Event<Ref<Decal>> Finished;

    void Update() override;
    void OnDisable() override;

private:
    void Initialize();
    void Reshape(const Collider& collider);
    void SetActive(bool isActive);
    void SetAlpha(float alpha);
    void Finish();

    bool mInitialized = false;
    Ref<MeshRenderer> mMeshRenderer;
    Mesh mMesh; // not shared: each use shapes it anew
    Ref<Mesh> mOriginalMesh;
    Vector3 mOriginalScale;
    bool mActive = false;
    float mActiveTime = 0;
    float mAlpha = 0;
    Ref<GameObject> _associatedPrefab;
};

// Keeps decals that aren't shown, by template.
class DecalProvider : public System
{
public:
    static DecalProvider& Current() { return Application::Current().Get<DecalProvider>(); }

    Ref<Decal> Get(const Ref<GameObject>& prefab, const Ref<Transform>& caller);
    void Return(const Ref<Decal>& decal);

private:
    Core::Pools::TemplatePool<Ref<Decal>> _pools{"Decal Pool"};
};
} // namespace Game
