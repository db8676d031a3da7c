/*
 * Compares the selected element with the remembered one at each game update and hands a difference
 * to EventSystemModel, which raises the event. A selection that changes and returns between two
 * updates goes unnoticed.
 */
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "engine/ui/EventSystem.h"
#include "ui/views/state/ViewsLayerModels.h"

namespace Game::Controllers
{
using Models::GameUpdateModel;

// Reports changes of the selected element, at most one in each frame.
class EventSystemController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &EventSystemController::OnUpdate); }

private:
    void OnUpdate()
    {
        const Ref<GameObject> current = EventSystem::Current().SelectedObject();
        if (current == _lastSelectedGameObject)
            return;
        // The new element is remembered before the model is told, so a listener that throws
        // doesn't cause the same report again.
        const Ref<GameObject> last = std::exchange(_lastSelectedGameObject, current);
        _eventSystemModel->SelectionChanged(current, last);
    }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Models::EventSystemModel> _eventSystemModel;
    // None at first, so the first selected element is reported as a change from none.
    Ref<GameObject> _lastSelectedGameObject;
};
REGISTER_TYPE(EventSystemController)
} // namespace Game::Controllers
