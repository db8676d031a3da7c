#include "creatures/spawning/SpawnedCreature.h"

#include "creatures/spawning/Initable.h"
#include "engine/scene/Scene.h"

namespace Game
{
REGISTER_TYPE(Initable)
REGISTER_TYPE(InitableWithEvents)
REGISTER_TYPE(DestroyController)
REGISTER_TYPE(TransformProvider)
REGISTER_TYPE(InitializationLinks)

void Initable::Init(bool setActiveOnInit)
{
    GetGameObject().SetActive(setActiveOnInit);
}

void InitableWithEvents::Init(bool setActiveOnInit)
{
    _preEvents();
    Initable::Init(setActiveOnInit);
}

void TransformProvider::Describe(Fields& fields)
{
    fields("_target", _target);
}

bool IsSceneGoing(const GameObject& object)
{
    const Ref<Scene> scene = object.GetScene();
    return Application::Current().IsQuitting() || SceneManager::Current().IsChangingScene() || !scene ||
           !scene->IsLoaded();
}

void SetTargetBase(const GameObject& creature, const Ref<Transform>& place)
{
    const auto links = creature.GetComponent<InitializationLinks>();
    if (links && links->TargetBase())
        links->TargetBase()->SetTarget(place);
}
} // namespace Game
