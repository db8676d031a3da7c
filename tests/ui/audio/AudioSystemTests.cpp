/*
 * Checks the sounds of the game and the way their sources are lent out. The audio system takes a
 * source from "Pool", keeps it under "Play" or a creature's mouth while it sounds, and takes it
 * back afterwards, so many tests simply count the children of these objects. Other tests measure
 * the samples themselves, or the volume, pitch and loudness that a source ends up with. Time
 * passes only through the application, which makes the moments of fading and release exact enough
 * to check.
 */
#include "core/CoreScene.h"
#include "core/ids/AudioID.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "ui/audio/AudioEffectsModel.h"
#include "ui/audio/OnceAudioThread.h"
#include "ui/cinematic/CinematicModel.h"

#include <set>

using Game::AudioSystem;
using Game::OnceAudioThread;

TEST_F(CoreScene, EverySoundHasItsClipAndAFreshSource)
{
    const Ref<AudioSystem> audio = Find<AudioSystem>();
    for (const auto& [value, name] : NamesOf(AudioID()))
    {
        const auto id = static_cast<AudioID>(value);
        if (id == AudioID::None)
            continue;
        SCOPED_TRACE(name);
        const AudioSystem::Audio sound = audio->CreateAudio(id);
        const std::vector<std::int16_t>& samples = sound->AudioSource->settings.clip->Samples().values;
        ASSERT_FALSE(samples.empty());
        const bool isLoop = sound->AudioSource->settings.loop;
        // In a loop the last sample is followed by the first, so a big step between them would be
        // heard. The samples are subtracted as int, so even 32767 and -32768 can't overflow.
        EXPECT_LT(std::abs(samples.front() - samples.back()), isLoop ? 4000 : 100); // no click
        // Giving each sound back before the next is created lets sounds of the same kind share a
        // source, which the count of the pool below depends on.
        audio->Release(sound);
    }
    EXPECT_EQ(audio->GetTransform().Find("Pool")->ChildCount(), 7); // one source of each kind was enough
    EXPECT_THROW(audio->CreateAudio(AudioID::None), std::out_of_range);

    const AudioSystem::Audio first = audio->CreateAudio(AudioID::WaveStart);
    EXPECT_EQ(first->AudioSource->settings.clip->Name(), "EnemyScream");
    // This change must not outlive the release: the button's sound gets the same source and
    // expects its volume to be 1 again.
    first->AudioSource->settings.volume = 0.1f;
    const Ref<AudioSource> source = first->AudioSource;
    audio->Release(first);
    const AudioSystem::Audio second = audio->CreateAudio(AudioID::Button);
    EXPECT_TRUE(second->AudioSource == source);
    EXPECT_EQ(source->settings.volume, 1);
}

TEST_F(CoreScene, NoPlaceHumsLouderThanADayOutsideAndABlowSwishesAtOnce)
{
    const auto samples = [](const char* clip) -> const AudioSamples&
    { return Assets::Current().Find<AudioClip>("Sounds/" + std::string(clip))->Samples(); };
    const auto loudness = [&](const char* clip)
    {
        // This is the root mean square: samples of 3 and -4 give the root of 25 / 2, about 3.5.
        // Summing as double keeps the squares of long clips from overflowing.
        double sum = 0;
        for (const double sample : samples(clip).values)
            sum += sample * sample;
        return std::sqrt(sum / static_cast<double>(samples(clip).values.size()));
    };
    for (const char* place : {"EnvironmentNight", "Churchyard", "CryptAir", "MineAir"})
        EXPECT_LT(loudness(place), 1.15 * loudness("EnvironmentDay")) << place;

    const AudioSamples& swish = samples("Whoosh02");
    const auto loudest = std::ranges::max_element(swish.values, {}, [](int sample) { return std::abs(sample); });
    // The index of the loudest sample divided by the samples per second gives its time. At 44100
    // Hz it would have to come before sample 5292.
    EXPECT_LT(static_cast<double>(loudest - swish.values.begin()) / swish.frequency, 0.12);
}

