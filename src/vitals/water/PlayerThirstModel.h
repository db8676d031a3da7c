#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the player is losing water at present.
class PlayerThirstModel : public Component
{
public:
    bool IsThirstProcess() const { return _isThirstProcess; }
    void BeginThirst() { Set(true); }
    void EndThirst() { Set(false); }
    Event<> OnChangeThirstProcess;

private:
    void Set(bool isThirstProcess);
    bool _isThirstProcess = false;
};
} // namespace Game::Models
