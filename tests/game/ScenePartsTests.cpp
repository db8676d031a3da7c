/*
 * Builds small objects from JSON in the form of a scene file, sets them off and checks what
 * changes in the scene, the player or the models. Many tests look at objects named A and B that a
 * component switches on or off, so that a short text tells the outcome. AddObjects returns the
 * objects in the order of the JSON's outer list, and the tests reach them by that index. Some
 * effects need a frame or some time; where a check follows without one, the effect has to come
 * within the call.
 */
#include "base/building/BuildingModeModel.h"
#include "base/shelter/ShelterAttackModeModel.h"
#include "control/buttons/ActionButtons.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "core/pools/PoolManager.h"
#include "core/state_machine/State.h"
#include "creatures/states/Targets.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/LootObject.h"
#include "services/community/LeaderboardView.h"
#include "services/purchases/CoinPurchasers.h"
#include "tutorial/lessons/ConstructionLessonViews.h"
#include "ui/popups/PopupViews.h"
#include "ui/quality/QualityModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/entity/EntityVitals.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/status/StatBarViews.h"
#include "world/activators/Activatable.h"
#include "world/environment/ChunkLoaders.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/StuffPickup.h"
#include "world/objects/WorldObjectModel.h"
#include "world/time/GameTimeModel.h"

// The small components from which designers build scenes, each used as in a scene file.
using namespace Game;
using namespace Game::Models;

namespace
{
// The helpers find objects by their names alone. A test that uses them has to name its objects Do,
// A and B, and leave none of an earlier case behind.
class SceneParts : public ControlTest
{
protected:
    // Triggers the object "Do", whether that is an effect or something to use or to hit.
    static void Do()
    {
        const Ref<GameObject> object = SceneManager::Current().FindByName("Do");
        ASSERT_TRUE(object);
        // The first kind that is found is taken, so an object with several of them is set off in
        // one way only. A thing to use is asked first whether it can be used, and left alone if
        // not.
        if (const auto activatable = object->GetComponent<Activatable>())
            activatable->OnActivate();
        else if (const auto effect = object->GetComponent<Core::StateMachine::EffectBase>())
            effect->Apply();
        else if (const auto target = object->GetComponent<IDamageable>())
            target->Damage(1, {});
        else if (const auto thing = object->GetComponent<ItemsRelatedInteractableBase>(); thing->CanUse())
            thing->Use();
    }
    // Gives "AB", "A", "B" or nothing. FindByName passes over objects that are switched off, so
    // hidden and destroyed ones look the same here.
    static std::string Seen() // of the objects A and B
    {
        std::string seen;
        for (const char* const name : {"A", "B"})
            seen += SceneManager::Current().FindByName(name) ? name : "";
        return seen;
    }
    static bool IsThere(const char* name) { return static_cast<bool>(SceneManager::Current().FindByName(name)); }
};
} // namespace