TEST_F(CoreScene, ASoundIsGivenBackAfterItsLengthInGameTime)
{
    const Ref<Transform> playing = Find<AudioSystem>()->GetTransform().Find("Play");
    Find<AudioSystem>()->PlayOnce(AudioID::TreeFall, {1, 2, 3});
    EXPECT_EQ(playing->Child(0)->Position(), Vector3(1, 2, 3));
    Time::SetTimeScale(0);
    // Five seconds would be enough for the sound to end, as the second wait shows, but no game
    // time passes while the scale is 0.
    application.Run(5);
    EXPECT_EQ(playing->ChildCount(), 1);
    Time::SetTimeScale(1);
    application.Run(5);
    EXPECT_EQ(playing->ChildCount(), 0);
}

// A creature with a voice: its sounds don't overlap, and destroying it doesn't destroy sources of the audio system.
class CreatureVoice : public CoreScene
{
protected:
    // The members are initialized in this order, and the next two need the creature. Its mouth is
    // at (5, 0, 0) + (0, 1, 0) = (5, 1, 0), where its sounds have to come from.
    Ref<GameObject> creature = AddObjects(R"([{
        "name": "Wolf", "position": [5, 0, 0], "OnceAudioThread": {"_durationFade": 0.5, "_containerAudio": "./Mouth"},
        "children": [{"name": "Mouth", "position": [0, 1, 0]}]
    }])")[0];
    Ref<OnceAudioThread> voice = creature->GetComponent<OnceAudioThread>();
    Ref<Transform> mouth = creature->GetTransform().Find("Mouth");
    Ref<Transform> idle = Find<AudioSystem>()->GetTransform().Find("Pool");
};

TEST_F(CreatureVoice, ANewSoundFadesOutTheOneBefore)
{
    voice->PlayOnce(AudioID::WolfIdle02); // 2 s
    const Ref<AudioSource> first = voice->Audio->AudioSource;
    EXPECT_EQ(first->GetTransform().Position(), Vector3(5, 1, 0));
    application.Run(0.5f);
    voice->PlayOnce(AudioID::WolfAttack01);
    const Ref<AudioSource> second = voice->Audio->AudioSource;
    application.Run(0.25f);
    // Half of the fade of 0.5 s has passed, so half of the volume is left.
    EXPECT_NEAR(first->settings.volume, 0.5f, 0.05f);
    EXPECT_EQ(second->settings.volume, 1);
    EXPECT_TRUE(second->IsPlaying());
    application.Run(0.3f);
    // The fade ended after 0.5 s, so the first source is back in the pool at 1.05 s, long before
    // the 2 s of its clip are over.
    EXPECT_TRUE(first->GetTransform().Parent() == idle);
    EXPECT_FALSE(first->IsPlaying());
    application.Run(0.3f);
    EXPECT_TRUE(second->GetTransform().Parent() == idle);
    // A voice that has finished holds no sound, which other tests use to wait for its end.
    EXPECT_EQ(voice->Audio, nullptr);
}

TEST_F(CreatureVoice, SaysTheSameThingALittleDifferentlyEachTime)
{
    std::set<float> pitches;
    for (int i = 0; i < 5; ++i)
    {
        voice->PlayOnce(AudioID::ChickenIdle);
        const float pitch = voice->Audio->AudioSource->settings.pitch;
        EXPECT_NEAR(pitch, 1, 0.07f);
        pitches.insert(pitch);
        // Lets the sound end, so that the next one starts afresh and not as a replacement.
        application.Run(2);
    }
    // The set drops equal values, so each of the five sounds must have had its own pitch.
    EXPECT_EQ(pitches.size(), 5u);
}

