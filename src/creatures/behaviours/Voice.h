#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
class OnceAudioThread;

namespace AI
{
// The sound of a creature's behaviour, one of several. With a thread it follows the creature, and a new sound fades out
// the last one; without one, it is equally loud everywhere.
class Voice
{
public:
    void Speak() const;
    void SpeakUnlessLoading() const; // creatures that come with their place don't speak in chorus
    void Describe(Fields& fields);

private:
    AudioID _audioID = {};
    std::vector<AudioID> _audioIDs; // used instead of a single id
    Ref<OnceAudioThread> _onceAudioThread;
};
} // namespace AI
} // namespace Game
