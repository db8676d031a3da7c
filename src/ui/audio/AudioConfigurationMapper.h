#pragma once

#include "core/ids/AudioID.h"
#include "core/ids/AudioResourceID.h"
#include "core/providers/Provider.h"

namespace Game
{
struct AudioConfigurationData
{
    enum AudioResourceID AudioResourceID = AudioResourceID::None;
    enum AudioSourceID AudioSourceID = AudioSourceID::None;
};

// Which clip each sound plays, and how. Empty data for what is no sound.
class AudioConfigurationMapper : public Core::Providers::MapperBase<AudioID, AudioConfigurationData>
{
public:
    AudioConfigurationMapper();
};
} // namespace Game
