/*
 * Checks what the player sees and hears of effects: blood on the screen, firelight, blinking and
 * dissolving materials, and timelines that drive objects, sounds, controls and scenes. Effects
 * uses the core scene with the game's own templates. Dressed writes a small set of assets into a
 * temporary folder, starts an application on it and adds objects from JSON. Its tests then step
 * the time to a moment inside or after a clip and compare materials, lights or positions. Because
 * of that, the durations in the asset text and the times in the tests belong together and have to
 * be changed together.
 */
#include "control/input/PlayerInput.h"
#include "core/CoreScene.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Files.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "ui/effects/MaterialEffects.h"
#include "vitals/consumption/ConditionViews.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/environment/Firelight.h"

using namespace Game::Models;

class Effects : public CoreScene
{
protected:
    // How red the screen is; 0 if the view isn't shown.
    float Blood()
    {
        // Gives the view time to follow the health that was just set.
        application.Run(0.3);
        const auto view = application.Scenes().FindObjectOfType<Game::Views::BloodEffectView>();
        return view ? view->GetComponent<Image>()->Tint().a : 0;
    }
};

TEST_F(Effects, BloodIsSeenWithLittleHealthAndAfterEachRevival)
{
    application.Run(0.5);
    const auto health = Find<PlayerHealthModel>();
    for (const auto& [left, alpha] : {std::pair(30.0f, 0.0f), {15.0f, 0.5f}, {3.0f, 0.9f}})
    {
        health->SetHealth(left);
        EXPECT_NEAR(Blood(), alpha, 0.02f) << left;
    }
    health->KillPlayer();
    EXPECT_EQ(Blood(), 0);
    health->SetHealth(15);
    Find<PlayerDeathModel>()->PrelimRevival();
    EXPECT_GT(Blood(), 0.2f);
}

TEST_F(Effects, EveryFireThatBurnsThrowsAFlickeringLight)
{
    for (const char* const fire : {"Torch", "OpenFire", "WatchFire", "HouseBurns"})
    {
        SCOPED_TRACE(fire);
        const auto object = AddObjects(std::string(R"([{"template": ")") + fire + "\"}]").front();
        // The argument true also finds a light whose object is switched off.
        const Ref<Light> light = object->GetComponentInChildren<Light>(true);
        light->GetGameObject().SetActive(true); // watch fires are lit by night
        // A set keeps different values only, so more than five entries from ten samples mean that
        // the light changes. Its first entry is the darkest moment.
        std::set<float> brightness;
        for (int i = 0; i < 10; ++i)
        {
            application.Run(0.1);
            brightness.insert(light->intensity);
        }
        EXPECT_GT(brightness.size(), 5u);
        EXPECT_GT(*brightness.begin(), 0.5f);
        EXPECT_GT(light->range, 5);
    }
}

// The members are built in the order of their declaration: first the folder with its files, then
// the application that reads it, then the materials that are looked up in it.
class Dressed : public testing::Test
{
protected:
    std::vector<Ref<GameObject>> Add(const std::string& json)
    {
        const JsonDocument text(json);
        std::vector<Ref<GameObject>> added;
        for (auto& object : ObjectReader("test").Read(text.Root()))
        {
            // The reference is taken before the move, because afterwards the scene owns the object
            // and the local pointer is empty.
            added.emplace_back(*object);
            SceneManager::Current().Add(std::move(object));
        }
        return added;
    }
    Material& Make(const char* name) { return Assets::Current().FindOrMake<Material>(name); }