TEST_F(SceneParts, EachChangesWhatItIsBoundTo)
{
    // In the first case Do calls the Lever, whose own component then hides A: B is left, and a
    // second time changes nothing. The effect on visibility turns the state round each time, so it
    // gives B and then AB. In the last two cases the change comes from Start, and Do is there
    // because the loop below needs something to set off.
    const struct
    {
        const char* what;
        std::string objects;
        const char *once, *twice; // what is seen after the first and the second time
    } cases[] = {
        {"an activator sets off others",
         R"({"name": "Do", "ActivatorsActivatable": {"activators": ["Lever"]}},
            {"name": "Lever", "components": [{"type": "GameObjectActivatable", "_activatableObjects": ["A"]},
             {"type": "ObjectsActivator", "_data": {"_uuid": "11112222333344445555666677778888"}, "_activatables": ["Lever"]}]})",
         "B", "B"},
        {"a rod works once",
         R"({"name": "Do", "InteractableRod": {"_onUsed": [{"object": "A", "method": "SetActive", "value": false}]}})",
         "B", "B"},
        {"a part of a rod uses it when it is hit",
         R"({"name": "Do", "ItemsRelatedInteractableWrapper": {"itemsRelatedInteractable": "Rod", "_useByHit": true}},
            {"name": "Rod", "InteractableRod": {"_onUsed": [{"object": "B", "method": "SetActive", "value": false}]}})",
         "A", "A"},
        {"what was seen is hidden, and the other way round",
         R"({"name": "Do", "ChangeVisibleObjectsEffect": {"_objects": ["A"]}})", "B", "AB"},
        {"a root goes a while later",
         R"({"name": "Do", "DestroyRootAfterDelayEffect": {"_duration": 0.1, "_root": "B"}})", "A", "A"},
        {"a quest's trigger is fired by an event",
         R"({"name": "Do", "DamageActivator": {"_onDamaged": [{"object": "Gift", "component": "ReciveItem", "method": "Recive"}]}},
            {"name": "Gift", "ReciveItem": {"itemName": "Wood",
             "onRewardRecived": [{"object": "A", "method": "SetActive", "value": false}]}})",
         "B", "B"},
        {"nothing is wanted any more",
         R"({"name": "Do", "DamageActivator": {"_onDamaged": [{"object": "Group", "component": "RequireItemsGroup", "method": "CheckCondition"}]}},
            {"name": "Group", "RequireItemsGroup": {"onAllItemsPlaced": [{"object": "B", "method": "SetActive", "value": false}]}})",
         "A", "A"},
        {"something begins with its scene",
         R"({"name": "Do", "TeleportPlayerToInitPoint": {}},
            {"name": "Start", "Starter": {"onEnableEvent": [{"object": "B", "method": "SetActive", "value": false}]}})",
         "A", "A"},
        {"something begins a while after its scene",
         R"({"name": "Do", "TeleportPlayerToInitPoint": {}},
            {"name": "Start", "DelayedStarter": {"delay": 0.1, "onStart": [{"object": "A", "method": "SetActive", "value": false}]}})",
         "B", "B"},
    };
    for (const auto& test : cases)
    {
        SCOPED_TRACE(test.what);
        auto objects = AddObjects("[" + test.objects + R"(, {"name": "A"}, {"name": "B"}])");
        application.RunFrame();
        Do();
        // Longer than the delays of 0.1 seconds in the cases.
        application.Run(0.3);
        EXPECT_EQ(Seen(), test.once);
        Do();
        application.Run(0.3);
        EXPECT_EQ(Seen(), test.twice);
        // All cases use the same names, so what is left of one would be found by the next. An
        // object that has destroyed itself meanwhile, like the root B, leaves an empty reference.
        for (const Ref<GameObject>& object : objects)
            if (object)
                DestroyNow(object);
    }
    // The Wood comes from the Gift in the case of the quest's trigger, which gives the item as
    // well as firing its event.
    EXPECT_TRUE(Find<InventoryOperationsModel>()->PlayerHasItem("Wood"));
}

TEST_F(SceneParts, EffectsOfStatesSwitchComponentsAndPayCoins)
{
    const auto a = AddObjects(R"([
        {"name": "Do", "SetActivationBehaviorEffect": {"_behaviours": [{"object": "A", "component": "BoxCollider"}]}},
        {"name": "Turn", "ChangeActivationBehaviorEffect": {"_behaviours": [{"object": "A", "component": "BoxCollider"}]}},
        {"name": "Pay", "PurchaseEffect": {"_purchaseID": "CoinOne"}},
        {"name": "A", "BoxCollider": {}}])");
    // The indices follow the list above: 0 is Do, 1 Turn, 2 Pay and 3 A with the collider.
    const auto apply = [&](std::size_t i) { a[i]->GetComponent<Core::StateMachine::EffectBase>()->Apply(); };
    const auto box = a[3]->GetComponent<BoxCollider>();
    // The Set effect has no value in its JSON and switches the collider off. The Change effect
    // turns the state round, so it is applied twice to see both ways.
    Do();
    EXPECT_FALSE(box->IsEnabled());
    apply(1);
    EXPECT_TRUE(box->IsEnabled());
    apply(1);
    EXPECT_FALSE(box->IsEnabled());
    const int coins = Find<CoinsModel>()->Coins();
    apply(2);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 1);
    for (const auto& gift : AddObjects(R"([{"name": "Zombie", "ZombieDiedGold": {"_coinsAdd": 3}},
            {"name": "Chicken", "ChickenDiedGold": {"_coinsAdd": 2}}])"))
        gift->GetComponent<Purchases::CoinGift>()->Purchase({});
    // One coin of the purchase and the gifts of 3 and 2 make 6 more than at the beginning.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 6);
}

