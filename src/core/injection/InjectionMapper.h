#pragma once

#include "core/injection/InjectionSystem.h"

namespace Core
{
// Gives the injector the links of its scene for as long as it is enabled. The links are taken back by type, so one
// environment scene is disabled before the next is enabled.
class InjectionMapperBase : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual InjectionLinks InitLinks() = 0;
    virtual void UpdatedLinks() {}

private:
    InjectionLinks _links;
};

// The mapper of an environment scene. Its data lists the components and config assets of the scene that are injected
// into members of their own class.
class SceneInjectionMapper : public InjectionMapperBase
{
public:
    void Describe(Fields& fields) override;

protected:
    InjectionLinks InitLinks() override;
    void UpdatedLinks() override;

private:
    std::vector<Ref<Object>> _objects;
};

// Tells whether an environment scene has given its links yet.
class InjectionModel : public Component
{
public:
    bool SceneDependenciesInjected() const { return _sceneDependenciesInjected; }
    void SetSceneDependenciesInjected();
    Event<> OnSceneDependenciesInjected;

private:
    bool _sceneDependenciesInjected = false;
};
} // namespace Core
