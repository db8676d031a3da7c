/*
 * Loads a cutscene scene next to the running one, plays it and removes it again.
 * _TestCutsceneLoader starts the loading when an activator enters its zone. In the loaded scene,
 * _TestCutsceneManager sends a _TestMoving figure towards a target, and when something on the
 * right layer enters the kraken trigger, it hides the figure and starts the timeline. Raising
 * OnCutsceneEnded leads back to the loader, which marks the cutscene as shown and unloads the
 * scene.
 */
#include "core/ModelsSystem.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "world/activators/ColliderTriggerModel.h"

// A separate scene for trying out the kraken's cutscene: a figure walks into the zone that starts it.

using Game::ColliderTriggerModel;
using Game::Models::CutsceneKrakenModel;

class _TestMoving : public Component
{
public:
    void SetTarget(const Vector3& position) { _agent->SetDestination(position); }
    // Call SetTarget() first, as the manager does, so that the agent has a destination when
    // Update() begins to check for arrival.
    void StartMoving()
    {
        _animator->SetTrigger(_moveTrigger);
        _agent->speed = moveSpeed;
        _agent->stoppingDistance = stoppingDist;
        checkTargetReached = true;
    }
    void DisableMoving()
    {
        // With this off, Update() returns at its first test and no longer queries the agent, which
        // is disabled next.
        checkTargetReached = false;
        _agent->SetEnabled(false);
        renderer->SetActive(false);
    }
    void Update() override
    {
        // Arrival needs a finished path, a remaining distance within the stopping distance, and an
        // agent that stands still or has no path left. At 0.4 from the target with a stopping
        // distance of 0.5 the figure still counts as walking until its velocity is zero.
        if (!checkTargetReached || _agent->IsPathPending() || _agent->RemainingDistance() > _agent->stoppingDistance ||
            (_agent->HasPath() && _agent->Velocity() != Vector3(0, 0, 0)))
            return;
        _animator->SetTrigger(_stopTrigger);
        // Clearing the flag makes the stop trigger fire once per walk instead of on every frame
        // spent at the target.
        checkTargetReached = false;
    }
    void Describe(Fields& fields) override
    {
        fields("_agent", _agent);
        fields("_animator", _animator);
        fields("renderer", renderer);
        fields("_moveTrigger", _moveTrigger);
        fields("_stopTrigger", _stopTrigger);
        fields("moveSpeed", moveSpeed);
        fields("stoppingDist", stoppingDist);
    }

private:
    Ref<NavMeshAgent> _agent;
    Ref<Animator> _animator;
    Ref<GameObject> renderer; // the visible part
    std::string _moveTrigger = "Move", _stopTrigger = "Stop";
    float moveSpeed = 3;
    float stoppingDist = 0.5f;
    bool checkTargetReached = false;
};
REGISTER_TYPE(_TestMoving)

class _TestCutsceneManager : public Component
{
public:
    Event<> OnCutsceneEnded;

    void OnEnable() override
    {
        _moving->SetTarget(_movingTarget->Position());
        _moving->StartMoving();
        Listen(_krakenTrigger->OnEnteredTrigger, &_TestCutsceneManager::OnEntered);
    }
    void Describe(Fields& fields) override
    {
        fields("_playableDirector", _playableDirector);
        fields("_krakenTrigger", _krakenTrigger);
        fields("_activatorLayer", _activatorLayer);
        fields("_movingTarget", _movingTarget);
        fields("_moving", _moving);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        // Registers the event under a method name, so it can be raised by name when the timeline
        // is over.
        list("SetCutsceneEnded", &_TestCutsceneManager::OnCutsceneEnded);
    }

private:
    void OnEntered(Collider& other)
    {
        // The mask holds one bit per layer: an object on layer 8 is tested against 1 << 8, which
        // is 256. Colliders on layers outside the mask are ignored.
        if ((_activatorLayer & (1 << other.GetGameObject().Layer())) == 0)
            return;
        // Listening ends with the first valid entry, so another collider in the trigger can't
        // start the timeline again.
        StopListening();
        _moving->DisableMoving();
        _playableDirector->Play();
    }