TEST_F(SceneParts, WalkingIntoAZoneSetsItOffAndHurts)
{
    // The zone has three listeners with different traces: the TriggerActivator hides A by way of
    // the Lever, the ColliderTriggerListener hides C, and the DamageArea takes health. B is bound
    // to nothing and has to stay.
    AddObjects(R"([
        {"name": "Zone", "layer": "Ignore Raycast", "position": [0, 1, 0], "components": [
            {"type": "BoxCollider", "isTrigger": true, "size": [2, 2, 2]}, {"type": "ColliderTriggerModel"},
            {"type": "DamageArea", "m_DamagePerSecond": 20},
            {"type": "TriggerActivator", "_activateCollider": ".", "_activatingTargetId": "Player", "_activator": "Lever"},
            {"type": "ColliderTriggerListener", "colliders": ["."], "onEnter": [{"object": "C", "method": "SetActive", "value": false}]}]},
        {"name": "C"}, {"name": "Lever", "components": [{"type": "GameObjectActivatable", "_activatableObjects": ["A"]},
            {"type": "ObjectsActivator", "_data": {"_uuid": "21112222333344445555666677778888"}, "_activatables": ["Lever"]}]},
        {"name": "A"}, {"name": "B"}])");
    const float health = player->Health.Value();
    application.Run(0.5);
    EXPECT_EQ(Seen(), "B");
    EXPECT_FALSE(IsThere("C"));
    EXPECT_EQ(player->Health.Value(), health); // it isn't hot yet
    // Active is a switch of the damage area itself, apart from its object being active. Until here
    // the player stood in the zone unharmed.
    SceneManager::Current().FindObjectOfType<Sundrift::DamageArea>()->Active = true;
    application.Run(1);
    // 20 points a second for one second. The tolerance of 2 leaves room for how the damage is
    // spread over the frames.
    EXPECT_NEAR(player->Health.Value(), health - 20, 2);
}

TEST_F(SceneParts, EmptyContainersAndTakenItemsAreGone)
{
    const auto added = AddObjects(R"([
        {"name": "A", "components": [
            {"type": "LootObject", "_data": {"_uuid": "31112222333344445555666677778888"}, "_cellsSettings": [
                {"_generatorType": "ConcreteItem", "_itemName": "Wood"}]},
            {"type": "DestroyOnEmpty", "_lootObject": "."},
            {"type": "DisableLootContainerWhenEmpty", "_lootObject": ".", "_lootContainerObject": "B"}]},
        {"name": "B"}, {"name": "Shell", "StuffPickup": {"_root": "."}}])");
    const auto chest = added[0]->GetComponent<LootObject>();
    // Opening and closing alone must not remove anything as long as the Wood is inside.
    chest->Open();
    chest->Close();
    application.RunFrame();
    EXPECT_EQ(Seen(), "AB");
    chest->Open();
    // Emptied while it is open, and then closed. This time A goes by DestroyOnEmpty, and B is
    // switched off by the other component.
    chest->ItemsContainer().RemoveAllItems();
    chest->Close();
    application.RunFrame();
    EXPECT_EQ(Seen(), "");
    added[2]->GetComponent<StuffPickup>()->PickUp();
    application.RunFrame();
    EXPECT_FALSE(IsThere("Shell"));
}

TEST_F(SceneParts, ADeadCreatureLeavesItsItems)
{
    const auto creature =
        AddObjects(R"([{"name": "Crab", "position": [5, 0, 5], "components": [{"type": "EntityEventHandler"},
        {"type": "DropLootOnDeath", "_cellsSettings": [{"_generatorType": "ConcreteItem", "_itemName": "Wood"}]}]}])")
            .front();
    // Counts the world objects in the scene, which is the form that dropped items take.
    const auto count = [] { return SceneManager::Current().FindObjectsOfType<WorldObjectModel>().size(); };
    application.RunFrame();
    // The comparison is with the number just before the death, so objects that were there already
    // don't matter.
    const std::size_t before = count();
    // The death is sent directly through the creature's event handler, so the Crab needs neither
    // health nor an attacker.
    creature->GetComponent<Sundrift::EntityEventHandler>()->Death.Send();
    application.RunFrame();
    EXPECT_EQ(count(), before + 1);
}

TEST_F(SceneParts, ASpawnerPutsItsObjectIntoTheScene)
{
    AddObjects(R"([{"name": "Camp", "position": [5, 0, 5], "WorldObjectSpawner": {
        "_id": "41112222333344445555666677778888", "_worldObjectID": "CampFire"}}])");
    application.Run(0.1);
    const auto models = SceneManager::Current().FindObjectsOfType<WorldObjectModel>();
    // An assertion that ends the test, because the next line reads the first element.
    ASSERT_EQ(models.size(), 1u);
    EXPECT_EQ(models[0]->GetTransform().Position(), Vector3(5, 0, 5));
}

