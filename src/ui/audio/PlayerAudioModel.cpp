/*
 * Picks a random damage sound from a list, using the application's random numbers; an empty list
 * gives AudioID::None.
 */
#include "ui/audio/PlayerAudioModel.h"

#include "core/ids/AudioID.h"
#include "core/Order.h"
#include "engine/Application.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerAudioModel, Order::Model)

AudioID PlayerAudioModel::AudioIDDamageRandomly() const
{
    if (_audioID.empty())
        return AudioID::None;
    const int index = Application::Current().GetRandom().Range(0, static_cast<int>(_audioID.size()));
    return _audioID[static_cast<std::size_t>(index)];
}
} // namespace Game::Models
