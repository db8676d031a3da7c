#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// The adverts that the player watches.
class AdvertisementsModel : public Component
{
public:
    bool IsVideoInProcess() const { return _isVideoInProcess; }
    void SetVideoInProcess(bool value) { _isVideoInProcess = value; }

private:
    bool _isVideoInProcess = false;
};
} // namespace Game::Models