TEST_F(SceneParts, AShipDrawsItsBridgeInAndTellsItsLevel)
{
    const auto added = AddObjects(R"([
        {"name": "Ship", "ShipBridge": {"_bridge": "A"}}, {"name": "A"},
        {"name": "Canvas", "RectTransform": {}, "Canvas": {}, "children": [
            {"name": "Text", "RectTransform": {}, "Label": {}, "ShipLevelText": {"shelterLevelText": "."}},
            {"name": "Hall", "RectTransform": {}, "Label": {}, "TownhallLevelText": {"townhallLevelText": "."}}]}])");
    application.RunFrame();
    EXPECT_EQ(Seen(), "A");
    // No frame runs between the change of the mode and the check, so the bridge has to answer to
    // the model's event itself.
    Find<ShelterAttackModeModel>()->SetAttackModeActive(true);
    EXPECT_EQ(Seen(), "");
    Find<ShelterAttackModeModel>()->SetAttackModeActive(false);
    EXPECT_EQ(Seen(), "A");
    // Index 2 is the Canvas with both texts. In a new game both levels are 0, and the words before
    // the number are left open.
    for (const auto& label : added[2]->GetComponentsInChildren<Label>())
        EXPECT_TRUE(label->GetText().ends_with(" 0")) << label->GetText();
}

TEST_F(SceneParts, APlaceCanTakeThePlayerIn)
{
    AddObjects(R"([{"name": "Beach", "position": [20, 0, 30], "PlayerSpawnPoint": {}},
        {"name": "Find", "position": [1, 5, 1], "QuestItemObjectAnimation": {"_animator": {"AnimationTargetGO": "."}}}])");
    // The Find animates itself, since its target is ".". Its rotation starts as the identity, so
    // any other one afterwards means that it has been turned.
    const auto find = SceneManager::Current().FindByName("Find");
    application.Run(0.5);
    // A small distance is allowed, because the player goes on moving by the game's rules after he
    // has been put there.
    EXPECT_LT(glm::distance(Place(), Vector3(20, 0, 30)), 0.2f);
    EXPECT_NE(find->GetTransform().Rotation(), glm::identity<Quaternion>()); // it turns
}

TEST_F(SceneParts, SignsTurnToTheEyeAndTheirPatternFlows)
{
    const auto sign =
        AddObjects(R"([{"name": "Sign", "MeshRenderer": {}, "BillBoard": {}, "AnimatedUVs": {}, "CircleGlow": {}}])")
            .front();
    application.Run(0.5);
    // The product of two directions of length 1 is 1 when they are the same. The sign takes over
    // the direction in which the camera looks; it isn't turned to the point where the camera
    // stands.
    EXPECT_NEAR(glm::dot(sign->GetTransform().Forward(), Camera::Main()->GetTransform().Forward()), 1, 0.01f);
}

TEST_F(SceneParts, ViewsThatNothingShowsCanBeShown)
{
    // Each view is opened, given a frame and hidden before the next one, so they don't lie over
    // one another.
    for (const ViewConfigID id :
         {ViewConfigID::HouseAttackedInfo, ViewConfigID::DeathFader, ViewConfigID::CraftInteract})
    {
        const auto view = Views::ViewsSystem::Instance()->Show(id);
        EXPECT_TRUE(view) << NameOf(id);
        application.RunFrame();
        if (view)
            Views::ViewsSystem::Instance()->Hide(view);
    }
    // A view can come up and still have logged an error, so the log is checked too. If it fails,
    // the last line of the log is shown.
    EXPECT_EQ(log.Count(LogLevel::Error), 0) << log.Lines().back().text;
}

TEST_F(SceneParts, MoreOfThePlaceIsLoadedWhereItIsWanted)
{
    // Stands in for the loaders of the place: it counts how often it is told to load anew.
    struct Loader : Object
    {
        int count = 0;
        void Reload() { ++count; }
    } loader;
    Find<ChunksLoadersModel>()->OnChunkLoadersConfigChanged.Add(&loader, &Loader::Reload);
    AddObjects(
        R"([{"name": "Do", "SetChunkLoaderConfigActivatable": {"_configProvider": "ChunkLoadersConfigProvider"}}])");
    Do();
    // Exactly one, without a frame between: the activation has to raise the event itself and must
    // not repeat it.
    EXPECT_EQ(loader.count, 1);
}

TEST_F(SceneParts, APooledThingGoesBackByItself)
{
    // Takes the part of the pool, which learns from the Released event that an object has come
    // back.
    struct Pool : Object
    {
        int released = 0;
        void Take(Ref<Sundrift::PooledObject>) { ++released; }
    } pool;
    const auto shell =
        AddObjects(R"([{"name": "Shell", "active": false, "PooledObject": {"m_ReleaseTimer": 0.5}}])").front();
    const auto pooled = shell->GetComponent<Sundrift::PooledObject>();
    pooled->Released.AddListener(&pool, &Pool::Take);
    // The shell begins inactive, as it would lie in a pool. OnUse has to switch it on and put it
    // in its place at once.
    pooled->OnUse({1, 2, 3}, glm::identity<Quaternion>(), {});
    EXPECT_TRUE(shell->IsActiveSelf());
    EXPECT_EQ(shell->GetTransform().Position(), Vector3(1, 2, 3));
    // More than the 0.5 seconds of the release timer. By then the shell must have switched itself
    // off and reported that once.
    application.Run(0.7);
    EXPECT_FALSE(shell->IsActiveSelf());
    EXPECT_EQ(pool.released, 1);
}