    static std::filesystem::path MakeData()
    {
        // The process number keeps test runs that go on at the same time out of each other's
        // folder.
        const auto folder = std::filesystem::path(testing::TempDir()) / ("effects " + std::to_string(getpid()));
        Files::MakeFolder(folder);
        // An asset is found by the file's name and its key, such as "Cuts/Dress". A track finds
        // its object by its name among the references of the director. Misfit asks for material
        // index 2, while the Idol has only 0 and 1.
        Files::Write(folder / "Cuts.json", R"({
            "Dress": {"type": "Timeline", "tracks": [{"type": "MaterialSwitcherTrack", "name": "Idol", "clips": [
                {"duration": 4, "materialIndexPairs": [
                    {"replacementMaterial": "Flash", "materialIndexToReplace": 1}]}]}]},
            "Misfit": {"type": "Timeline", "tracks": [{"type": "MaterialSwitcherTrack", "name": "Idol", "clips": [
                {"duration": 4, "materialIndexPairs": [
                    {"replacementMaterial": "Flash", "materialIndexToReplace": 2}]}]}]},
            "Shine": {"type": "Timeline", "tracks": [{"type": "StandardMaterialEmissionTrack", "name": "Idol", "clips": [
                {"duration": 4, "materialIndex": 1, "color": "#ff0000"}]}]},
            "Move": {"type": "Timeline", "tracks": [{"type": "SetLocationTrack", "name": "Idol", "clips": [
                {"duration": 4, "position": [1, 2, 3]}]}]},
            "Controls": {"type": "Timeline", "tracks": [{"type": "CutsceneScriptControlTrack", "clips": [
                {"duration": 4, "playerInput": "Pad", "playerInputEnabled": false}]}]},
            "Storm": {"type": "Timeline", "tracks": [{"type": "AudioSnapshotTrack", "clips": [
                {"duration": 2, "audioSource": "Radio", "audioClip": "Cuts/Thunder", "volume": 0.5, "snapshot": "Cuts/Loud"},
                {"start": 2, "duration": 2, "audioSource": "Radio", "audioClip": "Cuts/Rain", "volume": 0.5}]}]},
            "Thunder": {"type": "AudioClip", "length": 9}, "Rain": {"type": "AudioClip", "length": 9},
            "Mixer": {"type": "AudioMixer", "parameters": [{"name": "Wind", "value": 0.1}]},
            "Loud": {"type": "AudioMixerSnapshot", "mixer": "Cuts/Mixer", "parameters": [{"name": "Wind", "value": 0.8}]},
            "Again": {"type": "Timeline", "tracks": [{"type": "SceneReloaderTrack", "name": "Clock", "clips": [
                {"start": 1, "duration": 2}]}]},
            "Skin": {"type": "Material"}, "Coat": {"type": "Material"}, "Flash": {"type": "Material"}})");
        Files::MakeFolder(folder / "scenes");
        // A scene with a Vase that can be destroyed and a Clock whose timeline reloads the scene
        // after one second. The Vase coming back shows that the scene was loaded again.
        Files::Write(folder / "scenes.json", R"(["Round"])");
        Files::Write(
            folder / "scenes/Round.json", R"({"objects": [{"name": "Vase"}, {"name": "Clock", "TimelineDirector": {
            "playsOnEnable": false, "timeline": "Cuts/Again", "references": [{"name": "Clock", "object": "."}]}}]})");
        return folder;
    }
    ~Dressed() override { std::filesystem::remove_all(data); }

    const std::filesystem::path data = MakeData();
    Application application{{.dataFolder = data, .isStepped = true}};
    Material &skin = Make("Cuts/Skin"), &coat = Make("Cuts/Coat"), &flash = Make("Cuts/Flash");
};

TEST_F(Dressed, ABlinkEndsItsTimeAfterTheLastOne)
{
    const auto object = Add(R"([{"name": "Boar", "MeshRenderer": {"materials": ["Cuts/Skin", "Cuts/Coat"]},
        "BlinkEffect": {"effectMaterial": "Cuts/Flash", "targetRenderers": ["."]}}])")[0];
    const auto renderer = object->GetComponent<Renderer>();
    application.Run(0.1);
    // The second blink comes 0.15 seconds after the first. At its check the first is 0.3 seconds
    // old and, at 0.1 seconds after that, the blink must be over, 0.25 seconds after the second
    // began. So a blink lasts between 0.15 and 0.25 seconds, and only a restarted one can still
    // show at the second check.
    for (int i = 0; i < 2; ++i)
    {
        object->GetComponent<Game::BlinkEffect>()->Blink();
        application.Run(0.15);
        // The flash stands alone in place of both materials, and afterwards both have to return in
        // their order.
        EXPECT_EQ(renderer->SharedMaterials(), Renderer::Materials({flash}));
    }
    application.Run(0.1);
    EXPECT_EQ(renderer->SharedMaterials(), Renderer::Materials({skin, coat}));
}

