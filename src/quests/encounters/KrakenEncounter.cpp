#include "control/cameras/CameraShake.h"
#include "control/combat/IDamageable.h"
#include "core/EditorGameSettings.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/AnimalsModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/kraken/KrakenParts.h"
#include "creatures/spawning/Initable.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/Target.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"
#include "persistence/StorageModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/ZoneModel.h"
#include "world/interactables/RequiredItemsObject.h"

// The kraken's appearance in the world, and the player's means against it.
namespace Game::QuestSystem::Map::Extra::Kraken
{
using AI::Behaviours::Kraken::KrakenConfig;
using AI::Behaviours::Kraken::RunAwayProvider;
using Models::FirstKrakenModel;

namespace
{
Ref<FirstKrakenModel> Model()
{
    return Core::Model<FirstKrakenModel>();
}
} // namespace

// Wakes the kraken while it is enabled. Giving up resets the encounter; just leaving the island or the game doesn't.
class KrakenActivation : public Component
{
public:
    void OnEnable() override
    {
        const Ref<FirstKrakenModel> model = Model();
        if (config)
            model->SetConfig(config);
        const bool isToBeWoken = !model->Active() || EditorGameSettings::Instance()->ResetKrakenOnStart();
        if (doNotWaitForCutsceneActivation && isToBeWoken)
            model->SetKrakenActive();
    }
    void OnDisable() override
    {
        if (IsSceneGoing(GetGameObject()))
            return;
        Model()->ResetData();
        Core::Model<Models::CutsceneKrakenModel>()->SetShown(false);
    }
    void Describe(Fields& fields) override
    {
        fields("doNotWaitForCutsceneActivation", doNotWaitForCutsceneActivation);
        fields("config", config);
    }

private:
    bool doNotWaitForCutsceneActivation = false;
    Ref<KrakenConfig> config; // may be none
};
REGISTER_TYPE(KrakenActivation)

// Makes the woken kraken rise at one of several places.
class KrakenSpawnManager : public Component
{
public:
    void OnEnable() override
    {
        if (Model()->Active())
            MainLogic();
        else
            Listen(Model()->OnKrakenActivate, &KrakenSpawnManager::MainLogic);
    }
    void OnDisable() override
    {
        if (std::exchange(_krakenIsSpawned, false))
        {
            Core::Model<Models::QuestNotificationsModel>()->RemoveTargetEnemyHealth();
            if (const auto kraken = GetGameObject().GetComponentInChildren<Initable>(true))
                Destroy(kraken->GetGameObject());
        }
        for (const Ref<Component>& point : _krakenSpawnPoints)
            point->SetEnabled(false);
    }
    void Describe(Fields& fields) override { fields("_krakenSpawnPoints", _krakenSpawnPoints); }

private:
    void MainLogic()
    {
        StopListening();
        if (!_krakenIsSpawned)
            StartRoutine(SpawnAfterFrame());
    }
    Routine SpawnAfterFrame()
    {
        co_await NextFrame();
        Application::Current().GetRandom().Element(_krakenSpawnPoints)->SetEnabled(true);
        const auto kraken = GetGameObject().GetComponentInChildren<Initable>(true);
        if (!kraken)
            co_return;
        _krakenIsSpawned = true;
        Core::Model<Models::QuestNotificationsModel>()->SetTargetEnemyHealth(
            kraken->GetGameObject().GetComponentInChildren<IHealth>(true));
        Model()->SetKrakenSpawned();
    }