TEST_F(SceneParts, BuildingsLoseHealthToo)
{
    // Both kinds of vitals are reached through the same event handler, so one loop serves the wall
    // and the piece.
    for (const auto& wall :
         AddObjects(R"([{"name": "Wall", "components": [{"type": "EntityEventHandler"}, {"type": "ContructionVitals"}]},
            {"name": "Piece", "components": [{"type": "EntityEventHandler"}, {"type": "PieceVitals"}]}])"))
    {
        application.RunFrame();
        const auto hub = wall->GetComponent<Sundrift::EntityEventHandler>();
        const float health = hub->Health.Value();
        // Try asks for a change and tells whether it was accepted. Of the 10 points asked for, 9
        // are lost.
        EXPECT_TRUE(hub->ChangeHealth.Try(-10));
        EXPECT_EQ(hub->Health.Value(), health - 9); // it resists a tenth
    }
}

TEST_F(SceneParts, APlaceHasALightOfItsOwnAndItsTriggersAreUnseen)
{
    const auto mark = AddObjects(R"([
        {"name": "Mark", "MeshRenderer": {}, "ShowTrigger": {"meshRenderer": "."}},
        {"name": "Light", "SimpleLightModel": {"_terrainAdditionColor": "#ff0000"}},
        {"name": "Sky", "SkyBoxCubemapExtendedControl": {"active": true, "fogFill": 0.7}}])")
                          .front();
    // "#ff0000" names no alpha, and the colour arrives with an alpha of 1.
    EXPECT_EQ(
        Drawing::Current().globalValues.GetColor("Terrain_ColorAddition"), Color(1, 0, 0, 1)); // until the sun moves
    application.RunFrame();
    // The mark's mesh shows where a trigger is. In play its renderer has to be off, while the
    // object stays.
    EXPECT_FALSE(mark->GetComponent<Renderer>()->IsEnabled());
    const auto sky = Drawing::Current().surroundings.skybox;
    // The test has to end here if there is no sky, as the next line reads its values.
    ASSERT_TRUE(sky);
    // The fogFill of the component has to arrive in the material of the sky, where it is called
    // _FogFill.
    EXPECT_NEAR(sky->values.GetFloat("_FogFill"), 0.7f, 0.001f);
}

TEST_F(SceneParts, ADeadCreatureLosesItsVisualsAndOutlastsItsStage)
{
    // The Ghost is a child of the Stage, and A stands for the visuals outside of it that its death
    // switches off.
    const auto stage = AddObjects(R"([{"name": "Stage", "children": [{"name": "Ghost", "components": [
        {"type": "EnemyHealthModel", "_healthMax": 50}, {"type": "QuestEnemyDeath"},
        {"type": "DeathVisuals", "_health": ".", "deactivateOnDeathObjects": ["A"]}]}]}, {"name": "A"}])")
                           .front();
    application.RunFrame();
    EXPECT_EQ(Seen(), "A");
    const auto ghost = stage->GetComponentInChildren<IHealth>();
    // Far more than the 50 points it has, so the Ghost dies whatever it may resist.
    ghost->AdjustHealth(-1000);
    application.RunFrame();
    EXPECT_EQ(Seen(), "");
    // Destroying an object takes its children along. The Ghost is still there afterwards, so it
    // has left the Stage when it died.
    DestroyNow(stage);
    EXPECT_TRUE(IsThere("Ghost"));
}

TEST_F(SceneParts, AStageCanOfferTheWayHome)
{
    // Takes the part of the view that would show the message, and counts how often it is asked to.
    struct Popup : Object
    {
        int count = 0;
        void Show() { ++count; }
    } popup;
    Find<TeleporHomeModel>()->OnShowPopup.Add(&popup, &Popup::Show);
    const auto objects = AddObjects(R"([{"name": "Home", "TeleportHomeMessageActivator": {}}])");
    // Activate is called by name, as an event in a scene file would do it.
    const BoundCall offer{.object = objects[0], .component = "TeleportHomeMessageActivator", .method = "Activate"};
    offer();
    EXPECT_EQ(popup.count, 1);
}

