/*
 * Tests playback, loudness, mixing and the reading of sound files. Some tests step frames and ask
 * the sources and the list of sounds for their state, with clips that have a length but no
 * samples. The recording tests play a tone into a file, shut the application down and then check
 * the recorded samples. One test runs a child process in real time instead, where the sound
 * library writes its output to a file.
 */
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"

#include <gtest/gtest.h>
#include <numeric>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
// Gives the bytes of a value as they lie in memory, so the argument's type decides the field's
// width. WAV wants the low byte first, as little-endian machines store it.
std::string Number(auto value)
{
    return std::string(reinterpret_cast<const char*>(&value), sizeof value);
}

// A file with one channel.
std::string Wav(const std::string& samples, std::uint32_t frequency, std::uint16_t bits)
{
    // The size after RIFF leaves out the first 8 of the 44 header bytes, hence 36. The casts set
    // the field widths: bits / 8 alone would be an int and take 4 bytes instead of 2.
    return "RIFF" + Number(std::uint32_t(36 + samples.size())) + "WAVEfmt " + Number(std::uint32_t(16)) +
           Number(std::uint16_t(1)) + Number(std::uint16_t(1)) + Number(frequency) + Number(frequency * bits / 8) +
           Number(std::uint16_t(bits / 8)) + Number(bits) + "data" + Number(std::uint32_t(samples.size())) + samples;
}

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

    // Declared before the application, which takes it as its data folder. The process number keeps
    // test processes that run side by side apart.
    const fs::path folder = fs::path(testing::TempDir()) / ("audio " + std::to_string(getpid()));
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
    application.Run(0.5, 0.1); // the sound starts in the first frame
    EXPECT_TRUE(source.IsPlaying());
    // Four of the five frames move the sound: 4 * 0.1 * 2 = 0.8.
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0.8f);
    source.Pause();
    application.Run(1, 0.1);
    EXPECT_FALSE(source.IsPlaying());
    // A paused source does not play, but its entry in the list still counts as playing.
    EXPECT_TRUE(audio.Sounds().back().isPlaying);
    source.Play();
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0.8f);
    // A resumed sound moves in its first frame already: 0.8 + 0.1 * 2 reaches the clip's length of
    // 1, which stops the source and sets its time back to 0.
    application.Run(0.1, 0.1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.PlaybackTime(), 0);

    source.settings.loop = true;
    source.Play();
    application.Run(0.8, 0.1);
    EXPECT_TRUE(source.IsPlaying());
    // Seven moving frames give 7 * 0.2 = 1.4, which wraps to 0.4.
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
    application.Run(0.6, 0.1);
    ASSERT_EQ(audio.Sounds().size(), 2u);
    EXPECT_EQ(audio.Sounds()[0].clip, step);
    EXPECT_EQ(audio.Sounds()[0].position, Vector3(1, 2, 3));
    // The sound has ended and its source is gone, but the entry keeps its clip and place.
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
    // Beyond the minimum distance loudness falls as 2 / 8.
    EXPECT_FLOAT_EQ(source.Loudness(), 0.25f);
    source.settings.rolloff = AudioRolloff::Linear;
    source.settings.maxDistance = 10;
    // The linear falloff happens to give the same: (10 - 8) / (10 - 2) = 0.25.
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
    // The calm snapshot names no volume and counts with the mixer's 1, so the target is 0.25 * 1 +
    // 0.75 * 0.2 = 0.4. Halfway through the transition the value is midway between 1 and 0.4, at
    // 0.7.
    mixer.TransitionTo(snapshots, weights, 1);
    application.Run(0.5, 0.1);
    EXPECT_NEAR(*mixer.Get("volume"), 0.7f, 1e-5f);
    application.Run(1, 0.1);
    EXPECT_NEAR(source.Loudness(), 0.25f * 0.4f, 1e-5f);

    EXPECT_TRUE(mixer.Set("speed", 0.5f));
    EXPECT_FALSE(mixer.Set("sped", 0.5f));
    const float before = source.PlaybackTime();
    // The group's pitch parameter halves the speed, so one second moves the sound by 0.5.
    application.Run(1, 0.1);
    EXPECT_NEAR(source.PlaybackTime() - before, 0.5f, 1e-4f);
    mixer.Release("speed");
    EXPECT_EQ(mixer.Get("speed"), 1);
}

