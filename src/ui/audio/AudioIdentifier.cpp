#include "ui/audio/AudioIdentifier.h"

namespace Game
{
REGISTER_TYPE(AudioIdentifier)
}