TEST_F(SceneParts, TimedBehavioursOfCreaturesEndByThemselves)
{
    // Counts the ends. A new one is made for each type, so each count begins at 0.
    struct Listener : Object
    {
        int ended = 0;
        void OnEnd(Ref<Core::StateMachine::BehaviourBase>) { ++ended; }
    };
    // The names are put into the JSON below, where they have to match registered types, odd
    // spellings included.
    for (const std::string type :
         {"Boar::AggrSound", "Boar::AttackSound", "Boar::OnHit", "Skeleton::OnHit", "Boar::IdleBreathe",
          "Boar::IdleLookAround", "Skeleton::Death", "SetTriggerToAnimatorBear", "SetTriggerToAnimatorZombie",
          "PlayAudioBehaviuor"})
    {
        SCOPED_TRACE(type);
        const auto creature =
            AddObjects(
                R"([{"name": "Creature", "RandomizeBehaviour": {"_behaviours": ["./Deed"]}, "Animator": {},
            "children": [{"name": "Deed", "components": [{"type": ")" +
                type + R"(", "_animator": "/"}]}]}])")
                .front();
        Listener listener;
        // This is the RandomizeBehaviour on the Creature, not the Deed. With one behaviour to
        // choose from its choice is certain, and it has to begin the Deed, refresh it and pass its
        // end on.
        const auto behaviour = creature->GetComponent<Core::StateMachine::BehaviourBase>();
        behaviour->OnEnd.Add(&listener, &Listener::OnEnd);
        behaviour->Begin();
        // The frames are limited to 300, so that a behaviour that doesn't end by itself fails the
        // test instead of holding it up. Refresh is called by hand because no state machine runs
        // the behaviour here.
        for (int frame = 0; frame < 300 && listener.ended == 0; ++frame)
        {
            application.RunFrame();
            behaviour->Refresh();
        }
        // The comparison gives 1 for a type that should have ended exactly once, and 0 for the one
        // that should still be going on.
        EXPECT_EQ(listener.ended, type != "PlayAudioBehaviuor"); // this one waits to be interrupted
        DestroyNow(creature);
    }
}

TEST_F(SceneParts, ATargetTurnsToItsAttackerAndShowsTheDamage)
{
    const auto added = AddObjects(R"([{"name": "Canvas", "RectTransform": {}, "Canvas": {}, "children": [
            {"name": "Text", "RectTransform": {}, "Label": {}, "DebugDamageDisplay": {"textField": "."}}]},
        {"name": "Dummy", "position": [0, 0, 9], "DebugDamageReciver": {"debugDamageDisplay": "Canvas/Text", "rootObject": "."}}])");
    application.RunFrame();
    const auto label = added[0]->GetComponentInChildren<Label>();
    EXPECT_EQ(label->GetText(), "Hit me");
    // The player is passed as the attacker: the Dummy needs to know whom to turn to. The text has
    // to change within the call.
    added[1]->GetComponent<IDamageable>()->Damage(12, player->GetGameObject());
    EXPECT_EQ(label->GetText(), "12");
    // The Dummy stands at z = 9 with the player nearer to the origin, so facing him means looking
    // along negative z.
    EXPECT_LT(added[1]->GetTransform().Forward().z, -0.9f);
}

TEST_F(SceneParts, APlaceHasADayAndGrassOfItsOwn)
{
    // Made before the objects are added, so that the Terrain finds it by name. The reference is
    // kept because the grass colour is written into this data and not into the component.
    auto& lawn = Assets::Current().FindOrMake<TerrainData>("lawn");
    // The director doesn't play by itself, so whatever time it shows was set by the light model.
    const auto day = AddObjects(R"([{"name": "Day", "ZuzadosLightModel": {"playableDirector": "."},
            "TimelineDirector": {"timeline": "ShipGrows/Flight", "playsOnEnable": false}},
        {"name": "Lawn", "Terrain": {"data": "lawn"}, "TerrainControl": {"terrain": ".", "wavingGrassTint": "#00ff00"}}])")
                         [0]
                             ->GetComponent<TimelineDirector>();
    application.Run(0.5);
    const float share = Find<GameTimeModel>()->EnviroShareOfDay();
    // A share of 0 would agree with a director that nobody has moved, and the next check would
    // prove nothing.
    EXPECT_GT(share, 0);
    // Both are parts of a whole: at a quarter of the day the timeline has to stand at a quarter of
    // its length.
    EXPECT_NEAR(day->GetTime() / day->Duration(), share, 0.01);
    EXPECT_EQ(lawn.wavingGrassTint, Color(0, 1, 0, 1));
}

