/*
 * Makes breakable instances of a template and keeps unused ones in pools.
 * FracturePackProvider::Get only hands out a pack; OnProvided then attaches it and makes its
 * pieces whole, and SetActive shows it. Return puts it back, switched off and reset. The count of
 * broken pieces follows from the events of the pieces.
 */
#include "world/mineables/fracture/FracturePack.h"

#include "engine/physics/Mesh.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Template.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Game
{
FracturePack::FracturePack(const Ref<GameObject>& prefab) : _associatedPrefab(prefab)
{
    _instance = Instantiate(prefab);
    _instance->SetName(prefab->Name());
    PieceBehaviours = _instance->GetComponentsInChildren<FracturePieceBehaviour>();
    // The count moves by one with each event, so a piece must report changes only, never the same
    // state twice.
    for (const Ref<FracturePieceBehaviour>& piece : PieceBehaviours)
        piece->BrokenStateChange.Add(this, &FracturePack::OnBrokenStateChange);
}

Ref<FracturePieceBehaviour> FracturePack::RaycastPieces(const Ray& ray) const
{
    Ref<FracturePieceBehaviour> nearest;
    RaycastHit hit;
    // Any hit is nearer than this start value. At equal distances the earlier piece is kept.
    float distance = Physics::Endless;
    for (const Ref<FracturePieceBehaviour>& piece : PieceBehaviours)
        if (piece->Raycast(ray, hit) && hit.distance < distance)
        {
            nearest = piece;
            distance = hit.distance;
        }
    return nearest;
}

void FracturePack::OnProvided(const Ref<Transform>& parent)
{
    SetParent(parent);
    ResetPieces();
}

void FracturePack::OnReturnToPool(const Ref<Transform>& poolRoot)
{
    SetActive(false);
    SetParent(poolRoot);
    ResetPieces();
}

void FracturePack::SetParent(const Ref<Transform>& parent)
{
    _instance->GetTransform().SetParent(parent);
    // The pieces line up with the parent only if no offset is left from the last place.
    _instance->GetTransform().ResetLocal();
}

GameObject& FracturePack::MakeRemains(const Ref<Transform>& parent)
{
    Render::MeshData whole;
    // Only a piece's local position is carried over, so pieces must be direct children of the
    // instance, neither turned nor scaled.
    for (const Ref<FracturePieceBehaviour>& piece : PieceBehaviours)
        if (!piece->IsBroken())
            Render::Append(
                whole, piece->GetComponent<MeshRenderer>()->GetMesh()->Data(),
                glm::translate(Matrix4(1), piece->GetTransform().LocalPosition()), {});
    GameObject& remains = GameObject::Make("Remains", parent);
    _remains.SetData(std::move(whole));
    remains.AddComponent<MeshRenderer>().SetMesh(_remains);
    return remains;
}

void FracturePack::ResetPieces()
{
    for (const Ref<FracturePieceBehaviour>& piece : PieceBehaviours)
        piece->Reset();
}

FracturePackProvider::Pack FracturePackProvider::Get(const Ref<GameObject>& prefab)
{
    std::vector<Pack>& pool = _pools[prefab];
    // A new pack isn't entered in the pool; it gets there only through Return.
    if (pool.empty())
        return Share<FracturePack>(prefab);
    const Pack pack = pool.back();
    pool.pop_back();
    return pack;
}

void FracturePackProvider::Return(const Pack& pack)
{
    _pools[pack->AssociatedPrefab()].push_back(pack);
    pack->OnReturnToPool(_pools.Root());
}

int FracturePackProvider::PreLoad(const Ref<GameObject>& prefab)
{
    // Getting a pack and returning it at once leaves one in the pool, so back() below has an
    // element. If one is there already, nothing is built.
    if (_pools[prefab].empty())
        Return(Get(prefab));
    return _pools[prefab].back()->TotalPieces();
}
} // namespace Game