    std::vector<Ref<Component>> _krakenSpawnPoints; // AnimalPointSpawners, disabled
    bool _krakenIsSpawned = false;
};
REGISTER_TYPE(KrakenSpawnManager)

// A cannon that always hits the kraken. It takes powder for each shot, and only while there is a kraken.
class KrakenCannonBehaviour : public Component
{
public:
    void Update() override
    {
        const auto powder = GetComponent<RequiredItemsObject>();
        if (powder && powder->CanUse() != Model()->Active())
            powder->SetItemsPlaced(!Model()->Active());
    }
    void Activate()
    {
        DamageKraken();
        ShakeCameraEffect();
    }
    void DamageKraken()
    {
        // The damage receiver is on the same object as the health.
        const auto health = krakenSpawnManager->GetGameObject().GetComponentInChildren<IHealth>(true);
        const auto* const component = dynamic_cast<Component*>(health.Get());
        const auto receiver = component ? component->GetComponent<IDamageable>() : nullptr;
        if (!receiver)
            return;
        auto attacker = GetComponent<Target>();
        if (!attacker)
            attacker = &GetGameObject().AddComponent<Target>();
        attacker->SetEnabled(true);
        receiver->Damage(static_cast<float>(damage), GetGameObject());
    }
    void ShakeCameraEffect() { cameraShakeSettings.Shake(cameraShakeScale); }
    void Describe(Fields& fields) override
    {
        fields("damage", damage);
        fields("krakenSpawnManager", krakenSpawnManager);
        fields("cameraShakeScale", cameraShakeScale);
        fields("cameraShakeSettings", cameraShakeSettings);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Activate", &KrakenCannonBehaviour::Activate);
    }

private:
    int damage = 100;
    Ref<KrakenSpawnManager> krakenSpawnManager;
    float cameraShakeScale = 5;
    Sundrift::GenericShake cameraShakeSettings;
};
REGISTER_TYPE_AS("KrakenСannonBehaviour", KrakenCannonBehaviour) // its data are written with a Cyrillic С

// The coast where the kraken lives: the kraken wakes when the player comes, and sinks when the player leaves.
class KrakenCoast : public Component
{
public:
    void PlayerEnter()
    {
        if (IsKilled() || _encounter->IsActiveSelf())
            return;
        Core::Model<Models::ZoneModel>()->PlayerEnterZone(_zoneName);
        if (_sinking) // remove it first, so that there is only one kraken
            Destroy(*_sinking);
        _encounter->SetActive(true);
    }
    void PlayerLeave()
    {
        if (IsKilled())
            return;
        if (const auto kraken = _encounter->GetComponentInChildren<RunAwayProvider>())
            StartRoutine(LetSink(kraken));
        _encounter->SetActive(false);
    }
    void OnEnable() override
    {
        Core::Storage::LoadRecord(Model()->FirstKrakenData()); // the kraken's controller may not have loaded it yet
        if (IsKilled())
            _onKilled();
        else
            Listen(Model()->OnKrakenWasKilled, &KrakenCoast::OnKrakenWasKilled);
    }
    void Describe(Fields& fields) override
    {
        fields("_encounter", _encounter);
        fields("_onKilled", _onKilled);
        fields("_zoneName", _zoneName);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("PlayerEnter", &KrakenCoast::PlayerEnter);
        list("PlayerLeave", &KrakenCoast::PlayerLeave);
    }

private:
    // Takes the kraken out of the encounter first, or it would vanish with it. It can't be hit while it sinks.
    Routine LetSink(Ref<RunAwayProvider> kraken)
    {
        _sinking = kraken->GetGameObject();
        _sinking->GetTransform().SetParent({}, KeepWorld::Yes);
        for (const Ref<Collider>& collider : _sinking->GetComponentsInChildren<Collider>(true))
            collider->SetEnabled(false);
        kraken->RunAway();
        while (_sinking && _sinking->IsActiveSelf())
            co_await NextFrame();
        if (_sinking)
            Destroy(*_sinking);
    }
    static bool IsKilled() { return Model()->WasInited() && !Model()->Active(); }
    void OnKrakenWasKilled()
    {
        const auto texts = Core::Model<Models::LocalizationModel>();
        Core::Model<Models::SpesialMessagesModel>()->RecivedItem(Share<RecivedItemMessageData>(
            "flag", texts->GetString(LocalizationKeyID::Message_KrakenDefeated),
            texts->GetString(LocalizationKeyID::Message_KrakenTreasure)));
        _onKilled();
    }

    Ref<GameObject> _encounter; // inactive at first
    Ref<GameObject> _sinking;   // the kraken that the player ran away from
    SceneEvent _onKilled;       // also called for a kraken that was killed earlier
    std::string _zoneName;
};
REGISTER_TYPE(KrakenCoast)
} // namespace Game::QuestSystem::Map::Extra::Kraken