TEST_F(SceneParts, AnimationsFollowRunningAndInjuries)
{
    std::string error;
    // One controller serves both figures: Run is for the camera, Get Hit and the layer Hurt are
    // for the ape. Hurt begins with a weight of 0, so the weight found later comes from the
    // injury.
    ASSERT_TRUE(Json::Read(
        R"({"parameters": [{"name": "Run", "kind": "Bool"}, {"name": "Get Hit", "kind": "Trigger"}],
            "layers": [{"name": "Base", "states": [{"name": "Idle"}]}, {"name": "Hurt", "weight": 0, "states": [{"name": "Idle"}]}]})",
        Assets::Current().FindOrMake<AnimatorController>("Shaken"), error))
        << error;
    const auto added =
        AddObjects(R"([{"name": "Eye", "Animator": {"controller": "Shaken"}, "CameraAnimator": {"m_Animator": "."}},
        {"name": "Ape", "components": [{"type": "EntityEventHandler"}, {"type": "ContructionVitals"}],
         "children": [{"name": "Model", "Animator": {"controller": "Shaken"}, "AIAnimator": {}}]}])");
    const auto eye = added[0]->GetComponent<Animator>(), ape = added[1]->GetComponentInChildren<Animator>();
    application.RunFrame();
    const auto run = Find<PlayerRunModel>();
    run->RunStart();
    // No frame runs in between, so the animator has to follow the run model's event directly.
    EXPECT_EQ(eye->GetBool("Run"), run->IsRun());
    EXPECT_TRUE(run->IsRun());
    run->RunStop();
    EXPECT_FALSE(eye->GetBool("Run"));

    const auto hub = added[1]->GetComponent<Sundrift::EntityEventHandler>();
    EXPECT_TRUE(hub->ChangeHealth.Try(-40));
    // Layer 1 is Hurt, and its weight grows with the health that is lost. The tolerance allows for
    // the part of the blow that these vitals resist: with a full health of 100, a loss of 36 would
    // still pass as 0.4.
    EXPECT_NEAR(ape->GetLayerWeight(1), 0.4f, 0.05f);
    EXPECT_TRUE(ape->GetBool("Get Hit"));
    // No transition of this controller uses the trigger, so it would stay set. It is cleared to
    // see that healing doesn't set it again.
    ape->ResetTrigger("Get Hit");
    EXPECT_TRUE(hub->ChangeHealth.Try(20));
    EXPECT_FALSE(ape->GetBool("Get Hit"));
}

TEST_F(SceneParts, AThingMovesIntoAnotherWhereItStands)
{
    const auto added = AddObjects(R"([{"name": "Cart", "position": [5, 0, 0], "TransformHelper": {"destination": "."}},
        {"name": "Crate", "position": [6, 1, 0]}])");
    Transform& crate = added[1]->GetTransform();
    // The last value is the argument of the call, here the transform of the Crate that is to go
    // into the Cart.
    BoundCall{added[0], "TransformHelper", "SetParrent", Ref<Object>(crate)}();
    EXPECT_EQ(crate.Parent(), Ref<Transform>(added[0]->GetTransform()));
    // The Crate keeps its place in the world. Seen from the Cart at (5, 0, 0) it is then at (1, 1,
    // 0).
    EXPECT_EQ(crate.Position(), Vector3(6, 1, 0));
}

TEST_F(SceneParts, ABarShowsHowTheFirstSceneLoads)
{
    const auto bar = AddObjects(R"([{"name": "Canvas", "RectTransform": {}, "Canvas": {}, "children": [
        {"name": "Bar", "RectTransform": {}, "Slider": {}, "LoadingSlider": {"loadingSlider": "."}}]}])")[0]
                         ->GetComponentInChildren<Slider>();
    float shown = 0;
    // The bar goes away with its scene as soon as the first scene is there, which empties the
    // reference and ends the loop. After 100 frames the loop ends in any case.
    for (int frame = 0; frame < 100 && bar; ++frame)
    {
        application.RunFrame();
        // The bar may have gone in this very frame, so it is asked again before it is read, and
        // the last value seen is kept.
        shown = bar ? bar->Value() : shown;
    }
    EXPECT_GT(shown, 0);
    EXPECT_FALSE(bar) << "the scene takes its place";
    EXPECT_TRUE(application.Scenes().Find("First"));
}

