#include "engine/input/Input.h"
#include "engine/scene/SceneEvent.h"

// While it is enabled, certain keys and buttons of the input act like a press on the screen.
class PressedByKeys : public Component
{
public:
    void Update() override
    {
        if (std::ranges::any_of(
                _buttons, [](const std::string& button) { return Input::Current().IsButtonPressed(button); }))
            _onPress();
    }
    void Describe(Fields& fields) override
    {
        fields("buttons", _buttons);
        fields("onPress", _onPress);
    }

private:
    std::vector<std::string> _buttons; // by their names in the input
    SceneEvent _onPress;
};
REGISTER_TYPE(PressedByKeys)
