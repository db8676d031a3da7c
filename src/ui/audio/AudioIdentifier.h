#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

class AudioClip;

namespace Game
{
// The sounds of an object that is hit or collected, one of which is played at random.
class AudioIdentifier : public Component
{
public:
    const std::vector<enum AudioID>& AudioID() const { return _audioID; }
    bool IsSilent() const { return _audioID.empty() && _clips.empty(); }
    void PlayAny() const;
    void PlayAny(const Vector3& position); // once at a time
    void PlayHere();
    static void Methods(MethodList& list);

    void Describe(Fields& fields) override;

private:
    std::vector<enum AudioID> _audioID;
    std::vector<Ref<AudioClip>> _clips; // in place of ids, for sounds that have none
    double _playedAt = -1;
};
} // namespace Game
