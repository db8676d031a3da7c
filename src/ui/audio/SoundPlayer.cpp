/*
 * Chooses a clip by the given method and plays it with a random volume: on a given source, at a
 * position or through AudioUtils. Play and PlayAtPosition store the chosen index, from which the
 * next choice starts.
 */
#include "ui/audio/SoundPlayer.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "ui/audio/AudioUtils.h"

namespace Sundrift
{
namespace
{
Random& Chance()
{
    return Application::Current().GetRandom();
}
} // namespace

void SoundPlayer::Describe(Fields& fields)
{
    fields("m_Sounds", m_Sounds);
    fields("m_VolumeRange", m_VolumeRange);
    fields("m_PitchRange", m_PitchRange);
    fields("m_LastSoundPlayed", m_LastSoundPlayed);
}

float SoundPlayer::RandomVolume() const
{
    return Chance().Range(m_VolumeRange.x, m_VolumeRange.y);
}

int SoundPlayer::CalculateNextClipToPlay(ItemSelectionMethod selectionMethod)
{
    const int count = static_cast<int>(m_Sounds.size());
    if (selectionMethod == ItemSelectionMethod::Randomly)
        return Chance().Range(0, count);
    // A single clip has to repeat. Excluding it would leave the empty range from 1 to 1.
    if (count == 1)
        return 0;
    // The stored index is also a data field, so it may not fit the present list.
    const int last = std::clamp(m_LastSoundPlayed, 0, count - 1);
    if (selectionMethod == ItemSelectionMethod::InSequence)
        return (last + 1) % count;
    // With four clips and last = 2, clip 2 goes to the front and the choice falls on 1, 2 or 3.
    // This changes the order that InSequence follows later.
    std::swap(m_Sounds[0], m_Sounds[static_cast<std::size_t>(last)]);
    return Chance().Range(1, count);
}

void SoundPlayer::Play(ItemSelectionMethod selectionMethod, const Ref<AudioSource>& audioSource, float volumeFactor)
{
    if (!audioSource || m_Sounds.empty())
        return;
    m_LastSoundPlayed = CalculateNextClipToPlay(selectionMethod);
    const float volume = RandomVolume();
    // The pitch is set on the source itself and stays there after the clip.
    audioSource->settings.pitch = Chance().Range(m_PitchRange.x, m_PitchRange.y);
    audioSource->PlayOneShot(m_Sounds[static_cast<std::size_t>(m_LastSoundPlayed)], volume * volumeFactor);
}

void SoundPlayer::PlayAtPosition(ItemSelectionMethod selectionMethod, const Vector3& position, float volumeFactor)
{
    if (m_Sounds.empty())
        return;
    m_LastSoundPlayed = CalculateNextClipToPlay(selectionMethod);
    // Taken after the choice, which may swap the clips in the list.
    const Ref<AudioClip>& clip = m_Sounds[static_cast<std::size_t>(m_LastSoundPlayed)];
    Audio::Current().PlayAt(position, clip, RandomVolume() * volumeFactor);
}

void SoundPlayer::Play2D(ItemSelectionMethod selectionMethod)
{
    const Ref<AudioUtils> audio = GameController::Audio();
    if (m_Sounds.empty() || !audio)
        return;
    const auto next = static_cast<std::size_t>(CalculateNextClipToPlay(selectionMethod));
    audio->Play2D(m_Sounds[next], RandomVolume());
}
} // namespace Sundrift