TEST_F(AudioTest, AClipReadsWavAndKeepsItsLengthWhenItCant)
{
    fs::create_directories(folder);
    const std::string wav = Wav(std::string(4000, '\x80'), 8000, 8);
    Files::Write(folder / "hit.wav", wav);
    Files::Write(folder / "broken.wav", wav.substr(0, 20));

    const AudioClip clip(7, "hit.wav");
    // 4000 samples at 8000 a second last 0.5 seconds, which replaces the 7 passed to the clip.
    EXPECT_FLOAT_EQ(clip.Length(), 0.5f);
    EXPECT_EQ(clip.Samples().values.size(), 4000u);

    for (const char* file : {"broken.wav", "missing.wav"})
    {
        LogCapture log;
        const AudioClip bad(7, file);
        EXPECT_FLOAT_EQ(bad.Length(), 7);
        // Asked twice, as a file that failed must not be reported again: the log holds one error.
        EXPECT_FLOAT_EQ(bad.Length(), 7);
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
        EXPECT_TRUE(log.Contains(file));
    }
}

namespace
{
// One second, which starts at the peak of a wave.
std::string LowTone()
{
    // The clip holds 100 whole waves of 441 samples, so looping it makes no jump at the seam.
    std::string tone;
    for (int i = 0; i < 44100; ++i)
        tone += Number(static_cast<std::int16_t>(20000 * std::cos(2 * Math::Pi * 100 * i / 44100)));
    return tone;
}

// Records everything that is played. The clip is a loud tone.
class AudioRecording : public AudioTest
{
protected:
    // Recording begins before a test plays anything, so times in the recording match the time that
    // the test has run.
    AudioRecording()
    {
        fs::create_directories(folder);
        Files::Write(folder / "tone.wav", Wav(LowTone(), 44100, 16));
        clip = static_cast<AudioClip&>(Assets::Current().Add("tone", std::make_unique<AudioClip>(0, "tone.wav")));
        audio.Record(folder / "heard.wav");
    }
    // Ends the game, and returns the left channel of the recording.
    std::vector<int> End()
    {
        // Shuts down before reading, so a test must be through with its sources when it calls
        // this.
        application.Shutdown();
        const AudioClip heard(0, "heard.wav");
        const AudioSamples& samples = heard.Samples();
        std::vector<int> left;
        for (std::size_t i = 0; i < samples.values.size(); i += 2)
            left.push_back(samples.values[i]);
        return left;
    }
    // The largest distance from zero. The samples must not be empty, as the found element is
    // dereferenced.
    static int Peak(const std::vector<int>& samples)
    {
        return std::abs(*std::ranges::max_element(samples, {}, [](int sample) { return std::abs(sample); }));
    }
    Ref<AudioClip> clip;
};
} // namespace

TEST_F(AudioRecording, SoundsDontCrackleWhenCutOffOrResumed)
{
    AudioSource& source = MakeSource(clip);
    source.settings.loop = true;
    source.Play();
    application.Run(0.5);
    audio.isPaused = true;
    application.Run(0.5);
    audio.isPaused = false;
    application.Run(0.5);
    source.Stop();
    application.Run(0.5);

    std::vector<int> samples = End();
    EXPECT_EQ(Files::Read(folder / "heard.wav.txt"), "    0.00  1.00  tone\n    1.00  1.00  tone\n");
    ASSERT_EQ(samples.size(), 88200u);
    EXPECT_GT(Peak(samples), 10000);
    EXPECT_LT(Peak({samples.begin() + 35000, samples.begin() + 44000}), 10) << "a pause is silent";
    EXPECT_LT(Peak({samples.begin() + 80000, samples.end()}), 10);
    // Writes the steps between neighbours over the samples, so the checks of loudness come before.
    // The first element stays the first sample itself, so a hard start counts as a step too.
    std::adjacent_difference(samples.begin(), samples.end(), samples.begin());
    EXPECT_LT(Peak(samples), 400) << "the tone itself moves by 200 from sample to sample";
}

