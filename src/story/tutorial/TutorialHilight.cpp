#include "story/tutorial/TutorialHilight.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Canvas.h"

namespace Game
{
REGISTER_TYPE(TutorialHilight)

void TutorialHilight::OnEnable()
{
    _canvas = GetComponent<Canvas>();
    if (!_canvas)
        _canvas = GetGameObject().AddComponent<Canvas>();
    _canvas->SetOverridesSorting(true);
    _canvas->SetSortOrder(100);
}

void TutorialHilight::OnDisable()
{
    if (!_canvas)
        return;
    _canvas->SetSortOrder(0);
    _canvas->SetOverridesSorting(false);
}

void TutorialHilight::Set(GameObject& control, bool isHighlighted)
{
    if (const Ref<TutorialHilight> highlight = control.GetComponent<TutorialHilight>())
        highlight->SetEnabled(isHighlighted);
    else if (isHighlighted)
        control.AddComponent<TutorialHilight>();
}
} // namespace Game
