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

// Which clip each sound plays, and how. Empty data for what is no sound.
class AudioConfigurationMapper : public Core::Providers::MapperBase<AudioID, AudioConfigurationData>
{
public:
    AudioConfigurationMapper();
};
} // namespace Game
