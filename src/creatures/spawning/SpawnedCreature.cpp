/*
 * Carries out what creatures share with their spawners: activation, reports of death and removal,
 * and the place they belong to. ReturnToPost takes its position when enabled as the post, moves it
 * out of the player's buildings once the navigation mesh is ready, and goes back there when the
 * player revives nearby. HomeProvider uses that post unless a place was set through SetTargetBase,
 * so StepOut clears the set place when it moves the post.
 */
#include "creatures/spawning/SpawnedCreature.h"

#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/death/DeathController.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/spawning/Initable.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game
{
REGISTER_TYPE(Initable)
REGISTER_TYPE(InitableWithEvents)
REGISTER_TYPE(DestroyController)
REGISTER_TYPE(TransformProvider)
REGISTER_TYPE(InitializationLinks)
REGISTER_TYPE(ReturnToPost)
REGISTER_TYPE(HomeProvider)

void Initable::Init(bool setActiveOnInit)
{
    GetGameObject().SetActive(setActiveOnInit);
}

void InitableWithEvents::Init(bool setActiveOnInit)
{
    // The events come first, so their listeners act before Init activates the object.
    _preEvents();
    Initable::Init(setActiveOnInit);
}

// Skeletons have neither, as they fall apart and vanish by themselves.
void DestroyController::RemoveWhenDead(enum EnemyID enemyID)
{
    _health = GetGameObject().GetComponentInChildren<IHealth>(true);
    if (_health)
        _health->OnDeath.Add(this, &DestroyController::ReportDeath);
    // A DeathController takes over what follows the death. Without one, the object is destroyed
    // when its behaviour tree raises OnDisable.
    if (const auto death = GetGameObject().GetComponentInChildren<Controllers::DeathController>(true))
        death->Init(_health, enemyID);
    else if (const auto tree = GetGameObject().GetComponentInChildren<BehaviourTree>(true))
        tree->OnEvent("OnDisable").Add(this, &DestroyController::Remove);
}

void DestroyController::ReportDeath()
{
    // Unsubscribing before the report keeps it to one, even if the health raises its event again.
    _health->OnDeath.Remove(this, &DestroyController::ReportDeath);
    OnDeath(this);
}

void TransformProvider::Describe(Fields& fields)
{
    fields("_target", _target);
}

void ReturnToPost::OnEnable()
{
    _post = GetTransform().Position();
    Listen(Core::Model<Models::PlayerDeathModel>()->OnRevival, &ReturnToPost::OnNewLife);
    const auto scenes = Core::Model<Models::PlayerScenesModel>();
    Listen(scenes->OnEnvironmentLoaded, &ReturnToPost::OnEnvironmentLoaded);
    if (!scenes->SceneLoading()) // otherwise the player's buildings aren't loaded yet
        OnEnvironmentLoaded();
}

void ReturnToPost::OnEnvironmentLoaded()
{
    StartRoutine(TakePost());
}

Routine ReturnToPost::TakePost()
{
    while (!Navigation::Current().IsReady())
        co_await NextFrame();
    // The first try uses the mesh as it is. If it is still being built, new walls may be missing
    // from it, so a second try follows when it is complete.
    StepOut();
    if (!Navigation::Current().IsBuilding())
        co_return;
    while (Navigation::Current().IsBuilding()) // new walls may still leave a way through
        co_await NextFrame();
    StepOut();
}

void ReturnToPost::StepOut()
{
    const Vector3 free = FindFreePlace(_post);
    // FindFreePlace returns the very place it was given if that is free or nothing better was
    // found, so an exact comparison is enough.
    if (free == _post)
        return;
    GetTransform().SetPosition(_post = free);
    SetTargetBase(GetGameObject(), {}); // the player has built over the spawner's place, too
}

void ReturnToPost::OnNewLife()
{
    constexpr float near = 40; // metres
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    const auto body = GetComponent<Collider>();
    // A disabled collider marks a creature that has fallen; one without a collider counts as
    // standing.
    const bool hasFallen = body && !body->IsEnabled();
    if (Math::Distance(GetTransform().Position(), player) > near || hasFallen)
        return;
    // _post itself stays unchanged here, so a later return can lead to the old spot once it is
    // free again.
    GetTransform().SetPosition(FindFreePlace(_post));
    if (const auto context = GetComponent<AI::Arborix::EnemyContext>())
        context->SetAttackPlayer(false);
}

Ref<Transform> HomeProvider::Target() const
{
    if (const Ref<Transform> place = TransformProvider::Target())
        return place;
    Transform& own = GetTransform(); // it moves along with the creature, so it is put there whenever somebody asks
    if (const auto creature = GetGameObject().GetComponentInParent<ReturnToPost>())
        own.SetPosition(creature->Post());
    return own;
}

bool IsSceneGoing(const GameObject& object)
{
    const Ref<Scene> scene = object.GetScene();
    // An object without a scene, or in one that isn't loaded, is treated as leaving, too.
    return Application::Current().IsQuitting() || SceneManager::Current().IsChangingScene() || !scene ||
           !scene->IsLoaded();
}

void SetTargetBase(const GameObject& creature, const Ref<Transform>& place)
{
    const auto links = creature.GetComponent<InitializationLinks>();
    // An empty place is passed on as well: it clears the earlier one, and a HomeProvider then
    // falls back on the post.
    if (links && links->TargetBase())
        links->TargetBase()->SetTarget(place);
}
} // namespace Game
