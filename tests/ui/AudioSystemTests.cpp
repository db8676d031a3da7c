/*
 * Checks that the audio system has a clip for each sound id but None, that it reuses its sources,
 * and that a sound is given back after it was played. The tests look at two children of the
 * system: Pool holds what was released, Play what is being heard.
 */
#include "core/CoreScene.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "ui/audio/AudioSystem.h"

using Game::AudioSystem;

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
        EXPECT_GT(sound->AudioSource->settings.clip->Length(), 0);
        audio->Release(sound);
    }
    EXPECT_EQ(audio->GetTransform().Find("Pool")->ChildCount(), 7); // one of each kind was enough
    EXPECT_THROW(audio->CreateAudio(AudioID::None), std::out_of_range);

    const AudioSystem::Audio first = audio->CreateAudio(AudioID::WaveStart);
    EXPECT_EQ(first->AudioSource->settings.clip->Name(), "EnemyScream");
    // The volume is changed before the release, so that the next user of the source shows whether
    // its settings are reset. It must be the same source, with the volume at 1 and not 0.1.
    first->AudioSource->settings.volume = 0.1f;
    const Ref<AudioSource> source = first->AudioSource;
    audio->Release(first);
    const AudioSystem::Audio second = audio->CreateAudio(AudioID::Button);
    EXPECT_TRUE(second->AudioSource == source);
    EXPECT_EQ(source->settings.volume, 1);
}

TEST_F(CoreScene, ASoundIsGivenBackAfterItsLengthInGameTime)
{
    const Ref<Transform> playing = Find<AudioSystem>()->GetTransform().Find("Play");
    Find<AudioSystem>()->PlayOnce(AudioID::TreeFall, {1, 2, 3});
    EXPECT_EQ(playing->Child(0)->Position(), Vector3(1, 2, 3));
    // While game time stands still the sound must stay, however long the application runs.
    Time::SetTimeScale(0);
    application.Run(5);
    EXPECT_EQ(playing->ChildCount(), 1);
    Time::SetTimeScale(1);
    application.Run(5);
    EXPECT_EQ(playing->ChildCount(), 0);
}
