#pragma once

#include "engine/scene/Component.h"

class Canvas;

namespace Game
{
// Lifts a control above the tutorial's dark screen while it is enabled.
class TutorialHilight : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    // On the object's own, which gets one when it has none.
    static void Set(GameObject& control, bool isHighlighted);

private:
    Ref<Canvas> _canvas;
};
} // namespace Game
