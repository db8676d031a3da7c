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
    void FadeTo(bool isShown) // a view that others have hidden comes back at once
    {
        const bool isChange = isShown != _show;
        if (isChange || isShown)
            SetShow(isShown);
        if (isChange)
            PlayAnimation();
    }

    Event<> OnShowChanged;
    Event<> OnPlayAnimation;

private:
    bool _show = false;
};
} // namespace Game::Models