TEST_F(CreatureVoice, SpeaksToItsEndHoweverDeepItIs)
{
    voice = AddObjects(R"([{"OnceAudioThread": {"_voiceSpread": 0.3}}])").front()->GetComponent<OnceAudioThread>();
    for (int i = 0; i < 20; ++i)
    {
        voice->SetEnabled(false);
        voice->SetEnabled(true); // with another voice
        voice->PlayOnce(AudioID::WolfAttack01);
        // The source is remembered because the voice forgets its sound when it has ended.
        const Ref<AudioSource> source = voice->Audio->AudioSource;
        // There is no fixed time to wait for: a clip played at a lower pitch takes longer, 1 s at
        // a pitch of 0.8 becoming 1.25 s.
        while (voice->Audio)
            application.RunFrame();
        application.Run(0.03);
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST_F(CreatureVoice, IsSilentAndGivesItsSourcesBackWhenItsCreatureGoes)
{
    const auto speakAndGo = [&](auto go)
    {
        voice->PlayOnce(AudioID::WolfIdle02);
        application.Run(0.1f);
        // The first sound is still fading when the creature goes, so two sources have to be given
        // back and not just the current one.
        voice->PlayOnce(AudioID::WolfAggr01);
        EXPECT_EQ(mouth->ChildCount(), 2);
        const Ref<AudioSource> source = voice->Audio->AudioSource;
        go();
        EXPECT_EQ(idle->ChildCount(), 2);
        // The source belongs to the audio system and must survive even when the creature that it
        // was attached to is destroyed.
        ASSERT_TRUE(source);
        EXPECT_FALSE(source->IsPlaying());
    };
    speakAndGo([&] { voice->SetEnabled(false); });
    // A disabled voice must not take a source, so the pool stays as full as it was.
    voice->PlayOnce(AudioID::WolfAggr01);
    EXPECT_EQ(idle->ChildCount(), 2);
    voice->SetEnabled(true);
    speakAndGo([&] { creature->SetActive(false); });
    creature->SetActive(true);
    // Destroying comes last, as the voice and the mouth go with the creature.
    speakAndGo([&] { DestroyNow(creature); });

    // Sources from the pool work like new ones: they fall silent with their parent.
    const AudioSystem::Audio again = Find<AudioSystem>()->CreateAudio(AudioID::WolfIdle01);
    again->AudioSource->Play();
    EXPECT_TRUE(again->AudioSource->IsPlaying());
    again->AudioSource->GetGameObject().SetActive(false);
    EXPECT_FALSE(again->AudioSource->IsPlaying());
}

TEST_F(CoreScene, SlowMotionMakesTheWorldSoundDeepUntilTheCutsceneEnds)
{
    application.Run(0.5);
    const AudioSystem::Audio wood = AudioSystem::Instance()->CreateAudio(AudioID::WoodHit01);
    // The pitch is read from the mixer output that the source plays into, and not from the
    // source's own setting.
    const auto pitch = [&] { return wood->AudioSource->settings.output->Pitch(); };
    const auto cinematic = Find<Game::Models::CinematicModel>();
    cinematic->StartCinematic();
    Find<Game::Models::AudioEffectsModel>()->SlowMotion(true);
    EXPECT_EQ(pitch(), 0.5f);
    // Slow motion is never switched off here, so the end of the cutscene alone must bring the
    // pitch back.
    cinematic->EndCinematic();
    EXPECT_EQ(pitch(), 1);
}

TEST_F(CoreScene, SoundsWithoutAPlaceAreHeardEverywhere)
{
    const auto system = AudioSystem::Instance();
    // Without a position the sound keeps its full loudness. The other one is 500 units away and
    // can't be heard.
    system->PlayOnce(AudioID::WoodHit01);
    system->PlayOnce(AudioID::WoodHit02, {500, 0, 0});
    EXPECT_EQ(Audio::Current().Sounds().at(0).source->Loudness(), 1);
    EXPECT_EQ(Audio::Current().Sounds().at(1).source->Loudness(), 0);
}
