#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/object/Fields.h"

class AudioClip;
class AudioSource;

NAMED_ENUM(ItemSelectionMethod, Randomly, RandomlyButExcludeLast, InSequence)

namespace Sundrift
{
// Plays one of several clips, each time a little different: steps, cries, the release of a bow. A member of a
// component, set in data.
class SoundPlayer
{
public:
    // They do nothing without a source or clips.
    void Play(ItemSelectionMethod selectionMethod, const Ref<AudioSource>& audioSource, float volumeFactor = 1);
    void PlayAtPosition(ItemSelectionMethod selectionMethod, const Vector3& position, float volumeFactor = 1);
    // Plays a sound equally loud everywhere. It doesn't count as the last sound played.
    void Play2D(ItemSelectionMethod selectionMethod = ItemSelectionMethod::RandomlyButExcludeLast);

    // The index of the next clip; there must be one. To exclude the last clip, it is moved to the front of the list.
    int CalculateNextClipToPlay(ItemSelectionMethod selectionMethod);

    void Describe(Fields& fields);

private:
    float RandomVolume() const;

    std::vector<Ref<AudioClip>> m_Sounds;
    Vector2 m_VolumeRange{0.5f, 0.75f};
    Vector2 m_PitchRange{0.9f, 1.1f};
    int m_LastSoundPlayed = 0;
};
} // namespace Sundrift
