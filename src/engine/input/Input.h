#pragma once

#include "engine/input/Screen.h"
#include "engine/input/WindowEvents.h"

// A finger on the screen.
struct Touch
{
    enum class Phase
    {
        Began,
        Moved,
        Stationary,
        Ended, // removed in the next frame
    };

    int id = 0; // 1 and up; the lowest free one
    Vector2 position{0, 0};
    Vector2 movement{0, 0}; // in this frame
    Phase phase = Phase::Began;
};

// A named control for game code: "Horizontal" is D minus A, "Jump" is the space bar.
struct InputBinding
{
    enum class Source
    {
        Keys,
        PointerX,
        PointerY,
        Wheel,
    };

    std::string name;
    std::vector<Key> positive;
    std::vector<Key> negative;
    std::vector<MouseButton> buttons;
    Source source = Source::Keys;
    float scale = 1;
};

// The player's input. The window, a test or a recorded script can pass in events at any time; they take effect in the
// next frame, and stay the same during that frame.
class Input : public System
{
public:
    static constexpr int Order = -100;
    static Input& Current() { return Application::Current().Get<Input>(); }
    Input();

    void Push(WindowEvent event);

    // Pressed and Released are true for one frame. A key tapped within a frame is Pressed and Released, but not Held.
    bool IsHeld(Key key) const { return _keys[Index(key)].held; }
    bool IsPressed(Key key) const { return _keys[Index(key)].pressed; }
    bool IsReleased(Key key) const { return _keys[Index(key)].released; }
    bool IsHeld(MouseButton button) const { return _buttons[Index(button)].held; }
    bool IsPressed(MouseButton button) const { return _buttons[Index(button)].pressed; }
    bool IsReleased(MouseButton button) const { return _buttons[Index(button)].released; }

    // Keys are named by their place on a US keyboard. The player's own keyboard may label them differently.
    std::string_view NameOf(Key key) const;
    Event<> OnChangeKeyNames;

    // By the name of a binding; an unknown name throws std::invalid_argument.
    float Axis(std::string_view name) const; // keys: -1, 0 or 1
    bool IsButtonHeld(std::string_view name) const;
    bool IsButtonPressed(std::string_view name) const;
    bool IsButtonReleased(std::string_view name) const;
    // Keys and buttons read as not held until they are pressed again.
    void Reset();

    Vector2 PointerPosition() const { return _pointer; }
    Vector2 Wheel() const { return _wheel; }
    const std::vector<Touch>& Touches() const { return _touches; }
    // The id in Touches of one of the window's fingers; 0 if it isn't down.
    int TouchId(std::int64_t finger) const;

    // The window hides the pointer and reports movement without end.
    void LockPointer(bool isLocked) { _isLocked = isLocked; }
    bool IsPointerLocked() const { return _isLocked; }
    // While a text is typed, the window shows its keyboard; keys are letters then, and none reads as pressed.
    void SetTyping(bool isTyping);
    bool IsTyping() const { return _isTyping; }

    // This frame's events in order, with positions as on the Screen and fingers by their number in Touches.
    const std::vector<WindowEvent>& Events() const { return _events; }

    void BeforeFrame() override;

private:
    struct State
    {
        bool held = false, pressed = false, released = false;
        void Set(bool isDown);
        void NextFrame() { pressed = released = false; }
    };
    struct Finger
    {
        std::int64_t finger;
        int id;
    };

    template <class T>
    static std::size_t Index(T value)
    {
        return static_cast<std::size_t>(value);
    }
    const InputBinding& Binding(std::string_view name) const;
    template <class Test>
    bool Any(std::string_view name, Test test) const;
    void Take(WindowEvent& event);
    void TakeTouch(WindowEvent& event);

    std::vector<WindowEvent> _incoming, _events;
    std::array<State, static_cast<std::size_t>(Key::Count)> _keys;
    std::array<State, 3> _buttons;
    std::map<Key, std::string> _keyNames; // as reported by the window
    std::vector<InputBinding> _bindings;
    std::vector<Touch> _touches;
    std::vector<Finger> _fingers;
    Vector2 _pointer{0, 0}, _movement{0, 0}, _wheel{0, 0};
    bool _isLocked = false;
    bool _isTyping = false;
};
