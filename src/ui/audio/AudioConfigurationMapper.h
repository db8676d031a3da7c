#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

namespace Game
{
struct AudioConfigurationData
{
    enum AudioResourceID AudioResourceID = {};
    enum AudioSourceID AudioSourceID = {};
};

// Maps each sound to its clip and the way it is played. The data is empty for an id without a sound.
class AudioConfigurationMapper : public Core::Providers::MapperBase<AudioID, AudioConfigurationData>
{
public:
    AudioConfigurationMapper();
};
} // namespace Game