TEST_F(Dressed, AFireGrowsFlickersAndGoesOut)
{
    const auto object = Add(R"([{"name": "Fire", "Light": {"intensity": 0, "range": 0},
        "Firelight": {"m_ToggleDuration": 2, "m_LightIntensity": 3, "m_LightRange": 10, "m_IntensityNoise": 1}}])")[0];
    const auto light = object->GetComponent<Light>();
    const auto fire = object->GetComponent<Firelight>();
    application.Run(0.1);
    fire->Toggle(true);
    // Half of the two seconds have passed, so the intensity is half of 3. The narrow tolerance
    // leaves no room for the noise at this stage.
    application.Run(1);
    EXPECT_NEAR(light->intensity, 1.5f, 0.1f);
    application.Run(2);
    // Once the fire is grown, the noise only adds to the intensity and never takes it below 3.
    EXPECT_GE(light->intensity, 3);
    EXPECT_NEAR(light->range, 10, 0.2f);
    fire->Toggle(false);
    application.Run(3);
    EXPECT_NEAR(light->intensity, 0, 0.1f);
}

TEST_F(Dressed, TimelinesDressShineAndMoveAndGiveMaterialsBack)
{
    const auto object = Add(R"([{"name": "Idol", "MeshRenderer": {"materials": ["Cuts/Skin", "Cuts/Coat"]},
        "TimelineDirector": {"playsOnEnable": false, "references": [{"name": "Idol", "object": "."}]}}])")[0];
    const auto renderer = object->GetComponent<Renderer>();
    const auto director = object->GetComponent<TimelineDirector>();
    // Stops one second into the clip of four, so the effect is still on. The next call begins
    // while the last timeline is unfinished, which must give back the materials that one had
    // changed.
    const auto play = [&](const char* timeline)
    {
        director->Play(Assets::Current().Find<Timeline>(std::string("Cuts/") + timeline));
        application.Run(1);
        return renderer->SharedMaterials();
    };
    EXPECT_EQ(play("Dress"), Renderer::Materials({skin, flash}));
    // Dress had put the flash in second place. Shine must begin again from the original materials,
    // with only the second one glowing red.
    const Renderer::Materials shining = play("Shine");
    // Ends the test here on a wrong size, since the lines below read by index.
    ASSERT_EQ(shining.size(), 2u);
    EXPECT_EQ(shining[0], Ref<Material>(skin));
    EXPECT_NEAR(shining[1]->values.GetColor("_EmissionColor").r, 1, 0.01f);
    EXPECT_EQ(play("Misfit"), Renderer::Materials({skin, coat})) << "there is no third material";
    play("Move");
    EXPECT_EQ(object->GetTransform().Position(), Vector3(1, 2, 3));
}

TEST_F(Dressed, AZonePlaysItsTimelineOnceForItsObject)
{
    const auto objects = Add(R"([
        {"name": "Idol", "TimelineDirector": {"playsOnEnable": false, "timeline": "Cuts/Move",
            "references": [{"name": "Idol", "object": "."}]}},
        {"name": "Zone", "BoxCollider": {"isTrigger": true}, "TimelineTriggerZone": {
            "triggeringGameObject": "Pilgrim", "director": "Idol",
            "OnDirectorPlay": [{"object": "Zone", "method": "SetActive", "value": false}],
            "OnDirectorFinish": [{"object": "Idol", "method": "SetActive", "value": false}]}},
        {"name": "Dog", "position": [9, 0, 0], "BoxCollider": {}, "Rigidbody": {"isKinematic": true}},
        {"name": "Pilgrim", "position": [9, 0, 0], "BoxCollider": {}, "Rigidbody": {"isKinematic": true}}])");
    // Brings the visitor into the zone and out again, then waits longer than the four seconds of
    // the timeline. The Idol is switched off by the event at the end, so false means that the
    // timeline has played through.
    const auto visit = [&](const Ref<GameObject>& visitor)
    {
        visitor->GetTransform().SetPosition({0, 0, 0});
        application.Run(0.5);
        visitor->GetTransform().SetPosition({9, 0, 0});
        application.Run(5);
        return objects[0]->IsActiveSelf();
    };
    application.Run(0.1);
    // The Dog isn't the object the zone waits for, so nothing plays.
    EXPECT_TRUE(visit(objects[2]));
    EXPECT_FALSE(visit(objects[3])) << "a zone that its own event switches off still reports the end";
    // Switches the Idol and the Zone on again, as both were turned off by events. The last visit
    // then shows that the zone has had its one turn.
    for (const int again : {0, 1})
        objects[again]->SetActive(true);
    EXPECT_TRUE(visit(objects[3]));
}

