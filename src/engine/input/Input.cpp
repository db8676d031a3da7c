/*
 * Turns queued window events into state that holds still for a frame, read by key or by the name
 * of a binding. Push just queues; BeforeFrame drops the last frame's presses, releases and
 * movement, then hands the queued events to Take in order. Take also rewrites events in place, so
 * later readers of the list get flipped positions and touch ids. The named queries look up a
 * binding first and then ask the state of its keys and buttons.
 */
#include "engine/input/Input.h"

namespace
{
constexpr float pointerAxisScale = 0.1f; // pixels of movement to axis units

// An entry with nothing but a name still counts: its axis is 0 and its button tests are false,
// where an unknown name would throw.
std::vector<InputBinding> DefaultBindings()
{
    using Source = InputBinding::Source;
    return {
        {"Horizontal", {Key::D, Key::Right}, {Key::A, Key::Left}, {}},
        {"Vertical", {Key::W, Key::Up}, {Key::S, Key::Down}, {}},
        {"Mouse X", {}, {}, {}, Source::PointerX, pointerAxisScale},
        {"Mouse Y", {}, {}, {}, Source::PointerY, pointerAxisScale},
        {"Mouse ScrollWheel", {}, {}, {}, Source::Wheel, pointerAxisScale},
        {"Fire1", {}, {}, {MouseButton::Left}},
        {"Fire2", {}, {}, {MouseButton::Right}},
        {"Jump", {Key::Space}, {}, {}},
        {"Run", {Key::LeftShift}, {}, {}},
        {"Inventory", {Key::I, Key::Tab}, {}, {}},
        {"Craft", {Key::C}, {}, {}},
        {"Interact", {Key::E}, {}, {}},
        {"InteractAlternative", {Key::F}, {}, {}},
        {"Build", {Key::B}, {}, {}},
        {"Rotate", {Key::R}, {}, {}},
        {"Fish", {Key::Q}, {}, {}},
        {"TreasureMap", {Key::M}, {}, {}},
        {"Submit", {Key::Enter}, {}, {}},
        {"Cancel", {Key::Escape}, {}, {}},
        // For gamepads, which aren't supported yet.
        {"DPadX"},
        {"DPadY"},
        {"A_Button"},
        {"B_Button"},
        {"X_Button"},
        {"Y_Button"},
        {"UIMenu_CategoryRight"},
        {"UIMenu_CategoryLeft"},
        {"JoystickRightButton"},
        {"JoystickLeftButton"},
        {"Action"},
        {"ActionAlternative"},
        {"Purchases"},
        {"Settings"},
    };
}
} // namespace

Input::Input() : _bindings(DefaultBindings()) {}

// The flags are only ever added here, so down and up within one frame leave both set until
// NextFrame clears them. An event that changes nothing sets no flag.
void Input::State::Set(bool isDown)
{
    if (held == isDown)
        return;
    held = isDown;
    (isDown ? pressed : released) = true;
}

void Input::Push(WindowEvent event)
{
    _incoming.push_back(std::move(event));
}

void Input::BeforeFrame()
{
    for (State& key : _keys)
        key.NextFrame();
    for (State& button : _buttons)
        button.NextFrame();
    _movement = _wheel = {0, 0};
    // Touches that ended in the last frame go first, before the phases are overwritten, so game
    // code has seen Ended for one frame.
    std::erase_if(_touches, [](const Touch& touch) { return touch.phase == Touch::Phase::Ended; });
    for (Touch& touch : _touches)
    {
        touch.phase = Touch::Phase::Stationary;
        touch.movement = {0, 0};
    }

    // Swapping in an emptied list leaves _incoming free: an event pushed while Take runs, say by a
    // listener, waits for the next frame and can't disturb the loop.
    _events.clear();
    std::swap(_events, _incoming);
    for (WindowEvent& event : _events)
        Take(event);
}

void Input::Take(WindowEvent& event)
{
    using Kind = WindowEvent::Kind;
    switch (event.kind)
    {
    case Kind::KeyDown:
    case Kind::KeyUp:
        // Count and above would index past _keys. Releases pass even while typing, so a key can't
        // stay held.
        if (event.key < Key::Count && !(event.kind == Kind::KeyDown && (event.repeated || _isTyping)))
            _keys[Index(event.key)].Set(event.kind == Kind::KeyDown);
        break;
    case Kind::KeyNamed:
        _keyNames[event.key] = event.text;
        OnChangeKeyNames();
        break;
    case Kind::MouseDown:
    case Kind::MouseUp:
    case Kind::MouseMove:
        // Window positions run down from the top: at a height of 720, y 100 becomes 620. A resize
        // earlier in the same queue already counts.
        event.position.y = Screen::Current().Size().y - event.position.y;
        event.movement.y = -event.movement.y;
        if (event.kind == Kind::MouseMove)
            _movement += event.movement;
        else
            _buttons[Index(event.button)].Set(event.kind == Kind::MouseDown);
        // While locked, the position stays where it was and only the movement adds up.
        if (!_isLocked)
            _pointer = event.position;
        break;
    case Kind::MouseWheel:
        _wheel += event.movement;
        break;
    case Kind::FingerDown:
    case Kind::FingerUp:
    case Kind::FingerMove:
        event.position.y = Screen::Current().Size().y - event.position.y;
        event.movement.y = -event.movement.y;
        TakeTouch(event);
        break;
    case Kind::FocusLost:
        Reset(); // key releases elsewhere aren't reported
        // The touches stay for this frame as Ended. With _fingers empty, a late event of such a
        // finger gets id 0, which no touch has.
        for (Touch& touch : _touches)
            touch.phase = Touch::Phase::Ended;
        _fingers.clear();
        Application::Current().SetFocus(false);
        break;
    case Kind::FocusGained:
        Application::Current().SetFocus(true);
        break;
    case Kind::Resized:
        Screen::Current().SetSize(event.position);
        break;
    case Kind::Quit:
        Application::Current().Quit();
        break;
    case Kind::Text:
    case Kind::Minimized:
    case Kind::Restored:
        break;
    }
}

