#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <unordered_set>

namespace Core
{
// The object that is injected into members of one exact type.
struct InjectionLink
{
    TypeId type;
    Ref<Object> object;
};

class InjectionLinks
{
public:
    // Uses the object's own class as the type. Throws if there is already a link of this type.
    void Add(Ref<Object> object);
    void Add(TypeId type, Ref<Object> object);
    bool Contains(TypeId type) const;
    auto begin() const { return _links.begin(); }
    auto end() const { return _links.end(); }

private:
    std::vector<InjectionLink> _links;
};

// Fills the Injected members of objects: with a link of the environment scene, a model of the core scene, the config
// asset of the class's name, or else another component of the loaded scenes. If there is none of these, it says so in
// the log.
class InjectionSystem : public Component
{
public:
    void Inject(Object& target);

    template <class T>
    Ref<T> GetLink()
    {
        const Ref<Object> object = GetLink(&TypeKey<T>);
        return object ? Ref<T>(static_cast<T*>(Types::Cast(object.Get(), &TypeKey<T>)), object.Identity()) : Ref<T>();
    }
    Ref<Object> GetLink(TypeId type);
    void UpdateLinks(const InjectionLinks& links);
    // Removes links by their type, whichever object they refer to by now.
    void RemoveLinks(const InjectionLinks& links);

    Event<const InjectionSlot&, Object&> OnPropertyInjected;
    Event<const InjectionLinks&> OnLinksUpdated;

private:
    friend class InjectionUpdater;
    void Set(const InjectionSlot& slot);
    void ReportMissing(TypeId type, const Object& target);

    std::unordered_map<TypeId, Ref<Object>> _links;
    std::unordered_set<TypeId> _missing; // already reported in the log
};

// Sets Injected<T, Again> members again when another object is linked to their type.
class InjectionUpdater : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct InjectInfo
    {
        InjectionSlot slot;
        Ref<Object> target;
    };

    void OnPropertyInjected(const InjectionSlot& slot, Object& target);
    void OnLinksUpdated(const InjectionLinks& links);
    void ForgetDead();

    Ref<InjectionSystem> _injectionSystem;
    std::vector<InjectInfo> _reInjectables;
};
} // namespace Core
