#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
// The sounds of an object that is hit or collected, one of which is played at random.
class AudioIdentifier : public Component
{
public:
    const std::vector<enum AudioID>& AudioID() const { return _audioID; }
    void PlayAny() const;
    void PlayAny(const Vector3& position) const;
    void PlayHere();
    static void Methods(MethodList& list);

    void Describe(Fields& fields) override { fields("_audioID", _audioID); }

private:
    std::vector<enum AudioID> _audioID;
};
} // namespace Game
