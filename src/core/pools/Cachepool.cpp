/*
 * Keeps inactive copies of prefabs in named pools, lends them out and takes them back. Start fills
 * the pools; GetObjectFromPool takes the last resting copy or makes one if the pool allows it,
 * then places and activates it. Each copy carries its pool's name in a PoolObject, so
 * ReturnObjectToPool needs nothing but the object. ObjectResetter relies on the activation: being
 * enabled is its signal to reset the parts of an object.
 */
#include "core/pools/Cachepool.h"

#include "engine/device/Device.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"

namespace Core::Pools
{
REGISTER_TYPE(PoolObject)
REGISTER_TYPE(Cachepool)
REGISTER_TYPE(ObjectResetter)

namespace
{
// A Cachepool that starts later takes the place of an earlier one.
Ref<Cachepool> instance;

void LogWarning(const std::string& message)
{
    if (Device::Current().isDevelopmentBuild)
        Log::Warning(message);
}
} // namespace

void PoolInfo::Describe(Fields& fields)
{
    fields("poolName", poolName);
    fields("prefab", prefab);
    fields("poolSize", poolSize);
    fields("fixedSize", fixedSize);
}

Ref<Cachepool> Cachepool::Instance()
{
    return instance;
}

void Cachepool::Describe(Fields& fields)
{
    fields("poolInfo", _poolInfo);
}

void Cachepool::Start()
{
    instance = *this;
    CheckForDuplicatePoolNames();
    for (const PoolInfo& info : _poolInfo)
    {
        if (!info.prefab)
        {
            Log::Error("There is no prefab assigned for the " + info.poolName + " pool");
            continue;
        }
        // The pool has its own copy of the info, so the growth of poolSize doesn't change the
        // configured value.
        Pool pool{info, {}, {}};
        for (int i = 0; i < info.poolSize; ++i)
            AddObjectToPool(pool, NewObjectInstance(pool));
        // If two infos share a name, the later pool replaces the earlier one.
        _pools.insert_or_assign(info.poolName, std::move(pool));
    }
}

void Cachepool::CheckForDuplicatePoolNames() const
{
    for (std::size_t i = 0; i < _poolInfo.size(); ++i)
    {
        if (_poolInfo[i].poolName.empty())
            Log::Error(Text::Format("Pool {0} does not have a name!", i));
        // Starting after i reports each pair once: for three pools 0 & 1, 0 & 2 and 1 & 2.
        for (std::size_t j = i + 1; j < _poolInfo.size(); ++j)
            if (_poolInfo[i].poolName == _poolInfo[j].poolName)
                Log::Error(Text::Format("Pool {0} & {1} have the same name. Assign different names.", i, j));
    }
}

GameObject& Cachepool::NewObjectInstance(Pool& pool)
{
    GameObject& object = InstantiateInactive(pool.info.prefab, GetTransform());
    // A prefab may already have a PoolObject; it is then reused, so that the later lookups find
    // the one that holds the name.
    const Ref<PoolObject> known = object.GetComponent<PoolObject>();
    (known ? *known : object.AddComponent<PoolObject>()).poolName = pool.info.poolName;
    // Copies are listed just for a fixed pool, where their number is compared with poolSize.
    if (pool.info.fixedSize)
        pool.copies.emplace_back(object);
    return object;
}

void Cachepool::AddObjectToPool(Pool& pool, GameObject& object)
{
    object.SetActive(false);
    pool.available.emplace_back(object);
    object.GetComponent<PoolObject>()->isPooled = true;
}

Ref<GameObject> Cachepool::GetObjectFromPool(
    std::string_view poolName, const Vector3& position, const Quaternion& rotation, Ref<Transform> parent)
{
    const auto found = _pools.find(poolName);
    if (found == _pools.end())
    {
        Log::Error("Invalid pool name specified: " + std::string(poolName));
        return {};
    }
    Pool& pool = found->second;
    const auto isGone = [](const Ref<GameObject>& copy) { return !copy; };
    // Copies destroyed elsewhere leave empty references. Dropping them keeps back() usable and
    // makes room in a fixed pool: with a poolSize of 5 and one copy destroyed, 4 remain and a new
    // one can be made.
    std::erase_if(pool.available, isGone);
    std::erase_if(pool.copies, isGone);
    Ref<GameObject> object;
    if (!pool.available.empty())
    {
        object = pool.available.back();
        pool.available.pop_back();
    }
    else if (!pool.info.fixedSize)
    {
        // PoolSize reports this number: a pool that started with 10 copies and had to add 2 gives
        // 12.
        ++pool.info.poolSize;
        object = NewObjectInstance(pool);
    }
    else if (std::cmp_less(pool.copies.size(), pool.info.poolSize))
        object = NewObjectInstance(pool);
    else
    {
        LogWarning("No object available in pool. Consider setting fixedSize to false.: " + std::string(poolName));
        return {};
    }
    object->GetComponent<PoolObject>()->isPooled = false;
    object->GetTransform().SetPositionAndRotation(position, rotation);
    object->GetTransform().SetParent(parent);
    object->SetActive(true); // last, so that the object finds itself in place when it wakes
    return object;
}

void Cachepool::ReturnObjectToPool(GameObject& object)
{
    const Ref<PoolObject> pooled = object.GetComponent<PoolObject>();
    if (!pooled)
        return LogWarning("Specified object is not a pooled instance: " + object.Name());
    const auto found = _pools.find(pooled->poolName);
    if (found == _pools.end())
        return LogWarning("No pool available with name: " + pooled->poolName);
    // A copy listed twice in available could be lent to two users at once, so a repeated return
    // only moves it back under the pool's transform.
    if (pooled->isPooled)
        Log::Warning(object.Name() + " is already in pool. Why are you trying to return it again? Check usage.");
    else
        AddObjectToPool(found->second, object);
    object.GetTransform().SetParent(GetTransform());
}

int Cachepool::PoolSize(std::string_view poolName) const
{
    const auto found = _pools.find(poolName);
    return found == _pools.end() ? 0 : found->second.info.poolSize;
}

void ObjectResetter::Awake()
{
    // Collected once, so parts that are added later aren't reset.
    _resettables = GetGameObject().GetComponentsInChildren<IResettable>(true);
}

void ObjectResetter::OnEnable()
{
    // Parts destroyed since Awake are skipped. The event comes last, so its listeners find the
    // parts already reset.
    for (const Ref<IResettable>& resettable : _resettables)
        if (resettable)
            resettable->ResetObject();
    _onReset();
}

void ObjectResetter::Describe(Fields& fields)
{
    fields("onReset", _onReset);
}
} // namespace Core::Pools
