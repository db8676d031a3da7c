#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
// How an object sounds when it is hit or collected: one of these at random.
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
