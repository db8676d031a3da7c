/*
 * Checks how a sound player chooses clips and sets volume and pitch, and how the volume of a
 * source fades. The fixture registers three clips, reads a component with a sound player from
 * JSON, and looks at the newest entry in the list of played sounds. Random numbers are scripted
 * where exact loudness matters. The player remembers its last clip between calls, so the expected
 * clips depend on the order of the calls within a test.
 */
#include "core/CoreScene.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "ui/audio/AudioUtils.h"
#include "ui/audio/SoundPlayer.h"

using namespace Sundrift;

namespace
{
// Stands in for a creature or a weapon, with the clips a, b and c of one second and a source.
class Singer : public Component
{
public:
    SoundPlayer sounds;
    // The name given here is the key under which the JSON below holds the player's settings.
    void Describe(Fields& fields) override { fields("sounds", sounds); }
};
REGISTER_TYPE(Singer)

class SoundPlayerTest : public CoreScene
{
protected:
    SoundPlayerTest()
    {
        // The clips have to be there before the object is read, because its JSON refers to them by
        // name.
        for (const char* clip : {"a", "b", "c"})
            Assets::Current().Add(clip, std::make_unique<AudioClip>(1.0f));
        const auto object = AddObjects(R"([{
            "name": "Singer", "AudioSource": {"volume": 0.5},
            "Singer": {"sounds": {"m_Sounds": ["a", "b", "c"], "m_VolumeRange": [0.4, 0.8], "m_PitchRange": [1, 2]}}
        }])")[0];
        singer = object->GetComponent<Singer>();
        source = object->GetComponent<AudioSource>();
    }
    // Needs at least one played sound, since back() of an empty list is undefined.
    const PlayedSound& Last() const { return Audio::Current().Sounds().back(); }
    std::string Play(ItemSelectionMethod method)
    {
        singer->sounds.Play(method, source);
        return Last().clip->Name();
    }

    Ref<Singer> singer;
    Ref<AudioSource> source;
};
} // namespace

TEST_F(SoundPlayerTest, ChoosesTheNextClipByItsRule)
{
    using enum ItemSelectionMethod;
    std::string sequence;
    for (int i = 0; i < 5; ++i)
        sequence += Play(InSequence);
    // The first clip counts as already played, so the sequence starts with b. It ends on c, which
    // is why the random part below begins with c as the last one.
    EXPECT_EQ(sequence, "bcabc");

    std::map<std::string, int> counts;
    std::string last = "c";
    for (int i = 0; i < 300; ++i)
    {
        const std::string next = Play(RandomlyButExcludeLast);
        EXPECT_NE(next, last) << i;
        ++counts[last = next];
    }
    // About 100 of the 300 draws should fall on each clip, so 60 leaves ample room for chance.
    EXPECT_GT(std::min({counts["a"], counts["b"], counts["c"]}), 60);

    // A player without clips must do nothing, whichever way it is asked to play.
    singer->sounds = {};
    const std::size_t soundsBefore = Audio::Current().Sounds().size();
    singer->sounds.Play(Randomly, source);
    singer->sounds.PlayAtPosition(InSequence, {});
    singer->sounds.Play2D();
    EXPECT_EQ(Audio::Current().Sounds().size(), soundsBefore);
}

TEST_F(SoundPlayerTest, SoundsRunTogetherEachAtItsOwnLoudness)
{
    source->settings.clip = Assets::Current().Find<AudioClip>("a");
    source->settings.loop = true;
    source->Play();
    // The first number picks the middle of the volume range, 0.6, and the second the top of the
    // pitch range, 2. The volume is then multiplied by the source's 0.5 and the caller's 0.5,
    // which makes 0.15.
    application.GetRandom().Script({0.5, 1.0});
    singer->sounds.Play(ItemSelectionMethod::InSequence, source, 0.5f);
    EXPECT_TRUE(source->IsPlaying()) << "the loop goes on";
    EXPECT_FLOAT_EQ(Last().source->settings.volume, 0.5f * 0.6f * 0.5f);
    EXPECT_FLOAT_EQ(Last().source->settings.pitch, 2);

    // Zero picks the lowest volume, 0.4, and the factor 2 makes it 0.8. No source is given here,
    // so none lowers it.
    application.GetRandom().Script({0.0});
    singer->sounds.PlayAtPosition(ItemSelectionMethod::InSequence, {3, 0, 4}, 2);
    EXPECT_EQ(Last().position, Vector3(3, 0, 4));
    EXPECT_FLOAT_EQ(Last().source->settings.volume, 0.8f);
    EXPECT_EQ(Last().clip->Name(), "c");

    singer->sounds.Play2D(ItemSelectionMethod::InSequence);
    EXPECT_EQ(Last().source->settings.spatialBlend, 0);
    EXPECT_EQ(Play(ItemSelectionMethod::InSequence), "a") << "a sound for everywhere doesn't count as the last";

    const Ref<AudioSource> shot = Last().source;
    // A clip lasts one second at pitch 1 and less at a higher pitch, so 1.1 seconds outlast the
    // shot.
    application.Run(1.1);
    EXPECT_FALSE(shot) << "it has gone with its sound";
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(SoundPlayerTest, OnlyTheLatestFadeOfASourceCounts)
{
    const Ref<AudioUtils> audio = GameController::Audio();
    // The last argument works as a speed: 0.5 per second for half a second takes the volume from
    // 0.5 to 0.25. The tolerance covers one step of 0.05.
    audio->LerpVolumeOverTime(source, 0, 0.5f);
    application.Run(0.5, 0.1);
    EXPECT_NEAR(source->settings.volume, 0.25f, 0.06f);
    // If the first fade went on, it would still pull towards 0 and the volume wouldn't settle at
    // 1.
    audio->LerpVolumeOverTime(source, 1, 1);
    application.Run(2, 0.1);
    EXPECT_NEAR(source->settings.volume, 1, 0.01f);
    source->settings.volume = 0.995f;
    audio->LerpVolumeOverTime(source, 1, 1);
    application.Run(0.3, 0.1);
    EXPECT_EQ(source->settings.volume, 0.995f) << "near enough from the start";
}
