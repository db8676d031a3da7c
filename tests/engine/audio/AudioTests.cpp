#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace
{
class AudioTest : public testing::Test
{
protected:
    ~AudioTest() override { fs::remove_all(folder); }
    Ref<AudioClip> MakeClip(const char* name, float length)
    {
        return static_cast<AudioClip&>(Assets::Current().Add(name, std::make_unique<AudioClip>(length)));
    }
    AudioSource& MakeSource(Ref<AudioClip> clip)
    {
        AudioSource& source = GameObject::Make("source").AddComponent<AudioSource>();
        source.settings.clip = std::move(clip);
        return source;
    }

    const fs::path folder = fs::path(testing::TempDir()) / "audio test";
    Application application{{.dataFolder = folder, .isStepped = true}};
    Audio& audio = Audio::Current();
};
} // namespace

TEST_F(AudioTest, ASourcePlaysInRealTimeAtItsPitchAndStopsAtTheEnd)
{
    Time::SetTimeScale(0);
    AudioSource& source = MakeSource(MakeClip("hit", 1));
    source.settings.pitch = 2;
    source.Play();
    application.Run(0.4, 0.1);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0.8f);
    source.Pause();
    application.Run(1, 0.1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_TRUE(audio.Sounds().back().isPlaying);
    source.Play();
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0.8f);
    application.Run(0.1, 0.1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0);

    source.settings.loop = true;
    source.Play();
    application.Run(0.7, 0.1);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.PlaybackTime(), 0.4f, 1e-4f);
    source.settings.clip = MakeClip("other", 1);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    source.GetGameObject().SetActive(false);
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, OneShotsTellWhatPlaysWhereAndGoWhenTheyEnd)
{
    const Ref<AudioClip> step = MakeClip("step", 0.5f), growl = MakeClip("growl", 2);
    audio.PlayAt({1, 2, 3}, step);
    const Ref<AudioSource> second = audio.PlayAt({4, 0, 0}, growl);
    second->GetTransform().SetPosition({5, 0, 0});
    application.Run(0.5, 0.1);
    ASSERT_EQ(audio.Sounds().size(), 2u);
    EXPECT_EQ(audio.Sounds()[0].clip, step);
    EXPECT_EQ(audio.Sounds()[0].position, Vector3(1, 2, 3));
    EXPECT_FALSE(audio.Sounds()[0].source);
    EXPECT_FALSE(audio.Sounds()[0].isPlaying);
    EXPECT_TRUE(audio.Sounds()[1].isPlaying);
    EXPECT_EQ(audio.Sounds()[1].position, Vector3(5, 0, 0));

    DestroyNow(second->GetGameObject());
    EXPECT_FALSE(audio.Sounds()[1].isPlaying);
    for (int i = 0; i < 1000; ++i)
    {
        audio.PlayAt({}, step);
        application.RunFrame(1);
    }
    EXPECT_LE(audio.Sounds().size(), 128u);
}

TEST_F(AudioTest, LoudnessFollowsDistanceListenerAndMixer)
{
    GameObject::Make("ears").AddComponent<AudioListener>();
    AudioSource& source = MakeSource(MakeClip("fire", 10));
    source.Play();
    source.GetTransform().SetPosition({0, 0, 8});
    EXPECT_FLOAT_EQ(source.Loudness(), 1);
    source.settings.spatialBlend = 1;
    source.settings.minDistance = 2;
    EXPECT_FLOAT_EQ(source.Loudness(), 0.25f);
    source.settings.rolloff = AudioRolloff::Linear;
    source.settings.maxDistance = 10;
    EXPECT_FLOAT_EQ(source.Loudness(), 0.25f);
    audio.volume = 0.5f;
    EXPECT_FLOAT_EQ(source.Loudness(), 0.125f);
    source.settings.ignoreListenerVolume = true;
    EXPECT_FLOAT_EQ(source.Loudness(), 0.25f);

    AudioMixer& mixer = Assets::Current().FindOrMake<AudioMixer>("mixer");
    mixer.parameters = {{"volume", 1}, {"speed", 1}};
    AudioMixerGroup& group = Assets::Current().FindOrMake<AudioMixerGroup>("creatures");
    group.mixer = mixer;
    group.volumeParameter = "volume";
    group.pitchParameter = "speed";
    source.settings.output = group;
    AudioMixerSnapshot& calm = Assets::Current().FindOrMake<AudioMixerSnapshot>("calm");
    AudioMixerSnapshot& storm = Assets::Current().FindOrMake<AudioMixerSnapshot>("storm");
    storm.parameters = {{"volume", 0.2f}};
    const Ref<AudioMixerSnapshot> snapshots[] = {calm, storm};
    const float weights[] = {0.25f, 0.75f};
    mixer.TransitionTo(snapshots, weights, 1);
    application.Run(0.5, 0.1);
    EXPECT_NEAR(*mixer.Get("volume"), 0.7f, 1e-5f);
    application.Run(1, 0.1);
    EXPECT_NEAR(source.Loudness(), 0.25f * 0.4f, 1e-5f);

    EXPECT_TRUE(mixer.Set("speed", 0.5f));
    EXPECT_FALSE(mixer.Set("sped", 0.5f));
    const float before = source.PlaybackTime();
    application.Run(1, 0.1);
    EXPECT_NEAR(source.PlaybackTime() - before, 0.5f, 1e-4f);
    mixer.Release("speed");
    EXPECT_EQ(mixer.Get("speed"), 1);
}

TEST_F(AudioTest, AClipReadsWavAndKeepsItsLengthWhenItCant)
{
    fs::create_directories(folder);
    const auto number = [](auto value) { return std::string(reinterpret_cast<const char*>(&value), sizeof value); };
    const std::string sound(4000, '\x80'); // half a second of 8 bits, 8000 a second, one channel
    const std::string wav = "RIFF" + number(std::uint32_t(36 + sound.size())) + "WAVEfmt " + number(std::uint32_t(16)) +
                            number(std::uint16_t(1)) + number(std::uint16_t(1)) + number(std::uint32_t(8000)) +
                            number(std::uint32_t(8000)) + number(std::uint16_t(1)) + number(std::uint16_t(8)) + "data" +
                            number(std::uint32_t(sound.size())) + sound;
    Files::Write(folder / "hit.wav", wav);
    Files::Write(folder / "broken.wav", wav.substr(0, 20));

    const AudioClip clip(7, "hit.wav");
    EXPECT_FLOAT_EQ(clip.Length(), 0.5f);
    EXPECT_EQ(clip.Samples().values.size(), 4000u);

    for (const char* file : {"broken.wav", "missing.wav"})
    {
        LogCapture log;
        const AudioClip bad(7, file);
        EXPECT_FLOAT_EQ(bad.Length(), 7);
        EXPECT_FLOAT_EQ(bad.Length(), 7);
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
        EXPECT_TRUE(log.Contains(file));
    }
}