void Input::TakeTouch(WindowEvent& event)
{
    const std::int64_t finger = event.finger;
    if (event.kind == WindowEvent::Kind::FingerDown && TouchId(event.finger) == 0)
    {
        // Asks _touches, not _fingers, so the id of a touch that ended in this frame isn't reused
        // yet. With 1 and 3 taken, the new finger gets 2.
        const auto isTaken = [this](int id)
        { return std::any_of(_touches.begin(), _touches.end(), [id](const Touch& touch) { return touch.id == id; }); };
        int id = 1;
        while (isTaken(id))
            ++id;
        _fingers.push_back({finger, id});
        event.finger = id;
        _touches.push_back({id, event.position, {0, 0}, Touch::Phase::Began});
        return;
    }
    const int id = TouchId(finger);
    event.finger = id;
    for (Touch& touch : _touches)
        if (touch.id == id)
        {
            // Measured before the position is replaced; several moves in a frame add up.
            touch.movement += event.position - touch.position;
            touch.position = event.position;
            // Ended wins over Began, so a tap within one frame shows just Ended. A touch that
            // began and moved in the same frame stays Began.
            if (event.kind == WindowEvent::Kind::FingerUp)
                touch.phase = Touch::Phase::Ended;
            else if (touch.phase != Touch::Phase::Began)
                touch.phase = Touch::Phase::Moved;
        }
    if (event.kind == WindowEvent::Kind::FingerUp)
        std::erase_if(_fingers, [&](const Finger& known) { return known.finger == finger; });
}

int Input::TouchId(std::int64_t finger) const
{
    for (const Finger& known : _fingers)
        if (known.finger == finger)
            return known.id;
    return 0;
}

std::string_view Input::NameOf(Key key) const
{
    // Until the window reports a label for the key, the global NameOf supplies one.
    const auto told = _keyNames.find(key);
    return told == _keyNames.end() ? ::NameOf(key) : told->second;
}

// Goes through Set, so whatever was held also reads as released in this frame.
void Input::Reset()
{
    for (State& key : _keys)
        key.Set(false);
    for (State& button : _buttons)
        button.Set(false);
}

void Input::SetTyping(bool isTyping)
{
    // Only the switch to typing lets go of the keys; otherwise one held at that moment would go on
    // acting until its release. Mouse buttons keep their state.
    if (std::exchange(_isTyping, isTyping) != isTyping && isTyping)
        for (State& key : _keys)
            key.Set(false);
}

const InputBinding& Input::Binding(std::string_view name) const
{
    for (const InputBinding& binding : _bindings)
        if (binding.name == name)
            return binding;
    throw std::invalid_argument("there is no axis or button \"" + std::string(name) + "\"");
}

float Input::Axis(std::string_view name) const
{
    const InputBinding& binding = Binding(name);
    const auto isHeld = [this](Key key) { return IsHeld(key); };
    switch (binding.source)
    {
    case InputBinding::Source::PointerX:
        // 30 pixels to the right at a scale of 0.1 give 3.
        return _movement.x * binding.scale;
    case InputBinding::Source::PointerY:
        return _movement.y * binding.scale;
    case InputBinding::Source::Wheel:
        return _wheel.y * binding.scale;
    case InputBinding::Source::Keys:
        break;
    }
    const bool up =
        std::any_of(binding.positive.begin(), binding.positive.end(), isHeld) ||
        std::any_of(
            binding.buttons.begin(), binding.buttons.end(), [this](MouseButton button) { return IsHeld(button); });
    const bool down = std::any_of(binding.negative.begin(), binding.negative.end(), isHeld);
    // D and Right together still give 1, and D with A gives 0.
    return static_cast<float>(up - down) * binding.scale;
}

// Leaves out the negative keys: as a button, "Horizontal" answers to D and Right but not to A. The
// test must accept both a Key and a MouseButton.
template <class Test>
bool Input::Any(std::string_view name, Test test) const
{
    const InputBinding& binding = Binding(name);
    return std::any_of(binding.positive.begin(), binding.positive.end(), test) ||
           std::any_of(binding.buttons.begin(), binding.buttons.end(), test);
}

bool Input::IsButtonHeld(std::string_view name) const
{
    return Any(name, [this](auto control) { return IsHeld(control); });
}

bool Input::IsButtonPressed(std::string_view name) const
{
    return Any(name, [this](auto control) { return IsPressed(control); });
}

bool Input::IsButtonReleased(std::string_view name) const
{
    return Any(name, [this](auto control) { return IsReleased(control); });
}
