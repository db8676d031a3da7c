#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether a developer has made the player invulnerable.
class DebugTimeModel : public Component
{
public:
    bool IsGodMode() const { return _isGodMode; }
    void SetIsGodMode(bool value)
    {
        if (std::exchange(_isGodMode, value) != value)
            OnChangeIsGodMode();
    }
    Event<> OnChangeIsGodMode;

private:
    bool _isGodMode = false;
};

// Whether the panel of time and cheats is open.
class DebugTimeInteractViewModel : public Component
{
public:
    bool IsCanVisibleDebug() const { return _isCanVisibleDebug; }
    void ShowDebug() { Set(true); }
    void HideDebug() { Set(false); }
    Event<> OnChangeIsCanVisibleDebug;

private:
    void Set(bool isVisible)
    {
        if (std::exchange(_isCanVisibleDebug, isVisible) != isVisible)
            OnChangeIsCanVisibleDebug();
    }
    bool _isCanVisibleDebug = false;
};
} // namespace Game::Models
