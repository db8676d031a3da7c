#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the tutorial darkens the screen.
class TutorialSimpleDarkViewModel : public Component
{
public:
    bool Show() const { return _show; }
    void SetShow(bool isShown)
    {
        _show = isShown;
        OnShowChanged();
    }
    void PlayAnimation() { OnPlayAnimation(); }
    void FadeTo(bool isShown) // nothing if it is so already
    {
        if (isShown == _show)
            return;
        SetShow(isShown);
        PlayAnimation();
    }

    Event<> OnShowChanged;
    Event<> OnPlayAnimation;

private:
    bool _show = false;
};
} // namespace Game::Models
