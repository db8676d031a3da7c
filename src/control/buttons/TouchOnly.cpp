#include "control/input/PlayerInput.h"
#include "engine/ui/Canvas.h"

namespace Game::Views
{
// Shows the content of its CanvasGroup only to players who use fingers.
class TouchOnly : public Component
{
public:
    void OnEnable() override { Update(); }
    void Update() override
    {
        const Ref<PlayerInput> input = PlayerInput::Instance();
        const bool isTouch = input && input->IsMobileInput();
        const Ref<CanvasGroup> group = GetComponent<CanvasGroup>();
        group->SetAlpha(isTouch ? 1 : 0);
        group->SetBlocksRaycasts(isTouch);
    }
};
REGISTER_TYPE(TouchOnly)
} // namespace Game::Views