TEST_F(Dressed, ACutSceneTakesTheControls)
{
    const auto object = Add(R"([{"name": "Pad", "PlayerInput": {},
        "TimelineDirector": {"playsOnEnable": false, "references": [{"name": "Pad", "object": "."}]}}])")[0];
    EXPECT_TRUE(object->GetComponent<PlayerInput>()->IsEnabled());
    object->GetComponent<TimelineDirector>()->Play(Assets::Current().Find<Timeline>("Cuts/Controls"));
    // One frame is enough for the track to take effect.
    application.RunFrame();
    EXPECT_FALSE(object->GetComponent<PlayerInput>()->IsEnabled());
}

TEST_F(Dressed, AThingThatDissolvesWearsItsOwnMaterialAgainAfterwards)
{
    // The renderer starts with the Coat, but the effect names the Skin as the normal material. So
    // the Skin is what must be there at the end.
    const auto object = Add(R"([{"name": "Ghost", "MeshRenderer": {"materials": ["Cuts/Coat"]},
        "DissolveEffect": {"_normalMaterial": "Cuts/Skin", "_effectMaterial": "Cuts/Flash", "_cutout": 0.4}}])")[0];
    application.RunFrame();
    const auto renderer = object->GetComponent<Renderer>();
    EXPECT_NEAR(renderer->OwnMaterials().at(0)->values.GetFloat("_cutoff"), 0.4f, 0.001f);
    // The material has to be back at once, as no frame runs before the check.
    object->GetComponent<Game::DissolveEffect>()->SetEnabled(false);
    EXPECT_EQ(renderer->SharedMaterials(), Renderer::Materials({skin}));
}

TEST_F(Dressed, ATimelinePlaysSoundsAndTurnsTheMixer)
{
    LogCapture log;
    const auto radio = Add(R"([{"name": "Radio", "AudioSource": {"clip": "Cuts/Rain", "playOnEnable": false},
        "TimelineDirector": {"playsOnEnable": false, "timeline": "Cuts/Storm", "references": [{"name": "Radio", "object": "."}]}}])")
        [0];
    const auto source = radio->GetComponent<AudioSource>();
    const auto mixer = Assets::Current().Find<AudioMixer>("Cuts/Mixer");
    EXPECT_FLOAT_EQ(*mixer->Get("Wind"), 0.1f);
    radio->GetComponent<TimelineDirector>()->Play();
    for (const char* const sound : {"Cuts/Thunder", "Cuts/Rain"})
    {
        // The first stop is at second 1, inside the Thunder clip, and the next at second 3, inside
        // the Rain clip. The sounds are 9 seconds long, so neither ends by itself before the
        // check.
        application.Run(sound == std::string("Cuts/Thunder") ? 1 : 2);
        EXPECT_TRUE(source->IsPlaying());
        EXPECT_EQ(source->settings.clip, Assets::Current().Find<AudioClip>(sound));
        EXPECT_FLOAT_EQ(source->settings.volume, 0.5f);
        EXPECT_FLOAT_EQ(*mixer->Get("Wind"), 0.8f) << "a clip that has only a sound leaves the mixer alone";
    }
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(Dressed, ATimelineCanBeginItsSceneAnew)
{
    SceneManager& scenes = application.Scenes();
    scenes.SetSource(std::make_unique<SceneFiles>(data));
    scenes.Load("Round");
    application.Run(0.2);
    Destroy(scenes.FindByName("Vase"));
    scenes.FindByName("Clock")->GetComponent<TimelineDirector>()->Play();
    // The reload is due at second 1. At 0.8 the Vase must still be missing, and at 1.3 the scene
    // has begun anew.
    application.Run(0.8);
    EXPECT_FALSE(scenes.FindByName("Vase"));
    application.Run(0.5);
    EXPECT_TRUE(scenes.FindByName("Vase"));
    // The Clock is looked up again because the old one went with its scene. The new one must stand
    // still, or the scene would reload over and over.
    EXPECT_FALSE(scenes.FindByName("Clock")->GetComponent<TimelineDirector>()->IsPlaying());
}
