/*
 * Follows the fishing model's state and events to tell, once per frame, whether the key should be
 * down: short taps to cast and to answer a bite, then holding it by the gauge.
 */
#include "game/ScriptedFisher.h"

#include "activities/fishing/FishingModel.h"
#include "core/ModelsSystem.h"

namespace Game
{
using FishingState = Models::FishingModel::FishingState;

ScriptedFisher::ScriptedFisher() : _fishing(Core::Model<Models::FishingModel>())
{
    _fishing->OnBiting.Add(this, &ScriptedFisher::OnBiting);
    _fishing->OnTension.Add(this, &ScriptedFisher::OnTension);
    _fishing->OnEndOfFishing.Add(this, &ScriptedFisher::OnEndOfFishing);
}

ScriptedFisher::~ScriptedFisher() = default;

void ScriptedFisher::OnTension(float tension)
{
    _before = std::exchange(_tension, tension);
}

bool ScriptedFisher::Tap()
{
    if (_pause > 0)
        return false;
    _pause = 0.5f;
    return true;
}

bool ScriptedFisher::WantsKey(float seconds)
{
    _pause -= seconds;
    switch (_fishing->State())
    {
    case FishingState::none:
        _tension = _before = _fishing->initPosition;
        return !_hasCaught && Tap();
    case FishingState::biting:
        return _isBiting && Tap();
    case FishingState::pulling:
        // For example, 0.40 after 0.38 in a frame of 0.1 seconds gives 0.6, so the key is
        // released. The frame's length must not be zero.
        return _tension + (_tension - _before) / seconds < 0.5f; // the expected tension in a second
    case FishingState::reciveFish:
        break;
    }
    return false;
}
} // namespace Game
