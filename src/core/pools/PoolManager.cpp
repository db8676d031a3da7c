/*
 * Makes each pool's copies at the start and uses their active state as the mark of being taken, so
 * there is no separate list of free ones. PoolManager fills the pools and finds them by name;
 * Spawn activates a resting copy and Despawn deactivates a used one, and both tell its
 * PoolableObject. A pool doesn't grow: when no copy fits, the request logs an error and does
 * nothing. PooledObject works apart from these lists, with its own cycle of use, timed release and
 * message.
 */
#include "core/pools/PoolManager.h"

#include "engine/log/Log.h"
#include "engine/scene/Template.h"

namespace Sundrift
{
REGISTER_TYPE(PoolableObject)
REGISTER_TYPE(PoolManager)
REGISTER_TYPE(PooledObject)

namespace
{
// The methods are virtual, so the call reaches the override of the derived component. A copy
// without such a component is passed over; the object itself must exist.
void Tell(const Ref<GameObject>& object, void (PoolableObject::*what)())
{
    if (const Ref<PoolableObject> poolable = object->GetComponent<PoolableObject>())
        ((*poolable).*what)();
}
} // namespace

void Pool::Describe(Fields& fields)
{
    fields("m_PoolName", m_PoolName);
    fields("m_Prefab", m_Prefab);
    fields("m_Amount", m_Amount);
}

void Pool::Fill(Ref<Transform> parent)
{
    // Entries are never removed from this list. A destroyed copy stays as an empty reference,
    // which is why the other methods test for it.
    for (int i = 0; i < m_Amount; ++i)
        m_PooledObjects.emplace_back(InstantiateInactive(m_Prefab, parent));
}

// Returns the last matching object of the list.
Ref<GameObject> Pool::Find(bool active) const
{
    // With copies 0, 1 and 2 all at rest, copy 2 is taken first and copy 1 next.
    for (auto object = m_PooledObjects.rbegin(); object != m_PooledObjects.rend(); ++object)
        if (*object && (*object)->IsActiveInHierarchy() == active)
            return *object;
    Log::Error(
        std::string("There are no available ") + (active ? "active" : "inactive") + " objects to get from the " +
        m_PoolName + " pool");
    return nullptr;
}

void Pool::Spawn(const Vector3& position, const Quaternion& rotation)
{
    const Ref<GameObject> object = Find(false);
    if (!object)
        return;
    // The copy is placed before it is activated, so it wakes where it is needed; OnSpawn then
    // finds it active and in place.
    object->GetTransform().SetPosition(position);
    object->GetTransform().SetRotation(rotation);
    object->SetActive(true);
    Tell(object, &PoolableObject::OnSpawn);
}

void Pool::SpawnAll(std::span<const Vector3> positions, std::span<const Quaternion> rotations)
{
    // The shortest of the three counts: 10 copies, 4 positions and 6 rotations give 4 calls.
    // Copies already in use aren't subtracted, so a call may still find none and log an error.
    const std::size_t places = std::min({m_PooledObjects.size(), positions.size(), rotations.size()});
    for (std::size_t i = 0; i < places; ++i)
        Spawn(positions[i], rotations[i]);
}

void Pool::Despawn()
{
    const Ref<GameObject> object = Find(true);
    if (!object)
        return;
    // Told first, so that OnDespawn runs while the copy is still active.
    Tell(object, &PoolableObject::OnDespawn);
    object->SetActive(false);
}

void Pool::DespawnSpecificObject(const Ref<GameObject>& object)
{
    if (object && std::find(m_PooledObjects.begin(), m_PooledObjects.end(), object) != m_PooledObjects.end())
        object->SetActive(false);
    else
        Log::Error("Object that entered the trigger is not part of the " + m_PoolName + " pool");
}

void Pool::DespawnAll()
{
    for (const Ref<GameObject>& object : m_PooledObjects)
        if (object)
        {
            // Resting copies are told as well, so OnDespawn must cope with a copy that isn't in
            // use.
            Tell(object, &PoolableObject::OnDespawn);
            object->SetActive(false);
        }
}

void Pool::DestroyObjects(bool activeOnes)
{
    for (const Ref<GameObject>& object : m_PooledObjects)
        if (object && object->IsActiveInHierarchy() == activeOnes)
        {
            Tell(object, &PoolableObject::OnPoolableDestroy);
            Destroy(object);
        }
}

void Pool::DestroyAll()
{
    DestroyObjects(true);
    DestroyObjects(false);
}

void PoolManager::Awake()
{
    for (std::size_t i = 0; i < _pools.size(); ++i)
    {
        Pool& pool = _pools[i];
        // A pool without a name or prefab ends the whole set-up: the pools before it are filled,
        // those after it stay empty.
        if (pool.PoolName().empty())
        {
            Log::Error("Pool with index of " + std::to_string(i) + " does not contain a pool name.");
            return;
        }
        if (!pool.Prefab())
        {
            Log::Error("There is no prefab assigned for the " + pool.PoolName() + " pool");
            return;
        }
        GameObject& holder = GameObject::Make(pool.PoolName() + " Pool");
        holder.GetTransform().SetParent(GetTransform());
        pool.Fill(holder.GetTransform());
    }
}

Pool* PoolManager::GetPool(std::string_view name)
{
    // If pools share a name, the last one is found.
    for (auto pool = _pools.rbegin(); pool != _pools.rend(); ++pool)
        if (pool->PoolName() == name)
            return &*pool;
    Log::Error("Couldn't find pool with name: " + std::string(name));
    return nullptr;
}

void PooledObject::Describe(Fields& fields)
{
    fields("m_ReleaseOnTimer", m_ReleaseOnTimer);
    fields("m_ReleaseTimer", m_ReleaseTimer);
    fields("m_ToResetParticles", m_ToResetParticles);
}

void PooledObject::Start()
{
    Destroy(GetGameObject(), 1);
}

void PooledObject::OnUse(const Vector3& position, const Quaternion& rotation, Ref<Transform> parent)
{
    GetGameObject().SetActive(true);
    Transform& transform = GetTransform();
    transform.SetPosition(position);
    transform.SetRotation(rotation);
    if (transform.Parent())
        transform.SetParent(parent);
    for (const Ref<ParticleSystem>& particles : m_ToResetParticles)
        if (particles)
            particles->Restart();
    // The object can still be inactive after SetActive(true), through an inactive parent; no timer
    // is started then.
    if (!m_ReleaseOnTimer || !GetGameObject().IsActiveInHierarchy())
        return;
    // A timer left from an earlier use would release the object too soon: with 2 seconds and a new
    // use after 1.5, it would end 0.5 seconds later.
    StopAllRoutines();
    StartRoutine(ReleaseLater());
}

Routine PooledObject::ReleaseLater()
{
    co_await Seconds(m_ReleaseTimer);
    OnRelease();
}

void PooledObject::OnRelease()
{
    // Deactivated before the message, so a receiver can use the object again at once without
    // having it switched off afterwards.
    GetGameObject().SetActive(false);
    Released.Send(*this);
}
} // namespace Sundrift
