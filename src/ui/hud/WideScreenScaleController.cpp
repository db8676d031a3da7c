#include "core/controllers/IController.h"
#include "engine/input/Screen.h"
#include "engine/object/Injected.h"
#include "engine/ui/Canvas.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
// Makes room at the sides of the UI on long phones, where it would otherwise grow too high.
class WideScreenScaleController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        const Vector2 screen = Screen::Current().Size();
        const float aspect = screen.x / screen.y;
        if (aspect <= 2.1f)
            return;
        const auto canvas = _viewsSystem->GetGameObject().GetComponentInChildren<Canvas>(true);
        canvas->SetReferenceSize({aspect > 2.3f ? 2300 : 2100, 1080});
    }

private:
    Injected<Views::ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(WideScreenScaleController)
} // namespace Game::Controllers
