#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The sounds of the player's body.
class PlayerAudioModel : public Component
{
public:
    AudioID AudioIDDamageRandomly() const; // None if there are none
    void Describe(Fields& fields) override { fields("_audioID", _audioID); }

private:
    std::vector<AudioID> _audioID; // of damage
};
} // namespace Game::Models