    Ref<TimelineDirector> _playableDirector;
    Ref<ColliderTriggerModel> _krakenTrigger;
    LayerMask _activatorLayer;
    Ref<Transform> _movingTarget;
    Ref<_TestMoving> _moving;
};
REGISTER_TYPE(_TestCutsceneManager)

// Loads that scene while the player is in a zone.
class _TestCutsceneLoader : public Component
{
public:
    void OnEnable() override { ListenToZones(); }
    void OnDisable() override
    {
        // Unloads only if an activator was inside and the scene hasn't been removed yet, for
        // example by the end of the cutscene.
        if (std::exchange(hasEntered, false) && !cutsceneUnloaded)
            Unload();
    }
    void Describe(Fields& fields) override
    {
        fields("_colliderTriggerModelLoader", _colliderTriggerModelLoader);
        fields("_colliderTriggerModelUnloader", _colliderTriggerModelUnloader);
    }

private:
    static Ref<CutsceneKrakenModel> Model() { return Core::Model<CutsceneKrakenModel>(); }
    static bool IsActivator(const Collider& other)
    {
        return (Model()->ActivatorLayer() & (1 << other.GetGameObject().Layer())) != 0;
    }
    void ListenToZones()
    {
        // Entry is watched on one trigger and exit on another, so the zone that unloads can be
        // larger than the one that loads.
        Listen(_colliderTriggerModelLoader->OnEnteredTrigger, &_TestCutsceneLoader::EnterZone);
        Listen(_colliderTriggerModelUnloader->OnExitedTrigger, &_TestCutsceneLoader::ExitZone);
    }
    void EnterZone(Collider& other)
    {
        // The layer is tested first, so other colliders never touch hasEntered. The exchange lets
        // only the first entry start a load, and further entries are ignored until an exit resets
        // the flag.
        if (IsActivator(other) && !std::exchange(hasEntered, true))
            StartRoutine(Load());
    }
    void ExitZone(Collider& other)
    {
        if (IsActivator(other) && std::exchange(hasEntered, false))
            Unload();
    }
    Routine Load()
    {
        const auto loading = SceneManager::Current().Load(Model()->SceneName(), LoadMode::Additive);
        // Set when the loading begins, not when it ends, so OnDisable() already counts the scene
        // as present while it is still coming in.
        cutsceneUnloaded = false;
        while (!loading->IsDone())
            co_await NextFrame();
        if (!hasEntered) // the player has left meanwhile
            co_return Unload();
        // The manager exists only once its scene is loaded, so this can't be done in OnEnable().
        if (const auto manager = SceneManager::Current().FindObjectOfType<_TestCutsceneManager>())
            Listen(manager->OnCutsceneEnded, &_TestCutsceneLoader::OnCutsceneEnded);
    }
    void Unload()
    {
        // The scene may already be gone, and then only the flag is updated.
        if (const Ref<Scene> scene = SceneManager::Current().Find(Model()->SceneName()))
            SceneManager::Current().Unload(scene);
        cutsceneUnloaded = true;
    }
    void OnCutsceneEnded()
    {
        // StopListening() also drops the zones, so they are connected again right away. The
        // loading zone is then switched off, which keeps the cutscene from being loaded by another
        // entry.
        StopListening();
        ListenToZones();
        _colliderTriggerModelLoader->GetGameObject().SetActive(false);
        Model()->SetShown(true);
        Unload();
    }

    Ref<ColliderTriggerModel> _colliderTriggerModelLoader, _colliderTriggerModelUnloader;
    bool hasEntered = false;
    bool cutsceneUnloaded = true;
};
REGISTER_TYPE(_TestCutsceneLoader)
