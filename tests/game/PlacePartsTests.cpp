/*
 * Adds components to the test's scene as JSON, drives them by a tutorial step, a hit, a call or
 * the passing of time, and looks at the objects afterwards. What a component does is mostly read
 * from whether an object it is bound to is still active. AddObjects returns the objects in the
 * order of the JSON list, and the tests reach them by that index.
 */
#include "control/combat/DamageReceivers.h"
#include "control/ControlTest.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneEvent.h"
#include "story/tutorial/TutorialModel.h"

// Components with which a place reacts to the player, and its idle figures.
using namespace Game;
using namespace Game::Models;

class PlaceParts : public ControlTest
{
};

TEST_F(PlaceParts, ThingsComeAndGoWithTheStepsOfTheTutorial)
{
    const auto objects = AddObjects(R"([{"name": "Before"}, {"name": "Only"}, {"name": "After"},
        {"name": "Steps", "TutorialObjectsEnabler": {"settings": [
            {"object": "Before", "targetStep": 3, "activationType": "BeforeStep"},
            {"object": "Only", "targetStep": 3, "activationType": "OnlyOnStep"},
            {"object": "After", "targetStep": 3, "activationType": "AfterStep"}]}}])");
    // Each digit stands for Before, Only and After, in this order. The target step itself belongs
    // to all three kinds: step 2 gives 100, step 3 gives 111 and step 4 gives 001. Step 0 comes
    // last to see that going back brings the first object back and takes the last one away.
    for (const auto& [step, there] : {std::pair(2, "100"), {3, "111"}, {4, "001"}, {0, "100"}})
    {
        Find<TutorialModel>()->SetStep(step);
        std::string seen;
        for (int i = 0; i < 3; ++i)
            seen += objects[static_cast<std::size_t>(i)]->IsActiveSelf() ? '1' : '0';
        EXPECT_EQ(seen, there) << step;
    }
}

TEST_F(PlaceParts, BarriersStandDuringTheirStepsAndNeverAfterTheTutorial)
{
    const auto tutorial = Find<TutorialModel>();
    tutorial->ResetTutorial();
    const Ref<GameObject> barrier =
        AddObjects(R"([{"name": "Barrier"}, {"name": "Steps", "TutorialRestrictionController":
        {"restrictions": [{"firstStep": 2, "lastStep": 3, "restrictionGO": "Barrier"}]}}])")[0];
    // Both ends of the range from 2 to 3 count. The return from 4 to 2 shows that a barrier can
    // come back, and it leaves the barrier standing so that CompleteTutorial has something to take
    // away.
    for (const auto& [step, isThere] : {std::pair(1, false), {2, true}, {3, true}, {4, false}, {2, true}})
    {
        tutorial->SetStep(step);
        EXPECT_EQ(barrier->IsActiveSelf(), isThere) << step;
    }
    tutorial->CompleteTutorial();
    EXPECT_FALSE(barrier->IsActiveSelf());
}

TEST_F(PlaceParts, APlaceHearsThatThePlayerIsHit)
{
    const auto bell = AddObjects(R"([{"name": "Bell"}, {"name": "Guard", "PlayerDamagedListener": {"player": "Body",
        "onDamaged": [{"object": "Bell", "method": "SetActive", "value": false}]}}, {"name": "Body", "PlayerDamageReceiver": {}}])");
    const auto body = bell[2]->GetComponent<PlayerDamageReceiver>();
    // A listener that is switched off must not pass a hit on, so the Bell outlasts the first one.
    // The same hit after Guard is active again switches the Bell off.
    bell[1]->SetActive(false);
    body->OnTakeDamage(1, {});
    EXPECT_TRUE(bell[0]->IsActiveSelf());
    bell[1]->SetActive(true);
    body->OnTakeDamage(1, {});
    EXPECT_FALSE(bell[0]->IsActiveSelf());
}

TEST_F(PlaceParts, AnEventSendsThePlayerElsewhere)
{
    const auto gate =
        AddObjects(R"([{"name": "Gate", "ChangeLocation": {"sceneID": "Church", "destination": "Places/Church"}}])")
            .front();
    Find<PlayerScenesModel>()->EnvironmentLoaded(); // the player has arrived
    // The method is called by the names of its component and itself, as a scene's event does it.
    BoundCall{gate, "ChangeLocation", "Change", {}}();
    const auto scenes = Find<PlayerScenesModel>();
    EXPECT_EQ(scenes->ActiveEnvironmentSceneID(), EnvironmentSceneID::Church);
    // The component holds a path. It has to lead to the same asset that Assets finds under that
    // path, not just to an equal name.
    EXPECT_EQ(scenes->DestinationPlace(), Assets::Current().Find<Providers::EnvironmentTransition>("Places/Church"));
}

TEST_F(PlaceParts, AFireGoesOutWithItsSound)
{
    const auto fire = AddObjects(R"([{"name": "Fire", "ParticleSystem": {}, "AudioSource": {"volume": 0.9},
        "EnableFireFx": {"m_Fire": ".", "m_FireSource": "."}}])")
                          .front();
    // Particles and sound are on the one object, which "." names for both. A second has to be
    // enough to bring the volume from 0.9 to nearly nothing.
    application.Run(1);
    EXPECT_FALSE(fire->GetComponent<ParticleSystem>()->IsPlaying());
    EXPECT_NEAR(fire->GetComponent<AudioSource>()->settings.volume, 0, 0.02f);
}

TEST_F(PlaceParts, IdleFiguresMoveFromTimeToTime)
{
    // The behaviour's trigger name "Move" and its count of 2 go with the parameters Move0 and
    // Move1, each of which leads from Wait to a state of its own.
    auto& controller = Assets::Current().FindOrMake<AnimatorController>("Idler");
    std::string error;
    ASSERT_TRUE(Json::Read(
        R"({"parameters": [{"name": "Move0", "kind": "Trigger"}, {"name": "Move1", "kind": "Trigger"}],
        "layers": [{"name": "Base", "states": [
            {"name": "Wait", "behaviours": [{"type": "RandomAnimation", "triggerTransitionName": "Move",
                "randomAnimationCount": 2, "delayMinTime": 1, "delayMaxTime": 2}],
             "transitions": [{"to": "Yawn", "conditions": [{"parameter": "Move0"}]}, {"to": "Stretch", "conditions": [{"parameter": "Move1"}]}]},
            {"name": "Yawn"}, {"name": "Stretch"}]}]})",
        controller, error))
        << error;
    std::set<std::string> seen;
    // Chance decides which state a figure goes to, so one figure proves little. If both were
    // equally likely, twelve figures would all choose the same one in 1 of 2048 runs.
    for (int i = 0; i < 12; ++i)
    {
        auto& animator = GameObject::Make("Idler").AddComponent<Animator>();
        animator.SetController(Ref<AnimatorController>(controller));
        // The delay is 1 to 2 seconds. After 0.9 seconds no figure may have moved, and after 0.9 +
        // 1.3 = 2.2 seconds each must have.
        application.Run(0.9);
        EXPECT_TRUE(animator.GetCurrentState().IsName("Wait"));
        application.Run(1.3);
        // Wait is looked for as well: a figure that is still there adds it to the set, and the
        // comparison at the end fails.
        for (const char* const state : {"Wait", "Yawn", "Stretch"})
            if (animator.GetCurrentState().IsName(state))
                seen.insert(state);
    }
    EXPECT_EQ(seen, (std::set<std::string>{"Yawn", "Stretch"}));
}
