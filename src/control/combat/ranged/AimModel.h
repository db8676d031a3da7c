#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the aim button is on.
class AimModel : public Component
{
public:
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);
    Event<> OnChangeAim;

private:
    bool _isActive = false;
};
} // namespace Game::Models
