/*
 * Plays one random sound of an object through AudioSystem, either without a place or at a given
 * position.
 */
#include "ui/audio/AudioIdentifier.h"

#include "engine/Application.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
REGISTER_TYPE(AudioIdentifier)

void AudioIdentifier::PlayAny() const
{
    // Clips are left out here, as AudioSystem plays a bare clip only at a position.
    if (!_audioID.empty())
        AudioSystem::Instance()->PlayOnce(Application::Current().GetRandom().Element(_audioID));
}

void AudioIdentifier::PlayAny(const Vector3& position)
{
    // exchange stores the present time and returns the former one, so a second call at the same
    // game time is dropped. The initial -1 lets the first call through.
    if (std::exchange(_playedAt, Time::Now()) == Time::Now())
        return; // both the arrow and the wall in which it sticks may ask for it
    Random& random = Application::Current().GetRandom();
    // Ids win: the clips count only if there are no ids.
    if (!_audioID.empty())
        AudioSystem::Instance()->PlayOnce(random.Element(_audioID), position);
    else if (!_clips.empty())
        AudioSystem::Instance()->PlayOnce(random.Element(_clips), position);
}

void AudioIdentifier::PlayHere()
{
    PlayAny(GetTransform().Position());
}

void AudioIdentifier::Describe(Fields& fields)
{
    fields("_audioID", _audioID);
    fields("_clips", _clips);
}

void AudioIdentifier::Methods(MethodList& list)
{
    Component::Methods(list);
    list("PlayHere", &AudioIdentifier::PlayHere);
}
} // namespace Game
