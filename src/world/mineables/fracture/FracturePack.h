#pragma once

#include "core/pools/TemplatePool.h"
#include "engine/physics/Mesh.h"
#include "world/mineables/fracture/FracturePieceBehaviour.h"

namespace Game
{
// The pieces that an object breaks into: an instance of their template.
class FracturePack : public Object
{
public:
    explicit FracturePack(const Ref<GameObject>& prefab);

    const Ref<GameObject>& Instance() const { return _instance; }
    const Ref<GameObject>& AssociatedPrefab() const { return _associatedPrefab; }
    const std::vector<Ref<FracturePieceBehaviour>>& Pieces() const { return PieceBehaviours; }
    int TotalPieces() const { return static_cast<int>(PieceBehaviours.size()); }
    int TotalBrokenPieces() const { return _totalBrokenPieces; }
    bool Active() const { return _instance->IsActiveSelf(); }
    void SetActive(bool isActive) { _instance->SetActive(isActive); }

    // The first whole piece that the ray hits, or none.
    Ref<FracturePieceBehaviour> RaycastPieces(const Ray& ray) const;
    void OnProvided(const Ref<Transform>& parent);
    void OnReturnToPool(const Ref<Transform>& poolRoot);
    void SetParent(const Ref<Transform>& parent);
    // Makes a single object that looks like all the whole pieces together.
    GameObject& MakeRemains(const Ref<Transform>& parent);

private:
    void OnBrokenStateChange(bool isBroken) { _totalBrokenPieces += isBroken ? 1 : -1; }
    void ResetPieces();

    Ref<GameObject> _instance;
    Ref<GameObject> _associatedPrefab;
    std::vector<Ref<FracturePieceBehaviour>> PieceBehaviours;
    int _totalBrokenPieces = 0;
    Mesh _remains;
};

// Keeps unused packs, by template, for as long as the game runs.
class FracturePackProvider : public System
{
public:
    using Pack = std::shared_ptr<FracturePack>;
    static FracturePackProvider& Current() { return Application::Current().Get<FracturePackProvider>(); }

    Pack Get(const Ref<GameObject>& prefab);
    void Return(const Pack& pack);
    // Makes a pack in advance, and returns its number of pieces.
    int PreLoad(const Ref<GameObject>& prefab);

private:
    Core::Pools::TemplatePool<Pack> _pools{"Fracture Pool"};
};
} // namespace Game
