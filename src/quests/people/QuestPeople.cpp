#include "base/village/crew/Crew.h"
#include "base/village/workers/NPCTask.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/update/CoroutineModel.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/EnemiesGroup.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/animation/Animator.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Time.h"

// The people and enemies in the stages of the story.
namespace Game::QuestSystem::Map::Extra
{

// Sends a new friend home on foot. They arrive even if the stage ends before that.
class NPCSendOnBase : public Component
{
public:
    void Send()
    {
        if (_npc)
            _npc->GetTransform().SetParent({}, KeepWorld::Yes);
        SetCrewMemberTraveling(true);
        Core::Model<Models::CoroutineModel>()->InitCoroutine(WaitForArrival());
    }
    void SetCrewMemberTraveling(bool isTraveling)
    {
        if (_npc)
            _npc->GetGameObject().SetActive(isTraveling);
        Core::Model<Models::CrewModel>()->SetMemberTraveling(_crewMemberId, isTraveling);
    }
    void Describe(Fields& fields) override
    {
        fields("_npc", _npc);
        fields("_crewMemberId", _crewMemberId);
        fields("_destionation", _destionation);
        fields("_arrivesUnseen", _arrivesUnseen);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Send", &NPCSendOnBase::Send);
        list("SetCrewMemberTraveling", &NPCSendOnBase::SetCrewMemberTraveling);
    }

private:
    static constexpr float coroutineUpdateTime = 2;
    static constexpr float destinationReachedDistance = 10;

    bool HasArrived() const
    {
        constexpr float near = 4, far = 70; // metres
        const Vector3 place = (_npc ? _npc->GetTransform() : *_destionation).Position();
        return glm::distance(place, _destionation->Position()) < destinationReachedDistance &&
               !(_arrivesUnseen && IsInSight(place, near, far));
    }
    Routine WaitForArrival()
    {
        do
            co_await Seconds(coroutineUpdateTime);
        while (_destionation && !HasArrived());
        if (_destionation)
            SetCrewMemberTraveling(false);
    }

    Ref<AI::Arborix::NPCContext> _npc; // none for a friend whose way nobody sees
    CrewMemberId _crewMemberId = CrewMemberId::None;
    Ref<Transform> _destionation;
    bool _arrivesUnseen = false; // the figure at home takes his place only while the player doesn't see it
};
REGISTER_TYPE(NPCSendOnBase)

// Reports that a group of enemies is dead, once each time its stage begins. The group is a runtime set, or else the
// enemies below this object when it is enabled.
class KillEnemiesTask : public Component
{
public:
    void KilledAll()
    {
        if (!std::exchange(eventRegistered, true))
            onKilledGroup();
    }
    void OnEnable() override
    {
        eventRegistered = false;
        _enemies = GetGameObject().GetComponentsInChildren<IHealth>();
        Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &KillEnemiesTask::OnUpdate);
    }
    void Describe(Fields& fields) override
    {
        fields("group", group);
        fields("onKilledGroup", onKilledGroup);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("KilledAll", &KillEnemiesTask::KilledAll);
    }

private:
    bool IsAnyLeft() const
    {
        if (group)
            return !group->Items.empty();
        return std::ranges::any_of(_enemies, [](const auto& enemy) { return enemy && !enemy->IsDead(); });
    }
    void OnUpdate()
    {
        if (!eventRegistered && !IsAnyLeft() && !IsSceneGoing(GetGameObject()))
            KilledAll();
    }

    Ref<Signalwork::EnemiesContextRuntimeSet> group;
    SceneEvent onKilledGroup;
    std::vector<Ref<IHealth>> _enemies;
    bool eventRegistered = false;
};
REGISTER_TYPE(KillEnemiesTask)

// Keeps a dead enemy in the world when its stage is over.
class QuestEnemyDeath : public Component
{
public:
    void Awake() override { health = GetGameObject().GetComponentInChildren<IHealth>(true); }
    void OnEnable() override { Listen(health->OnDeath, &QuestEnemyDeath::OnDeath); }

private:
    void OnDeath() { GetTransform().SetParent({}, KeepWorld::Yes); }

    Ref<IHealth> health;
};
REGISTER_TYPE(QuestEnemyDeath)

// Makes a waiting figure do something else from time to time: it fires the trigger of one of several animations, which
// are numbered from 0.
class RandomAnimation : public StateMachineBehaviour
{
public:
    void StartNextAnimationTransition(Animator&)
    {
        startTransitionTime = Time::Now();
        timeDelay = Application::Current().GetRandom().Range(delayMinTime, delayMaxTime);
        isWaitingTransition = true;
    }
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        StartNextAnimationTransition(animator);
    }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) override
    {
        if (!isWaitingTransition || Time::Now() - startTransitionTime < timeDelay)
            return;
        isWaitingTransition = false;
        const int move = Application::Current().GetRandom().Range(0, randomAnimationCount);
        animator.SetTrigger(triggerTransitionName + std::to_string(move));
    }
    void Describe(Fields& fields) override
    {
        fields("triggerTransitionName", triggerTransitionName);
        fields("randomAnimationCount", randomAnimationCount);
        fields("delayMinTime", delayMinTime);
        fields("delayMaxTime", delayMaxTime);
    }

private:
    std::string triggerTransitionName;
    int randomAnimationCount = 0;
    float delayMinTime = 0; // seconds
    float delayMaxTime = 0;
    double startTransitionTime = 0;
    float timeDelay = 0;
    bool isWaitingTransition = false;
};
REGISTER_TYPE(RandomAnimation)
} // namespace Game::QuestSystem::Map::Extra
