#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"

#include <cstdint>
#include <string>

// The events of a window: what the player's hands do. Positions are pixels of the picture, y running down.
NAMED_ENUM(
    Key, None, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2,
    Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Space,
    Enter, Escape, Tab, Backspace, Delete, Insert, Home, End, PageUp, PageDown, Left, Right, Up, Down, LeftShift,
    RightShift, LeftControl, RightControl, LeftAlt, RightAlt, Minus, Equals, Comma, Period, Slash, Backquote, Count)

NAMED_ENUM(MouseButton, Left, Right, Middle)

struct WindowEvent
{
    enum class Kind : uint8_t
    {
        KeyDown, // repeats of a held key are marked
        KeyUp,
        KeyNamed, // text: what the player's keyboard calls the key at this place
        MouseDown,
        MouseUp,
        MouseMove,
        MouseWheel, // movement: notches, up and right positive
        FingerDown,
        FingerUp,
        FingerMove,
        Text,
        FocusGained,
        FocusLost,
        Minimized,
        Restored,
        Resized, // position: the new size
        Quit,
    };

    Kind kind = Kind::Quit;
    Key key = Key::None;
    bool repeated = false;
    MouseButton button = MouseButton::Left;
    int64_t finger = 0; // the same from down to up
    Vector2 position = {0, 0};
    Vector2 movement = {0, 0}; // since the last event; reported even while the pointer is locked
    std::string text;          // UTF-8
};
