#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
class OnceAudioThread;

namespace AI
{
// What a creature's behaviour says, one sound of several. With a thread it follows the creature, and a new sound fades
// out the last one; else it is heard everywhere.
class Voice
{
public:
    void Speak() const;
    void Describe(Fields& fields);

private:
    AudioID _audioID = {};
    std::vector<AudioID> _audioIDs; // instead of the one
    Ref<OnceAudioThread> _onceAudioThread;
};
} // namespace AI
} // namespace Game