TEST_F(SceneParts, ARowOfTheScoresTellsOfItsPlayer)
{
    // The paths are relative to the Row, so the names of its children have to agree with them.
    const auto canvas = AddObjects(R"([{"name": "Canvas", "RectTransform": {}, "Canvas": {}, "children": [
        {"name": "Row", "RectTransform": {}, "PlayerDataView": {"_place": "./Place", "_playerName": "./Name", "_score": "./Score",
            "_crownObject": "./Crown", "_crownIcon": "./Crown", "_highlight": "./Light"},
            "children": [{"name": "Place", "RectTransform": {}, "Label": {}}, {"name": "Name", "RectTransform": {}, "Label": {}},
            {"name": "Score", "RectTransform": {}, "Label": {}}, {"name": "Crown", "RectTransform": {}, "Image": {}}, {"name": "Light"}]}]}])")
        [0];
    const auto row = canvas->GetComponentInChildren<Views::PlayerDataView>();
    const auto text = [&](const char* part)
    { return row->GetTransform().Find(part)->GetComponent<Label>()->GetText(); };
    row->SetPlace(3);
    row->SetPlayerData({.Name = "Friday", .Score = 120});
    row->SetActiveCrown(false);
    row->SetActiveHighlight(false);
    // The three texts are joined, so one comparison shows at once which value went into which
    // label.
    EXPECT_EQ(text("Place") + text("Name") + text("Score"), "3Friday120");
    // The two are hidden in different ways: the crown by switching off its image, the highlight by
    // switching off its whole object.
    EXPECT_FALSE(row->GetTransform().Find("Crown")->GetComponent<Image>()->IsEnabled());
    EXPECT_FALSE(row->GetTransform().Find("Light")->GetGameObject().IsActiveSelf());
}

// Buttons, a bar and a question that no view of the game shows yet.
TEST_F(SceneParts, ControlsThatNothingShowsWorkWhenTheyAreShown)
{
    const auto views = Views::ViewsSystem::Instance();
    // Stands in for the weapon and the legs. Both methods agree to what is tried, and Strike
    // counts the blows.
    struct Hands : Object
    {
        int blows = 0;
        bool Strike() { return ++blows > 0; }
        bool Jump() { return true; }
    } hands;
    // Both ways to attack go to the same counter, so it doesn't matter which of them the button
    // uses for the first blow and for those that follow.
    player->AttackOnce.SetTryer(&hands, &Hands::Strike);
    player->AttackContinuously.SetTryer(&hands, &Hands::Strike);
    player->Jump.AddStartTryer(&hands, &Hands::Jump);

    const auto attack = views->Show<Views::AttackButtonView>(ViewConfigID::AttackButton);
    attack->OnPointerDown_();
    application.Run(0.1);
    const int blows = hands.blows;
    // More than 2 blows in a tenth of a second show that the held button goes on striking instead
    // of doing so once per press.
    EXPECT_GT(blows, 2);
    attack->OnPointerUp_();
    application.Run(0.1);
    // The number was read before the button was let go, and another tenth of a second must add
    // nothing to it.
    EXPECT_EQ(hands.blows, blows);
    views->Show<Views::JumpButtonView>(ViewConfigID::JumpButton)->OnPointerDown_();
    EXPECT_TRUE(player->Jump.Active());

    const auto bar = views->Show<Views::StaminaBarView>(ViewConfigID::StaminaBar);
    const auto stamina = Find<PlayerStaminaModel>();
    // Adding the full amount fills the stamina whatever it was before, and taking half of it away
    // leaves a share of 0.5 that the bar has to show.
    stamina->AdjustStamina(stamina->StaminaMax());
    stamina->AdjustStamina(-stamina->StaminaMax() / 2);
    const auto images = bar->GetGameObject().GetComponentsInChildren<Image>();
    // One of the bar's images has to show the share; which of them it is doesn't matter.
    EXPECT_TRUE(
        std::ranges::any_of(images, [](const auto& image) { return std::abs(image->FillAmount() - 0.5f) < 0.02f; }));

    const auto quality = Find<QualityModel>();
    // Set to High first, so that there is a lower quality to go to when the question is answered
    // with yes.
    quality->SetQuality(QualityID::High);
    const auto question = views->Show<Views::QuestionPopupView>(ViewConfigID::LowPerformancePopupConfig);
    question->OnApply();
    EXPECT_LT(quality->QualityID(), QualityID::High);
    // Gives the popup time to close after the answer.
    application.Run(0.5);
    EXPECT_FALSE(views->IsShow(ViewConfigID::LowPerformancePopupConfig));
}

TEST_F(SceneParts, TheBuildingLessonHoldsThePlayerUntilHeStartsToBuild)
{
    const auto views = Views::ViewsSystem::Instance();
    const auto movement = Find<PlayerMovementModel>();
    const auto lesson = views->Show<Views::ConstructionInfoPopupView>(ViewConfigID::OpenConstructionButtonConfig);
    // The player is held as soon as the view is shown, before any frame runs.
    EXPECT_TRUE(movement->BlockPlayerMovement());
    // The button has to do three things: close the view, let the player move again and turn on the
    // building mode. If the block outlived the view, the player would be stuck.
    lesson->OnBuildingButton();
    application.Run(0.5);
    EXPECT_FALSE(views->IsShow(ViewConfigID::OpenConstructionButtonConfig));
    EXPECT_FALSE(movement->BlockPlayerMovement());
    EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
}
