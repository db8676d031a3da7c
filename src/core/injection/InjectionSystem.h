#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <unordered_set>

namespace Core
{
// The object that serves members of one exact type.
struct InjectionLink
{
    TypeId type;
    Ref<Object> object;
};

class InjectionLinks
{
public:
    // By the object's own class. Throws when there is one of this type already.
    void Add(Ref<Object> object);
    void Add(TypeId type, Ref<Object> object);
    bool Contains(TypeId type) const;
    auto begin() const { return _links.begin(); }
    auto end() const { return _links.end(); }

private:
    std::vector<InjectionLink> _links;
};

// Fills the Injected members of objects: with what the environment scene links, with a model of the core scene, with
// the config asset of the class's name, or with what else stands in the loaded scenes. What isn't there is told in the
// log.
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
    // By type, whatever object serves it by now.
    void RemoveLinks(const InjectionLinks& links);

    Event<const InjectionSlot&, Object&> OnPropertyInjected;
    Event<const InjectionLinks&> OnLinksUpdated;

private:
    friend class InjectionUpdater;
    void Set(const InjectionSlot& slot);
    void ReportMissing(TypeId type, const Object& target);

    std::unordered_map<TypeId, Ref<Object>> _links;
    std::unordered_set<TypeId> _missing; // the log has told
};

// Sets Injected<T, Again> members anew when a new object comes to serve their type.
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
