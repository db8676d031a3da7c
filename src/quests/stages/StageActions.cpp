#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/look/HitZoneManager.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/states/Targets.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/Label.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "vitals/health/PlayerHealthModel.h"

// Components with which a stage acts on the rest of the game, on a call or for as long as the stage lasts.
namespace Game::QuestSystem::Map::Extra
{
using namespace Models;

namespace
{
std::string LevelText(int level)
{
    return Core::Model<LocalizationModel>()->GetString(LocalizationKeyID::ShelterUpgradeMenu_Level) + " " +
           std::to_string(level);
}
} // namespace

class SideQuestActivator : public Component
{
public:
    void TryActivate()
    {
        if (Core::Model<SideQuestsModel>()->IsQuestStateNotActive(sideQuest))
            Core::Model<SideQuestsModel>()->ActivateQuest(sideQuest);
    }
    void Describe(Fields& fields) override { fields("sideQuest", sideQuest); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("TryActivate", &SideQuestActivator::TryActivate);
    }

private:
    Ref<Data::QuestData> sideQuest;
};
REGISTER_TYPE(SideQuestActivator)

class ChangeLocation : public Component
{
public:
    void Change() { Core::Model<PlayerScenesModel>()->TransitionToEnvironment(sceneID, destination); }
    void Describe(Fields& fields) override
    {
        fields("sceneID", sceneID);
        fields("destination", destination);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Change", &ChangeLocation::Change);
    }

private:
    EnvironmentSceneID sceneID = EnvironmentSceneID::None;
    Ref<Providers::EnvironmentTransition> destination;
};
REGISTER_TYPE(ChangeLocation)

// Offers the way home, except during the first lessons, which lead the player themselves. What was promised is offered
// only if the player hasn't gone on meanwhile.
class TeleportHomeMessageActivator : public Component
{
public:
    void Activate()
    {
        if (Core::Model<TeleporHomeModel>()->IsOwed())
            Core::Model<TeleporHomeModel>()->ShowPopup();
    }
    // If the game ends before the offer, the next start makes it.
    void Promise()
    {
        if (Core::Model<TutorialModel>()->IsComplete())
            Core::Model<TeleporHomeModel>()->SetOwed(true);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Activate", &TeleportHomeMessageActivator::Activate);
        list("Promise", &TeleportHomeMessageActivator::Promise);
    }
};
REGISTER_TYPE(TeleportHomeMessageActivator)

// When asked, waits until no enemy has been after the player for a while, and then calls its event. It gives up if the
// player finds no peace for a long time, or dies.
class PeaceAwaiter : public Component
{
public:
    void Await()
    {
        StopRoutine(std::exchange(_waiting, 0));
        _onAwait();
        _waiting = StartRoutine(Wait());
    }
    void Describe(Fields& fields) override
    {
        fields("onAwait", _onAwait);
        fields("onPeace", _onPeace);
        fields("calmTime", _calmTime);
        fields("patience", _patience);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Await", &PeaceAwaiter::Await);
    }

private:
    Routine Wait()
    {
        constexpr float step = 0.5f;
        float calm = 0;
        for (float waited = 0; waited < _patience && !Core::Model<PlayerHealthModel>()->IsDead(); waited += step)
        {
            calm = IsHunted() ? 0 : calm + step;
            if (calm > _calmTime)
            {
                _waiting = 0;
                _onPeace();
                co_return;
            }
            co_await Seconds(step);
        }
        _waiting = 0;
    }
    // Ignores enemies that are far away, as they may have been switched off while following the player.
    static bool IsHunted()
    {
        constexpr float far = 30; // metres
        const Vector3 place = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
        return std::ranges::any_of(
            HitZoneManager::AllSpectateObjects(),
            [&](const Ref<IHitReciver>& receiver)
            {
                const auto* const creature = dynamic_cast<const Component*>(receiver.Get());
                return creature && Math::Distance(receiver->GetPosition(), place) < far &&
                       IsAfterPlayer(creature->GetGameObject());
            });
    }
    static bool IsAfterPlayer(const GameObject& creature)
    {
        const auto health = creature.GetComponentInParent<IHealth>();
        if (!health || health->IsDead())
            return false;
        if (const auto context = creature.GetComponent<AI::Arborix::EnemyContext>())
            return context->AttackPlayer();
        const auto mind = creature.GetComponentInChildren<StateMachine::TargetDetection>();
        return mind && mind->Target() && mind->Target()->ID() == TargetID::Player;
    }

    SceneEvent _onAwait, _onPeace;
    float _calmTime = 3; // seconds
    float _patience = 120;
    RoutineId _waiting = 0;
};
REGISTER_TYPE(PeaceAwaiter)

// Asks the player to build the dock while it is enabled.
class DockConstruction : public Component
{
public:
    void OnEnable() override { Core::Model<ConstructionDockModel>()->SetNeedBuildDock(true); }
    void OnDisable() override
    {
        if (const auto dock = Core::Model<ConstructionDockModel>())
            dock->SetNeedBuildDock(false);
    }
};
REGISTER_TYPE(DockConstruction)

// Makes the upgrade of the ship start an attack.
class ShelterAttack : public Component
{
public:
    void OnEnable() override { Core::Model<ShelterAttackModeModel>()->SetAttackModeAvaliable(true); }
    void OnDisable() override
    {
        if (!Application::Current().IsQuitting())
            Core::Model<ShelterAttackModeModel>()->SetAttackModeAvaliable(false);
    }
};
REGISTER_TYPE(ShelterAttack)

// The bridge to the ship, which is hidden during an attack.
class ShipBridge : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeActiveChanged, &ShipBridge::UpdateView);
        UpdateView();
    }
    void Describe(Fields& fields) override { fields("_bridge", _bridge); }

private:
    void UpdateView() { _bridge->SetActive(!Core::Model<ShelterAttackModeModel>()->AttackModeActive()); }

    Ref<GameObject> _bridge;
};
REGISTER_TYPE(ShipBridge)

// Shows the ship's level, counted from 1. Without a ship it shows 0.
class ShipLevelText : public Component
{
public:
    void Start() override
    {
        const auto shelters = Core::Model<SheltersModel>();
        const bool hasShip = shelters->ShelterActive() != ShelterModelID::None;
        shelterLevelText->SetText(LevelText(hasShip ? shelters->ShelterModel()->Level() + 1 : 0));
    }
    void Describe(Fields& fields) override { fields("shelterLevelText", shelterLevelText); }

private:
    Ref<Label> shelterLevelText;
};
REGISTER_TYPE(ShipLevelText)

class TownhallLevelText : public Component
{
public:
    void OnEnable() override
    {
        const auto hall = Core::Model<VillageBuildingModel>()->Townhall();
        townhallLevelText->SetText(LevelText(hall ? hall->Level() : 0));
    }
    void Describe(Fields& fields) override { fields("townhallLevelText", townhallLevelText); }

private:
    Ref<Label> townhallLevelText;
};
REGISTER_TYPE(TownhallLevelText)
} // namespace Game::QuestSystem::Map::Extra
