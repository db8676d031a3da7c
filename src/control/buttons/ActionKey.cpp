#include "control/input/PlayerInput.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/input/Input.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/state/ViewsStateModel.h"

namespace Game::Views
{
// Lets a key press the button on its object, as a finger would, while no window is open.
class ActionKey : public Component
{
public:
    void Update() override
    {
        PointerData pointer;
        const Input& input = Input::Current();
        const bool isFree = IsFree();
        const bool wasFree = std::exchange(_wasFree, isFree); // the key that closes a window must do nothing else
        const bool isAsked = _takesHeld ? input.IsButtonHeld(_button) : input.IsButtonPressed(_button);
        if (!_isDown && isAsked && isFree && wasFree)
        {
            _isDown = true;
            if (const auto handler = GetComponent<IPointerDownHandler>())
                handler->OnPointerDown(pointer);
        }
        else if (_isDown && !input.IsButtonHeld(_button))
        {
            _isDown = false;
            if (const auto handler = GetComponent<IPointerUpHandler>())
                handler->OnPointerUp(pointer);
        }
    }
    void OnDisable() override { _isDown = false; }
    void Describe(Fields& fields) override
    {
        fields("_button", _button);
        fields("_takesHeld", _takesHeld);
    }

private:
    static bool IsFree()
    {
        const Ref<PlayerInput> input = PlayerInput::Instance();
        return input && input->HaveControl() && Time::TimeScale() > 0 &&
               !Core::Model<Models::ViewsStateModel>()->WindowOrPopupOpened();
    }

    std::string _button;     // as Input knows it
    bool _takesHeld = false; // also acts if the key was already down when the button appeared
    bool _isDown = false;
    bool _wasFree = true;
};
REGISTER_TYPE(ActionKey, Order::GameUpdate + 1) // after the keys of menus
} // namespace Game::Views
