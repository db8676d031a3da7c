/*
 * Fills the injection slots of objects and keeps some of them up to date. Inject takes each slot
 * of a target, looks its type up through GetLink and writes the result, or null, into the member.
 * Lookups are kept in _links, where UpdateLinks can replace them and RemoveLinks drops them.
 * InjectionUpdater listens to both events of the system: it records the slots marked "again" and
 * sets them anew when links of their type arrive.
 */
#include "core/injection/InjectionSystem.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/scene/Scene.h"

namespace Core
{
REGISTER_TYPE(InjectionSystem)
REGISTER_TYPE(InjectionUpdater, Order::InjectionUpdater)

void InjectionLinks::Add(Ref<Object> object)
{
    // The key is the object's exact class, so the link doesn't serve members of a base type.
    Add(Types::Of(*object).key, object);
}

void InjectionLinks::Add(TypeId type, Ref<Object> object)
{
    if (Contains(type))
        throw std::logic_error("two links of one type");
    _links.push_back({type, std::move(object)});
}

bool InjectionLinks::Contains(TypeId type) const
{
    return std::ranges::find(_links, type, &InjectionLink::type) != _links.end();
}

void InjectionSystem::Inject(Object& target)
{
    for (const InjectionSlot& slot : target.InjectionSlots())
    {
        Set(slot);
        // A slot marked "again" may be empty for now, because a later UpdateLinks can still fill
        // it.
        if (!slot.again && !GetLink(slot.type))
            ReportMissing(slot.type, target);
        OnPropertyInjected(slot, target);
    }
}

void InjectionSystem::ReportMissing(TypeId type, const Object& target)
{
    // insert gives false for a type that is already in the set, so a type is reported once, with
    // the first target that lacked it.
    if (!_missing.insert(type).second)
        return;
    const TypeInfo* const info = Types::Find(type);
    const std::string wanted = info ? "no " + info->name : "an object of a class that isn't registered";
    Log::Error(Types::Of(target).name + " works without what it needs: there is " + wanted);
}

void InjectionSystem::Set(const InjectionSlot& slot)
{
    if (const Ref<Object> object = GetLink(slot.type))
        slot.set(slot.member, Types::Cast(object.Get(), slot.type), object.Identity());
    else
        slot.set(slot.member, nullptr, nullptr);
}

Ref<Object> InjectionSystem::GetLink(TypeId type)
{
    if (const auto known = _links.find(type); known != _links.end())
    {
        // An identity without a live object means that the object was destroyed, so the search
        // starts over. An empty entry has no identity and is returned as it is: a failed search
        // isn't repeated while its entry stays.
        const bool hasDied = known->second.Identity() && !known->second;
        if (!hasDied)
            return known->second;
    }
    // Models come before the scene search, and the result is kept for the next call.
    if (const Ref<ModelsSystem> models = ModelsSystem::Instance())
        if (const Ref<Object> model = models->Get(type))
            return _links[type] = model;
    const TypeInfo* const info = Types::Find(type);
    // Nothing is stored here, unlike after a scene search that finds nothing.
    if (!info)
        return {};
    return _links[type] = SceneManager::Current().FindObjectOfType(*info);
}

void InjectionSystem::UpdateLinks(const InjectionLinks& links)
{
    // Overwrites whatever an earlier search has stored, including an empty result.
    for (const auto& [type, object] : links)
        _links[type] = object;
    // Raised after the whole list is stored, since InjectionUpdater answers by reading the links
    // back through Set.
    OnLinksUpdated(links);
}

void InjectionSystem::RemoveLinks(const InjectionLinks& links)
{
    // Members that were already filled aren't touched; the next GetLink of the type searches
    // again.
    for (const InjectionLink& link : links)
        _links.erase(link.type);
}

void InjectionUpdater::OnEnable()
{
    _injectionSystem = SceneManager::Current().FindObjectOfType<InjectionSystem>();
    _injectionSystem->OnLinksUpdated.Add(this, &InjectionUpdater::OnLinksUpdated);
    _injectionSystem->OnPropertyInjected.Add(this, &InjectionUpdater::OnPropertyInjected);
}

void InjectionUpdater::OnDisable()
{
    _reInjectables.clear();
    _injectionSystem.Remove(&InjectionSystem::OnLinksUpdated, this, &InjectionUpdater::OnLinksUpdated);
    _injectionSystem.Remove(&InjectionSystem::OnPropertyInjected, this, &InjectionUpdater::OnPropertyInjected);
}

void InjectionUpdater::OnPropertyInjected(const InjectionSlot& slot, Object& target)
{
    if (!slot.again)
        return;
    ForgetDead();
    _reInjectables.push_back({slot, target});
}

void InjectionUpdater::OnLinksUpdated(const InjectionLinks& links)
{
    // Must come before the loop: Set writes through slot.member, which is of no use once its
    // target is dead.
    ForgetDead();
    for (const InjectInfo& info : _reInjectables)
        if (links.Contains(info.slot.type))
            _injectionSystem->Set(info.slot);
}

void InjectionUpdater::ForgetDead()
{
    std::erase_if(_reInjectables, [](const InjectInfo& info) { return !info.target; });
}
} // namespace Core