// Another process plays, as the sound library reads its settings only once: they make it write a file.
TEST(AudioEnd, SoundsFadeBeforeTheGameLeavesTheSoundCard)
{
    const TemporaryFolder temporary("audio end");
    // Zero means that a set value is kept: the child runs this test from the top and inherits the
    // variable, so both processes use the parent's folder.
    setenv("ALSOFT_CONF", (temporary.Path() / "settings").c_str(), 0); // the other process has it already
    const fs::path settings = std::getenv("ALSOFT_CONF"), folder = settings.parent_path(), heard = folder / "heard";
    Files::MakeFolder(folder);
    Files::Write(
        settings, "[general]\ndrivers=wave\nsample-type=int16\nchannels=mono\n[wave]\nfile=" + heard.string() + "\n");
    Files::Write(folder / "tone.wav", Wav(LowTone(), 44100, 16));
    const auto play = [&]
    {
        {
            // The inner block destroys the application before _Exit, which would not run its
            // destructor.
            Application application{{.dataFolder = folder}};
            AudioSource& source = GameObject::Make("source").AddComponent<AudioSource>();
            source.settings.clip =
                static_cast<AudioClip&>(Assets::Current().Add("tone", std::make_unique<AudioClip>(0, "tone.wav")));
            source.Play();
            for (int frame = 0; frame < 15; ++frame)
            {
                application.RunFrame(0.02);
                // This application is not stepped, so real time must pass for the sound to be
                // written: 15 * 20 ms = 0.3 seconds.
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
        }
        std::_Exit(0);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
    unsetenv("ALSOFT_CONF");

    const std::string file = Files::Read(heard);
    std::vector<std::int16_t> samples(file.size() / 2);
    std::memcpy(samples.data(), file.data(), samples.size() * 2);
    const auto peak = [](auto from, auto to) { return *std::max_element(from, to); };
    // Keeps the iterators below in range. The first 1000 values are skipped because the file's
    // header was read as samples too.
    ASSERT_GT(samples.size(), 5000u);
    EXPECT_GT(peak(samples.begin() + 1000, samples.end()), 5000);
    // One wave of the tone takes 441 samples at 44100 a second, so a tone still sounding would
    // show its crest here.
    EXPECT_LT(peak(samples.end() - 441, samples.end()), 10);
}

namespace
{
// Starts a sound in the middle of a frame, as the game's scripts do.
class Script : public Component
{
public:
    void Update() override
    {
        if (const Ref<AudioSource> source = std::exchange(next, nullptr))
            source->Play();
    }
    Ref<AudioSource> next;
};
REGISTER_TYPE(Script)
} // namespace

// A click is handled before the frame that it belongs to, which may come late.
TEST_F(AudioRecording, SoundsOfAClickStartAsLoudAsThoseOfAScript)
{
    Script& script = GameObject::Make("script").AddComponent<Script>();
    Time::SetTimeScale(0); // as while a window is open
    std::vector<std::pair<std::string, double>> beginnings;
    double now = 0;
    // Advances the application and the clock together, so that now * 44100 is the sample at which
    // a case begins.
    const auto run = [&](double seconds, double frame)
    {
        application.Run(seconds, frame);
        now += seconds;
    };
    for (const double frame : {0.002, 0.02, 2.0})
        for (const float pitch : {0.5f, 2.0f})
            for (const bool isClick : {false, true})
            {
                AudioSource& source = MakeSource(clip);
                source.settings.pitch = pitch;
                beginnings.emplace_back((isClick ? "click, " : "script, ") + std::to_string(frame), now);
                if (isClick)
                    source.Play();
                else
                    script.next = source;
                run(frame, frame);
                Destroy(source.GetGameObject());
                run(1, 0.02);
            }
    const std::vector<int> samples = End();
    for (const auto& [what, time] : beginnings)
    {
        const auto first = samples.begin() + std::lround(time * 44100); // the device is one millisecond late
        // 88 samples are 2 ms, the shortest of the frames. A slow fade in, or a start late in a
        // long frame, would miss nine tenths of the peak.
        EXPECT_GT(Peak({first, first + 88}), Peak(samples) * 0.9) << what;
    }
}

TEST_F(AudioRecording, ManySoundsAtOnceAreNotClipped)
{
    // The 14 tones start together at their peak; at full volume they would add up to 14 * 20000 =
    // 280000, far above the 16-bit limit of 32767.
    for (int i = 0; i < 14; ++i)
        MakeSource(clip).Play();
    application.Run(1);
    const std::vector<int> samples = End();
    EXPECT_GT(Peak(samples), 20000);
    const auto cutOff = std::ranges::count_if(samples, [](int sample) { return std::abs(sample) >= 32767; });
    EXPECT_LT(cutOff, 441) << "one sample in a hundred touches it";
}
